#pragma once

#include "game/foundation/singleton.h"
#include "game/foundation/variables/variable_table.h"

namespace mirelane {

/// A table of variables that everybody reaches, from `Initialize` until the store goes. Without one, nothing
/// is stored and everything reads as 0.
class VariableStore final : public StaticSingleton<VariableStore> {
public:
    VariableTable table;

    ~VariableStore() { ClearIfCurrent(this); }
    /// All flags go off. A table without slots gets the usual ones.
    void Initialize();
    void Release();

    static std::int32_t GetInt(int index);
    static void SetInt(int index, std::int32_t value);
    static float GetFloat(int index);
    static void SetFloat(int index, float value);
    static bool GetFlag(int index);
    static void SetFlag(int index, bool on);
    static void RaiseFlag(int index) { SetFlag(index, true); }
    static void LowerFlag(int index) { SetFlag(index, false); }

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(table);
    }
};

}  // namespace mirelane
