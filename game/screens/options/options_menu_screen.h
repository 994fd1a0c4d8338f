#pragma once

#include <array>
#include <memory>
#include <vector>

#include "game/foundation/parameter_store.h"
#include "game/message/notice/notice_request.h"
#include "game/screens/common/list_screen.h"
#include "game/screens/options/i_options_menu.h"
#include "game/screens/options/options_page.h"
#include "game/ui/windows/window_manager.h"

namespace mirelane {

/// The options: three tabs over pages that change a copy of the player's settings. Closing makes that copy
/// the player's. Choosing another language closes the menu too, but sends the copy on a round trip through
/// the language screen and the menu's opener, back into a new menu.
class OptionsMenuScreen final : public ListScreen, public IOptionsMenu {
public:
    static constexpr int defaultMode = 0, gameMenuMode = 1;

    // Set by the prefab.

    /// The tabs show the first, the third and the fourth. The second is a spare, and may be missing.
    std::array<Ref<OptionsPage>, 4> pageObjects;
    /// Sits on the selected tab for as long as the keys are the tabs'.
    Ref<GameObject> tabCursor;
    /// The windows of the language screen, by the open mode.
    std::vector<WindowRecord> languageWindows;
    /// What the player looks at while the language changes.
    WindowRecord coverWindow;

    // For whoever opens it.

    /// Tells from where the menu was opened. Until somebody says, it counts as the default.
    int openMode = -1;
    /// Set when the menu has closed for another language, so that its opener has to go as well.
    bool openOnSecondTab = false;
    bool IsChangingLanguage() const override { return openOnSecondTab; }
    void SetDefaultMode() override { openMode = defaultMode; }
    void SetGameMenuMode() { openMode = gameMenuMode; }
    /// Before its start: it goes on with the settings of the menu before it, at the choice of the language.
    void SetPendingData(std::shared_ptr<ParameterStore> settings) override;

    // For its pages.

    bool IsInStory() const { return openMode == gameMenuMode; }
    std::shared_ptr<ParameterStore> workingStore;
    Ref<UiItemSubclassC> GetTab(int place) const { return GetEntry(place); }
    /// True gives the keys to the tabs, and shows their cursor.
    void SetTabsActive(bool on);
    void SetTabNavigation(const TabNavigationTargets& targets) { SetEntryTexts(targets); }
    /// Asks the player, and on a yes resets the page that is shown.
    void RequestResetDialog();
    /// Changes to the language at that place of the `OptionValues`, unless it is the present one.
    void RequestLanguageChange(int place);
    /// The player may change something: nothing fades, asks or closes, and no window lies above.
    bool IsInteractive() const;

    void SelectTab(UiItemSubclassC& tab, UiEventKind code);
    /// Does nothing for the tab whose page is shown.
    void SwitchToTab(UiItemSubclassC& tab) { ChangePage(tab); }
    void ResetTabPositions();
    /// Raises this tab, and lowers the others.
    void RaiseTab(const UiItemSubclassC& tab);
    void EntryPress(UiItemSubclassC& tab, UiEventKind code) override { SelectTab(tab, code); }
    /// A normal close keeps the settings, and saves them.
    void Close(bool normalClose) override;

    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    /// Beyond those of any screen of tabs.
    enum class OwnStage { AskingToReset = static_cast<int>(Stage::Finished) + 1 };

    void ChooseFirstEntry() override;
    void OpenStep() override;
    bool IsInTransition() const override;
    void ShowBackdrop() override { UiPageManager::FadeOut(-1); }
    void Finish() override;

    void ResetDialogStep();
    void DisposeDialog() { resetDialog.reset(); }
    /// False while the window that is to take over has nothing to take it with.
    bool HandOverStep();
    void FinishStep();
    /// Without its screen the menu closes as it always does.
    void GiveUpLanguageChange();
    int Mode() const { return std::max(openMode, defaultMode); }

    Ref<ViewComponent> tabView;
    NoticeRequest::Pointer resetDialog;
    Ref<UiPage> openedWindow;  // that of the language, or the one that saves
    Ref<UiPage> coverPage;
    std::optional<std::int32_t> pendingLanguage;
};

/// The group of the options, by which other screens know their window.
class UiScreenC final : public ControllerGroup<OptionsMenuScreen, UiWindow> {};

}  // namespace mirelane
