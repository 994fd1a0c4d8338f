#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "game/foundation/byte_stream.h"
#include "game/script/script_frames.h"
#include "game/script/script_shortcuts.h"
#include "game/script/script_unit.h"
#include "game/script/tables/table_data.h"

namespace mirelane {

/// A function whose declarations follow each other up to the unit that enters it.
struct ScriptFunction {
    ScriptParamList params;
    std::int32_t body = 0;  // behind that unit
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
    /// behind it. Each is Unknown until a thread first comes to it.
    std::span<const Shortcut> Shortcuts() const { return shortcuts; }
    /// Never Unknown. The position must be one of those.
    const Shortcut& ShortcutAt(std::size_t position) const;
    /// The function whose first declaration stands here, or which has none and is entered here.
    std::optional<ScriptFunction> FunctionAt(std::int32_t position) const;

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

    TableData table;
    Bytes code;
    mutable std::vector<Shortcut> shortcuts;
};

}  // namespace mirelane
