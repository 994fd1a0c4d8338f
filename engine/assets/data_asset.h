/*
 * Carries a file's bytes as an asset without interpreting them; they are moved in, which spares a
 * copy.
 */
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/object.h"

namespace engine {

/// Plain bytes.
class DataAsset final : public Asset {
public:
    DataAsset(std::string dataName, std::vector<std::uint8_t> bytes) : bytes(std::move(bytes)) {
        name = std::move(dataName);
    }

    std::vector<std::uint8_t> bytes;
};

}  // namespace engine
