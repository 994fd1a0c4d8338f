#include "game/foundation/singleton.h"

#include "engine/base/log.h"
#include "engine/frame.h"
#include "game/foundation/process_flags.h"

namespace mirelane {

void WarnOfMissing(const std::type_info& manager) {
    if (ProcessFlags::quitting || IsGameEnding()) return;
    Log::Warning(std::string(NameOfType(manager)) + " is not in the scene");
}

}  // namespace mirelane
