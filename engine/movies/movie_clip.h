#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "engine/scene/object.h"

namespace engine {

/// A movie of a bundle, as its file holds it. It is decoded while it plays.
class MovieClip final : public Asset {
public:
    MovieClip(std::string clipName, std::vector<std::uint8_t> bytes)
        : file(std::make_shared<const std::vector<std::uint8_t>>(std::move(bytes))) {
        name = std::move(clipName);
    }

    const std::shared_ptr<const std::vector<std::uint8_t>> file;  // who plays it holds on to it
};

}  // namespace engine
