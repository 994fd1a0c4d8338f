/*
 * Logs a missing or doubled manager, but keeps quiet when the game is ending or the first of two
 * is being destroyed.
 */
#include "game/foundation/singleton.h"

#include "engine/base/log.h"
#include "engine/frame.h"
#include "game/foundation/process_flags.h"

namespace mirelane {

void WarnOfMissing(const std::type_info& manager) {
    if (ProcessFlags::quitting || IsGameEnding()) return;
    Log::Warning(std::string(NameOfType(manager)) + " is not in the scene");
}

void WarnOfTwo(const Component& first, const Component& second) {
    if (first.IsDoomed()) return;
    // A component also goes when its object or a parent above it does.
    for (const Transform* at = first.transform; at; at = at->Parent())
        if (at->gameObject->IsDoomed()) return;
    Log::Warning("there must be only one of " + first.ToText() + " and " + second.ToText());
}

}  // namespace mirelane
