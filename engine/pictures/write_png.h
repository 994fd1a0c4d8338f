#pragma once

#include <string>

#include "engine/pictures/picture.h"

namespace engine {

/// Raises an error when the file can't be written.
void WritePng(const std::string& path, const Picture& picture);

}  // namespace engine
