/*
 * Runs the first choice of a language as steps that Tick drives. Without a given store, the list
 * is shown, a press leads to Confirm, and a task waits for the language page to load; Tick then
 * hands over the language and the store, and ends the screen. With a store from SetStore the list
 * is skipped, and the screen opens the windows that follow and ends. `languageValue` and
 * `languagePage` carry the choice from Confirm to the hand-over.
 */
#include "game/screens/options/notice_screen.h"

#include "engine/tasks/waits.h"
#include "game/foundation/parameters.h"
#include "game/message/history/entry_store.h"
#include "game/message/notice/message_window_service.h"
#include "game/platform/system_manager.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/common/menu_windows.h"
#include "game/screens/common/ui_window_id.h"
#include "game/screens/options/language_change_screen.h"
#include "game/screens/options/option_values.h"
#include "game/screens/options/options_menu_screen.h"
#include "game/ui/menus/menu_column.h"

namespace mirelane {
namespace {

const Registered<NoticeScreen> registeredNoticeScreen;
const Registered<NoticeItemGroup> registeredNoticeItemGroup;

constexpr float noteSeconds = 0.5f;

}  // namespace

void NoticeScreen::Describe(Description& d) {
    d.Field("entries", &NoticeScreen::entries);
    d.Field("windowRecords", &NoticeScreen::windowRecords);
    d.Field("followOnWindow", &NoticeScreen::followOnWindow);
    d.Field("note", &NoticeScreen::note);
    d.Method("Confirm", &NoticeScreen::Confirm);
    d.Method("ConfirmFocused", &NoticeScreen::ConfirmFocused);
    d.Method("GoToFinal", &NoticeScreen::GoToFinal);
    d.Method("ResetOptionsMode", &NoticeScreen::ResetOptionsMode);
}

void NoticeScreen::Awake() {
    MenuScreen::Awake();
    Require(entries, *this, "entries");
    // A store that SetStore gave earlier is kept; otherwise the screen works on a copy of the
    // settings.
    if (!store) store = std::make_shared<ParameterStore>(Parameters::CopyStore());
}

void NoticeScreen::Start() {
    EntryStore::Initialise();
    std::vector<Ref<UiMenuItem>> column;
    for (const auto& entry : entries) column.push_back(entry->menuItem);
    LinkColumn(column);
}

// The flag is needed because Awake fills `store` as well, so a store that is there doesn't show
// that it was given. OpenStep reads the flag, so a call after that step no longer skips the list.
void NoticeScreen::SetStore(std::shared_ptr<ParameterStore> settings) {
    store = std::move(settings);
    storeGiven = true;
}

void NoticeScreen::Tick(float) {
    switch (Current<NoticeStep>()) {
        case NoticeStep::Open: OpenStep(); break;
        case NoticeStep::Show:
            if (UiPageManager::IsBusy()) break;
            // Whoever has clicked through what came before hasn't chosen a language.
            if (!UiPageManager::IsMenuInputEnabled()) UiPageManager::CloseClickSeries();
            // Undoes the lock that OpenStep set, once the page manager is no longer busy.
            itemGroup->SetPageInputAllowed(true);
            UiPageManager::SetMenuInputEnabled(true);
            break;
        case NoticeStep::WaitForLanguageWindow:
            if (UiPageManager::IsBusy()) break;
            // Tried again on each tick until HandOver answers true. Ending earlier would leave the
            // language screen without its task.
            if (LanguageChangeScreen::HandOver(languagePage, LanguageChangeMode::FirstRun, languageValue,
                                               store))
                GoTo(NoticeStep::Finish);
            break;
        case NoticeStep::FollowOn:
            // Opens both windows and ends in the same tick; staying in this step would open them
            // again on the next.
            MessageWindowService::ShowTimed(1);
            WindowRegistry::Open(followOnWindow, menuSortOrder);
            [[fallthrough]];
        case NoticeStep::Finish: End(); break;
        // Nothing to do here while Chosen lasts: BeginHandOver moves on from it, and OnItemPress
        // takes no presses outside Show.
        case NoticeStep::Chosen:
        case NoticeStep::End: break;
    }
}

void NoticeScreen::OpenStep() {
    UiPageManager::SetMenuInputEnabled(false);
    itemGroup->SetPageInputAllowed(false);
    if (storeGiven) return GoToFinal();
    // Entries are matched by place, not by language value: language 7 is at place 2, so the entry
    // with index 2 gets the cursor. A language that isn't offered gives -1, and with no entry of
    // that index the first one is taken.
    const int spoken = OptionValues::IndexOf(SystemManager::GetLanguageIndex());
    const auto first = std::ranges::find_if(entries, [&](const auto& it) { return it->index == spoken; });
    UiThemedButton& entry = first == entries.end() ? *entries.front() : **first;
    // Lets ConfirmFocused work before the player has moved.
    focusedIndex = entry.index;
    entry.OnMenuSelect();
    if (note) note->Show(noteSeconds, noteSeconds);
    UiPageManager::FadeIn(-1);
    GoTo(NoticeStep::Show);
}

void NoticeScreen::End() { EndIn(NoticeStep::End); }

// True says that the screen is running, even if the sender is none of its entries.
bool NoticeScreen::PressObject(const Ref<GameObject>& sender, UiEventKind code) {
    if (!IsRunning()) return false;
    if (const auto entry = FindByObject(entries, sender)) OnItemPress(*entry, code);
    return true;
}

void NoticeScreen::OnItemPress(UiThemedButton& entry, UiEventKind code) {
    using enum UiEventKind;
    if (!IsIn(NoticeStep::Show)) return;
    if (code == PointerEnter) return entry.OnMenuSelect();
    // A Submit counts only when it came from the South button. From another button it is dropped,
    // and doesn't move the focus either.
    const bool takes =
        code == Click || (code == Submit && entry.pageOwner->lastBindingButton == InputButton::South);
    if (takes) entry.SendCode(code);
    if (!takes && code != Select) return;
    focusedIndex = entry.index;
    UiPageManager::SetPageFocus(itemGroup, entry.menuItem);
}

void NoticeScreen::ConfirmFocused() { Confirm(focusedIndex); }

// ValueAt clamps the place, so 2 gives language 7, and 9 gives the last one, 8.
void NoticeScreen::Confirm(int place) {
    languageValue = OptionValues::ValueAt(place);
    languagePage = WindowRegistry::OpenWindow(At(windowRecords, 0), LanguageChangeScreen::sortOrder);
    // Before the task starts, since that sets the next step itself, and a later GoTo here would
    // overwrite it.
    GoTo(NoticeStep::Chosen);
    BeginHandOver();
}

/// Only with a screen to hand over to. Else the player stays in the list, and is asked again next time.
Task<> NoticeScreen::BeginHandOver() {
    co_await Until([this] { return !languagePage || languagePage->content; });
    // Nothing has been faded or locked up to here, so going back to Show is enough for the player
    // to choose again.
    if (LanguageChangeScreen::DismissFailed(languagePage, *this)) {
        GoTo(NoticeStep::Show);
        co_return;
    }
    if (note) note->Hide(noteSeconds, 0);
    UiPageManager::FadeOut(-1);
    UiPageManager::SetMenuInputEnabled(false);
    itemGroup->fadeInAfterClose = false;
    itemGroup->releasesAssets = false;  // it is opened again in a moment
    MarkFirstRun();
    GoTo(NoticeStep::WaitForLanguageWindow);
}

// Once the variable is set, later calls return early and leave the effect alone. Without a
// variable table nothing is recorded, but the effect is still selected.
void NoticeScreen::MarkFirstRun() {
    constexpr int chosen = static_cast<int>(UiWindowId::LanguageChosen);
    if (VariableTable* variables = SystemManager::GetVariableTable()) {
        if (variables->GetInt(chosen) != 0) return;
        variables->SetInt(chosen, 1);
    }
    EffectManager::SelectFirst();
}

void NoticeScreen::OnOptionsWindowClosed(GameObject& window) {
    // The options menu keeps this flag set when it has closed for another language. After an
    // ordinary close this screen stays as it is.
    if (!RequireComponent<UiScreenC>(window.GetTransform())->controller->openOnSecondTab) return;
    itemGroup->releasesAssets = false;
    GoToFinal();
}

void NoticeScreen::ResetOptionsMode() {
    const auto options = watchedPage ? watchedPage->content.As<UiScreenC>() : nullptr;
    if (options && Entering()) options->controller->SetDefaultMode();
}

}  // namespace mirelane
