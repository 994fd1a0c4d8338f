#pragma once

#include <filesystem>
#include <string_view>
#include <vector>

#include "engine/base/json.h"

// The lists are sorted by name, and empty for a folder that isn't there.
std::vector<std::filesystem::path> EverythingIn(const std::filesystem::path& folder);
std::vector<std::filesystem::path> FoldersIn(const std::filesystem::path& folder);
std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder, std::string_view extension);
/// Those in its folders, too.
std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder);
/// There will be files in it later.
bool IsEmptyFolder(const std::filesystem::path& path);

engine::Json ReadJson(const std::filesystem::path& file);
