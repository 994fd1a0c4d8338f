/*
 * Registers the eight tales. The first is entered from after-dark, and the others start from a
 * tale already open, by arrow, shoulder button or tab.
 */
#include <string>
#include <utility>

#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

/// Cuts the title short, and waits until the curtain is open.
void TakeASeat(Walker& walker) {
    // WalkTo waits for the window only after the whole route, too late for the press in it.
    walker.WaitForWindow("shadows-0");
    walker.Press(InputButton::South);
    walker.Step(160);
}

/// Its picture shows the first scenes.
Row Tale(int number, std::string from, Route there) {
    return {.name = "shadows-" + std::to_string(number),
            .from = std::move(from),
            .there = std::move(there),
            .backTo = "after-dark",
            .frames = number == 0 ? 240 : 340};
}

// Tale 2 goes by way of tale 1, and tale 7 is one step back from tale 0, round the end.
const Rows shadows{
    Tale(0, "after-dark", {"page3/shadows", TakeASeat}),
    Tale(1, "shadows-0", {ByHand({"arrows/next"}, {Shortcut(Key::E, PadButton::RightShoulder)})}),
    Tale(2, "shadows-1", {"row/tab2"}),
    Tale(3, "shadows-0", {"row/tab3"}),
    Tale(4, "shadows-0", {"row/tab4"}),
    Tale(5, "shadows-0", {"row/tab5"}),
    Tale(6, "shadows-0", {"row/tab6"}),
    Tale(7, "shadows-0", {ByHand({"arrows/previous"}, {Shortcut(Key::Q, PadButton::LeftShoulder)})}),
};

}  // namespace
}  // namespace mirelane::tour
