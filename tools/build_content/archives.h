#pragma once

#include "tools/build_content/output.h"

/// Each folder becomes an archive: two files of the same name. Every folder in it is a bundle of the archive,
/// and so are the files in it that only differ in their extensions.
void BuildArchives(const std::filesystem::path& source, Output& output);
