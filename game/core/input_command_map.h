#pragma once

#include <span>

#include "game/foundation/singleton.h"

namespace mirelane {

class KeyedRecordList;

/// What developers can do to the tools that lie over the game.
enum class InputCommandId {
    Confirm,
    Cancel,
    Command2,
    TextEntry,
    Up,
    Down,
    Left,
    Right,
    Command8,
    Command9,
    Command10,
    Command11,
    Command12
};

/// Tells whether a command is given, by any of its keys or by a pad button of player 1.
class InputCommandMap final : public SingletonBehaviour<InputCommandMap> {
public:
    // Without a map no command is given.
    static bool IsPressed(InputCommandId command);
    static bool IsRepeat(InputCommandId command);
    static bool IsHeld(InputCommandId command);

    struct Binding {
        InputCommandId command;
        std::string_view input;
    };
    static std::span<const Binding> GetKeyBindings();
    static std::span<const Binding> GetActionBindings();

    bool settingA = false, settingB = false;
    Vector3 settingVector;  // where something was last dragged to

    Ref<KeyedRecordList> recordSource;  // beside it; may be missing
    static int GetRecordCount();

    void Awake() override;
    static void Describe(auto& v) {
        v.Field("settingA", &InputCommandMap::settingA);
        v.Field("settingB", &InputCommandMap::settingB);
        v.Field("settingVector", &InputCommandMap::settingVector);
    }
};

}  // namespace mirelane
