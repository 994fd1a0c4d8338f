#pragma once

#include "engine/assets/zip.h"
#include "tools/build_content/output.h"

/// How loud a voice is from moment to moment, for the mouth that follows it.
Output::Bytes LevelsOf(const engine::ZipEntry& voice);
