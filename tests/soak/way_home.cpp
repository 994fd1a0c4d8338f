#include "tests/soak/way_home.h"

#include "engine/base/text.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane::soak {
namespace {

constexpr int mostSteps = 20;

bool IsStartMenuAtRest() {
    const auto menu = StartMenuScreen::FindOpen();
    return menu && menu->IsMenuIdle() && menu->currentPage == 0 && !menu->selectorOpen;
}

/// The windows, and whatever keeps them from hearing the player.
std::string Situation(const std::vector<std::string>& windows) {
    std::string text = "\n ";
    for (const std::string& window : windows) text += " " + window;
    if (!UiPageManager::IsMenuInputEnabled()) text += ", menu input off";
    if (!UiPageManager::AreRaycastersEnabled()) text += ", pointers off";
    if (UiPageManager::IsFadeOverlayActive()) text += ", covered";
    if (UiPageManager::HasPendingPages()) text += ", a page is coming";
    return text;
}

/// The one thing that leads on from there.
void StepHomewards(Walker& walker, const std::vector<std::string>& windows) {
    const auto isAt = [&](std::size_t place, std::string_view name) {
        return place < windows.size() && windows[place] == name;
    };
    const auto menu = StartMenuScreen::FindOpen();
    if (isAt(0, "first-language")) return walker.Click("en");
    if (isAt(0, "start-menu") && menu && menu->WaitsForStart()) return walker.Click("lantern");
    // While the keys are on its corner, the start menu doesn't hear Escape.
    if (isAt(0, "start-menu") && menu && menu->IsMenuIdle() && menu->stripFocus && !menu->selectorOpen)
        return walker.Click(Format("page{0}/back", menu->currentPage));
    if (isAt(0, "story-page")) return walker.Brush("menu tab");
    if (isAt(0, "side-menu")) return walker.Click("entries/title");
    if (isAt(0, "notice") && isAt(1, "to-title")) return walker.Click("yes");
    walker.Hold(Key::Escape);
}

}  // namespace

std::vector<std::string> WindowStack() {
    Ref<UiPage> page;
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
    for (int steps = 0;; ++steps) {
        walker.Settle();
        if (application.HasQuit()) return;
        const auto windows = WindowStack();
        if (windows == std::vector<std::string>{"start-menu"} && IsStartMenuAtRest()) break;
        if (const std::string here = Situation(windows); !way.ends_with(here)) way += here;
        if (steps == mostSteps) throw Error("no way leads back to the start menu:" + way);
        try {
            StepHomewards(walker, windows);
        } catch (const Error& error) {
            throw Error(error.what() + way);
        }
    }
    walker.Click("page0/porch");
    walker.WaitForWindow("porch");
    walker.Hold(Key::Escape);
    walker.WaitUntilClosed("porch");
    walker.WaitForTitle();
}

}  // namespace mirelane::soak
