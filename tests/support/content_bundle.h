#pragma once

#include <filesystem>

#include "engine/assets/bundle.h"
#include "engine/assets/files.h"

/// The game's own content, straight from its source: `OpenContentBundle("system")`. It goes with the test.
inline engine::Ref<engine::Bundle> OpenContentBundle(const std::string& name) {
    std::vector<engine::ZipEntry> files;
    for (const auto& file : std::filesystem::recursive_directory_iterator("content/bundles/" + name))
        if (file.is_regular_file())
            files.push_back({file.path().filename().string(), engine::Files::Read(file.path().string())});
    return new engine::Bundle(name + ".bundle", std::move(files));
}
