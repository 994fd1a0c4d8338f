#pragma once

#include <string>

namespace engine {

/// Keeps a folder for this program as long as this lives, and never longer than the program.
class FolderLock {
public:
    explicit FolderLock(const std::string& folder);
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

    /// Another program has it.
    bool IsTaken() const { return taken; }

private:
    int descriptor;
    bool taken = false;
};

}  // namespace engine
