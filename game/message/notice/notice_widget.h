#pragma once

#include "game/message/notice/i_notice_view.h"
#include "game/message/text/text_label_view.h"
#include "game/ui/controller_group.h"
#include "game/ui/menus/ui_menu_item.h"

namespace mirelane {

/// A short text in a window of its own, with up to two buttons. A button answers with its `index`.
class NoticeWidgetController : public Component, public INoticeView, public IMenuItemHandler {
public:
    // Set by the prefab
    Ref<UiButtonItem> noticeItem;              // the window's body
    Ref<UiButtonItem> buttonHost;              // above the buttons, with their menu group
    std::array<Ref<UiButtonItem>, 4> buttons;  // the two to choose from, the one to confirm, the one to leave
    Ref<RichTextLabel> label;

    void ShowMode0(std::string_view text, float fadeSeconds) override { Show(Mode::Read, text, fadeSeconds); }
    void ShowMode1(std::string_view text, float fadeSeconds) override { Show(Mode::Wait, text, fadeSeconds); }
    void ShowMode2(std::string_view text, int choice, float fadeSeconds) override;
    void ShowMode3(std::string_view text, float fadeSeconds) override;
    /// Shows the other single button, and leaves the keys where they are.
    void ShowMode4(std::string_view text, float fadeSeconds) { Show(Mode::Leave, text, fadeSeconds); }
    void Close(float fadeSeconds) override;

    int LastResult() const override { return lastResult; }
    bool IsOpen() const override { return state != State::Closed; }
    /// Shown, and nobody has answered yet.
    bool IsWaiting() const { return state == State::Waiting; }

    void ShowLayoutA() { ShowButtons({0, 1}); }
    void ShowLayoutB() { ShowButtons({2}); }
    void ShowLayoutC() { ShowButtons({3}); }
    void HideButtons() { ShowButtons({}); }

    void Awake() override;
    void Start() override;
    void Step(float deltaTime) override;
    bool OnItemEvent(const UiItemEventRecord& event) override;
    static void Describe(Description& d);

private:
    enum class Mode { Read, Wait, Choose, Confirm, Leave };
    enum class State { Unused, Asked, Opening, Waiting, Closing, Closed };

    void Show(Mode newMode, std::string_view markup, float seconds);
    void PutKeysOn(std::size_t button);
    void ShowButtons(std::initializer_list<std::size_t> shown);
    void Open();
    void Finish();
    void Answer(int number);

    Mode mode = Mode::Read;
    State state = State::Unused;
    std::string text;
    float openSeconds = 0;
    int result = -1, lastResult = 0;
    bool selectSeen = false;  // the first selection is the notice's own, and makes no sound
    Ref<ViewComponent> view;
    Ref<TextLabelView> labelView;
    Ref<UiMenuItem> hostItem;
};

class NoticeWidget final : public ControllerGroup<INoticeView> {};

}  // namespace mirelane
