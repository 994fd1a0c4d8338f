/*
 * Reads one unit from the front of compiled code, asking for two, four or eight bytes as its kind
 * and flags demand, and gives length 0 where they are missing.
 */
#include "game/script/script_unit.h"

#include <algorithm>
#include <bit>

#include "engine/base/little_endian.h"

namespace mirelane {

ScriptUnit DecodeUnit(std::span<const std::uint8_t> code) {
    ScriptUnit unit;
    if (code.size() < 2) return unit;
    const std::uint8_t first = code[0];
    unit.length = 1;
    if ((first & 0xE0) == 0xA0) {
        // The bytes 0xA0 0x1D give 0 << 8 | 29, which is Jump.
        unit.kind = static_cast<UnitKind>((first & 0x1F) << 8 | code[1]);
        unit.length = 2;
        if (unit.kind == UnitKind::TextEnd || unit.kind == UnitKind::StringLiteral) return unit;
        if (code.size() < 4) return {};
        unit.flags = engine::LoadLE<std::uint16_t>(&code[2]);
        unit.length = 4;
        if (!unit.Has(HasImmediate)) return unit;
        if (code.size() < 8) return {};
        unit.operand = engine::LoadLE<std::int32_t>(&code[4]);
        unit.length = 8;
    } else if (first != 0) {
        // The leading one bits count the bytes. A byte that can only continue a character stands for itself.
        unit.flags = CharacterUnit;
        // 0x41 has no leading one and is raised to 1, 0xE3 has three, 0xFF has eight and is cut to
        // 6.
        unit.operand = unit.length = std::clamp(std::countl_one(first), 1, 6);
        if (code.size() < static_cast<std::size_t>(unit.length)) return {};
    }
    return unit;
}

}  // namespace mirelane
