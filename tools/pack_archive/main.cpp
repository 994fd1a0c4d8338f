/*
 * Reads each input, hands its content to an ArchiveWriter that works on DATA, and writes the
 * finished table to TABLE as the last step. An exception on the way ends in the handler around
 * main, which prints it and returns 1.
 */
#include <filesystem>
#include <fstream>
#include <iostream>
#include <vector>

#include "engine/assets/files.h"
#include "game/resources/archives/archive_writer.h"
#include "tools/support/source_files.h"

namespace fs = std::filesystem;

constexpr auto usage = R"(pack_archive TABLE DATA INPUT...

Packs the inputs, files or folders, into one archive: the files TABLE and DATA. An entry is named like its file,
without the extension; within a folder its name begins with the sub-folders, as in rooms/kitchen.

Entries are numbered in the order of the inputs, those of a folder by name. Players' saves refer to these numbers:
once an archive is out, add new files as further inputs at the end.
)";

int main(int count, char** arguments) try {
    const std::vector<fs::path> paths(arguments + 1, arguments + count);
    if (paths.size() < 3) {
        std::cerr << usage;
        return 2;
    }
    fs::remove(paths[0]);  // should this go wrong, no old table may point into new data
    std::ofstream data;
    // Turns a failed open or write into an exception, so that no later step runs.
    data.exceptions(std::ios::failbit | std::ios::badbit);
    data.open(paths[1], std::ios::binary);
    mirelane::ArchiveWriter writer(data);
    std::uintmax_t contentSize = 0;
    const auto add = [&](const fs::path& file, const fs::path& name) {
        const mirelane::Bytes content = engine::Files::Read(file.string());
        // Drops the last extension only and puts slashes between folders on every platform:
        // rooms/kitchen.png becomes rooms/kitchen.
        writer.Add(fs::path(name).replace_extension().generic_string(), content);
        contentSize += content.size();
    };
    for (auto input = paths.begin() + 2; input != paths.end(); ++input) {
        if (fs::is_directory(*input))
            for (const fs::path& file : FilesBelow(*input)) add(file, file.lexically_relative(*input));
        else
            add(*input, input->filename());
    }
    // Flushes what is still buffered. A failure here throws before the table is written.
    data.close();

    engine::Files::Write(paths[0].string(), writer.Table());
    std::cout << contentSize << " bytes packed into " << fs::file_size(paths[1]) << "\n";
} catch (const std::exception& error) {
    std::cerr << "pack_archive: " << error.what() << "\n";
    return 1;
}
