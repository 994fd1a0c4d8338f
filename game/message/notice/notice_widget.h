#pragma once

#include "game/message/text/text_label_view.h"
#include "game/ui/controller_group.h"
#include "game/ui/menus/ui_menu_item.h"
#include "game/ui/screen_base.h"

namespace mirelane {

/// What a notice asks of the player.
enum class NoticeKind {
    Read,     // any click closes it
    Wait,     // it goes by itself
    Choose,   // one of two buttons
    Confirm,  // one button
    Leave,    // one button, the other one
};

/// A short text in a window of its own, with up to two buttons.
class NoticeWidgetController final : public ScreenBase, public IMenuItemHandler {
public:
    // Set by the prefab
    Ref<UiButtonItem> noticeItem;              // the window's body
    Ref<UiButtonItem> buttonHost;              // above the buttons, with their menu group
    std::array<Ref<UiButtonItem>, 4> buttons;  // the two to choose from, the one to confirm, the one to leave
    Ref<RichTextLabel> label;

    /// The number of the button that closed it, 0 without buttons; -1 before.
    int result = -1;

    /// `choice` 2 puts the keys on the second of two buttons.
    void Show(NoticeKind kind, std::string text, float fadeSeconds, int choice = -1);
    void Close(float fadeSeconds);
    /// Shown, and nobody has answered yet.
    bool IsWaiting() const { return state == State::Open; }

    void Awake() override;
    void Start() override;
    void Step(float deltaTime) override;
    bool OnItemEvent(const UiItemEventRecord& event) override;
    static void Describe(Description& d);

private:
    enum class State { Hidden, Opening, Open, Closing };

    bool HasButton(int index) const;
    void Answer(int index);

    NoticeKind kind = NoticeKind::Read;
    std::string text;
    float fadeSeconds = 0;
    State state = State::Hidden;
    bool selectSeen = false;  // the first selection is the notice's own, and makes no sound
    Ref<ViewComponent> view;
    Ref<TextLabelView> labelView;
    Ref<UiMenuItem> hostItem;
};

class NoticeWidget final : public ControllerGroup<NoticeWidgetController> {};

}  // namespace mirelane
