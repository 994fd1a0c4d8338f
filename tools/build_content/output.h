#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <set>
#include <utility>
#include <vector>

/// The folder that the game reads. Only what is older than its source is made anew, and what has no source
/// any more goes.
class Output {
public:
    explicit Output(std::filesystem::path folder) : folder(std::move(folder)) {}

    using Bytes = std::vector<std::uint8_t>;
    /// `source` is a file, or a folder with all that `make` reads.
    void Add(const std::filesystem::path& name, const std::filesystem::path& source,
             const std::function<Bytes()>& make) {
        AddAll({name}, {source}, [&] { return std::vector<Bytes>{make()}; });
    }
    /// The same for files that are made together.
    void AddAll(const std::vector<std::filesystem::path>& files,
                const std::vector<std::filesystem::path>& sources,
                const std::function<std::vector<Bytes>()>& make);
    void Copy(const std::filesystem::path& name, const std::filesystem::path& source);
    void RemoveOthers() const;

private:
    std::filesystem::path folder;
    std::set<std::filesystem::path> names;
};
