#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/app/screen.h"
#include "game/input/input_button.h"
#include "game/platform/system_manager.h"
#include "game/ui/ui_item_group.h"
#include "tests/support/game_run.h"

namespace mirelane {

/// What a player works the game with. A finger touches what the pointer clicks.
enum class Hand { Pointer, Finger, Keys, Pad };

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

/// Plays the whole game as a person does, whose presses last, whose pointer travels and then rests, and finds
/// things by their names. Whatever can't be done raises an error that says so. For a test with the fixture
/// FolderTest:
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
    /// Its hand reaches for things where they are; the others steer to them.
    bool Points() const { return options.hand == Hand::Pointer || options.hand == Hand::Finger; }

    /// A short scene, from the start menu and under the mist, as the hub does it. A save that was read goes
    /// first.
    void OpenScene(std::string_view scene);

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
    /// A finger goes back by the button that the window has for it.
    void Press(InputButton button);
    void Back() { Press(InputButton::East); }

    // With a certain one.

    /// Down, and up again: after a moment unless told.
    void Hold(Input::Button button, int frames = 0);
    // Each takes that moment, so that one thing can go down before another is up.
    void PutDown(Input::Button button);
    void LetGo(Input::Button button);
    void Hover(std::string_view thing);
    /// For a thing that is covered as soon as the pointer comes.
    void Brush(std::string_view thing);
    void Click(std::string_view thing);
    /// To a place on the screen.
    void MovePointer(Vector2 to, int frames = 5);
    /// Over the edge that is nearest to it.
    void LeaveWindow();
    /// Up is positive; one notch after the other.
    void TurnWheel(int notches);
    /// With the left button, or the finger, down.
    void Drag(std::string_view thing, Vector2 by, int frames = 20);
    /// Searches by the arrows, or the pad's cross, until its menu item is the current one.
    void SteerTo(std::string_view thing);

    /// Draws the game as it is now.
    Picture Look();
    /// The same. It is kept in the build folder as `pictures/<name>.png`, in other
    /// languages than English as `<name>-ja.png` and so on.
    Picture TakePicture(const std::string& name);

private:
    void Await(const std::function<bool()>& condition, const std::string& what);
    void TouchWayBack();
    Vector2 PlaceOfPointer() const;
    void Change(Input::Button button, bool down);

    Vector2 pointer = Screen::Size() * 0.5f;
    bool fingerIsDown = false;
};

}  // namespace mirelane
