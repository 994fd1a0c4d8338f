#pragma once

#include "tools/build_content/output.h"

/// Each folder becomes a bundle of the same name.
void BuildBundles(const std::filesystem::path& source, Output& output);
