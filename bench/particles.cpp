#include <benchmark/benchmark.h>

#include "engine/app/screen.h"
#include "engine/frame.h"
#include "engine/particles/particle_system.h"
#include "engine/pictures/camera.h"
#include "engine/pictures/display.h"

namespace {

using namespace engine;

/// A frame with one system of so many particles, with and without ways of their own. Without a graphics card,
/// GALLIUM_NOOP=1 leaves out what the processor does in its place.
void Particles(benchmark::State& state) {
    Screen::SetSize({64, 36});
    Display::Open();
    GameObject::New("camera").AddComponent<Camera>().flat = true;
    auto& system = GameObject::New("particles").AddComponent<ParticleSystem>();
    system.maxCount = static_cast<int>(state.range(0));
    system.life = {1, 3};
    system.rate = static_cast<float>(state.range(0)) / 2;
    system.noise = static_cast<float>(state.range(1));
    system.Restart(3);
    for (auto _ : state) RunFrame(1.0f / 60);
    Display::Close();
    EndGame();
}
BENCHMARK(Particles)->Args({10, 0})->Args({5000, 0})->Args({5000, 1})->Unit(benchmark::kMicrosecond);

}  // namespace
