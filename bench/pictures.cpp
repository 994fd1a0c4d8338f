#include <benchmark/benchmark.h>

#include "engine/app/screen.h"
#include "engine/frame.h"
#include "engine/pictures/camera.h"
#include "engine/pictures/display.h"
#include "engine/pictures/mesh.h"
#include "engine/scene/game_object.h"

namespace {

using namespace engine;

std::vector<Texture*> textures;

// A full screen of the interface: 400 quads, each run of `state.range(0)` of them from one texture. Without a
// graphics card, GALLIUM_NOOP=1 leaves out what the processor does in its place.
void DrawFrame(benchmark::State& state) {
    Screen::SetSize({64, 36});
    Display::Open();
    GameObject::New("camera").AddComponent<Camera>().flat = true;
    textures.clear();
    for (int i = 0; i < 400; i += static_cast<int>(state.range(0))) textures.push_back(new Texture(1, 1));
    Camera::drawCanvases = +[](const Camera&) {
        const std::size_t run = 400 / textures.size();
        for (std::size_t i = 0; i < 400; ++i) Draw(Mesh::UnitQuad(), {}, {}, textures[i / run]);
    };
    for (auto _ : state) {
        for (Texture* texture : textures) texture->ChangePixels();  // else nothing would be painted again
        Display::DrawFrame();
        Display::Show();
    }
    Display::Close();
    EndGame();
}
BENCHMARK(DrawFrame)->Arg(1)->Arg(10)->Arg(400)->Unit(benchmark::kMicrosecond);

}  // namespace
