#pragma once

#include <span>
#include <string>
#include <utility>

#include "game/foundation/byte_stream.h"

// The table files as their readers want them, for the tools that build the game's content.
namespace mirelane {

/// A compiled script: its code and the places of its labels there.
Bytes WriteScriptImage(std::span<const std::uint8_t> code,
                       std::span<const std::pair<std::string, int>> labels, std::uint32_t firstReadMark);

/// The scripts of a scene file under their names.
Bytes WriteKeyedTextTable(std::span<const std::pair<std::string, Bytes>> records);

Bytes WriteStringTable(std::span<const std::string> texts);

}  // namespace mirelane
