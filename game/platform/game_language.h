#pragma once

#include <cstdint>

namespace mirelane {

/// The game's languages, in the order in which titles, fonts and texts stand.
enum class GameLanguage : std::int32_t {
    Japanese,
    English,
    French,
    German,
    Spanish,
    Italian,
    Russian,
    ChineseSimplified,
    ChineseTraditional,
    Korean
};
inline constexpr int gameLanguageCount = 10;

}  // namespace mirelane
