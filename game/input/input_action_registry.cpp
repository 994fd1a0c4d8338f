/*
 * Watches keys by name and answers whether they are held, pressed, released or repeating. A
 * question makes an entry for its name if there is none; OnUpdate then steps all entries from the
 * keyboard, and later questions read the flags left there. Names with a fixed meaning are resolved
 * once, when the entry is made, the others in each update.
 */
#include "game/input/input_action_registry.h"

#include "engine/base/enum_names.h"
#include "engine/input/input.h"

namespace mirelane {
namespace {

const Registered<InputActionRegistry> registeredInputActionRegistry;

// clang-format off
constexpr std::pair<Key, std::string_view> otherNames[] = {
    {Key::Quote, "'"}, {Key::Semicolon, ";"}, {Key::Comma, ","}, {Key::Comma, "<"}, {Key::Period, "."},
    {Key::Period, ">"}, {Key::Slash, "/"}, {Key::Slash, "?"}, {Key::Backslash, "\\"}, {Key::LeftBracket, "["},
    {Key::RightBracket, "]"}, {Key::Minus, "-"}, {Key::Equals, "="},
    {Key::LeftMeta, "LeftSuper"}, {Key::LeftMeta, "LeftCommand"}, {Key::LeftMeta, "LeftLogo"},
    {Key::RightMeta, "RightSuper"}, {Key::RightMeta, "RightCommand"}, {Key::RightMeta, "RightLogo"},
    {Key::Escape, "Esc"}, {Key::Insert, "Ins"}, {Key::Delete, "Del"},
    {Key::NumpadDivide, "Numpad/"}, {Key::NumpadMultiply, "Numpad*"}, {Key::NumpadPlus, "Numpad+"},
    {Key::NumpadMinus, "Numpad-"}, {Key::NumpadPeriod, "Numpad."}, {Key::Oem2, "_"}, {Key::Oem2, "Underscore"},
};
// clang-format on

/// The names that mean the same key on every keyboard.
const KeyedTable<std::string, Key>& KeyNames() {
    // Built on the first call and shared by all later ones.
    static const auto names = [] {
        KeyedTable<std::string, Key> table;
        for (const auto& [name, number] : MembersOf<Key>()) {
            const Key key = static_cast<Key>(number);
            // These get no name of their own here, so asking for them by it goes the way of the
            // layout.
            if (key == Key::None || key == Key::ContextMenu || key == Key::Oem1) continue;
            std::string spelt(name);
            // "Arrow" has five letters: "LeftArrow" becomes "Left".
            if (spelt.ends_with("Arrow")) spelt.resize(spelt.size() - 5);
            table.Set(spelt, key);
            // Letters are found in both cases: 'Q' (81) less 'A' (65) plus 'a' (97) is 'q' (113).
            if (spelt.size() == 1) table.Set(std::string(1, static_cast<char>(spelt[0] - 'A' + 'a')), key);
            // "Digit1" stays and "1" is added.
            if (spelt.starts_with("Digit")) table.Set(spelt.substr(5), key);
        }
        for (const auto& [key, name] : otherNames) table.Set(std::string(name), key);
        return table;
    }();
    return names;
}

}  // namespace

InputActionRegistry::KeyEntry* InputActionRegistry::Find(std::string_view key) {
    // Any name that isn't empty gets an entry, even one that no key has.
    return !key.empty() && HasInstance() ? &Instance()->GetOrCreateEntry(key) : nullptr;
}

InputActionRegistry::KeyEntry& InputActionRegistry::GetOrCreateEntry(std::string_view key) {
    if (KeyEntry* entry = entries.Find(key)) return *entry;
    // A name that KeyNames lacks is stored with Key::None, which tells OnUpdate to look it up by
    // layout.
    return entries.Set(std::string(key), {KeyNames().TryGetOrNull(key), {}});
}

float InputActionRegistry::GetRepeatDelay() {
    return With<InputActionRegistry>(0.0f, [](InputActionRegistry& input) { return input.repeat.delay; });
}
float InputActionRegistry::GetRepeatInterval() {
    return With<InputActionRegistry>(0.0f, [](InputActionRegistry& input) { return input.repeat.interval; });
}
// Each step copies the timing anew, so a change reaches keys already held at the next update.
// Without a registry the call does nothing, and the getters give 0.
void InputActionRegistry::SetRepeatDelay(float seconds) {
    With<InputActionRegistry>([seconds](InputActionRegistry& input) { input.repeat.delay = seconds; });
}
void InputActionRegistry::SetRepeatInterval(float seconds) {
    With<InputActionRegistry>([seconds](InputActionRegistry& input) { input.repeat.interval = seconds; });
}

bool InputActionRegistry::Test(std::string_view key, bool ButtonFlags::*flag) {
    // A new entry has all flags false. If its key is already down, the next update counts that as
    // a press, because held goes from false to true.
    const KeyEntry* entry = Find(key);
    return entry && entry->flags.*flag;
}

void InputActionRegistry::OnUpdate(int) {
    const auto& keyboard = Input::Now().keyboard;
    if (!keyboard) return;
    for (auto& [name, entry] : entries) {
        // Looked up by name in each update, so that a change of layout is followed.
        const Key key = entry.key == Key::None ? keyboard->Find(name) : keyboard->PlaceOf(entry.key);
        entry.flags.Step((*keyboard)[key].held, repeat);
    }
}

}  // namespace mirelane
