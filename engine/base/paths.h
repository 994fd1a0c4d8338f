#pragma once

#include <string>
#include <string_view>

namespace engine {

/// `name` inside of `folder`, with "/" between all parts. An absolute name replaces the folder.
std::string JoinPath(std::string_view folder, std::string_view name);

/// The same for a name that came from a save, a script or another file: one that is empty, absolute or climbs
/// out with ".." raises an ArgumentError.
std::string Inside(std::string_view folder, std::string_view name);

}  // namespace engine
