/*
 * Registers the record list as a component through a static object.
 */
#include "game/animation/utilities/keyed_record_list.h"

namespace mirelane {

static const Registered<KeyedRecordList> registeredKeyedRecordList;

}  // namespace mirelane
