#include "game/effects/render_texture_registry.h"

namespace mirelane {

static const Registered<RenderTextureRegistry> registeredRenderTextureRegistry;

void RenderTextureRegistry::Adopt(RenderTextureHandle& handle) {
    With<RenderTextureRegistry>([&](RenderTextureRegistry& registry) {
        RenderTextureHandle& adopted = registry.handles.emplace_back(handle.name);
        adopted = std::move(handle);
        handle.name.clear();
    });
}

}  // namespace mirelane
