#pragma once

#include "game/script/script_builtin.h"

// What stories remember, and what they ask about the player.
namespace mirelane {

/// Whose variables are meant: the installation's, or the story's. Any other number means none.
enum class VariableOwner { System, Story, StoryAlso };

struct GetVariableFlag {
    static constexpr bool onlyReads = true;
    static bool Execute(VariableOwner owner, int index);
};
struct SetVariableFlag {
    static void Execute(VariableOwner owner, int index, bool value);
};
struct GetVariableInt {
    static constexpr bool onlyReads = true;
    static int Execute(VariableOwner owner, int index);
};
struct SetVariableInt {
    static void Execute(VariableOwner owner, int index, int value);
};
struct GetVariableFloat {
    static constexpr bool onlyReads = true;
    static float Execute(VariableOwner owner, int index);
};
struct SetVariableFloat {
    static void Execute(VariableOwner owner, int index, float value);
};
struct GetVariableString {
    static constexpr bool onlyReads = true;
    static std::string Execute(VariableOwner owner, int index);
};
struct SetVariableString {
    static void Execute(VariableOwner owner, int index, const std::string& value);
};

// An archive is the number of its name among GameMain's strings.

/// The player has seen that bundle.
struct IsAssetMarked {
    static bool Execute(int archive, const std::string& bundle, int unused);
};
struct GetAssetIndex {
    static constexpr int dryResult = -1;
    static int Execute(int archive, const std::string& bundle);
};
/// Whether one of the texts is as it came that the player can choose, such as a name: the first, the second
/// or the third, or for 3 the first two.
struct IsSettingAtDefault {
    static bool Execute(int which);
};

}  // namespace mirelane
