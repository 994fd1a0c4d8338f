#pragma once

// What the whole game speaks: the platform's names without their prefix, its errors and its numbers.
#include "engine/base/errors.h"
#include "engine/base/numbers.h"

namespace mirelane {

using namespace engine;

}  // namespace mirelane
