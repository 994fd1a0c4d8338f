/*
 * Runs each program as a scene script and in Lua and registers the two side by side. Both leave
 * their answer in the global result, which goes into the label, so that a glance shows whether
 * they agree. Script compiles once and times a thread from start to end, while Lua starts a
 * process in every turn and takes over the time that the process reports.
 */
#include <benchmark/benchmark.h>

#include <cstdio>

#include "game/script/script_runtime.h"
#include "tools/scene_compiler/scene_compiler.h"

// Script threads beside the same programs in Lua. Both say how long the program itself took.
namespace {

using namespace mirelane;

// Both texts must compute the same and hand it over as the result. The Lua text is put between
// single quotes for the shell, so it can't contain one itself.
struct Program {
    const char* name;
    const char* scene;
    const char* lua;
};

// Fib(30) is 832040. In the last program three turns add 3, one for Ann and two for Bob, as Carol
// sorts after Carl. 2000000 turns are 666666 rounds and two turns more, which add another 3, so it
// ends at 2000001.
constexpr Program programs[] = {
    {"count", R"(
        int i int sum
        while i < 5000000 { sum = (sum + i * 3) % 1000003 i++ }
        Result(sum))",
     R"(
        local i, sum = 0, 0
        while i < 5000000 do sum = (sum + i * 3) % 1000003 i = i + 1 end
        result = sum)"},
    {"call", R"(
        function int Fib(int n) { if n < 2 { return n } return Fib(n - 1) + Fib(n - 2) }
        Result(Fib(30)))",
     R"(
        local function Fib(n) if n < 2 then return n end return Fib(n - 1) + Fib(n - 2) end
        result = Fib(30))"},
    {"text", R"(
        int i int found
        text guests[3] guests[0] = "Ann" guests[1] = "Bob" guests[2] = "Carol"
        while i < 2000000 {
            if guests[i % 3] == "Bob" { found++ }
            if guests[i % 3] < "Carl" { found++ }
            i++
        }
        Result(found))",
     R"(
        local i, found = 0, 0
        local guests = {[0] = "Ann", [1] = "Bob", [2] = "Carol"}
        while i < 2000000 do
            if guests[i % 3] == "Bob" then found = found + 1 end
            if guests[i % 3] < "Carl" then found = found + 1 end
            i = i + 1
        end
        result = found)"},
};

int result;
struct Result {
    static void Execute(int value) { result = value; }
};
constexpr ScriptBuiltin builtins[] = {StackBuiltin<Result>(0)};

void Script(benchmark::State& state, const Program& program) {
    SceneCompiler compiler({"en"}, builtins);
    compiler.Compile(std::string("scene bench ") + program.scene, program.name);
    const int stackSizes[] = {0};
    ScriptRuntime runtime(stackSizes);
    runtime.Register(builtins[0]);
    for (auto _ : state) {
        // Starting the thread is part of the time, compiling is not. The thread is then ticked
        // until it has ended, however many ticks that takes.
        runtime.StartThread(0, compiler.scripts[0].second, 0, false);
        while (runtime.IsThreadRunning(0)) runtime.Tick();
    }
    state.SetLabel("result " + std::to_string(result));
}

void Lua(benchmark::State& state, const Program& program) {
    // The clock is read right before and after the program, and the process prints two values: the
    // seconds and the result.
    const std::string command = "lua5.4 -e 'local start = os.clock()" + std::string(program.lua) +
                                " print(os.clock() - start, result)'";
    for (auto _ : state) {
        FILE* lua = popen(command.c_str(), "r");
        double seconds = 0;
        // Without lua5.4 the shell still starts but prints no numbers, so it is the count of
        // values read that tells of the failure.
        if (!lua || std::fscanf(lua, "%lf %d", &seconds, &result) != 2) state.SkipWithError("no lua5.4");
        if (lua) pclose(lua);
        // Counts only because of UseManualTime at the registration. It keeps the start of the
        // process out of the figure.
        state.SetIterationTime(seconds);
    }
    state.SetLabel("result " + std::to_string(result));
}

// The initialiser runs before main, so the benchmarks are registered in time. The value itself
// serves only to run it.
const bool registered = [] {
    for (const Program& program : programs) {
        benchmark::RegisterBenchmark((std::string(program.name) + "/script").c_str(), Script, program)
            ->Unit(benchmark::kMillisecond);
        benchmark::RegisterBenchmark((std::string(program.name) + "/lua5.4").c_str(), Lua, program)
            ->Unit(benchmark::kMillisecond)
            ->UseManualTime();
    }
    return true;
}();

}  // namespace
