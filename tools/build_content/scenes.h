#pragma once

#include "tools/build_content/output.h"

/// All scenes together become the story's scripts, and a file with its texts for each language.
void BuildScenes(const std::filesystem::path& source, Output& output);
