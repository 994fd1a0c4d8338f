#pragma once

#include <vector>

#include "engine/scene/game_object.h"
#include "engine/scene/transform.h"

namespace mirelane {

/// The components on the active direct children of an object.
template <class T>
std::vector<engine::Ref<T>> OnChildren(const engine::Component& of) {
    auto found = of.FindAllBelow<T>();
    std::erase_if(found, [&](const auto& one) { return one->transform->Parent() != of.transform; });
    return found;
}

}  // namespace mirelane
