#pragma once

#include "tools/build_content/output.h"

/// All scenes become one table of scripts. Their texts, behind those of the windows in the folder `texts`
/// beside them, become one table for each language.
void BuildScenes(const std::filesystem::path& source, Output& output);
/// The keys of the windows' texts become the prefab `texts`, in a bundle of that name.
void BuildTextKeys(const std::filesystem::path& source, Output& output);
