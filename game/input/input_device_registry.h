#pragma once

#include <cstdint>
#include <vector>

#include "game/foundation/utilities/indexed_object_array.h"

namespace mirelane {

/// The states of a player's devices, by their numbers.
struct InputDeviceRegistry {
    struct State {
        static constexpr std::uint8_t active = 1;
        std::uint8_t status = 0, detail = 0;
    };

    std::vector<State> states;

    /// False for a number that no device has.
    bool IsActive(int device) const {
        return IndexedObjectArray::GetAt(states, device).status == State::active;
    }
};

}  // namespace mirelane
