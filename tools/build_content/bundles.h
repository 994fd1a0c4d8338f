#pragma once

#include "tools/build_content/output.h"

/// The files that lie in the folder, which they are named from; or all of it.
Output::Bytes PackBundle(const std::filesystem::path& folder,
                         const std::vector<std::filesystem::path>& files);
Output::Bytes PackBundle(const std::filesystem::path& folder);

/// Each folder becomes a bundle of the same name.
void BuildBundles(const std::filesystem::path& source, Output& output);

/// A folder, and what else its bundle is made with, such as the drawings that it borrows from others.
std::vector<std::filesystem::path> SourcesOf(const std::filesystem::path& folder);
