#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

void ReadLine(Walker& walker) { walker.WaitForLine(); }
const Move goOn = Shortcut(Key::Enter, PadButton::A);  // the first line is too early for a save
const Move openMenu = Shortcut(Key::M, PadButton::Start);

const Rows story{
    {.name = "story",
     .from = "porch",
     .there = {"begin", ReadLine, goOn, ReadLine},
     .back = {openMenu, "entries/title", "yes"},
     .backTo = "title",
     .window = "story-page"},
    {"story-menu", "story", {openMenu}, {"entries/go on"}},
    {.name = "history", .from = "story-menu", .there = {"entries/lines"}, .backTo = "story"},
    {"saves", "story-menu", {"entries/save"}},
    {.name = "saves-question", .from = "saves", .there = {"slot-8"}, .back = {"no"}, .window = "notice"},
    {.name = "saves-to-load", .from = "story-menu", .there = {"entries/load"}, .window = "saves"},
    {"to-title", "story-menu", {"entries/title"}, {"no"}},
};

}  // namespace
}  // namespace mirelane::tour
