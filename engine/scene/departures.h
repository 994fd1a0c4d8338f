#pragma once

#include <memory>
#include <unordered_set>
#include <vector>

#include "engine/scene/object.h"

namespace engine {

/// The way out: what was destroyed leaves at the frame's end, and its memory is freed a frame later, or when
/// the last task that pins it has ended.
class Departures {
public:
    static void Add(Object& object);
    static void EndNow(Object& object);
    static void Send();  // OnDisable, OnDestroy, end of life
    static void Free();  // what left before and is not pinned
    /// Everything there is, at the end of the game.
    static void EndAll();

    /// All pictures, sounds and the like that are not freed yet.
    static std::unordered_set<Asset*> assets;

private:
    struct Grave {
        std::unique_ptr<Object> object;
        int frames;
    };

    static void Remove(Object& object);
    static void RemoveTree(class GameObject& top);
    static void RemoveComponent(class Component& component);

    static std::vector<Object*> doomed;
    static std::vector<Grave> buried;
};

}  // namespace engine
