#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

/// The languages that the player can choose from, in the order in which they are offered.
namespace mirelane::OptionValues {

/// Japanese, English, simplified and traditional Chinese.
constexpr std::array<std::int32_t, 4> languages{0, 1, 7, 8};

/// A place beyond either end is the nearest one.
constexpr std::int32_t ValueAt(int place) {
    return languages[static_cast<std::size_t>(std::clamp(place, 0, static_cast<int>(languages.size()) - 1))];
}

/// -1 for one that isn't offered.
constexpr int IndexOf(std::int32_t language) {
    const auto found = std::ranges::find(languages, language);
    return found == languages.end() ? -1 : static_cast<int>(found - languages.begin());
}

}  // namespace mirelane::OptionValues
