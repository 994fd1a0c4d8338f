/*
 * Collects textures from handles that give them up, and finally forgets them without destroying
 * them.
 */
#include "game/effects/render_texture_registry.h"

namespace mirelane {

static const Registered<RenderTextureRegistry> registeredRenderTextureRegistry;

void RenderTextureRegistry::Adopt(RenderTextureHandle& handle) {
    With<RenderTextureRegistry>([&](RenderTextureRegistry& registry) {
        // Built with the name first, so an empty one throws before the handle has lost anything.
        registry.handles.emplace_back(handle.name).MoveFrom(handle);
    });
}

void RenderTextureRegistry::Clear() {
    // Needed before clear, which would otherwise destroy the textures.
    for (RenderTextureHandle& handle : handles) handle.Abandon();
    handles.clear();
}

}  // namespace mirelane
