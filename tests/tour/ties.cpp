#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

/// Back, and long enough for all to get home.
void StepOut(Walker& walker) {
    walker.Back();
    walker.Step(60);
}

const Rows ties{
    {"ties", "village", {"page1/ties"}},
    {.name = "ties-board", .from = "ties", .there = {"board-tab"}, .window = "ties"},
    {.name = "ties-ring",
     .from = "ties-board",
     .there = {"mira"},
     .back = {StepOut},
     .window = "ties",
     .frames = 200},
    {.name = "ties-jump",
     .from = "ties-ring",
     .there = {"teo"},
     .back = {StepOut},
     .window = "ties",
     .frames = 200},
};

}  // namespace
}  // namespace mirelane::tour
