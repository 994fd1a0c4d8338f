/*
 * Holds the static registration of UpdateDispatcher, whose methods stand in its header.
 */
#include "game/foundation/update_dispatcher.h"

namespace mirelane {

static const Registered<UpdateDispatcher> registeredUpdateDispatcher;

}  // namespace mirelane
