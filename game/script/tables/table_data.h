#pragma once

#include <array>
#include <span>
#include <string>
#include <vector>

#include "game/script/tables/name_index.h"

namespace mirelane {

/// The label where a thread stands that waits at this line, counted from the first of its script. No name of
/// a scene's own label has a space.
inline std::string LineLabel(int line) { return "line " + std::to_string(line); }

/// The table at the head of a compiled script: where its code begins, and its labels with their places there.
///
/// 64 bytes of header ("ZUNT", version, where the code begins, number of labels, four words A, four words B,
/// 16 spare bytes), then an int32 for each label, then the labels' names.
class TableData {
public:
    static constexpr std::string_view magic = "ZUNT";
    static constexpr std::uint32_t version = 0x00010200;
    static constexpr std::uint32_t headerSize = 64;
    using Words = std::array<std::uint32_t, 4>;

    /// False for other bytes. A table that is cut off raises an error.
    bool Parse(std::span<const std::uint8_t> bytes);

    /// Counted from the start of the image.
    std::uint32_t CodeStart() const { return codeStart; }
    // 0 outside of the four words. Word 0 of group B is the read mark of the script's first line.
    std::uint32_t GetWordA(int index) const { return Word(wordsA, index); }
    std::uint32_t GetWordB(int index) const { return Word(wordsB, index); }

    // 0 for what the table does not hold.
    std::int32_t GetValue(int index) const;
    std::int32_t GetValueById(std::uint32_t key) const { return names.FindKey(key).value_or(0); }
    std::int32_t GetValueByName(std::string_view name) const { return GetValueById(NameKey(name)); }

private:
    static std::uint32_t Word(const Words& words, int index) {
        return index >= 0 && index < 4 ? words[static_cast<std::size_t>(index)] : 0;
    }

    std::uint32_t codeStart = 0;
    Words wordsA{}, wordsB{};
    std::vector<std::int32_t> values;
    NameIndex names;
};

}  // namespace mirelane
