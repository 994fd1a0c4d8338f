#pragma once

#include <string>

/// The tunes of the seven lanterns, each a loop under the name of its cue.
void ComposeTunes(const std::string& folder);
