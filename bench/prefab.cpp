/*
 * Times two ways to the same page: BuildPage parses and builds it anew in each turn, while
 * ClonePage builds it once and copies it. The two frames of a turn count in BuildPage but not in
 * ClonePage, so the figures don't cover the same span of work.
 */
#include <benchmark/benchmark.h>

#include "engine/base/json.h"
#include "engine/frame.h"
#include "engine/interface/image.h"
#include "engine/prefab/prefab.h"
#include "engine/text/text_label.h"

namespace engine {
namespace {

// A menu page of usual size: 60 buttons of four objects each.
constexpr std::string_view page = R"json({
    "fill": true,
    "children": {
        "button{n}": {
            "repeat": 60, "columns": 10, "step": [120, -80], "size": [110, 70],
            "Image": {"color": "#204060"},
            "children": {
                "frame": {"fill": true, "Image": {}},
                "icon": {"position": [-30, 0], "size": [40, 40], "Image": {"raycastTarget": false}},
                "label": {"position": [20, 0], "TextLabel": {"text": "Entry {n+1}"}},
            },
        },
    },
})json";

// Finds nothing, whatever is asked for, which is enough because the page names no asset.
const AssetFinder noAssets = [](std::string_view, const std::type_info&) { return nullptr; };

void BuildPage(benchmark::State& state) {
    for (auto _ : state) {
        BuildPrefab(Json::Parse(page, "page.json"), "page", noAssets);
        RunFrame(0);
        RunFrame(0);
    }
    EndGame();
}
BENCHMARK(BuildPage)->Unit(benchmark::kMicrosecond);

void ClonePage(benchmark::State& state) {
    // Must outlive the loop, since each clone is taken from it.
    const Owned<GameObject> prefab = BuildPrefab(Json::Parse(page, "page.json"), "page", noAssets);
    for (auto _ : state) {
        GameObject& clone = Instantiate(Ref(prefab.Get()));
        // Clearing away is left out of the time, but has to happen in each turn, or clones would
        // pile up and burden later ones.
        state.PauseTiming();
        Destroy(&clone);
        RunFrame(0);
        RunFrame(0);
        state.ResumeTiming();
    }
    EndGame();
}
BENCHMARK(ClonePage)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
