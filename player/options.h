#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace player {

/// What the command line asks for.
struct Options {
    bool help = false;
    bool headless = false;
    std::optional<std::int64_t> frames;
    std::string picture, input;         // paths; empty for none
    std::optional<std::int64_t> clock;  // seconds since 1970, as a local time
    std::optional<std::int32_t> seed;
    std::vector<std::string> forGame;  // what doesn't begin with --

    static const char* const helpText;
};

/// Raises an ArgumentError that says what is wrong.
Options ReadOptions(const std::vector<std::string>& arguments);

}  // namespace player
