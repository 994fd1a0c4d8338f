/*
 * Starts the game's content: start.json is parsed, its extras are opened before its bundles, and a
 * clone of the named scene object is placed last.
 */
#include "engine/prefab/first_scene.h"

#include "engine/assets/bundle.h"
#include "engine/assets/files.h"
#include "engine/base/errors.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/prefab/prefab.h"

namespace engine {

void OpenFirstScene() {
    const std::string path = JoinPath(Files::ContentFolder(), "start.json");
    const Json start = Json::Parse(Files::ReadText(path), path);
    const auto open = [](const Json& name) {
        return Bundle::Open(JoinPath(Files::ContentFolder(), name.AsString() + ".bundle"));
    };
    for (const Json& name : start["extras"].Items()) Guard(nullptr, [&] { open(name); });
    Ref<Bundle> bundle;
    // Each turn replaces the handle, so the last name decides where the scene is looked up; an
    // empty list leaves it null and ends in the error below.
    for (const Json& name : start["bundles"].Items()) bundle = open(name);
    const auto scene = bundle ? bundle->Load<GameObject>(start["scene"].AsString()) : nullptr;
    if (!scene) throw Error("the first scene is missing");
    Instantiate(scene);
}

}  // namespace engine
