/*
 * Times the layout of one Japanese line, first with the glyphs that earlier turns have left in the
 * font, then with all of them dropped before each turn.
 */
#include <benchmark/benchmark.h>

#include "engine/assets/files.h"
#include "engine/text/text_layout.h"

using namespace engine;

namespace {

// The path is fixed, so this font has to be installed at that place.
Owned<Font> LoadFont() {
    return MakeOwned<Font>("noto", Files::Read("/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc"));
}

// 60 letters.
constexpr std::string_view line =
    "私達は今日、図書館の奥で鬱蒼とした森の古い地図を見つけたと聞いて、驚いて声も出せないまま窓の外の曇り空を"
    "眺めていた。";

void SettingALine(benchmark::State& state) {
    const auto font = LoadFont();
    const TextStyle style{.font = font};
    for (auto _ : state) benchmark::DoNotOptimize(TextLayout(line, style, {0, 0, 1200, 300}, Color32()));
}
BENCHMARK(SettingALine)->Unit(benchmark::kMicrosecond);

void SettingALineOfNewGlyphs(benchmark::State& state) {
    const auto font = LoadFont();
    const TextStyle style{.font = font};
    for (auto _ : state) {
        // Dropping is inside the timing, so the gap to SettingALine holds its cost as well as that
        // of making the glyphs again.
        font->DropGlyphs();
        benchmark::DoNotOptimize(TextLayout(line, style, {0, 0, 1200, 300}, Color32()));
    }
}
BENCHMARK(SettingALineOfNewGlyphs)->Unit(benchmark::kMicrosecond);

}  // namespace
