#include "engine/scene/scene.h"

#include <algorithm>

#include "engine/scene/departures.h"
#include "engine/scene/messages.h"
#include "engine/scene/scene_roots.h"

namespace engine {
namespace {

std::vector<std::string>& Layers() {
    static std::vector<std::string> names{"default"};
    return names;
}

}  // namespace

std::vector<Transform*>& SceneRoots() {
    static std::vector<Transform*> roots;
    return roots;
}

const std::vector<Transform*>& Scene::Roots() { return SceneRoots(); }

Ref<GameObject> Scene::Find(std::string_view name) {
    Ref<GameObject> found;
    const auto matches = [&](GameObject& object) {
        if (object.name == name) found = &object;
        return object.name == name;
    };
    for (Transform* root : Roots())
        if (root->gameObject->Walk(false, matches)) break;
    return found;
}

std::uint64_t Scene::Arrivals() { return SceneMessages::Arrivals(); }

int Scene::LayerNumber(std::string_view name) {
    const auto found = std::find(Layers().begin(), Layers().end(), name);
    return found == Layers().end() || name.empty() ? -1 : static_cast<int>(found - Layers().begin());
}

std::string_view Scene::LayerName(int number) {
    return number >= 0 && number < std::ssize(Layers())
               ? std::string_view(Layers()[static_cast<std::size_t>(number)])
               : std::string_view();
}

void Scene::NameLayer(int number, std::string name) {
    const auto at = static_cast<std::size_t>(number);
    if (Layers().size() <= at) Layers().resize(at + 1);
    Layers()[at] = std::move(name);
}

void Scene::SendFixedUpdate() { SceneMessages::Send(ComponentType::FixedUpdate); }

void Scene::SendStartAndUpdate() {
    SceneMessages::SendStarts();
    SceneMessages::Send(ComponentType::Update);
}

void Scene::SendLateUpdate() { SceneMessages::Send(ComponentType::LateUpdate); }

void Scene::RemoveDestroyed() {
    Departures::Free();
    Departures::Send();
}

bool Scene::AskToQuit() { return SceneMessages::AskToQuit(); }

void Scene::Clear() { Departures::EndAll(); }

}  // namespace engine
