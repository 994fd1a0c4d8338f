#pragma once

#include <filesystem>
#include <string>

#include "engine/assets/files.h"
#include "engine/pictures/encode.h"

/// Leaves it as `pictures/<name>.png` in the build folder, for whoever wants to see it.
inline void KeepPicture(const std::string& name, const engine::Picture& picture) {
    const auto folder = std::filesystem::canonical(engine::Files::ContentFolder()).parent_path() / "pictures";
    std::filesystem::create_directories(folder);
    engine::Files::Write((folder / (name + ".png")).string(), engine::EncodePng(picture));
}
