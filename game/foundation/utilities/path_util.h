#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/base/paths.h"

namespace mirelane::PathUtil {

/// One path from its parts, with "/" between them. An absolute part drops what stands before it: names from
/// saves go through Inside.
inline std::string Combine(std::string_view first, std::string_view second) {
    return engine::JoinPath(engine::JoinPath("", first), second);
}

inline std::string CombineAll(std::initializer_list<std::string_view> parts) {
    std::string path;
    for (std::string_view part : parts) path = engine::JoinPath(path, part);
    return path;
}

}  // namespace mirelane::PathUtil
