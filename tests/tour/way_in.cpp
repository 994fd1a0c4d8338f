/*
 * Registers the ways through boot, logo and title into the start menu, and the pages and windows
 * that open from it. Title, start menu and its pages share the window start-menu, so waiting for
 * that window cannot tell them apart; InStartMenu adds a wait of its own to their routes.
 */
#include <string>

#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

Move BeginWith(std::string window) {
    return [=](Walker& walker) { walker.BeginWith(window); };
}

void AskToQuit(Walker& walker) {
    walker.Settle();
    application.Quit();
}

void WaitForMenu(Walker& walker) { walker.WaitForTitle(); }

/// All that begin nowhere else pass over boot and logo.
Row InStartMenu(std::string name, std::string from, Route there, Route back = {InputButton::East}) {
    // For the village this gives "page0/village" and the wait, and back the wait and East. An
    // empty way back stays empty, as WalkBackFrom takes that for the end of the walk.
    there.push_back(WaitForMenu);
    if (!back.empty()) back.insert(back.begin(), WaitForMenu);
    constexpr int untilTheWeatherIsUp = 400;
    return {.name = name,
            .from = from,
            .there = there,
            .back = back,
            .window = "start-menu",
            .frames = untilTheWeatherIsUp};
}

// The windows of "quit" and "leave" are the same one, asked for by the application or by the menu.
const Rows wayIn{
    {.name = "boot", .from = "", .there = {BeginWith("boot")}, .back = {}, .frames = 60},
    {.name = "logo", .from = "", .there = {BeginWith("logo")}, .back = {}, .frames = 160},
    InStartMenu("title", "", {}, {}),
    {"quit", "title", {AskToQuit}, {"no"}},
    InStartMenu("start-menu", "title", {ByHand({"lantern"}, {InputButton::South})}, {}),
    InStartMenu("village", "start-menu", {"page0/village"}),
    InStartMenu("boathouse", "start-menu", {"page0/boathouse"}),
    InStartMenu("after-dark", "start-menu", {"page0/after-dark"}, {"page3/back"}),
    InStartMenu("themes", "start-menu", {"corner/themes", "theme-2"}),
    {"handbook", "start-menu", {"how-to-play"}},
    {.name = "leave", .from = "start-menu", .there = {"leave"}, .back = {"no"}, .window = "quit"},
    {"porch", "start-menu", {"page0/porch"}},
    {.name = "porch-saves", .from = "porch", .there = {"go-on"}, .window = "saves"},
};

}  // namespace
}  // namespace mirelane::tour
