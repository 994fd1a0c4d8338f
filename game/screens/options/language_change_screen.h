#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "game/foundation/parameter_store.h"
#include "game/screens/common/menu_screen.h"

namespace mirelane {

/// Where the language was chosen, and so where the player gets back to.
enum class LanguageChangeMode { Untold = -1, StartMenu, Story, FirstRun };

enum class LanguageChangeStep {
    Wait,
    ReopenMenu,
    RestoreGame,
    ReopenNotice,
    FirstAnnouncement,
    SecondAnnouncement,
    End,
};

/// Changes the language, unseen. It waits until the screen that asked for it is gone, has everything loaded
/// anew, opens that screen again with the settings that were being changed, and saves once the player is
/// back.
class LanguageChangeScreen final : public MenuScreen {
public:
    static constexpr int sortOrder = 12;

    /// The class of the group of the window that follows the first choice of a language.
    std::string afterFirstRun = "LogoSequenceItems";

    void Begin(LanguageChangeMode from, std::int32_t language, std::shared_ptr<ParameterStore> settings);
    bool HasData() const { return data != nullptr; }
    /// Gives the language screen on a newly opened page its task. False as long as the page shows neither
    /// that screen nor the window that saves; without a page there is nothing to wait for.
    static bool HandOver(const Ref<UiPage>& page, LanguageChangeMode from, std::int32_t language,
                         std::shared_ptr<ParameterStore> settings);
    /// True when a page was opened for this screen and is gone, or shows something else. The page is closed,
    /// and the log says so in the name of whoever asked for it.
    static bool DismissFailed(const Ref<UiPage>& page, const Component& asker);

    void ApplyLanguage(LanguageChangeStep next);

    void Tick(float deltaTime) override;
    static void Describe(auto& v) { v.Field("afterFirstRun", &LanguageChangeScreen::afterFirstRun); }

private:
    void WaitForCaller();
    /// Opens a page and holds it back; answers its controller once, when that can be given the settings. A
    /// page of another kind is named in the log, and stays held.
    template <class Group, class Open>
    auto Reopen(Open open) -> decltype(Group::controller);
    void ReopenMenuStep();
    void RestoreGameStep();
    void ReopenNoticeStep();
    void AnnounceOnceOpen(std::string_view groupClass, LanguageChangeStep next);

    LanguageChangeMode mode = LanguageChangeMode::Untold;
    std::int32_t languageValue = 0;
    std::shared_ptr<ParameterStore> data;
    Ref<UiPage> openedPage;
};

/// Its page doesn't open before the screen has been told what to do.
class UiScreenH final : public ControllerGroup<LanguageChangeScreen> {
public:
    bool HasData() const { return controller && controller->HasData(); }
    Task<> WaitForData();
    Task<> WaitReadyAsync() override { return WaitForData(); }
};

}  // namespace mirelane
