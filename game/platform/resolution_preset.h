#pragma once

#include <algorithm>
#include <array>

#include "engine/base/math.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// The sizes that the options offer for the picture: of a window, or how finely a full screen is drawn.
enum class ResolutionPreset { Large, Medium, Small };

inline constexpr std::array<Vector2, 3> presetSizes{{{1920, 1080}, {1600, 900}, {1280, 720}}};

constexpr Vector2 SizeOf(ResolutionPreset preset) { return presetSizes.at(static_cast<std::size_t>(preset)); }

/// A window that the player drew has a size of its own; it says nothing about the full screen.
constexpr ResolutionPreset PresetOf(Vector2 size) {
    const auto found = std::ranges::find(presetSizes, size);
    return found == presetSizes.end() ? ResolutionPreset::Large
                                      : static_cast<ResolutionPreset>(found - presetSizes.begin());
}

}  // namespace mirelane
