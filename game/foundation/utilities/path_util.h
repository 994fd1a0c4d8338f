#pragma once

#include "engine/base/paths.h"

namespace mirelane::PathUtil {

/// One path from its parts, with "/" between them. An absolute part drops what stands before it: names from
/// saves go through Inside.
template <class... Parts>
std::string Combine(std::string_view first, const Parts&... rest) {
    std::string path = engine::JoinPath("", first);
    ((path = engine::JoinPath(path, rest)), ...);
    return path;
}

}  // namespace mirelane::PathUtil
