/*
 * Brings a running game back to its start menu from wherever it stands. Each round lets the game
 * settle, reads the names of the windows from the top down and picks a single step by them; then
 * it looks again, so a step needn't reach its goal at once. Between rounds only the trail of
 * situations and the last look at the dark screen are kept. The trail is added to the errors
 * raised on the way, so that a failure tells how the game got there.
 */
#include "tests/soak/way_home.h"

#include <tuple>
#include <utility>

#include "engine/base/text.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane::soak {
namespace {

// Rounds in the dark count too, so this bounds the whole loop: rounds 0 to 19 may act, and the
// first lit one after them raises the error.
constexpr int mostSteps = 20;

bool IsStartMenuAtRest() {
    const auto menu = StartMenuScreen::FindOpen();
    return menu && menu->IsMenuIdle() && menu->currentPage == 0 && !menu->selectorOpen;
}

/// The windows, and whatever keeps them from hearing the player.
std::string Situation(const std::vector<std::string>& windows) {
    // Begins a new line, so that GoHome can tell by the end of its trail whether this situation is
    // the one it wrote last.
    std::string text = "\n ";
    for (const std::string& window : windows) text += " " + window;
    if (!UiPageManager::IsMenuInputEnabled()) text += ", menu input off";
    if (!UiPageManager::AreRaycastersEnabled()) text += ", pointers off";
    if (UiPageManager::IsFadeOverlayActive()) text += ", covered";
    if (UiPageManager::HasPendingPages()) text += ", a page is coming";
    return text;
}

/// Until another line has come, or another window.
void ReadOn(Walker& walker) {
    const auto place = [] {
        const int lines = EntryStore::GetRecordCount();
        return std::tuple(lines, lines > 0 ? Walker::CurrentText() : "", WindowStack());
    };
    const auto before = place();
    for (int taps = 0; place() == before; ++taps) {
        if (taps == 100) throw Error("the story doesn't go on");
        if (Story::AreChoicesOpen()) walker.Tap(Key::DownArrow);
        walker.Tap(Key::Enter);
        walker.Step(20);
    }
}

/// The one thing that leads on from there.
void StepHomewards(Walker& walker, const std::vector<std::string>& windows) {
    // A place beyond the stack matches nothing, so with no windows at all the step falls through
    // to Escape.
    const auto isAt = [&](std::size_t place, std::string_view name) {
        return place < windows.size() && windows[place] == name;
    };
    const auto menu = StartMenuScreen::FindOpen();
    if (isAt(0, "first-language")) return walker.Click("en");
    if (isAt(0, "start-menu") && menu && menu->WaitsForStart()) return walker.Click("lantern");
    // While the keys are on its corner, the start menu doesn't hear Escape.
    if (isAt(0, "start-menu") && menu && menu->IsMenuIdle() && menu->stripFocus && !menu->selectorOpen)
        return walker.Click(Format("page{0}/back", menu->currentPage));
    // Nor does its shelf, once the pointer has taken the keys back to the entries.
    if (isAt(0, "start-menu") && menu && menu->IsMenuIdle() && !menu->stripFocus && menu->selectorOpen)
        return walker.Click("themes");
    if (isAt(0, "story-page")) {
        ReadOn(walker);
        walker.Settle();
        // If the tab can't be found, the next round meets the story page again and reads on once
        // more.
        if (Walker::Find("menu tab")) walker.Brush("menu tab");
        return;
    }
    if (isAt(0, "side-menu")) return walker.Click("entries/title");
    if (isAt(0, "notice") && isAt(1, "to-title")) return walker.Click("yes");
    walker.Hold(Key::Escape);
}

}  // namespace

std::vector<std::string> WindowStack() {
    Ref<UiPage> page;
    // The first page found is enough, whichever place in the stack it has: the climb to the top
    // comes next, and the names are gathered from there down.
    for (const Transform* root : UiPageManager::Instance()->mainRoot->GetTransform().Children())
        if (!page) page = UiPageManager::FindPageByOwner(root->FindBelow<UiItemGroup>(true));
    while (page && page->pageAbove) page = page->pageAbove;
    std::vector<std::string> names;
    for (; page; page = page->pageBelow) {
        const std::string name = page->content && !page->IsEmpty() ? page->content->gameObject->name : "";
        if (!name.empty() && name != "cover" && !name.starts_with("backdrop")) names.push_back(name);
    }
    return names;
}

void GoHome(Walker& walker) {
    std::string way;
    bool isDark = false;
    for (int steps = 0;; ++steps) {
        walker.Settle();
        // A game that has quit raises no error here; whoever called has to look for that himself.
        if (application.HasQuit()) return;
        const auto windows = WindowStack();
        if (const std::string here = Situation(windows); !way.ends_with(here)) way += here;
        // Settling takes longer than any fade, but another one may just have begun.
        const bool wasDark = std::exchange(isDark, UiPageManager::IsScreenCovered());
        if (wasDark && isDark) throw Error("the screen stays dark:" + way);
        if (isDark) continue;
        // The stack must hold this name and no other, so a window above or below the menu keeps
        // the loop going.
        if (windows == std::vector<std::string>{"start-menu"} && IsStartMenuAtRest()) break;
        if (steps >= mostSteps) throw Error("no way leads back to the start menu:" + way);
        try {
            StepHomewards(walker, windows);
        } catch (const Error& error) {
            throw Error(error.what() + way);
        }
    }
    if (MenuBackdrop::State() != BackdropState::None) walker.Settle();
    if (MenuBackdrop::State() != BackdropState::None) throw Error("a backdrop stays:" + way);
    walker.Click("page0/porch");
    walker.WaitForWindow("porch");
    walker.Hold(Key::Escape);
    walker.WaitUntilClosed("porch");
    walker.WaitForTitle();
}

}  // namespace mirelane::soak
