#pragma once

#include "game/script/script_builtin.h"

// What stands on the stage: each actor or effect in its slot. Where it says "each", a slot below 0 stands for
// all of them.
namespace mirelane {

/// A new actor takes the slot over with the next line, from the place and with the look of the old one for an
/// `inherit` above 0. The type is 0 for somebody who speaks, 2 or 4 for a picture, 5 for a movie.
struct ReplaceObject {
    static void Execute(int slot, int type, const std::string& name, int inherit);
    static Flow DryRun(int slot, int type, const std::string& name, int inherit);
};
/// Waits until the actor could appear; each.
struct WaitObjectActive {
    static Flow Execute(int slot);
};
/// Beware: has it appear, once it can; each.
struct DeactivateObject {
    static Flow Execute(int slot);
};
/// Beware: has it leave. See IScriptDisplayObject::Dismiss for the ways.
struct SetObjectIntProperty {
    static void Execute(int slot, int way);
};
/// Beware: lays a further picture over the actor.
struct SetObjectMaterial {
    static void Execute(int slot, const std::string& picture, int);
    static Flow DryRun(int slot, const std::string& picture, int);
};

/// 2 or 4 for a picture, 0 for somebody who speaks, 5 for a movie, 7 for an effect; -1 for an empty slot.
struct GetObjectKind {
    static constexpr int dryResult = -1;
    static int Execute(int slot);
};
/// Place, angles, scale and so on, see IScriptDisplayObject.
struct GetObjectProperty {
    static float Execute(int slot, int property);
};
struct SetObjectProperty {
    static void Execute(int slot, int property, float value);
};
/// From 0 in front to 500. Any other order takes the actor out of those that are ordered by it.
struct SetObjectSortOrder {
    static void Execute(int slot, int order);
};
struct GetObjectSortOrder {
    static int Execute(int slot);
};

// A number that belongs to the scripts.

struct GetObjectIntProperty {
    static int Execute(int slot, int);
};
struct SetObjectUserValue {
    static void Execute(int slot, int, int value);
};
/// Another one, out of the portrait's own data.
struct GetObjectGraphicValue {
    static int Execute(int slot);
};

}  // namespace mirelane
