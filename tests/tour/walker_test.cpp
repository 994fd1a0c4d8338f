/*
 * Tests the walker itself: that it finds its way by the bindings between buttons, that a closed
 * window lets go of its bundle, and that wheel and drag move a list. The first two tests share a
 * small window, which is written to a bundle and registered before it is opened.
 */
#include "tests/support/walker.h"

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/bundle.h"
#include "engine/assets/files.h"
#include "game/ui/windows/window_registry.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

/// A window in a bundle of its own, made of what is always open. The arrows lead to "far" only the long way
/// round.
struct WalkerTest : FolderTest {
    void OpenMaze(Walker& walker) {
        // Right from "start" ends at "dead end", though "far" lies on that side; Up and then Left
        // gets there. No binding leads to "island", and "cover" lies over it, so neither buttons
        // nor pointer can reach it.
        const std::string_view maze = R"({
            "fill": true, "UiItemGroup": {}, "Image": {"sprite": "notice-panel"},
            "UiMenuItemGroup": {"isInputRoot": true, "currentItem": "start"},
            "children": {
                "start": {"prefab": "notice-button", "UiMenuItem": {"bindings": [
                    {"button": "Right", "press": {"target": "dead end"}},
                    {"button": "Up", "press": {"target": "bend"}}]}},
                "dead end": {"prefab": "notice-button", "position": [350, 0], "UiMenuItem": {"bindings": [
                    {"button": "Left", "press": {"target": "start"}}]}},
                "bend": {"prefab": "notice-button", "position": [0, 200], "UiMenuItem": {"bindings": [
                    {"button": "Left", "press": {"target": "far"}}]}},
                "far": {"prefab": "notice-button", "position": [700, 0]},
                "island": {"prefab": "notice-button", "position": [0, -300]},
                "cover": {"position": [0, -300], "size": [600, 200], "Image": {}},
            },
        })";
        Files::Write("family.bundle",
                     WriteZip(std::vector<ZipEntry>{{"maze.json", {maze.begin(), maze.end()}}}));
        WindowRecord& record = WindowRegistry::Instance()->records.emplace_back();
        record.name = record.prefabName = "maze";
        // The record leaves out the ending .bundle of the file written above.
        record.assetName = folder / "family";
        walker.Open("maze");
        UiPageManager::SetMenuInputEnabled(true);
    }
};

TEST_F(WalkerTest, ItFindsTheLongWayRoundAndTellsWhenThereIsNone) {
    Walker walker({.hand = Hand::Pad});
    OpenMaze(walker);
    walker.GoTo("far");
    EXPECT_TRUE(Walker::Find("far")->GetComponent<UiMenuItem>()->IsCurrent());
    EXPECT_THROW(walker.GoTo("island"), Error);
    EXPECT_THROW(walker.Click("island"), Error);
}

TEST_F(WalkerTest, AWindowGivesItsBundleBack) {
    Walker walker;
    OpenMaze(walker);
    // Without this check, the last one would also pass if the bundle had never been opened.
    EXPECT_TRUE(Bundle::FindOpen("family"));
    Walker::FindWindow("maze")->RequestClose();
    walker.WaitUntilClosed("maze");
    walker.Settle();
    EXPECT_FALSE(Bundle::FindOpen("family"));
}

TEST_F(WalkerTest, WheelAndDragMoveAList) {
    Walker walker({.hand = Hand::Pointer});
    walker.OpenStory();
    // Several lines are read first, to give the list something to move.
    for (int line = 0; line < 9; ++line) walker.GoOn();
    walker.Hold(Key::L);
    walker.Hover("bar/handle");
    const auto height = [] { return Walker::Find("bar/handle")->GetTransform().Position().y; };
    const float atEnd = height();
    walker.TurnWheel(8);
    const float turned = height();
    EXPECT_GT(turned, atEnd);
    walker.Drag("bar/handle", {0, -300});
    walker.Settle();
    // Measured from the height after the wheel, not from atEnd, so a drag that ends where the
    // handle began passes too.
    EXPECT_LT(height(), turned);
}

}  // namespace
}  // namespace mirelane
