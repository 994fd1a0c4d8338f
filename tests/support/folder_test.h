/*
 * Gives each test a temporary folder as the current one, named after the process, and removes it
 * at the end. `Finish` and `Result` step frames until a task is over, for tests that have to wait
 * for one.
 */
#pragma once

#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/tasks/waits.h"
#include "tests/support/engine_test.h"

/// A folder of the test's own as the current one, as the player's files lie below that.
class FolderTest : public EngineTest {
protected:
    FolderTest() {
        std::filesystem::create_directories(folder);
        std::filesystem::current_path(folder);
    }
    ~FolderTest() override {
        // The base would end the game only after this body, when the folder is already gone and no
        // longer the current one.
        engine::EndGame();
        std::filesystem::current_path(before);
        std::filesystem::remove_all(folder);
    }

    template <class T>
    void Finish(const engine::Task<T>& task) {
        for (int i = 0; i < 5000 && task.IsRunning(); ++i) {
            Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_TRUE(task.IsDone());
    }
    template <class T>
    T Result(engine::Task<T> task) {
        std::optional<T> result;
        const auto await = [](engine::Task<T> task, std::optional<T>& result) -> engine::Task<> {
            result = co_await task;
        };
        Finish(await(task, result));
        return std::move(*result);
    }

    std::filesystem::path before = std::filesystem::current_path();
    std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("mirelane-test-" + std::to_string(getpid()));
};
