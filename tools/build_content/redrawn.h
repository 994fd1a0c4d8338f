#pragma once

#include <filesystem>
#include <vector>

#include "engine/assets/zip.h"

/// The pictures that a `.redraw` file asks for: drawings from elsewhere, or parts of them, at another size.
std::vector<engine::ZipEntry> Redraw(const std::filesystem::path& file);
/// The drawings that it reads for them.
std::vector<std::filesystem::path> DrawingsOf(const std::filesystem::path& file);
