#pragma once

#include <cstdint>
#include <string_view>

namespace mirelane {

/// Knows texts by their keys; a component of the system prefab.
struct IAsyncProgress {
    virtual ~IAsyncProgress() = default;
    /// The id that SystemApi::GetText understands.
    virtual std::int32_t FindTextId(std::string_view key) = 0;
};

}  // namespace mirelane
