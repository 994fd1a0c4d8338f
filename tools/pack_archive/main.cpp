#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>

#include "game/resources/archives/archive_writer.h"

namespace fs = std::filesystem;

constexpr auto usage = R"(pack_archive TABLE DATA INPUT...

Packs the inputs, files or folders, into one archive: the files TABLE and DATA. An entry is named like its file,
without the extension; within a folder its name begins with the sub-folders, as in rooms/kitchen.

Entries are numbered in the order of the inputs, those of a folder by name. Players' saves refer to these numbers:
once an archive is out, add new files as further inputs at the end.
)";

static std::vector<fs::path> FilesIn(const fs::path& folder) {
    std::vector<fs::path> files;
    for (const auto& item : fs::recursive_directory_iterator(folder))
        if (item.is_regular_file()) files.push_back(item.path());
    std::ranges::sort(files);
    return files;
}

static mirelane::Bytes ReadAll(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    file.exceptions(std::ios::badbit);
    if (!file) throw std::runtime_error("cannot open " + path.string());
    return {std::istreambuf_iterator<char>(file), {}};
}

int main(int count, char** arguments) try {
    const std::vector<fs::path> paths(arguments + 1, arguments + count);
    if (paths.size() < 3) {
        std::cerr << usage;
        return 2;
    }
    fs::remove(paths[0]);  // should this go wrong, no old table may point into new data
    std::ofstream data;
    data.exceptions(std::ios::failbit | std::ios::badbit);
    data.open(paths[1], std::ios::binary);
    mirelane::ArchiveWriter writer(data);
    std::uintmax_t contentSize = 0;
    const auto add = [&](const fs::path& file, const fs::path& name) {
        const mirelane::Bytes content = ReadAll(file);
        writer.Add(fs::path(name).replace_extension().generic_string(), content);
        contentSize += content.size();
    };
    for (auto input = paths.begin() + 2; input != paths.end(); ++input) {
        if (fs::is_directory(*input))
            for (const fs::path& file : FilesIn(*input)) add(file, file.lexically_relative(*input));
        else
            add(*input, input->filename());
    }
    data.close();

    const mirelane::Bytes table = writer.Table();
    std::ofstream tableFile;
    tableFile.exceptions(std::ios::failbit | std::ios::badbit);
    tableFile.open(paths[0], std::ios::binary);
    tableFile.write(reinterpret_cast<const char*>(table.data()), table.size());
    tableFile.close();
    std::cout << contentSize << " bytes packed into " << fs::file_size(paths[1]) << "\n";
} catch (const std::exception& error) {
    std::cerr << "pack_archive: " << error.what() << "\n";
    return 1;
}
