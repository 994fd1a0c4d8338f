/*
 * Keeps the frame's time in variables of this file, which Advance moves on and Reset puts back.
 * Real time and the date come from the system until MakeUpRealTime or SetDate replaces them.
 */
#include "engine/base/clock.h"

#include <chrono>
#include <ctime>

namespace engine {
namespace {

struct {
    float delta = 0;
    // A double, because a float would lose small steps: at 262144 seconds floats lie 0.03 apart,
    // and adding 0.01 would change nothing.
    double now = 0;
    std::int64_t frame = 0;
} present;
std::optional<std::int64_t> stoppedAt;

bool realTimeIsMadeUp = false;
std::int64_t looksAtRealTime = 0;

}  // namespace

float Clock::Delta() { return present.delta; }
float Clock::Now() { return static_cast<float>(present.now); }
std::int64_t Clock::Frame() { return present.frame; }

void Clock::Advance(float delta) {
    present.delta = delta;
    present.now += static_cast<double>(delta);
    ++present.frame;
}

void Clock::Reset() {
    realTimeIsMadeUp = false;
    looksAtRealTime = 0;
    present = {};
    stoppedAt.reset();
}

void Clock::MakeUpRealTime() { realTimeIsMadeUp = true; }

double Clock::RealSeconds() {
    constexpr double moment = 20e-6;
    // At running time 1 the first look gives 1.00002 and the second 1.00004, so a loop that waits
    // for time to pass still ends.
    if (realTimeIsMadeUp) return Now() + moment * static_cast<double>(++looksAtRealTime);
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

Clock::Date Clock::LocalDate() {
    const auto now = std::chrono::system_clock::now();
    const std::time_t seconds =
        stoppedAt ? static_cast<std::time_t>(*stoppedAt) : std::chrono::system_clock::to_time_t(now);
    std::tm parts{};
    // Taken without a time zone, so second 0 is midnight on 1 January 1970 everywhere.
    if (stoppedAt)
        gmtime_r(&seconds, &parts);
    else
        localtime_r(&seconds, &parts);
    const auto sinceEpoch = std::chrono::duration_cast<std::chrono::milliseconds>(now.time_since_epoch());
    return {parts.tm_year + 1900,
            parts.tm_mon + 1,
            parts.tm_mday,
            parts.tm_hour,
            parts.tm_min,
            parts.tm_sec,
            stoppedAt ? 0 : static_cast<int>(sinceEpoch.count() % 1000)};
}

void Clock::SetDate(std::optional<std::int64_t> unixSeconds) { stoppedAt = unixSeconds; }

}  // namespace engine
