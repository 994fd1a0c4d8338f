#include "vemo_directory.h"

#include <sys/stat.h>

#include <algorithm>
#include <ctime>
#include <utility>

#include "vemo_files.h"

namespace vemo {
namespace {

vemo_EntryCallback entryCallback = nullptr;

constexpr std::int64_t secondsFrom1601To1970 = 11'644'473'600;

/// The last change of the entry, or of what it links to.
bool TakeTime(vemo_DirEntry& entry) {
    struct stat status;
    tm local;
    if (stat(entry.path.c_str(), &status) != 0 || !localtime_r(&status.st_mtime, &local)) return false;
    entry.time = {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday,
                  local.tm_hour,        local.tm_min,     local.tm_sec};
    entry.writeTime = status.st_mtime + secondsFrom1601To1970;
    return true;
}

/// From the last dot anywhere in the path; empty without one.
std::string ExtensionOf(const std::string& path) {
    return path.substr(std::min(path.rfind('.'), path.size()));
}

std::string Upper(std::string text) {
    for (char& letter : text)
        if (letter >= 'a' && letter <= 'z') letter -= 'a' - 'A';
    return text;
}

}  // namespace

bool vemo_FsDread::Scan(const char* path) {
    entries.clear();
    std::error_code error;
    std::filesystem::directory_iterator item(path ? path : "", error);
    for (; !error && item != std::filesystem::directory_iterator(); item.increment(error)) {
        if (vemo_FsSave::IsUnfinished(item->path())) continue;
        vemo_DirEntry entry{item->path().native()};
        // One that can't be looked at, such as a link that leads nowhere, must not hide the others.
        if (TakeTime(entry)) entries.push_back(std::move(entry));
    }
    std::ranges::sort(entries, {}, &vemo_DirEntry::path);
    return !error;
}

}  // namespace vemo

using namespace vemo;

void vemo_DirectoryCallback(vemo_EntryCallback entry) { entryCallback = entry; }

bool vemo_DirectoryOpen(const char* path, const char* extension) {
    // No extension selects the entries without one; an empty one selects none.
    std::string filter;
    if (extension && *extension != '.') filter = '.';
    if (extension) filter += Upper(extension);

    vemo_FsDread folder;
    if (!folder.Scan(path)) return false;
    for (const auto& entry : folder.entries)
        if (entryCallback && Upper(ExtensionOf(entry.path)) == filter)
            entryCallback(entry.path.c_str(), &entry.time, entry.writeTime);
    return true;
}
