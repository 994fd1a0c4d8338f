/*
 * Lays out the choices as a column, takes the player's answer and plays the window's coming and
 * going. The step carries it: Build sets Appearing, Update turns that into Waiting once nothing
 * moves, a pick, a timeout or Finish leads through Close to Closing, and Update ends with Finished
 * when all is still again. Pointers reach the buttons only while it is Waiting. The list has the
 * order on the screen, while each choice keeps the index under which it was added, and that index
 * is what the controller gets as the selection.
 */
#include "game/message/choices/script_window_group.h"
#include "game/animation/transform_ext.h"

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/interface/graphic.h"
#include "game/animation/looks/view_component.h"
#include "game/core/advance_controller.h"
#include "game/foundation/game_time.h"
#include "game/message/choices/script_window_controller.h"
#include "game/ui/menus/menu_column.h"
#include "game/ui/menus/ui_menu_item_group.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {
namespace {

const Registered<ScriptWindowGroup> registeredScriptWindowGroup;

constexpr float fadeSeconds = 0.25f;
constexpr float readingSeconds = 0.5f;  // before an answer can be clicked

/// Whether pointers find it.
void SetReachable(const IScriptChoice& choice, bool on) {
    RequireComponent<Graphic>(*choice.GetButton())->raycastTarget = on;
}

}  // namespace

void ScriptWindowGroup::Initialise() {
    UiItemGroup::Initialise();
    RequireComponent<UiMenuItemGroup>(*this);
    // Starts invisible; Build fades it in.
    view->SetAlphaFactor(0);
}

void ScriptWindowGroup::Release() {
    UiItemGroup::Release();
    ClearChoices();
}

// The column.

void ScriptWindowGroup::AddChoiceText(const Ref<IScriptChoice>& choice, std::string text,
                                      const IScriptChoice::Parameters& parameters) {
    // The size before the choice is appended is its index: the first gets 0, the second 1. So the
    // setup has to come before AddChoice.
    choice->SetupText(flagBank, static_cast<std::int32_t>(choices.size()), std::move(text), parameters);
    AddChoice(choice);
}

void ScriptWindowGroup::AddChoiceTextId(const Ref<IScriptChoice>& choice, std::int32_t textId,
                                        const IScriptChoice::Parameters& parameters) {
    choice->SetupTextId(flagBank, static_cast<std::int32_t>(choices.size()), textId, parameters);
    AddChoice(choice);
}

void ScriptWindowGroup::AddChoice(const Ref<IScriptChoice>& choice) {
    // Stays so until Update reaches Waiting, so a column that is still coming in can't be clicked.
    SetReachable(*choice, false);
    choice->GetButton()->menuHandler = this;
    choices.push_back(choice);
}

void ScriptWindowGroup::ClearChoices() {
    // The list is already empty when the first object is destroyed, so nothing finds a choice in
    // it that is on its way out.
    for (const auto& choice : std::exchange(choices, {}))
        if (choice) Destroy(choice->GetGameObject());
}

void ScriptWindowGroup::RefreshMenuItem() {
    if (menuItem) menuItem->ClearBindings();
}

Ref<IScriptChoice> ScriptWindowGroup::FindChoiceByObject(const Ref<GameObject>& object) const {
    for (const auto& choice : choices)
        if (object == Ref(choice->GetButton()->gameObject)) return choice;
    return {};
}

void ScriptWindowGroup::Build(std::int32_t focused, bool shuffle, float baseY, float spacing) {
    // Works from the back: each pass settles one place by a swap, so three choices take two
    // passes. It has to come before the links and the heights, since both follow the order of the
    // list. The index of a choice doesn't change with it.
    if (shuffle)
        for (std::size_t left = choices.size(); left > 1; --left)
            std::swap(choices[left - 1], At(choices, RandomRange(0, static_cast<std::int32_t>(left))));
    LinkChoices();

    const auto count = static_cast<float>(choices.size());
    // Three choices with baseY 0 and spacing 120 start at 180 and stand at 180, 60 and -60; two
    // stand at 120 and 0; a single one stands at baseY. For three, the addon comes to 180 + 90 =
    // 270.
    float y = baseY + (count > 1 ? count * 0.5f * spacing : 0);
    if (addon) TransformExt::SetLocalPositionY(addon->GetGameObject()->GetTransform(), y + spacing * 0.75f);
    for (std::int32_t position = 0; const auto& choice : choices) {
        TransformExt::SetLocalPositionY(choice->GetGameObject()->GetTransform(), y);
        choice->Present(position++);
        y -= spacing;
    }
    DisplayAnim::PlayMaterialFade(*view, 1, fadeSeconds);
    focusedPosition = focused;
    step = Step::Appearing;
}

