#pragma once

namespace engine {

class BoxCollider;

/// Moves the bodies of the scene, and tells triggers what touches them.
class Physics {
public:
    /// One fixed step, after the components' own.
    static void Step();

    static void Join(BoxCollider& collider);
    static void Leave(BoxCollider& collider);

private:
    struct Box;
};

}  // namespace engine
