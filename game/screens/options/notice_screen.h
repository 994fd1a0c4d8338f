#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/tasks/task.h"
#include "game/foundation/parameter_store.h"
#include "game/screens/common/menu_screen.h"
#include "game/screens/options/widgets/notice_list_slider.h"
#include "game/ui/items/ui_themed_button.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

enum class NoticeStep { Open, Show, Chosen, WaitForLanguageWindow, Finish, FollowOn, End };

/// Asks for the language at the first start. The language screen then opens it a second time; that one shows
/// nothing, saves, and goes on to the next window.
class NoticeScreen final : public MenuScreen {
public:
    /// The languages from the top; the cursor begins on the one that the game speaks so far, which is the
    /// system's. Each index is a place of `OptionValues`.
    std::vector<Ref<UiThemedButton>> entries;
    /// The first is that of the language screen.
    std::vector<WindowRecord> windowRecords;
    std::string followOnWindow = "logo";
    /// Optional: a note that comes and goes with the list.
    Ref<NoticeListSlider> note;
    /// The page of the options, if they were opened over this screen.
    Ref<UiPage> watchedPage;

    /// Before its first step: the language is chosen already.
    void SetStore(std::shared_ptr<ParameterStore> settings);

    // For its entries' events.
    void Confirm(int place);
    void ConfirmFocused();
    void GoToFinal() { GoTo(NoticeStep::FollowOn); }
    void OnOptionsWindowClosed(GameObject& window);
    void ResetOptionsMode();

    void OnPress(const UiItemEventRecord& event) override { PressObject(event.sender, event.kind); }
    /// False while it is switched off.
    bool PressObject(const Ref<GameObject>& sender, UiEventKind code);
    void OnItemPress(UiThemedButton& entry, UiEventKind code);
    void Tick(float deltaTime) override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    void OpenStep();
    Task<> BeginHandOver();
    static void MarkFirstRun();
    void End();

    int focusedIndex = 0;
    Ref<UiPage> languagePage;
    std::shared_ptr<ParameterStore> store;
    bool storeGiven = false;
    std::int32_t languageValue = 0;
};

class NoticeItemGroup final : public ControllerGroup<NoticeScreen> {};

}  // namespace mirelane
