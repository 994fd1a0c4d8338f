/*
 * Makes one store current and routes the static getters and setters to its table. Initialize has
 * to come first, since without a current store reads give 0 and writes are dropped.
 */
#include "game/foundation/variables/variable_store.h"

namespace mirelane {

void VariableStore::Initialize() {
    SetInstance(this);
    // Slots already present are kept; only the flags are reset below.
    if (table.Count() == 0) table.EnsureInitialized();
    table.ResetFlags();
}

void VariableStore::Release() {
    // The table is emptied even when another store is the current one.
    table = {};
    ClearIfCurrent(this);
}

std::int32_t VariableStore::GetInt(int index) { return HasInstance() ? Instance()->table.GetInt(index) : 0; }
float VariableStore::GetFloat(int index) { return HasInstance() ? Instance()->table.GetFloat(index) : 0; }
bool VariableStore::GetFlag(int index) { return HasInstance() && Instance()->table.GetFlag(index); }

void VariableStore::SetInt(int index, std::int32_t value) {
    if (HasInstance()) Instance()->table.SetInt(index, value);
}
void VariableStore::SetFloat(int index, float value) {
    if (HasInstance()) Instance()->table.SetFloat(index, value);
}
void VariableStore::SetFlag(int index, bool on) {
    if (HasInstance()) Instance()->table.SetFlag(index, on);
}

}  // namespace mirelane
