/*
 * Describes the unit at the start of the current instruction in the form in which
 * ScriptCode::Serialise saves it.
 */
#include "game/script/script_code.h"

#include <algorithm>

namespace mirelane {

ScriptCode::SavedUnit ScriptCode::UnitUnderWay() const {
    const ScriptUnit unit = image->UnitAt(instructionStart);
    // The flags go into the upper half: 0x0001 is saved as 0x00010000.
    SavedUnit saved{static_cast<std::int32_t>(unit.kind),
                    Bytes(8),
                    Bytes(sizeof unit.operand),
                    {std::uint32_t{unit.flags} << 16}};
    std::ranges::copy(image->CharacterAt(instructionStart), saved.character.begin());
    StoreLE(saved.operand.data(), unit.operand);
    return saved;
}

}  // namespace mirelane
