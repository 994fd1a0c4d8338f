#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

const Rows options{
    {"options", "title", {OpenByName("options")}},
    {.name = "options-text", .from = "options", .there = {"tab1"}, .backTo = "title", .window = "options"},
    {.name = "options-display", .from = "options", .there = {"tab2"}, .backTo = "title", .window = "options"},
    {.name = "options-reset", .from = "options", .there = {"reset"}, .back = {"no"}, .window = "notice"},
    {"reading", "title", {OpenByName("reading")}},
    {.name = "reading-flow", .from = "reading", .there = {"tab1"}, .backTo = "title", .window = "reading"},
    {"first-language", "title", {OpenByName("first-language")}, {}},
};

}  // namespace
}  // namespace mirelane::tour
