#pragma once

#include <string>

#include "game/foundation/update_dispatcher.h"
#include "game/foundation/utilities/realtime_stopwatch.h"

namespace mirelane {

/// The frame's times, taken once before anything else runs, so that all work of one frame sees the same; and
/// stopwatches by name.
class GameTime final : public SingletonBehaviour<GameTime>, public IUpdateHandler {
public:
    /// Seconds. Without a GameTime they are the engine's own.
    static float DeltaTime();
    static float FrameDeltaTime() { return DeltaTime(); }
    static float FixedDeltaTime();

    /// No name stands for one of its own.
    static void StartStopwatch(std::string_view name = {});
    /// Real seconds since it was started last; 0 for one that never was.
    static float GetStopwatch(std::string_view name = {});

    void Awake() override { CheckInstance(); }
    void Start() override { UpdateDispatcher::AddUpdateHandler(0, this, true); }
    void OnUpdate(int group) override;

private:
    float deltaTime = 0;
    float fixedDeltaTime = 0;
    KeyedTable<std::string, RealtimeStopwatch> stopwatches;
};

}  // namespace mirelane
