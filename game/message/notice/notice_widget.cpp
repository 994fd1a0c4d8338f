#include "game/message/notice/notice_widget.h"

#include "game/message/text/player_style.h"
#include "game/ui/menus/ui_menu_item_group.h"

namespace mirelane {
namespace {

const Registered<NoticeWidgetController> registeredNoticeWidgetController;
const Registered<NoticeWidget> registeredNoticeWidget;

constexpr float closeSeconds = 1.0f / 6;

}  // namespace

void NoticeWidgetController::Describe(Description& d) {
    d.Field("noticeItem", &NoticeWidgetController::noticeItem);
    d.Field("buttonHost", &NoticeWidgetController::buttonHost);
    d.Field("buttons", &NoticeWidgetController::buttons);
    d.Field("label", &NoticeWidgetController::label);
}

void NoticeWidgetController::Awake() {
    ScreenBase::Awake();
    Require(noticeItem, *this, "noticeItem");
    hostItem = RequireComponent<UiMenuItem>(*Require(buttonHost, *this, "buttonHost"));
    labelView = RequireComponent<TextLabelView>(*Require(label, *this, "label"));
    noticeItem->menuHandler = buttonHost->menuHandler = this;
    for (const auto& button : buttons) Require(button, *this, "buttons")->menuHandler = this;
    view = &gameObject->GetOrAddComponent<ViewComponent>();
    view->SetAlphaFactor(0);
}

void NoticeWidgetController::Start() {
    ApplyPlayerStyle(*label);
    UiPageManager::SetMenuInputEnabled(false);
}

bool NoticeWidgetController::HasButton(int index) const {
    switch (kind) {
        case NoticeKind::Choose: return index < 2;
        case NoticeKind::Confirm: return index == 2;
        case NoticeKind::Leave: return index == 3;
        default: return false;
    }
}

void NoticeWidgetController::Show(NoticeKind newKind, std::string newText, float seconds, int choice) {
    kind = newKind;
    text = std::move(newText);
    fadeSeconds = seconds;
    view->SetAlphaFactor(0);
    state = State::Hidden;
    if (kind == NoticeKind::Choose || kind == NoticeKind::Confirm) {
        const int first = kind == NoticeKind::Confirm ? 2 : choice == 2 ? 1 : 0;
        if (hostItem->subGroup) hostItem->subGroup->SetCurrent(At(buttons, first)->menuItem);
    }
    for (int i = 0; i < std::ssize(buttons); ++i) At(buttons, i)->gameObject->SetActive(HasButton(i));
    labelView->SetText(text);
    DisplayAnim::PlayMaterialFade(*view, 1, fadeSeconds);
    state = State::Opening;
}

void NoticeWidgetController::Close(float seconds) {
    UiPageManager::SetMenuInputEnabled(false);
    DisplayAnim::PlayMaterialFade(*view, 0, seconds);
    state = State::Closing;
}

void NoticeWidgetController::Step(float) {
    if (state == State::Open && kind == NoticeKind::Read) hostItem->Select();
    if (view->animating || (state != State::Opening && state != State::Closing)) return;
    UiPageManager::SetMenuInputEnabled(true);
    if (state == State::Closing) busy = false;  // its window goes
    state = state == State::Opening ? State::Open : State::Hidden;
}

void NoticeWidgetController::Answer(int index) {
    result = index;
    Close(closeSeconds);
}

bool NoticeWidgetController::OnItemEvent(const UiItemEventRecord& event) {
    const bool pressed = event.kind == UiEventKind::Submit || event.kind == UiEventKind::Click;
    if (kind == NoticeKind::Wait || state != State::Open) return true;
    const auto button = std::ranges::find_if(buttons, [&](const Ref<UiButtonItem>& b) {
        return b && Ref<GameObject>(b->gameObject) == event.sender;
    });
    if (button == buttons.end()) {
        const bool onNotice =
            event.sender == Ref(noticeItem->gameObject) || event.sender == Ref(buttonHost->gameObject);
        if (kind == NoticeKind::Read && pressed && onNotice) Answer(0);
        return true;
    }
    UiButtonItem& item = **button;
    if (event.kind == UiEventKind::PointerEnter) item.OnMenuSelect();
    if (event.kind == UiEventKind::Select && std::exchange(selectSeen, true))
        item.Press(static_cast<int>(event.kind));
    if (pressed) {
        const bool cancelled =
            event.kind == UiEventKind::Submit && item.pageOwner->lastBindingButton == InputButton::East;
        item.Press(cancelled ? PressCode::Cancel : PressCode::Confirm);
        Answer(static_cast<int>(button - buttons.begin()));
    }
    return true;
}

}  // namespace mirelane
