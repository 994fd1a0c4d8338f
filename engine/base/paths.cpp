/*
 * Joins folder and name with forward slashes, turning backslashes round first. Inside tests the
 * name before it hands it to JoinPath.
 */
#include "engine/base/paths.h"

#include <algorithm>

#include "engine/base/errors.h"

namespace engine {

std::string JoinPath(std::string_view folder, std::string_view name) {
    std::string path(folder), last(name);
    std::ranges::replace(path, '\\', '/');
    std::ranges::replace(last, '\\', '/');
    if (path.empty() || last.starts_with('/')) return last;
    if (!path.ends_with('/')) path += '/';
    return path + last;
}

std::string Inside(std::string_view folder, std::string_view name) {
    // The slashes on both sides let one search find ".." at the start, middle or end: "a/.."
    // becomes "/a/../", while "a..b" passes.
    const std::string rooted = JoinPath("/", name) + "/";
    const bool fits = !name.empty() && name[0] != '/' && name[0] != '\\' && name.find('\0') == name.npos &&
                      rooted.find("/../") == rooted.npos;
    if (!fits)
        throw ArgumentError("not a name inside of " + std::string(folder) + ": \"" + std::string(name) +
                            "\"");
    return JoinPath(folder, name);
}

}  // namespace engine
