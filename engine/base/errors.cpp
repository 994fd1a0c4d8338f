/*
 * Words and throws the IndexError for a wrong index that At finds.
 */
#include "engine/base/errors.h"

namespace engine {

void ThrowIndex(std::ptrdiff_t index, std::size_t size) {
    throw IndexError("index " + std::to_string(index) + " is outside of " + std::to_string(size) +
                     " entries");
}

}  // namespace engine
