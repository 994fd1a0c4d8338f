#pragma once

#include "game/actors/scene_object.h"

namespace mirelane {

/// A picture. Its pivot fits for a size of 1.
class ImageActor final : public SceneObject {
public:
    ImageActor() : SceneObject(DisplayKind::Image) {}

protected:
    void FitTo(Vector2 pixels) override;
};

/// The same, with a pivot that fits for a size of 10.
class TextureActor final : public SceneObject {
public:
    TextureActor() : SceneObject(DisplayKind::Texture) {}
};

}  // namespace mirelane
