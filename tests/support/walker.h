#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/input/input_button.h"
#include "game/platform/system_manager.h"
#include "game/ui/ui_item_group.h"
#include "tests/support/game_run.h"

namespace mirelane {

/// What a player works the game with.
enum class Hand { Pointer, Keys, Pad };

struct WalkerOptions {
    Hand hand = Hand::Keys;
    /// Of the player's system.
    std::string locale = "en";
    /// Opens a display, without which there are no pictures. Still only the frames of a picture are drawn.
    bool takesPictures = false;
    /// The game's clock stands at this second: noon on a day like any other.
    std::int64_t date = 1'781'092'800;
    int lateFrames = 0;
};

/// Plays the whole game by real input, and finds things by their names. Whatever can't be done raises an
/// error that says so. For a test with the fixture FolderTest:
///
///     Walker walker({.hand = Hand::Pad});
///     walker.Open("almanac");
///     walker.Choose("ferry times");
///     walker.Back();
///     walker.WaitUntilClosed("almanac");
///
/// A window goes by the name of its prefab. A thing goes by that of its object, the top-most one that is
/// active; "buttons/yes" names one above it too.
class Walker : public GameRun {
public:
    explicit Walker(WalkerOptions options = {});
    ~Walker();

    const WalkerOptions options;

    // Windows.

    /// Its page is open; null otherwise.
    static Ref<UiItemGroup> FindWindow(std::string_view window);
    Ref<UiItemGroup> WaitForWindow(std::string_view window);
    void WaitUntilClosed(std::string_view window);
    /// A record of the registry, over whatever the game shows once it has started.
    Ref<UiItemGroup> Open(std::string_view window);
    /// Until pages and fades have been at rest for a moment, and input is heard; or long enough to think so.
    /// All that the player does below begins with it.
    void Settle();

    // Things.

    /// Null when there is none.
    static Ref<GameObject> Find(std::string_view thing);
    Ref<GameObject> WaitFor(std::string_view thing);
    /// What the first label on it, or below it, says.
    std::string TextOf(std::string_view thing);

    // With the walker's own hand.

    /// Moves the pointer onto it, or the cursor.
    void GoTo(std::string_view thing);
    /// Goes there, and clicks or confirms.
    void Choose(std::string_view thing);
    /// South, East or a direction. The pointer has the first two: a click where it is, and the right button.
    void Press(InputButton button);
    void Back() { Press(InputButton::East); }

    // With a certain one.

    void Hold(Input::Button button, int frames = 2);
    void Hover(std::string_view thing);
    /// For a thing that is covered as soon as the pointer comes.
    void Brush(std::string_view thing);
    void Click(std::string_view thing);
    /// Up is positive; one notch after the other.
    void TurnWheel(int notches);
    void Drag(std::string_view thing, Vector2 by, int frames = 10);
    /// Searches by the arrows, or the pad's cross, until its menu item is the current one.
    void SteerTo(std::string_view thing);

    /// Draws the game as it is now. It is kept in the build folder as `pictures/<name>.png`, in other
    /// languages than English as `<name>-ja.png` and so on.
    Picture TakePicture(const std::string& name);

private:
    void Await(const std::function<bool()>& condition, const std::string& what);
    void MovePointer(Vector2 to);

    Vector2 pointer{-1, -1};
};

}  // namespace mirelane
