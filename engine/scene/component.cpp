/*
 * Keeps a component's run state in line with its flags, and finds component classes by name.
 * SetEnabled and a change of the object's active flag both lead to Refresh, which wakes the
 * component at most once and then derives `running`. When that value flips, the component joins or
 * leaves the frame's messages before it hears OnEnable or OnDisable.
 */
#include "engine/scene/component.h"

#include <unordered_map>

#include "engine/base/log.h"
#include "engine/scene/messages.h"

namespace engine {
namespace {

std::unordered_map<std::string_view, const ComponentType*>& TypesByName() {
    static std::unordered_map<std::string_view, const ComponentType*> types;
    return types;
}

}  // namespace

const ComponentType* ComponentType::Find(std::string_view name) {
    const auto found = TypesByName().find(name);
    return found == TypesByName().end() ? nullptr : found->second;
}

void ComponentType::Register(const ComponentType& type) { TypesByName().emplace(type.name, &type); }

std::string_view Component::Name() const { return gameObject->name; }

void Component::SetEnabled(bool on) {
    enabled = on;
    Refresh();
}

void Component::Wake() {
    // Set before Awake runs, so a SetEnabled inside it, which comes back to Refresh, doesn't wake
    // the component again.
    wakingTried = true;
    wakeNumber = SceneMessages::NextWakeNumber();
    awake = true;  // a lookup finds it already, and it may switch itself off
    awake = Guard(this, [&] { Awake(); });
}

void Component::Refresh() {
    if (gameObject->IsActive() && !wakingTried) Wake();
    const bool shouldRun = awake && enabled && gameObject->IsActive();
    if (shouldRun == running) return;
    // Stored before the messages go out: a nested Refresh from OnEnable or OnDisable compares with
    // the new state.
    running = shouldRun;
    if (running) {
        SceneMessages::Join(*this);
        Guard(this, [&] { OnEnable(); });
    } else {
        SceneMessages::Leave(*this);
        Guard(this, [&] { OnDisable(); });
    }
}

}  // namespace engine
