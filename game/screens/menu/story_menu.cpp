/*
 * Fades a menu in over the story, links its usable entries for the keys, and hands saving, loading
 * and the return to MenuHotkeyHandler. Clearing `busy` ends the menu, either once Close has faded
 * it out or as soon as the handler has gone with its story.
 */
#include "game/screens/menu/story_menu.h"

#include "engine/tasks/waits.h"
#include "game/animation/view_component.h"
#include "game/core/advance_api.h"
#include "game/input/input_manager.h"
#include "game/ui/menus/menu_column.h"

namespace mirelane {
namespace {

const Registered<StoryMenu> registeredStoryMenu;
const Registered<StoryMenuGroup> registeredStoryMenuGroup;

constexpr float fadeSeconds = 0.2f;

}  // namespace

void StoryMenu::Describe(Description& d) {
    d.Field("label", &StoryMenu::label);
    d.Field("entries", &StoryMenu::entries);
    d.Field("saveEntry", &StoryMenu::saveEntry);
    d.Method("GoOn", &StoryMenu::GoOn);
    d.Method("Save", &StoryMenu::Save);
    d.Method("Load", &StoryMenu::Load);
    d.Method("ShowLines", &StoryMenu::ShowLines);
    d.Method("ReturnToTitle", &StoryMenu::ReturnToTitle);
}

void StoryMenu::Awake() {
    WiredScreen::Awake();
    hotkeys = MenuHotkeyHandler::Instance();
    itemGroup->view->SetAlphaFactor(0);
}

void StoryMenu::Start() {
    saveEntry->SetInteractable(Story::history && Story::history->HasCheckpoint());
    // A copy, since locked entries leave the column but stay in the menu. The save entry has to be
    // set before this, or it would be linked without a checkpoint.
    std::vector<Ref<UiMenuItem>> column = entries->items;
    std::erase_if(column, [](const auto& item) { return !item->buttonItem->interactable; });
    LinkColumn(column);
    // The front needs at least one usable entry in the column.
    entries->SetCurrent(column.front());
    DisplayAnim::PlayMaterialFade(*itemGroup->view, 1, fadeSeconds);
    UiPageManager::SetMenuInputEnabled(true);
}

void StoryMenu::Step(float) {
    if (!hotkeys) busy = false;
    const auto pressed = [](InputButton button) { return InputManager::IsPressedButton(0, button); };
    // Both must hold, so that a press meant for a window above doesn't close this menu.
    const bool isOnTop = UiPageManager::IsMenuInputEnabled() && itemGroup->GetOwnerPage()->AcceptsInput();
    if (isOnTop && (pressed(InputButton::East) || pressed(InputButton::Start))) GoOn();
}

void StoryMenu::GoOn() { Close(); }
void StoryMenu::Save() { hotkeys->OpenWindow4(); }
void StoryMenu::Load() { hotkeys->OpenLoadWindow(); }
void StoryMenu::ReturnToTitle() { hotkeys->OpenConfirmWindow(); }

void StoryMenu::ShowLines() {
    AdvanceApi::RequestBacklog(true);  // for when the story goes on
    Close();
}

Task<> StoryMenu::Close() {
    // With input off, Step can't call GoOn again while the fade runs.
    UiPageManager::SetMenuInputEnabled(false);
    DisplayAnim::PlayMaterialFade(*itemGroup->view, 0, fadeSeconds);
    co_await Until([this] { return !itemGroup->view->animating; });
    busy = false;
}

}  // namespace mirelane
