/*
 * Describes the destroying method by name, which is how prefab data can reach it.
 */
#include "game/screens/common/widgets/self_destructor.h"

namespace mirelane {

static const Registered<SelfDestructor> registeredSelfDestructor;

void SelfDestructor::Describe(Description& d) { d.Method("DestroySelf", &SelfDestructor::DestroySelf); }

}  // namespace mirelane
