/*
 * Keeps the clock's two time steps as OnUpdate last copied them, and hands them out through static
 * calls that need no instance at hand. The copies are 0 until the first OnUpdate.
 */
#include "game/foundation/game_time.h"

#include "engine/base/clock.h"

namespace mirelane {

static const Registered<GameTime> registeredGameTime;

float GameTime::DeltaTime() {
    return With<GameTime>(Clock::Delta(), [](GameTime& time) { return time.deltaTime; });
}

float GameTime::FixedDeltaTime() {
    return With<GameTime>(Clock::fixedDelta, [](GameTime& time) { return time.fixedDeltaTime; });
}

void GameTime::StartStopwatch(std::string_view name) {
    // Replaces a stopwatch of the same name, so starting it again drops the time it had.
    With<GameTime>([name](GameTime& time) { time.stopwatches.Set(std::string(name), {}); });
}

float GameTime::GetStopwatch(std::string_view name) {
    return With<GameTime>(0.0f, [name](GameTime& time) {
        const RealtimeStopwatch* stopwatch = time.stopwatches.Find(name);
        return stopwatch ? stopwatch->Elapsed() : 0.0f;
    });
}

void GameTime::OnUpdate(int) {
    deltaTime = Clock::Delta();
    fixedDeltaTime = Clock::fixedDelta;
}

}  // namespace mirelane
