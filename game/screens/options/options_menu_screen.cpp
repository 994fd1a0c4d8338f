/*
 * Runs the options menu on a working copy of the settings, which can leave it in two ways. A
 * normal Close writes the copy back and opens a window; RequestLanguageChange opens the language
 * window under a cover and closes without writing. In both cases `openedWindow` holds the page
 * that Finish hands the copy to before the menu may go, and `pendingLanguage` tells the two apart.
 * Tick adds the reset dialog as a stage of its own to those of the base class.
 */
#include "game/screens/options/options_menu_screen.h"

#include "game/core/system_api.h"
#include "game/foundation/parameters.h"
#include "game/message/notice/message_window_service.h"
#include "game/platform/system_manager.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/options/language_change_screen.h"
#include "game/screens/options/option_values.h"
#include "game/screens/options/text_language_page.h"

namespace mirelane {

static const Registered<OptionsMenuScreen> registeredOptionsMenuScreen;
static const Registered<UiScreenC> registeredUiScreenC;

void OptionsMenuScreen::Describe(Description& d) {
    ListScreen::Describe(d);
    d.Field("pageObjects", &OptionsMenuScreen::pageObjects);
    d.Field("tabCursor", &OptionsMenuScreen::tabCursor);
    d.Field("languageWindows", &OptionsMenuScreen::languageWindows);
    d.Field("coverWindow", &OptionsMenuScreen::coverWindow);
    d.Field("openMode", &OptionsMenuScreen::openMode);
    d.Method("SetDefaultMode", &OptionsMenuScreen::SetDefaultMode);
    d.Method("SetGameMenuMode", &OptionsMenuScreen::SetGameMenuMode);
    d.Method("RequestLanguageChange", &OptionsMenuScreen::RequestLanguageChange);
}

// Without settings the present store stays, but the menu still opens on its second tab.
void OptionsMenuScreen::SetPendingData(std::shared_ptr<ParameterStore> settings) {
    if (settings) workingStore = std::move(settings);
    openOnSecondTab = true;
}

// Opening.

void OptionsMenuScreen::Awake() {
    if (!workingStore) workingStore = std::make_shared<ParameterStore>(Parameters::CopyStore());
    pages.clear();
    // Place 1 is the spare. Tabs and `pages` share their numbers, so tab 1 shows `pageObjects[2]`
    // and tab 2 shows `pageObjects[3]`.
    for (const int place : {0, 2, 3})
        pages.emplace_back(Require(At(pageObjects, place), *this, "pageObjects"));
    currentPage = pages.front();
    ListScreen::Awake();
    Require(tabCursor, *this, "tabCursor");
    // Kept because Start may make another entry the confirmed one, and it is this view that must
    // get its alpha back.
    tabView = &confirmedEntry->gameObject->GetOrAddComponent<ViewComponent>();
    tabView->SetAlphaFactor(0);
    exitPrompt.impatient = false;
}

void OptionsMenuScreen::Start() {
    // Takes the flag back as it reads it: from here on, true means that the menu is closing for
    // another language, and IsChangingLanguage would otherwise say so from the start.
    const int first = std::exchange(openOnSecondTab, false) ? 1 : 0;
    confirmedEntry = At(entries, first);
    currentPage = At(pages, first);
    if (const auto page = currentPage.As<TextLanguagePage>()) page->openOnLanguage = first != 0;
    tabView->SetAlphaFactor(1);
    ListScreen::Start();
    EffectManager::StopEffect();
}

void OptionsMenuScreen::ChooseFirstEntry() {
    confirmedEntry->MarkChosen(true);
    SelectTab(*confirmedEntry, UiEventKind::PointerEnter);
}

void OptionsMenuScreen::OpenStep() {
    // Goes over `pageObjects` rather than `pages`, so that the spare is switched off too if there
    // is one.
    for (const auto& page : pageObjects)
        if (page) page->gameObject->SetActive(page.Get() == currentPage.Get());
    slidePanel->Play(true);
    UiPageManager::FadeIn(-1);
    GoTo(Stage::Opening);
}

bool OptionsMenuScreen::IsInTransition() const { return UiPageManager::IsBusy(); }

// While it is open.

bool OptionsMenuScreen::IsInteractive() const {
    return IsIn(Stage::Interactive) && !IsEditMode() && UiPageManager::IsMenuInputEnabled() &&
           IsOwnerPageHidden();
}

void OptionsMenuScreen::Tick(float deltaTime) {
    if (IsIn(OwnStage::AskingToReset)) ResetDialogStep();
    ListScreen::Tick(deltaTime);
}

void OptionsMenuScreen::SelectTab(UiItemSubclassC& tab, UiEventKind code) {
    if (IsEditMode()) return;
    if (IsApproach(code) || code == UiEventKind::Submit) {
        tabCursor->GetTransform().SetLocalPosition({tab.transform->LocalPosition().x, 0, 0});  // as raised
        SelectEntry(tab);
        SetTabsActive(true);
        RaiseTab(tab);
    }
    if (IsConfirm(code)) SwitchToTab(tab);
}

void OptionsMenuScreen::ResetTabPositions() {
    for (const auto& tab : entries) Lower(*tab);
}

void OptionsMenuScreen::RaiseTab(const UiItemSubclassC& tab) {
    // Lowers all tabs first, so that just this one stands raised whichever was raised before.
    ResetTabPositions();
    Raise(tab);
}

void OptionsMenuScreen::SetTabsActive(bool on) {
    SetEntriesLocked(on);
    tabCursor->SetActive(on);
}

void OptionsMenuScreen::RequestResetDialog() {
    if (IsIn(Stage::Interactive) && !IsEditMode()) GoTo(OwnStage::AskingToReset);
}

void OptionsMenuScreen::ResetDialogStep() {
    // The first tick only creates the dialog; the later ones update it until it is no longer
    // active.
    if (Entering()) {
        resetDialog = NoticeRequest::CreateWithParam(NoticeRequest::usualSortOrder,
                                                     SystemApi::GetTextByKey("options.reset"),
                                                     NoticeRequest::no, NoticeRequest::usualFade);
        return;
    }
    resetDialog->Update();
    if (resetDialog->IsActive()) return;
    // Read before DisposeDialog drops the dialog. Any answer but yes leaves the page as it is.
    const bool agreed = resetDialog->Result() == NoticeRequest::yes;
    DisposeDialog();
    GoTo(Stage::Interactive);
    if (agreed) currentPage.As<OptionsPage>()->ResetToDefaults();
}

// Closing.

void OptionsMenuScreen::Close(bool normalClose) {
    ListScreen::Close(normalClose);
    // When closing for another language, the copy isn't made the player's here; it travels on with
    // the language screen.
    if (!normalClose) return;
    Parameters::SetStore(*workingStore);
    openedWindow = MessageWindowService::ShowTimed(1);
}

// Place 2 stands for language 7, and nothing happens if that is the present one. An open mode of
// -1 counts as 0 and so takes the first of `languageWindows`.
void OptionsMenuScreen::RequestLanguageChange(int place) {
    const std::int32_t language = OptionValues::ValueAt(place);
    if (language == SystemManager::GetLanguageIndex() || !IsIn(Stage::Interactive)) return;
    // Both before anything opens: the language screen would wait for ever for a menu that stays.
    const WindowRecord& languageWindow = At(languageWindows, Mode());
    if (!coverWindow.prefab && coverWindow.prefabName.empty())
        throw NullReference(ToText() + " has nothing for coverWindow");

    // Above the language screen, which opens at 12.
    constexpr int coverSortOrder = 14;
    // Has to be set by the time Finish runs, which checks for a failed language page only if a
    // language is pending.
    pendingLanguage = language;
    openedWindow = WindowRegistry::OpenWindow(languageWindow, LanguageChangeScreen::sortOrder);
    coverPage = WindowRegistry::OpenWindow(coverWindow, coverSortOrder);
    openOnSecondTab = true;
    Close(false);
    // The change is already under way here, so returning early only leaves the glyphs of the font
    // in place.
    if (!AssetBundleManager::IsReady()) return;
    if (const auto font = AssetBundleManager::GetCurrentFontAsset()) font->DropGlyphs();
}

// While HandOverStep answers false nothing is finished, and the next call tries again.
void OptionsMenuScreen::Finish() {
    if (pendingLanguage && LanguageChangeScreen::DismissFailed(openedWindow, *this))
        GiveUpLanguageChange();
    else if (HandOverStep())
        FinishStep();
}

void OptionsMenuScreen::GiveUpLanguageChange() {
    WindowRegistry::ClosePageWindow(coverPage);
    // Before Close, which puts the saving window into `openedWindow`: with a language still
    // pending, Finish would check that window as if it were the language page. The cleared flag
    // below tells the opener that it can stay.
    pendingLanguage.reset();
    openOnSecondTab = false;
    Close(true);
}

bool OptionsMenuScreen::HandOverStep() {
    // The cast relies on the modes sharing their numbers: 0 is StartMenu and 1 is Story. On a
    // normal close no language is pending, and 0 is passed.
    return LanguageChangeScreen::HandOver(openedWindow, static_cast<LanguageChangeMode>(Mode()),
                                          pendingLanguage.value_or(0), workingStore);
}

void OptionsMenuScreen::FinishStep() {
    if (pendingLanguage) itemGroup->releasesAssets = false;  // it is opened again in a moment
    ListScreen::Finish();
}

}  // namespace mirelane
