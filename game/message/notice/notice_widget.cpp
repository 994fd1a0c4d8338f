/*
 * Runs a notice as a small state machine on its window. A show call only records mode, text and
 * fade time and sets `Asked`; `Step` then opens the notice and takes it through `Opening` to
 * `Waiting`. An accepted press, or `Close` from outside, starts `Closing`, and when that fade ends
 * `Finish` publishes the answer. Menu input is a shared switch, turned off and on along the way,
 * so a closing notice has to be stepped to its end to give it back.
 */
#include "game/message/notice/notice_widget.h"

#include "game/message/text/player_style.h"
#include "game/message/text/text_markup.h"
#include "game/ui/menus/ui_menu_item_group.h"
#include "game/ui/ui_page_manager.h"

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
    Require(noticeItem, *this, "noticeItem");
    hostItem = RequireComponent<UiMenuItem>(*Require(buttonHost, *this, "buttonHost"));
    labelView = RequireComponent<TextLabelView>(*Require(label, *this, "label"));
    RequireComponent<UiItemGroup>(*this);
    // Events of the notice, of the host and of the buttons thus all arrive at `OnItemEvent`.
    noticeItem->menuHandler = buttonHost->menuHandler = this;
    for (const auto& button : buttons) {
        Require(button, *this, "buttons")->menuHandler = this;
        button->autoPress = false;  // the notice sounds for it, as it may refuse a press
    }
    view = &gameObject->GetOrAddComponent<ViewComponent>();
    view->SetAlphaFactor(0);
}

void NoticeWidgetController::Start() {
    ApplyPlayerStyle(*label);
    UiPageManager::SetMenuInputEnabled(false);
}

void NoticeWidgetController::ShowMode2(std::string_view markup, int choice, float fadeSeconds) {
    Show(Mode::Choose, markup, fadeSeconds);
    // Choice 2 is index 1 in `buttons`; any other choice gives index 0.
    PutKeysOn(choice == 2 ? 1 : 0);
}

void NoticeWidgetController::ShowMode3(std::string_view markup, float fadeSeconds) {
    Show(Mode::Confirm, markup, fadeSeconds);
    // The single button is the third in `buttons`, so the list needs at least three.
    PutKeysOn(2);
}

void NoticeWidgetController::Show(Mode newMode, std::string_view markup, float seconds) {
    mode = newMode;
    noticeItem->autoPress = mode == Mode::Read;  // beside its buttons, a press does nothing
    text = TextMarkup::ConvertTags(markup, false);
    openSeconds = seconds;
    view->SetAlphaFactor(0);
    state = State::Asked;
}

void NoticeWidgetController::PutKeysOn(std::size_t button) {
    if (hostItem->subGroup) hostItem->subGroup->SetCurrent(buttons[button]->menuItem);
}

void NoticeWidgetController::ShowButtons(std::initializer_list<std::size_t> shown) {
    // For {0, 1} the first two buttons are active and the rest are switched off; an empty list
    // hides them all.
    for (std::size_t i = 0; i < buttons.size(); ++i)
        buttons[i]->gameObject->SetActive(std::ranges::count(shown, i) > 0);
}

void NoticeWidgetController::Close(float fadeSeconds) {
    UiPageManager::SetMenuInputEnabled(false);
    DisplayAnim::PlayMaterialFade(*view, 0, fadeSeconds);
    state = State::Closing;
}

void NoticeWidgetController::Step(float) {
    if (state == State::Asked) Open();
    // Repeated on each step to keep the selection on the host, one of the two senders whose press
    // closes a notice of this mode.
    if (state == State::Waiting && mode == Mode::Read) hostItem->Select();
    // The screens below go on, and may switch menu input off for reasons of their own.
    if (state == State::Waiting && mode != Mode::Wait && GetComponent<UiItemGroup>()->OwnerPageAcceptsInput())
        UiPageManager::SetMenuInputEnabled(true);
    // A running fade holds the state, so `Waiting` and `Finish` come only once the notice has
    // fully appeared or gone.
    if (view->animating) return;
    if (state == State::Opening) {
        UiPageManager::SetMenuInputEnabled(true);
        state = State::Waiting;
    } else if (state == State::Closing) {
        Finish();
    }
}

void NoticeWidgetController::Open() {
    switch (mode) {
        case Mode::Choose: ShowLayoutA(); break;
        case Mode::Confirm: ShowLayoutB(); break;
        case Mode::Leave: ShowLayoutC(); break;
        default: HideButtons();
    }
    labelView->SetText(text);
    DisplayAnim::PlayMaterialFade(*view, 1, openSeconds);
    state = State::Opening;
    // Whoever knows the way is choosing already. No answer is taken before the notice stands.
    if (mode == Mode::Choose) UiPageManager::SetMenuInputEnabled(true);
}

void NoticeWidgetController::Finish() {
    UiPageManager::SetMenuInputEnabled(true);
    labelView->SetText("");
    // Handed over only here, so `LastResult` keeps the earlier answer while the notice fades out.
    lastResult = result;
    state = State::Closed;
}

void NoticeWidgetController::Answer(int number) {
    result = number;
    Close(closeSeconds);
}

bool NoticeWidgetController::OnItemEvent(const UiItemEventRecord& event) {
    // Counts as handled without any effect. After an accepted press the state is `Closing`, so a
    // second one can't change the answer.
    if (mode == Mode::Wait || (event.IsPress() && state != State::Waiting)) return true;
    const auto isSender = [&](const Ref<UiButtonItem>& item) {
        return event.sender == Ref(item->gameObject);
    };
    const auto button = std::ranges::find_if(buttons, isSender);
    if (button == buttons.end()) {
        if (mode == Mode::Read && event.IsPress() && (isSender(noticeItem) || isSender(buttonHost)))
            Answer(0);
        return true;
    }
    UiButtonItem& item = **button;
    if (event.kind == UiEventKind::PointerEnter) item.OnMenuSelect();
    // The first select only sets the flag; from the second on, the button is pressed with the
    // select code.
    if (event.kind == UiEventKind::Select && std::exchange(selectSeen, true))
        item.Press(static_cast<int>(event.kind));
    if (event.IsPress()) {
        // A submit made with the East button changes only the press code. The answer is the item's
        // index either way.
        const bool cancelled =
            event.kind == UiEventKind::Submit && item.pageOwner->lastBindingButton == InputButton::East;
        item.Press(cancelled ? PressCode::Cancel : PressCode::Confirm);
        Answer(item.index);
    }
    return true;
}

}  // namespace mirelane
