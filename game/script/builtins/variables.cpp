/*
 * Passes reads and writes of script variables on to the table of their owner, and answers
 * questions about assets and settings. The variable built-ins differ only in the VariableTable
 * method that they hand to Get or Set, which find the table anew through TableOf at each call. So
 * the case of a missing table is dealt with in these two helpers alone.
 */
#include "game/script/builtins/variables.h"

#include "game/core/game_main.h"
#include "game/core/system_api.h"
#include "game/foundation/parameters.h"
#include "game/platform/system_manager.h"
#include "game/resources/resource_manager.h"

namespace mirelane {
namespace {

/// None has no slots: everything reads 0 or empty, and can't be set.
VariableTable* TableOf(VariableOwner owner) {
    // The owner comes from a script as a plain number that nothing has checked, so a value outside
    // of the enumeration can arrive here and falls through to null.
    switch (owner) {
        case VariableOwner::System: return SystemManager::GetVariableTable();
        case VariableOwner::Story:
        case VariableOwner::StoryAlso: return SystemApi::GetVariableTable();
    }
    return nullptr;
}

template <class T>
T Get(VariableOwner owner, int index, T (VariableTable::*get)(int) const) {
    const VariableTable* table = TableOf(owner);
    return table ? (table->*get)(index) : T();
}
// T comes from the setter alone and Value from the argument, so the two may differ, as when a
// setter takes its text in another form than the built-in has it.
template <class T, class Value>
void Set(VariableOwner owner, int index, const Value& value, void (VariableTable::*set)(int, T)) {
    if (VariableTable* table = TableOf(owner)) (table->*set)(index, value);
}

// Compares the texts themselves: a player who enters the default again counts as not having
// changed it. Without keys, the empty name is looked up.
bool IsAtDefault(const SettingKeys* keys, std::string SettingKeys::*key) {
    const std::string name = keys ? keys->*key : "";
    return Parameters::GetString(name) == Parameters::GetDefaultString(name);
}

}  // namespace

bool GetVariableFlag::Execute(VariableOwner owner, int index) {
    return Get(owner, index, &VariableTable::GetFlag);
}
int GetVariableInt::Execute(VariableOwner owner, int index) {
    return Get(owner, index, &VariableTable::GetInt);
}
float GetVariableFloat::Execute(VariableOwner owner, int index) {
    return Get(owner, index, &VariableTable::GetFloat);
}
std::string GetVariableString::Execute(VariableOwner owner, int index) {
    return Get(owner, index, &VariableTable::GetString);
}

void SetVariableFlag::Execute(VariableOwner owner, int index, bool value) {
    Set(owner, index, value, &VariableTable::SetFlag);
}
void SetVariableInt::Execute(VariableOwner owner, int index, int value) {
    Set(owner, index, value, &VariableTable::SetInt);
}
void SetVariableFloat::Execute(VariableOwner owner, int index, float value) {
    Set(owner, index, value, &VariableTable::SetFloat);
}
void SetVariableString::Execute(VariableOwner owner, int index, const std::string& value) {
    Set(owner, index, value, &VariableTable::SetString);
}

bool IsAssetMarked::Execute(int archive, const std::string& bundle, int) {
    return SystemApi::IsAssetMarked(GameMain::GetIndexedString(archive), bundle);
}

int GetAssetIndex::Execute(int archive, const std::string& bundle) {
    return ResourceManager::GetAssetIndex(GameMain::GetIndexedString(archive), bundle);
}

bool IsSettingAtDefault::Execute(int which) {
    const SettingKeys* keys = GameMain::GetConfigStore();
    switch (which) {
        case 0: return IsAtDefault(keys, &SettingKeys::styleTextAKey);
        case 1: return IsAtDefault(keys, &SettingKeys::styleTextBKey);
        case 2: return IsAtDefault(keys, &SettingKeys::styleTextCKey);
        // The second text is only compared when the first is at its default.
        case 3: return Execute(0) && Execute(1);
        default: return false;
    }
}

}  // namespace mirelane
