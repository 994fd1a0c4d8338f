/*
 * Gives a test its own folder under the system's temporary directory and removes it with all its
 * contents at the end.
 */
#pragma once

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>
#include <vector>

/// An empty folder that goes with the test.
struct Folder {
    std::filesystem::path path = [] {
        // mkdtemp replaces the six X in place, so it needs a string it may change.
        std::string name = std::filesystem::temp_directory_path() / "vemo-XXXXXX";
        return std::filesystem::path(mkdtemp(name.data()));
    }();

    Folder() = default;
    // A copy would remove the same folder a second time.
    Folder(const Folder&) = delete;
    ~Folder() { std::filesystem::remove_all(path); }

    std::string At(const char* name) const { return path / name; }
    std::string Write(const char* name, const std::string& text) const {
        // The stream is a temporary, so the file is closed before the path is returned.
        std::ofstream(path / name, std::ios::binary) << text;
        return path / name;
    }
    std::string Read(const char* name) const {
        std::ifstream file(path / name, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    std::vector<std::string> Names() const {
        std::vector<std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator(path))
            names.push_back(entry.path().filename());
        // The iterator promises no order.
        std::ranges::sort(names);
        return names;
    }
};
