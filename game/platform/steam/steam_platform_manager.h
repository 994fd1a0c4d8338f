#pragma once

#include <string_view>

#include "engine/scene/component.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Starts the store's client once, lets it speak every frame, and stops it with the game.
class SteamPlatformManager final : public Component {
public:
    static Ref<SteamPlatformManager> GetInstance();
    /// The client runs.
    static bool Initialized();
    /// The client was started before, in this process.
    static bool WasInitialized();
    static void SetWasInitialized(bool was);
    /// As if the process had just begun.
    static void ResetStatics();

    /// Without the client the game must not run: a failure is logged, and the game ends. A second start in
    /// one process raises an error.
    bool Initialize();

    void Update() override;
    void OnDestroy() override;

private:
    static void OnWarning(std::string_view warning);

    bool initialized = false;
};

}  // namespace mirelane
