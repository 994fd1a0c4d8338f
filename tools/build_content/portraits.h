#pragma once

#include <filesystem>
#include <vector>

#include "engine/assets/zip.h"
#include "tools/build_content/drawing.h"

/// Draws the pictures of a portrait that a `.portrait` file tells of, and what the game must know of them.
/// content/README.md shows how both are written.
std::vector<engine::ZipEntry> DrawPortrait(const std::filesystem::path& file);
