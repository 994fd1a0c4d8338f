#pragma once

#include <string>
#include <vector>

#include "tests/support/walker.h"

namespace mirelane::soak {

/// The names of the windows that there are, the top one first; without the covers and backdrops between them.
std::vector<std::string> WindowStack();

/// From wherever the game is, by Escape and by clicks, to the start menu; and there through one door and
/// back, which shows that it hears the player. Raises an error where that fails.
void GoHome(Walker& walker);

}  // namespace mirelane::soak
