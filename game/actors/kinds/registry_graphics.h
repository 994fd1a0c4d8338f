#pragma once

#include "game/actors/scene_object.h"

namespace mirelane {

/// A picture. Its pivot fits for a size of 1.
class RegistryGraphicD final : public SceneObject {
public:
    RegistryGraphicD() : SceneObject(DisplayKind::Image) {}

protected:
    void FitTo(Vector2 pixels) override;
};

/// The same, with a pivot that fits for a size of 10.
class RegistryGraphicA final : public SceneObject {
public:
    RegistryGraphicA() : SceneObject(DisplayKind::Texture) {}
};

// The names by which those who load their pictures know these kinds.
using ImageActor = RegistryGraphicD;
using TextureActor = RegistryGraphicA;

}  // namespace mirelane
