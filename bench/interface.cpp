/*
 * Times a hit test, the arranging of layouts, the drawing and a whole frame, each on an equal
 * page. Page takes the step as a template argument, so that setup and teardown are the same for
 * all four: build, run three frames, repeat the step, end the game.
 */
#include <benchmark/benchmark.h>

#include "engine/frame.h"
#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/display_list.h"
#include "engine/interface/event_system.h"
#include "engine/interface/image.h"
#include "engine/interface/layout.h"
#include "engine/interface/raycaster.h"

using namespace engine;

namespace {

/// A page of 500 pictures in columns, with the pointer over none of them.
void MakePage() {
    auto& camera = GameObject::New("camera").AddComponent<Camera>();
    camera.flat = true;
    auto& root = GameObject::New("canvas", nullptr, GameObject::Kind::Rect);
    auto& canvas = root.AddComponent<Canvas>();
    canvas.mode = Canvas::Mode::Camera;
    canvas.camera = &camera;
    root.AddComponent<Raycaster>();
    // Five lists of a hundred pictures. The pictures get a size but no position, which is left to
    // the ColumnLayout of their list.
    for (int column = 0; column < 5; ++column) {
        auto& list = GameObject::New("list", &root.GetTransform(), GameObject::Kind::Rect);
        list.AddComponent<ColumnLayout>();
        for (int row = 0; row < 100; ++row) {
            auto& object = GameObject::New("picture", &list.GetTransform(), GameObject::Kind::Rect);
            object.AddComponent<Image>().Rectangle().SetSizeDelta({100, 8});
        }
    }
}

template <void (*step)()>
void Page(benchmark::State& state) {
    MakePage();
    // These frames take the first layout and other work of a new page out of the timing.
    for (int i = 0; i < 3; ++i) RunFrame(1.0f / 60);
    for (auto _ : state) step();
    EndGame();
}

// With no picture under the point, the search can't end early at a hit.
void HitTest() { benchmark::DoNotOptimize(Raycaster::HitTest({5, 5})); }
void Render() { Camera::DrawAll(); }
void Frame() { RunFrame(1.0f / 60); }

BENCHMARK(Page<HitTest>);
BENCHMARK(Page<LayoutGroup::ArrangeAll>);
BENCHMARK(Page<Render>);
BENCHMARK(Page<Frame>);

}  // namespace
