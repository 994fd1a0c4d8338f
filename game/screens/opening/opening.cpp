/*
 * Keeps the game going round between title and story in one endless task. Each round opens the
 * title, waits until its TitleScreen is no longer open, closes the cover, opens the story and
 * waits until that page is gone. Meanwhile TitleScreen lists the saves by itself, switches on the
 * entry that leads to them if there are some, and turns buttons into a choice.
 */
#include "game/screens/opening/opening.h"

#include "engine/tasks/waits.h"
#include "game/core/system_api.h"
#include "game/input/input_manager.h"
#include "game/message/history/entry_store.h"
#include "game/platform/save_manager.h"
#include "game/platform/system_manager.h"
#include "game/screens/menu/menu_hotkey_handler.h"
#include "game/screens/saves/thumbnail_cache.h"
#include "game/ui/menus/ui_menu_item.h"
#include "game/ui/window_registry.h"

namespace mirelane {
namespace {

const Registered<TitleScreen> registeredTitleScreen;
const Registered<TitleScreenGroup> registeredTitleScreenGroup;
const Registered<Opening> registeredOpening;

constexpr int sortOrder = 0;
constexpr float fadeSeconds = 0.8f;

}  // namespace

Task<> TitleScreen::OfferSaves() {
    SaveApi::StartListing();
    co_await Until([] { return !SaveApi::IsBusy(); });
    const auto* saves = SaveApi::GetResultList();
    const auto isListed = [](const DirectoryEntry& save) {
        return save.slotNumber < ThumbnailCache::slotCount;
    };
    // Only slots below slotCount count. A list with nothing but higher slot numbers leaves the
    // entry switched off, just as a missing list does.
    if (!saves || std::ranges::none_of(*saves, isListed)) co_return;
    goOnEntry->gameObject->SetActive(true);
    // The entry comes on after the others, so the maps are built again once it is active.
    RebuildItemMaps();
}

/// The story goes on from what was read.
void TitleScreen::OpenSaves() { MenuHotkeyHandler::OpenLoadWindowFor(Bind(this, &TitleScreen::Begin)); }

/// The keys are on the lantern, unless they are on the entry below.
void TitleScreen::Step(float) {
    const auto page = itemGroup->GetOwnerPage();
    if (!UiPageManager::IsMenuInputEnabled() || !page->AcceptsInput()) return;
    const auto pressed = [](InputButton button) { return InputManager::IsPressedButton(0, button); };
    // No focused item stands for the lantern: South then falls through to Begin at the end.
    if (pressed(InputButton::Up)) UiPageManager::SetPageFocus(itemGroup, nullptr);
    // The listing may still be running or have found nothing, so an entry that is switched off
    // must not get the focus.
    if (pressed(InputButton::Down) && goOnEntry->gameObject->IsActive()) goOnEntry->menuItem->Select();
    if (!pressed(InputButton::South)) return;
    if (page->focusedItem)
        page->focusedItem->PressFromBinding(InputButton::South, UiBindingPressType::Press);
    else
        Begin();
}

void Opening::Describe(Description& d) {
    d.Field("title", &Opening::title);
    d.Field("story", &Opening::story);
}

Task<> Opening::Run() {
    co_await Until([] { return SystemManager::Instance()->started; });
    while (true) {
        EntryStore::Initialise();  // nobody goes back from one story into another
        const auto titlePage = WindowRegistry::OpenWindow(title, sortOrder);
        // A missing page ends the wait as well, or the loop would hang here. The screen below is
        // then null, and the round goes straight on to the story.
        co_await Until([&] { return !titlePage || UiPageManager::IsPageOpen(titlePage); });
        UiPageManager::FadeIn(fadeSeconds);
        UiPageManager::SetMenuInputEnabled(true);
        const auto screen = titlePage ? titlePage->content->GetComponent<TitleScreen>() : nullptr;
        co_await Until([&] { return !screen || !screen->IsOpen(); });

        UiPageManager::FadeOut(fadeSeconds);
        co_await Until([] { return !UiPageManager::IsBusy(); });
        const auto storyPage = SystemApi::OpenWindowAsync(story, "", {});
        co_await Until([&] { return !storyPage; });
    }
}

}  // namespace mirelane
