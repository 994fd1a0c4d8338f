/*
 * Registers the story and the windows that open over it. The way there begins at the porch and
 * goes on past the first line; the way back leads through the side menu to the title, where the
 * walk back from each row here ends.
 */
#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

void ReadLine(Walker& walker) { walker.WaitForLine(); }
const Move goOn = Shortcut(Key::Enter, PadButton::A);  // the first line is too early for a save
// The pointer brushes the tab at the edge, while the others have a button for it.
const Move openMenu =
    ByHand({[](Walker& walker) { walker.Brush("menu tab"); }}, {Shortcut(Key::M, PadButton::Start)});

// The saves window has two rows that open it, one to save and one to load.
const Rows story{
    {.name = "story",
     .from = "porch",
     .there = {"begin", ReadLine, goOn, ReadLine},
     .back = {openMenu, "entries/title", "yes"},
     .backTo = "title",
     .window = "story-page"},
    {"side-menu", "story", {openMenu}, {"entries/go on"}},
    {.name = "history", .from = "side-menu", .there = {"entries/lines"}, .backTo = "story"},
    {"saves", "side-menu", {"entries/save"}},
    {.name = "saves-question", .from = "saves", .there = {"slot-8"}, .back = {"no"}, .window = "notice"},
    {.name = "saves-to-load", .from = "side-menu", .there = {"entries/load"}, .window = "saves"},
    {.name = "read-again", .from = "story", .there = {Shortcut(Key::H, PadButton::X)}, .back = {"no"}},
    {.name = "read-ahead", .from = "story", .there = {Shortcut(Key::Tab, PadButton::Back)}, .back = {"no"}},
    {.name = "handbook-in-story",
     .from = "story",
     .there = {Shortcut(Key::O, PadButton::RightThumb)},
     .window = "handbook"},
    {"to-title", "side-menu", {"entries/title"}, {"no"}},
};

}  // namespace
}  // namespace mirelane::tour
