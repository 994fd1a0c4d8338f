#pragma once

#include <string>
#include <string_view>

#include "engine/input/key.h"
#include "game/foundation/keyed_table.h"
#include "game/foundation/singleton.h"
#include "game/foundation/update_dispatcher.h"
#include "game/input/button_flags.h"

namespace mirelane {

/// Tells of single keys, whatever the players' actions make of them. A key has the name that it has in the
/// code ("Enter", "F1", "Q"; the arrow keys are "Up", "Down", "Left" and "Right"), a shorter one (";" or
/// "Esc"), or what the player's layout prints on it. It is watched from the first question on, which itself
/// is always answered with no.
class InputActionRegistry final : public SingletonBehaviour<InputActionRegistry>, public IUpdateHandler {
public:
    struct KeyEntry {
        Key key = Key::None;  // none: what the layout prints decides, each time anew
        ButtonFlags flags;
    };

    /// It lives as long as the registry. Null without one, and for an empty name.
    static KeyEntry* Find(std::string_view key);
    static bool IsHeld(std::string_view key) { return Test(key, &ButtonFlags::held); }
    static bool IsPressed(std::string_view key) { return Test(key, &ButtonFlags::pressed); }
    static bool IsReleased(std::string_view key) { return Test(key, &ButtonFlags::released); }
    static bool IsChanged(std::string_view key) { return Test(key, &ButtonFlags::changed); }
    static bool IsRepeat(std::string_view key) { return Test(key, &ButtonFlags::repeat); }

    // Seconds, for all keys at once.
    static float GetRepeatDelay();
    static float GetRepeatInterval();
    static void SetRepeatDelay(float seconds);
    static void SetRepeatInterval(float seconds);

    void Awake() override { CheckInstance(); }
    void Start() override { UpdateDispatcher::AddUpdateHandler(0, this); }
    void OnUpdate(int group) override;
    static void Describe(auto& v) { v.Field("repeat", &InputActionRegistry::repeat); }

private:
    static bool Test(std::string_view key, bool ButtonFlags::*flag);
    KeyEntry& GetOrCreateEntry(std::string_view key);

    RepeatTiming repeat;
    KeyedTable<std::string, KeyEntry> entries;
};

}  // namespace mirelane
