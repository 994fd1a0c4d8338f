/*
 * Makes files in the target only when one is missing or older than its newest source. AddAll notes
 * the names, compares the times and calls `make` if it must; Copy takes the same way. RemoveOthers
 * reads the names without the lock, so it must wait until all adding is done.
 */
#include "tools/build_content/output.h"

#include <algorithm>

#include "engine/assets/files.h"

namespace fs = std::filesystem;

namespace {

/// A folder's own time changes when something in it comes, goes or gets another name.
fs::file_time_type NewestIn(const fs::path& source) {
    fs::file_time_type newest = fs::last_write_time(source);
    if (fs::is_directory(source))
        for (const auto& entry : fs::recursive_directory_iterator(source))
            newest = std::max(newest, entry.last_write_time());
    return newest;
}

fs::path Program() { return fs::read_symlink("/proc/self/exe"); }

}  // namespace

fs::path GameLibrary() { return Program().replace_filename(GAME_LIBRARY); }

void Output::AddAll(const std::vector<fs::path>& files, const std::vector<fs::path>& sources,
                    const std::function<std::vector<Bytes>()>& make) {
    // Worked out once for the whole run. A newer program or engine outdates every file.
    static const fs::file_time_type code = std::max(
        fs::last_write_time(Program()), fs::last_write_time(Program().replace_filename(ENGINE_LIBRARY)));
    fs::file_time_type newest = code;
    for (const fs::path& source : sources)
        if (fs::exists(source)) newest = std::max(newest, NewestIn(source));
    bool isMade = true;
    for (const fs::path& file : files) {
        // One missing or old file has the whole group made again. Equal times count as up to date.
        isMade &= fs::exists(folder / file) && fs::last_write_time(folder / file) >= newest;
        const std::lock_guard lock(namesMutex);
        // Noted even if nothing is to be made, or RemoveOthers would delete a file that is still
        // good.
        names.insert(folder / file);
    }
    if (isMade) return;

    const std::vector<Bytes> contents = make();
    for (std::size_t i = 0; i < files.size(); ++i) {
        const fs::path target = folder / files[i];
        fs::create_directories(target.parent_path());
        // Under another name first: what is broken off half-way must not count as made.
        const std::string unfinished = target.string() + ".new";
        engine::Files::Write(unfinished, contents[i]);
        // The rename replaces an old file in one step. A `.new` file left by a broken run has no
        // noted name, so RemoveOthers clears it away.
        fs::rename(unfinished, target);
    }
}

void Output::Copy(const fs::path& name, const fs::path& source) {
    Add(name, {source}, [&] { return engine::Files::Read(source.string()); });
}

void Output::RemoveOthers() const {
    // Collected first, so that nothing is deleted while the iterator walks the folder.
    std::vector<fs::path> others;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file() && !names.contains(entry.path())) others.push_back(entry.path());
    for (const fs::path& other : others) fs::remove(other);
}
