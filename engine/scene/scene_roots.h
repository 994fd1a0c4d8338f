#pragma once

#include <vector>

namespace engine {

class Transform;

/// The objects without a parent, in the order of the scene.
std::vector<Transform*>& SceneRoots();

}  // namespace engine