/// Up and down lead through the column and round its ends; at first they lead into it.
void ScriptWindowGroup::LinkChoices() {
    GetComponent<UiMenuItemGroup>()->Collect();
    BuildItemMap();
    const auto page = GetOwnerPage();
    if (page) {
        page->BuildItemMap();
        page->fallbackItem = menuItem;
    }
    std::vector<Ref<UiMenuItem>> column;
    for (const auto& choice : choices) column.push_back(choice->GetButton()->menuItem);
    LinkColumn(column);
    // The group's own item loses its old bindings before it gets new ones below; with an empty
    // column it is left without any.
    RefreshMenuItem();
    if (column.empty()) return;
    // Down leads to the topmost choice just as Up does.
    for (const auto button : {InputButton::Up, InputButton::Down}) Lead(*menuItem, button, column.front());
}

// Its life.

void ScriptWindowGroup::Update(float deltaTime) {
    if (!IsIdle()) return;
    // Worked out anew from the choices each time, so it falls back to -1 when none of them has the
    // focus.
    focusedPosition = -1;
    bool moving = view->animating;
    for (const auto& choice : choices) {
        choice->Tick(deltaTime);
        moving |= choice->IsAnimating();
        if (choice->IsFocused()) focusedPosition = choice->GetPosition();
    }
    // The countdown doesn't wait for animations; only the changes of step below do.
    if (step == Step::Waiting) return CountDown();
    // An unbuilt window stays as it is while choices are still being added, and a finished one has
    // nothing left to do.
    if (moving || (step != Step::Appearing && step != Step::Closing)) return;
    UiPageManager::SetMenuInputEnabled(true);
    if (step == Step::Appearing) {
        for (const auto& choice : choices) {
            SetReachable(*choice, true);
            // Counted from the moment when everything stands still, not from the opening of the
            // window.
            choice->GetButton()->clicksFrom = Clock::Now() + readingSeconds;
        }
        step = Step::Waiting;
    } else {
        RefreshMenuItem();
        // IsActive is false from here on, which makes the controller close the page.
        step = Step::Finished;
    }
}

void ScriptWindowGroup::CountDown() {
    if (const auto page = GetOwnerPage(); page && !page->AcceptsInput()) return;  // nobody could answer
    const bool isTimed = timeLimit > 0;
    if (isTimed) timeLeft -= GameTime::DeltaTime();
    // The controller makes an addon only for a limit above 0, so the divisor isn't 0. With 2.5 of
    // 10 seconds left the value is 0.25; in the last step it can fall a little below 0.
    if (addon) addon->SetValue(timeLeft / timeLimit);
    // Without a limit, an empty window ends at once instead of holding up the story for ever; with
    // one, it still runs out its time.
    if (isTimed ? timeLeft <= 0 : choices.empty()) Timeout();  // nobody can pick from none
}

// What the player does.

bool ScriptWindowGroup::HandleEvent(const UiItemEventRecord& event) {
    const auto choice = FindChoiceByObject(event.sender);
    // In the other steps, and for senders that are no choice, the event goes straight to the base
    // class.
    if (choice && step == Step::Waiting && choice->GetButton()->Takes(event)) {
        switch (event.kind) {
            case UiEventKind::PointerEnter: choice->GetButton()->OnMenuSelect(); break;
            case UiEventKind::PointerDown: OnChoicePointerDown(*choice); break;
            case UiEventKind::Click: OnChoiceClick(*choice); break;
            case UiEventKind::Submit:
                // A submit for a choice without the focus ends here; the base class doesn't see
                // it.
                if (!OnChoiceSubmit(*choice)) return false;
                break;
            default: break;
        }
    }
    return UiItemGroup::HandleEvent(event);
}

bool ScriptWindowGroup::OnItemEvent(const UiItemEventRecord& event) {
    // Unlike HandleEvent this doesn't ask for the step, so the focus is followed while the column
    // comes and goes, too.
    const auto choice = FindChoiceByObject(event.sender);
    if (choice && event.kind == UiEventKind::Select) OnChoiceSelect(*choice);
    if (choice && event.kind == UiEventKind::Deselect) OnChoiceDeselect(*choice);
    return true;
}

