#pragma once

#include "game/effects/render_texture_handle.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// Keeps pictures that nobody else has to let go any more, as long as the scene stands.
class RenderTextureRegistry final : public SingletonBehaviour<RenderTextureRegistry> {
public:
    std::vector<RenderTextureHandle> handles;

    /// Takes over what the handle holds, and its name; one without a name raises an ArgumentError. Without a
    /// registry the handle keeps both.
    static void Adopt(RenderTextureHandle& handle);
    /// Forgets the handles. Their textures live on, for whoever still shows them.
    void Clear();

    void Awake() override { CheckInstance(); }
};

}  // namespace mirelane
