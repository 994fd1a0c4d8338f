/*
 * Draws the particles of the system beside it on a canvas, clipped and tinted, as long as that
 * system runs.
 */
#include "engine/particles/particle_graphic.h"

#include "engine/particles/particle_system.h"

namespace engine {

static const Registered<ParticleGraphic> registeredParticleGraphic;

void ParticleGraphic::Render(const std::optional<Rect>& clip) {
    const auto system = GetComponent<ParticleSystem>();
    if (system && system->IsRunning()) system->DrawParticles(clip, color);
}

}  // namespace engine
