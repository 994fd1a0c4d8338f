#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <mutex>
#include <set>
#include <utility>
#include <vector>

/// The file with the game's code.
std::filesystem::path GameLibrary();

/// The folder that the game reads. Only what is older than its source is made anew, and what has no source
/// any more goes. Several threads may add to it at once.
class Output {
public:
    explicit Output(std::filesystem::path folder) : folder(std::move(folder)) {}

    using Bytes = std::vector<std::uint8_t>;
    /// `sources` are the files and folders that `make` reads, and `GameLibrary()` if it calls the game. This
    /// program and the engine count by themselves: they may have learned another way to do it.
    void Add(const std::filesystem::path& name, const std::vector<std::filesystem::path>& sources,
             const std::function<Bytes()>& make) {
        AddAll({name}, sources, [&] { return std::vector<Bytes>{make()}; });
    }
    /// The same for files that are made together.
    void AddAll(const std::vector<std::filesystem::path>& files,
                const std::vector<std::filesystem::path>& sources,
                const std::function<std::vector<Bytes>()>& make);
    void Copy(const std::filesystem::path& name, const std::filesystem::path& source);
    void RemoveOthers() const;

private:
    std::filesystem::path folder;
    std::mutex namesMutex;
    std::set<std::filesystem::path> names;
};
