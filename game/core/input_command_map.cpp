/*
 * Answers whether a command is pressed, repeating or held by searching two constant tables, one of
 * key names and one of pad actions. The three questions share the search in Test and differ only
 * in the pair of functions they hand to it. One passing binding is enough, and without an instance
 * the answer is false before either table is read.
 */
#include "game/core/input_command_map.h"

#include "game/animation/utilities/keyed_record_list.h"
#include "game/input/input_action_registry.h"
#include "game/input/input_manager.h"

namespace mirelane {
namespace {

const Registered<InputCommandMap> registeredInputCommandMap;

using enum InputCommandId;

constexpr InputCommandMap::Binding keyBindings[] = {
    {Confirm, "Enter"},     {Confirm, "Space"},    {Cancel, "Escape"},    {Cancel, "Backspace"},
    {Command2, "Tab"},      {TextEntry, "F2"},     {TextEntry, "T"},      {Up, "Up"},
    {Down, "Down"},         {Left, "Left"},        {Right, "Right"},      {Command8, "PageUp"},
    {Command9, "PageDown"}, {Command10, "Home"},   {Command11, "End"},    {Up, "Numpad8"},
    {Down, "Numpad2"},      {Left, "Numpad4"},     {Right, "Numpad6"},    {Confirm, "NumpadEnter"},
    {Cancel, "Delete"},     {Command8, "Numpad9"}, {Command9, "Numpad3"}, {Command12, "Insert"},
};

// Command2 has no row here, so a pad can't give it. Command11 and Command12 have two rows each and
// answer to either.
constexpr InputCommandMap::Binding actionBindings[] = {
    {Confirm, "A"},
    {Cancel, "B"},
    {TextEntry, "X"},
    {Up, "Up"},
    {Down, "Down"},
    {Left, "Left"},
    {Right, "Right"},
    {Command8, "LeftShoulder"},
    {Command9, "RightShoulder"},
    {Command10, "Y"},
    {Command11, "LeftTrigger"},
    {Command12, "RightTrigger"},
    {Command11, "LeftThumb"},
    {Command12, "RightThumb"},
};

using KeyTest = bool (*)(std::string_view key);
using ActionTest = bool (*)(int player, std::string_view action);

bool Test(InputCommandId command, KeyTest testKey, ActionTest testAction) {
    constexpr int player = 1;
    if (!InputCommandMap::HasInstance()) return false;
    const auto isKey = [&](const auto& binding) {
        // The command is compared first, so that the input is asked only about rows that belong to
        // it.
        return binding.command == command && testKey(binding.input);
    };
    const auto isAction = [&](const auto& binding) {
        return binding.command == command && testAction(player, binding.input);
    };
    // A hit among the keys ends the search. For Confirm, Enter is tried, then Space, then
    // NumpadEnter, and only when none of them passes is the pad's A asked.
    return std::ranges::any_of(keyBindings, isKey) || std::ranges::any_of(actionBindings, isAction);
}

}  // namespace

void InputCommandMap::Awake() {
    CheckInstance();
    recordSource = GetComponent<KeyedRecordList>();
}

int InputCommandMap::GetRecordCount() {
    // A missing map and a missing list both count as 0 records.
    return With<InputCommandMap>(
        0, [](InputCommandMap& map) { return map.recordSource ? map.recordSource->GetCount() : 0; });
}

std::span<const InputCommandMap::Binding> InputCommandMap::GetKeyBindings() { return keyBindings; }
std::span<const InputCommandMap::Binding> InputCommandMap::GetActionBindings() { return actionBindings; }

bool InputCommandMap::IsPressed(InputCommandId command) {
    return Test(command, InputActionRegistry::IsPressed, InputManager::IsPressed);
}
bool InputCommandMap::IsRepeat(InputCommandId command) {
    return Test(command, InputActionRegistry::IsRepeat, InputManager::IsRepeat);
}
bool InputCommandMap::IsHeld(InputCommandId command) {
    return Test(command, InputActionRegistry::IsHeld, InputManager::IsHeld);
}

}  // namespace mirelane
