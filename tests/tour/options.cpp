#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

void BeginWithBoot(Walker& walker) { walker.BeginWith("boot"); }

const Move chooseAnotherLanguage = ByHand({"language/sc"}, {[](Walker& walker) { walker.GoTo("language"); },
                                                            InputButton::Left, InputButton::South});

const Rows options{
    {"options", "start-menu", {"page0/options"}},
    {.name = "options-text",
     .from = "options",
     .there = {"tab1"},
     .backTo = "start-menu",
     .window = "options"},
    {.name = "options-display",
     .from = "options",
     .there = {"tab2"},
     .backTo = "start-menu",
     .window = "options"},
    {.name = "options-reset", .from = "options", .there = {"reset"}, .back = {"no"}, .window = "notice"},
    {"reading", "title", {OpenByName("reading")}},
    {.name = "reading-flow", .from = "reading", .there = {"tab1"}, .backTo = "title", .window = "reading"},
    {.name = "first-language", .from = "", .there = {BeginWithBoot}, .back = {"ja"}, .backTo = "title"},
    {.name = "wait", .from = "options-text", .there = {chooseAnotherLanguage}, .back = {}, .frames = 30},
};

}  // namespace
}  // namespace mirelane::tour
