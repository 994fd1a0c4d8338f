/*
 * Gives the game loop one place to call: its steps are handed on to SceneMessages and Departures.
 * The list of root objects lives here too. Transforms change it through SceneRoots, while users of
 * Scene get it as const.
 */
#include "engine/scene/scene.h"

#include "engine/scene/departures.h"
#include "engine/scene/messages.h"
#include "engine/scene/scene_roots.h"

namespace engine {
namespace {

constexpr std::string_view defaultLayer = "default";  // the only one with a name

}  // namespace

// Made at the first call, so it is there even for code that runs while other globals are being set
// up.
std::vector<Transform*>& SceneRoots() {
    static std::vector<Transform*> roots;
    return roots;
}

const std::vector<Transform*>& Scene::Roots() { return SceneRoots(); }

Ref<GameObject> Scene::Find(std::string_view name) {
    Ref<GameObject> found;
    // Walk only reports whether to stop, so the match itself is kept in found. The first one ends
    // both the walk and the loop over the roots.
    const auto matches = [&](GameObject& object) {
        if (object.name == name) found = &object;
        return object.name == name;
    };
    for (Transform* root : Roots())
        if (root->gameObject->Walk(false, matches)) break;
    return found;
}

std::uint64_t Scene::Arrivals() { return SceneMessages::Arrivals(); }

int Scene::LayerNumber(std::string_view name) { return name == defaultLayer ? 0 : -1; }

std::string_view Scene::LayerName(int number) { return number == 0 ? defaultLayer : ""; }

void Scene::SendFixedUpdate() { SceneMessages::Send(ComponentType::FixedUpdate); }

void Scene::SendStart() { SceneMessages::SendStarts(); }

void Scene::SendUpdate() { SceneMessages::Send(ComponentType::Update); }

void Scene::SendLateUpdate() { SceneMessages::Send(ComponentType::LateUpdate); }

void Scene::RemoveDestroyed() {
    // Freeing comes first, so it can't touch what Send lets go of in the same call.
    Departures::Free();
    Departures::Send();
}

bool Scene::AskToQuit() { return SceneMessages::AskToQuit(); }

void Scene::Clear() { Departures::EndAll(); }

}  // namespace engine
