#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "game/foundation/byte_stream.h"
#include "game/script/script_shortcuts.h"
#include "game/script/script_unit.h"
#include "game/script/tables/table_data.h"

namespace mirelane {

/// What a script function declares: an argument, or a value that it has put on the stack itself.
struct ScriptParamRecord {
    enum class Kind : std::int32_t { None = 0, Int = 3, Float = 4, String = 6 };

    Kind kind = Kind::None;
    std::int32_t offset = 0;  // from the frame base; an argument's is below 0
    std::int32_t name = 0;    // where it stands in the code

    /// Of kind None for a unit that declares nothing. `position` is the unit's.
    static ScriptParamRecord DeclaredBy(const ScriptUnit& unit, std::int32_t position);
};

/// A function whose declarations follow each other up to where it begins.
struct ScriptFunction {
    std::int32_t start = 0;
    std::vector<ScriptParamRecord> params;
    std::int32_t body = 0;  // behind the unit that enters it
};

/// A compiled script in memory, shared by the threads that run it. Positions count from the start of its
/// code.
class ScriptImage {
public:
    /// None for bytes that are no script.
    static std::shared_ptr<const ScriptImage> Load(std::span<const std::uint8_t> bytes);

    const TableData& Table() const { return table; }
    std::span<const std::uint8_t> Code() const { return code; }
    /// One for every byte of the code, so that a position is an index and a jump can go anywhere, and one
    /// behind it.
    std::span<const Shortcut> Shortcuts() const { return shortcuts; }
    /// In the order of the code.
    std::span<const ScriptFunction> Functions() const { return functions; }

    /// Without a length where nothing can be read.
    ScriptUnit UnitAt(std::int32_t position) const;
    /// The character of story text that stands here; empty for an instruction.
    std::string_view CharacterAt(std::int32_t position) const;
    /// The text literal that stands here, or none.
    std::optional<std::string_view> LiteralAt(std::int32_t position) const;
    // These raise an error outside of the code.
    std::span<const std::uint8_t> BytesAt(std::int32_t position, std::size_t count) const;
    /// Up to the next 0 byte.
    std::string_view TextAt(std::int32_t position) const;

private:
    ScriptImage() = default;
    void ReadFunctions();

    TableData table;
    Bytes code;
    std::vector<ScriptFunction> functions;
    std::vector<Shortcut> shortcuts;
};

}  // namespace mirelane
