#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

void AskToQuit(Walker& walker) {
    walker.Settle();
    application.Quit();
}

const Rows wayIn{
    {.name = "title", .from = "", .there = {}, .back = {}},
    {"quit", "title", {AskToQuit}, {"no"}},
};

}  // namespace
}  // namespace mirelane::tour
