#pragma once

#include <algorithm>
#include <functional>
#include <span>

#include "game/foundation/byte_stream.h"

namespace mirelane {

/// Tries the bytes with each one changed, and cut off everywhere. An error is a good answer; the sanitizers
/// see to the rest.
inline void ForEachDamage(const Bytes& whole, const std::function<void(const Bytes&)>& use) {
    const auto tryToUse = [&](const Bytes& damaged) {
        try {
            use(damaged);
        } catch (const Error&) {
        }
    };
    for (std::size_t i = 0; i < whole.size(); ++i) {
        // In the middle of a long row of the same bytes, one is like the other.
        const auto around =
            std::span(whole).subspan(i < 20 ? 0 : i - 20, std::min<std::size_t>(40, whole.size() - i));
        if (std::ranges::count(around, whole[i]) == 40) continue;
        for (int change : {1, 0x80, 0xFF}) {
            Bytes damaged = whole;
            damaged[i] = static_cast<std::uint8_t>(damaged[i] ^ change);
            tryToUse(damaged);
        }
        tryToUse(Bytes(whole.begin(), whole.begin() + static_cast<std::ptrdiff_t>(i)));
    }
}

}  // namespace mirelane
