#include "game/message/choices/script_window_group.h"

#include "engine/base/random.h"
#include "game/foundation/game_time.h"
#include "game/message/choices/script_window_controller.h"
#include "game/ui/menus/menu_column.h"
#include "game/ui/menus/ui_menu_item_group.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {
namespace {

const Registered<ScriptWindowGroup> registeredScriptWindowGroup;

constexpr float fadeSeconds = 0.25f;

}  // namespace

void ScriptWindowGroup::Initialise() {
    UiItemGroup::Initialise();
    RequireComponent<UiMenuItemGroup>(*this);
    view->SetAlphaFactor(0);
}

// The column.

void ScriptWindowGroup::Build(std::int32_t focused, bool shuffle, float baseY, float spacing) {
    if (shuffle)
        for (std::size_t left = choices.size(); left > 1; --left)
            std::swap(choices[left - 1], At(choices, RandomRange(0, static_cast<std::int32_t>(left))));
    LinkChoices();

    const auto place = [](Transform& object, float y) {
        const Vector3 before = object.LocalPosition();
        object.SetLocalPosition({before.x, y, before.z});
    };
    const auto count = static_cast<float>(choices.size());
    float y = baseY + (count > 1 ? count * 0.5f * spacing : 0);
    if (timer) place(*timer->transform, y + spacing * 0.75f);
    for (std::int32_t position = 0; const auto& choice : choices) {
        place(*choice->transform, y);
        choice->Show(position++);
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
    for (const auto& choice : choices) column.push_back(choice->button->menuItem);
    LinkColumn(column);
    if (column.empty()) return;
    for (const auto button : {InputButton::Up, InputButton::Down}) Lead(*menuItem, button, column.front());
}

// Its life.

void ScriptWindowGroup::Tick() {
    if (!IsIdle()) return;
    focusedPosition = -1;
    bool moving = false;
    for (const auto& choice : choices) {
        choice->Refresh();
        moving |= choice->IsAnimating();
        if (choice->IsFocused()) focusedPosition = choice->position;
    }
    if (step == Step::Waiting) return CountDown();
    if (moving || (step != Step::Appearing && step != Step::Closing)) return;
    UiPageManager::SetMenuInputEnabled(true);
    if (step == Step::Appearing)
        for (const auto& choice : choices) choice->SetReachable(true);
    step = step == Step::Appearing ? Step::Waiting : Step::Finished;
}

void ScriptWindowGroup::CountDown() {
    if (const auto page = GetOwnerPage(); page && !page->AcceptsInput()) return;  // nobody could answer
    const bool isTimed = timeLimit > 0;
    if (isTimed) timeLeft -= GameTime::DeltaTime();
    if (timer) timer->SetValue(timeLeft / timeLimit);
    if (isTimed ? timeLeft <= 0 : choices.empty()) Decide(nullptr);  // nobody can pick from none
}

bool ScriptWindowGroup::HandleEvent(const UiItemEventRecord& event) {
    const auto choice = event.sender ? event.sender->GetComponent<ScriptWindowOption>() : nullptr;
    if (choice && step == Step::Waiting && choice->button->Takes(event)) {
        if (event.kind == UiEventKind::PointerEnter) choice->button->OnMenuSelect();
        const bool confirms = event.kind == UiEventKind::Submit && choice->IsFocused();
        if (confirms || event.kind == UiEventKind::Click) {
            choice->button->Press(PressCode::Confirm);
            Decide(choice.Get());
        }
    }
    return UiItemGroup::HandleEvent(event);
}

void ScriptWindowGroup::Decide(const ScriptWindowOption* picked) {
    chosenPosition = picked ? picked->position : -1;
    ScriptWindowController::SetSelection(picked ? picked->index : -1);
    Close(picked);
}

void ScriptWindowGroup::Close(const ScriptWindowOption* picked) {
    UiPageManager::SetMenuInputEnabled(false);
    for (const auto& choice : choices) choice->Hide(choice.Get() == picked ? closeDelay : 0);
    DisplayAnim::PlayMaterialFade(*view, 0, fadeSeconds, 0, picked ? closeDelay : 0);
    step = Step::Closing;
}

// Snapshots.

void ScriptWindowGroup::WriteState(ByteStreamWriter& writer) {
    SerialiseHead(writer);
    writer.Value(static_cast<std::int32_t>(choices.size()));
    for (const auto& choice : choices) writer.Value(*choice);
    writer.Value(static_cast<bool>(timer));
    if (timer) writer.Value(timer->value);
}

void ScriptWindowGroup::ReadState(ByteStreamReader& reader) {
    SerialiseHead(reader);
    std::int32_t count;
    reader.ReadCount(count, ScriptWindowOption::smallestState);
    ScriptWindowController& controller = *ScriptWindowController::Instance();
    while (count-- > 0) {
        controller.AddChoiceText("", {});
        reader.Value(*choices.back());
    }
    controller.Show(focusedPosition, false);
    if (!reader.Read<bool>()) return;
    const auto value = reader.Read<float>();
    if (timer) timer->SetValue(value);
}

}  // namespace mirelane
