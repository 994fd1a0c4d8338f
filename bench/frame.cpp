#include "engine/frame.h"

#include <benchmark/benchmark.h>

#include "engine/motion/transform_tweens.h"
#include "engine/scene/scene.h"
#include "engine/tasks/waits.h"

namespace engine {
namespace {

struct Mover : Component {
    float way = 0;
    void Update() override {
        way += Clock::Delta();
        transform->SetLocalPosition({way, 0, 0});
    }
};
struct Sleeper : Component {
    Task<> Sleep() {
        co_await Until([this] { return !gameObject; });
    }
};

/// One frame of a scene where `doers` parts in a hundred do something: a half of the objects, one tween to
/// ten of them and one waiting task to twenty. Nothing is drawn.
void Frame(benchmark::State& run) {
    const int objects = static_cast<int>(run.range(0)), doers = static_cast<int>(run.range(1));
    for (int i = 0; i < objects; ++i) {
        GameObject& object = GameObject::New("object");
        if (i >= objects * doers / 100) continue;
        if (i % 2 == 0) object.AddComponent<Mover>();
        if (i % 10 == 0) Tweens::Scale(object.GetTransform(), {2, 2, 2}, 1).SetLoops(-1, Loop::ThereAndBack);
        if (i % 20 == 0) object.AddComponent<Sleeper>().Sleep();
    }
    RunFrame(1.0f / 60);
    for (auto _ : run) RunFrame(1.0f / 60);
    EndGame();
}
BENCHMARK(Frame)->Args({2000, 100})->Args({20000, 10})->Args({20000, 0})->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
