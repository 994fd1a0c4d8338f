#pragma once

#include <atomic>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct ZipEntry {
    std::string name;  // with its folders
    std::vector<std::uint8_t> bytes;
};

/// Unpacks all files, in their order. What is damaged raises a FormatError that names `source` and the entry.
/// `progress` goes from 0 to 1. Any thread.
std::vector<ZipEntry> ReadZip(std::span<const std::uint8_t> zip, std::string_view source,
                              std::atomic<float>* progress = nullptr);
/// The same without a copy of the whole file in memory.
std::vector<ZipEntry> ReadZipFile(const std::string& path, std::string_view source,
                                  std::atomic<float>* progress = nullptr);

/// Packs what gets smaller by it. The same entries always give the same bytes.
std::vector<std::uint8_t> WriteZip(std::span<const ZipEntry> entries);

}  // namespace engine
