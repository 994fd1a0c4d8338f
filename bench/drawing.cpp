#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <iostream>
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/pictures/display.h"
#include "tests/tour/tour.h"

// What a frame costs in every window of the tour, drawing included. All figures are milliseconds or ratios:
//
//   time       a frame as the player gets it, where only what has changed is painted
//   whole      one that is painted from edge to edge, as in a fade
//   720p       such a frame in a window of 1280 x 720, against 1920 x 1080
//   ofLine     such a frame against one at a line of the story
//   unchanged  a frame in which nothing has changed, against such a frame
namespace {

using namespace mirelane;

constexpr Vector2 fullSize{1920, 1080}, smallSize{1280, 720};

/// The game at a row's window, in a folder of its own.
class Visit {
public:
    explicit Visit(const tour::Row& row) {
        tour::WalkTo(row, walker);
        walker.Step(row.frames);
        Display::SkipFrames(false);
    }

    void ShowFrame(float delta = 1.0f / 60) {
        RunFrame(delta);
        Display::Show();
    }
    /// The quickest of some frames in which no time passes, so that all show the same.
    double Measure(Vector2 windowSize, bool whole) {
        Display::SetWindowSize(windowSize);
        Display::PaintAll(whole);
        std::vector<double> times(20);
        for (double& time : times) {
            const auto start = std::chrono::steady_clock::now();
            ShowFrame(0);
            time =
                std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
        }
        return std::ranges::min(times);
    }

private:
    struct Folder {
        Folder() {
            std::filesystem::create_directories(path);
            std::filesystem::current_path(path);
        }
        ~Folder() {
            std::filesystem::current_path("/");
            std::filesystem::remove_all(path);
        }
        const std::filesystem::path path = std::filesystem::temp_directory_path() / "mirelane-bench-drawing";
    } folder;
    Walker walker{{.hand = Hand::Pointer, .takesPictures = true}};
};

void DrawWindow(benchmark::State& state, const tour::Row& row) {
    static const double line = Visit(tour::RowNamed("story")).Measure(fullSize, true);
    Visit visit(row);
    const double small = visit.Measure(smallSize, true), whole = visit.Measure(fullSize, true);
    state.counters = {{"whole", whole},
                      {"720p", small / whole},
                      {"ofLine", whole / line},
                      {"unchanged", visit.Measure(fullSize, false) / whole}};
    for (auto _ : state) visit.ShowFrame();
}

}  // namespace

int main(int count, char** arguments) {
    Log::SetSink([](Log::Level level, const std::string& text) {
        if (level != Log::Level::Info) std::cerr << text << '\n';
    });
    for (const tour::Row& row : tour::Rows::All())
        benchmark::RegisterBenchmark(row.name.c_str(), DrawWindow, row)
            ->Iterations(60)
            ->MeasureProcessCPUTime()
            ->Unit(benchmark::kMillisecond);
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