void ScriptWindowGroup::OnChoicePointerDown(IScriptChoice& choice) {
    choice.SetFocused(true);
    choice.SetPressed(true);
}

void ScriptWindowGroup::OnChoiceClick(IScriptChoice& choice) {
    Pick(choice);
    choice.SetActivated(true);
    choice.SetPressed(false);
}

void ScriptWindowGroup::OnChoiceSelect(IScriptChoice& choice) {
    choice.SetFocused(true);
    // One that had lost the keys to another window still looks as if it had them.
    for (const auto& other : choices)
        if (other->IsFocused() && !other->GetButton()->highlighted) other->GetButton()->OnMenuDeselect();
}

void ScriptWindowGroup::OnChoiceDeselect(IScriptChoice& choice) {
    choice.SetFocused(false);
    choice.SetActivated(false);
}

bool ScriptWindowGroup::OnChoiceSubmit(IScriptChoice& choice) {
    if (!choice.IsFocused()) return false;
    Pick(choice);
    return true;
}

void ScriptWindowGroup::Pick(const IScriptChoice& choice) {
    choice.GetButton()->Press(PressCode::Confirm);
    Decide(choice.GetButton()->gameObject);
}

void ScriptWindowGroup::Decide(const Ref<GameObject>& button) {
    const auto picked = FindChoiceByObject(button);
    if (!picked) return;
    // Position and index differ after a shuffle: if the choice that was added first stands third,
    // this is 2 and the selection is 0.
    chosenPosition = picked->GetPosition();
    ScriptWindowController::SetSelection(picked->GetIndex());
    With<AdvanceController>(&AdvanceController::CutVoices);
    // Whatever the pointer does now, they go with the look that they have.
    for (const auto& choice : choices) choice->GetButton()->pageOwner->eventFlags.SetAll(false);
    Close(picked);
}

void ScriptWindowGroup::Timeout() {
    chosenPosition = -1;
    // Overwrites an earlier selection with none, which Finish doesn't do.
    ScriptWindowController::SetSelection(-1);
    Close(nullptr);
}

void ScriptWindowGroup::Close(const Ref<IScriptChoice>& picked) {
    // Held back until Update finds everything still, or until the controller closes the window
    // before that.
    UiPageManager::SetMenuInputEnabled(false);
    for (const auto& choice : choices) {
        SetReachable(*choice, false);
        // With nothing picked no choice matches, so they all go at once. Otherwise the others go
        // first and the picked one follows after closeDelay.
        choice->Close(choice == picked ? closeDelay : 0);
    }
    // The view fades with the same delay; without it, it would take the picked choice along too
    // early.
    DisplayAnim::PlayMaterialFade(*view, 0, fadeSeconds, 0, picked ? closeDelay : 0);
    step = Step::Closing;
}

// Snapshots.

void ScriptWindowGroup::WriteState(ByteStreamWriter& writer) {
    // The step isn't kept. A restored window comes in again from the start, but with the time that
    // was left.
    SerialiseHead(writer);
    writer.Value(static_cast<std::int32_t>(choices.size()));
    for (const auto& choice : choices) choice->WriteState(writer);
    writer.Value(static_cast<bool>(addon));
    if (addon) addon->WriteState(writer);
}

void ScriptWindowGroup::ReadState(ByteStreamReader& reader) {
    // Comes first because the steps below use it: the choices take the flag bank, and the
    // controller's Show looks at the time limit to decide on an addon.
    SerialiseHead(reader);
    std::int32_t count;
    reader.ReadCount(count, IScriptChoice::smallestState);
    ScriptWindowController& controller = *ScriptWindowController::Instance();
    while (count-- > 0) {
        // The empty text and parameters only make the object; its own ReadState fills it on the
        // next line.
        controller.AddChoiceText("", {});
        choices.back()->ReadState(reader);
    }
    // The choices were written in the order on the screen, so a second shuffle would move them
    // about.
    controller.Show(focusedPosition, false);
    if (!reader.Read<bool>()) return;
    if (addon)
        addon->ReadState(reader);
    else
        reader.Read<float>();  // so that those behind it read their own part
}

}  // namespace mirelane
