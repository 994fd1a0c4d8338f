#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/transform.h"

/// The one scene: its objects and the messages that go out to them.
namespace engine::Scene {

const std::vector<Transform*>& Roots();

/// The first active component of that class, or object of that name, in the order of the scene.
template <class T>
Ref<T> Find() {
    for (Transform* root : Roots())
        if (const auto found = root->gameObject->FindBelow<T>()) return found;
    return {};
}
Ref<GameObject> Find(std::string_view name);
/// Changes whenever a component wakes up or is switched on. As long as it is the same, what was not found
/// before can't be found now.
std::uint64_t Arrivals();

/// A layer's number, or -1 for a name that no layer has; and back.
int LayerNumber(std::string_view name);
std::string_view LayerName(int number);

// The loop's steps.
void SendFixedUpdate();
/// To all that wait for it, as many as there are by then.
void SendStart();
void SendUpdate();
void SendLateUpdate();
/// What was destroyed in this frame leaves, and memory that nobody needs any more is freed.
void RemoveDestroyed();
/// False when one component refused.
bool AskToQuit();
/// The end of the game, or of a test: everything is destroyed, with `OnDestroy`, and its memory freed.
void Clear();

}  // namespace engine::Scene
