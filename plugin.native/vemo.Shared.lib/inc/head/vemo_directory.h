#pragma once

#include <string>
#include <vector>

#include "vemo_exports.h"

namespace vemo {

struct vemo_DirEntry {
    std::string path;
    vemo_TimeRecord time{};
    std::int64_t writeTime = 0;  // seconds since the start of 1601 UTC
};

/// Lists a folder: files and folders alike, sorted by name.
class vemo_FsDread {
public:
    /// False when the folder can't be read or one of its entries has no time.
    bool Scan(const char* path);

    std::vector<vemo_DirEntry> entries;
};

}  // namespace vemo
