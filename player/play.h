#pragma once

#include "player/options.h"

namespace player {

/// Plays the game until it ends, or as long as the options say. Returns the program's status.
int Play(const Options& options, const std::string& program);

}  // namespace player
