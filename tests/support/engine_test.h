#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/frame.h"
#include "engine/scene/scene.h"

/// An empty scene for each test, stepped by hand; what is logged can be looked at.
class EngineTest : public testing::Test {
protected:
    EngineTest() {
        engine::Clock::MakeUpRealTime();  // a busy machine is as quick as any
        engine::Log::SetSink([this](engine::Log::Level level, const std::string& line) {
            log.push_back(line);
            if (level == engine::Log::Level::Error) errors.push_back(line);
        });
    }
    ~EngineTest() override {
        engine::EndGame();
        engine::Log::SetSink({});
        if (!errorsExpected) {
            EXPECT_THAT(errors, testing::IsEmpty());
        }
    }

    void Step(int frames = 1, float delta = 1.0f / 60) {
        while (frames-- > 0) engine::RunFrame(delta);
    }
    /// The errors logged so far; a test that never asks for them must not cause any.
    std::vector<std::string> TakeErrors() {
        errorsExpected = true;
        return std::exchange(errors, {});
    }

    std::vector<std::string> log;

private:
    std::vector<std::string> errors;
    bool errorsExpected = false;
};
