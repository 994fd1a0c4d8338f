/*
 * Registers the options and reading windows, each with a row for its tabs, and two rows about the
 * choice of language. The options window is reached both from the start menu and from the side
 * menu.
 */
#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

void BeginWithBoot(Walker& walker) { walker.BeginWith("boot"); }

// Takes tc if zh-cn is in use and sc otherwise, so that the choice is a change.
void ClickAnotherLanguage(Walker& walker) {
    walker.Click(SystemManager::GetLanguageCode() == "zh-cn" ? "language/tc" : "language/sc");
}
const Move chooseAnotherLanguage =
    ByHand({ClickAnotherLanguage},
           {[](Walker& walker) { walker.GoTo("language"); }, InputButton::Left, InputButton::South});

// From a second tab, East closes the whole window, so backTo names the menu and not the row in
// from.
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
    {.name = "options-in-story", .from = "side-menu", .there = {"entries/options"}, .window = "options"},
    {"reading", "side-menu", {"entries/reading"}},
    {.name = "reading-flow",
     .from = "reading",
     .there = {"tab1"},
     .backTo = "side-menu",
     .window = "reading"},
    {.name = "first-language", .from = "", .there = {BeginWithBoot}, .back = {"ja"}, .backTo = "title"},
    {.name = "wait", .from = "options-text", .there = {chooseAnotherLanguage}, .back = {}, .frames = 30},
};

}  // namespace
}  // namespace mirelane::tour
