#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Whole files, and the folders they lie in. What goes wrong raises an error that names the file. Any thread.
namespace engine::Files {

/// Bundles, movies, texts and so on, to be read only. It stands beside the program's folder.
std::string ContentFolder();
/// What the game keeps for its player, apart from the saves; made when first asked for.
std::string PlayerFolder();
/// The saves lie below this one.
std::string CurrentFolder();

/// False for an empty path, a folder and a path that ends in a separator.
bool Exists(std::string_view path);
/// Of a file that is missing, an error.
std::int64_t Length(std::string_view path);

std::vector<std::uint8_t> Read(std::string_view path);
/// `size` bytes from `offset` on; those beyond the file's end are 0.
std::vector<std::uint8_t> Read(std::string_view path, std::int64_t offset, std::size_t size);
/// Raises an error when it isn't UTF-8.
std::string ReadText(std::string_view path);
/// Creates or replaces the file, but makes no folder.
void Write(std::string_view path, std::span<const std::uint8_t> bytes);

}  // namespace engine::Files
