#pragma once

#include "player/options.h"

namespace player {

/// Plays the game until it ends, or as long as the options say.
void Play(const Options& options, const std::string& program);

}  // namespace player
