#pragma once

#include <cstdint>
#include <optional>

/// The frame's time, the running time, and the date. All of it can be set by hand.
namespace engine::Clock {

/// Seconds of this frame, and since the start. Nobody scales them: the game has a time scale of its own.
float Delta();
float Now();
inline constexpr float fixedDelta = 0.02f;
std::int64_t Frame();

/// The loop's step at the beginning of a frame.
void Advance(float delta);
void Reset();

/// Real seconds that run on inside a frame.
double RealSeconds();
/// Until the next reset they are the running time, and each look at them takes a moment.
void MakeUpRealTime();

struct Date {
    int year, month, day, hour, minute, second, millisecond;
};
/// The local date and time.
Date LocalDate();
/// Stops the date at that second (in Unix time, taken as local), or lets it run again.
void SetDate(std::optional<std::int64_t> unixSeconds);

}  // namespace engine::Clock
