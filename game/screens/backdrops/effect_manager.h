#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "engine/particles/particle_system.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// The theme of the menus: one of seven lanterns, each with a tune and a weather. The player's choice is kept
/// by name with the system data.
///
/// Without a manager the answers are -1, empty or null, and nothing happens.
class EffectManager final : public SingletonBehaviour<EffectManager> {
public:
    /// Also the cues of their music. The last one is no theme.
    static constexpr std::array<std::string_view, 8> names{
        "MARSHLIGHT", "PLUMBLOSSOM", "FERRYRAIN", "MISTBELL", "ALDERFALL", "STARWATER", "HOMEWARD", ""};

    /// The weathers, by theme; each has a ParticleSystem on its root.
    std::array<Ref<GameObject>, names.size()> prefabs;
    /// Where each stands within its parent.
    std::array<Vector3, names.size()> positions{{{0, 0, 800},
                                                 {0, 620, 1200},
                                                 {0, 1200, 800},
                                                 {0, 0, 100},
                                                 {0, 620, 1000},
                                                 {0, 0, 800},
                                                 {0, 1200, 900},
                                                 {0, 0, 0}}};
    /// The audio channels that music plays on.
    int channelCount = 4;

    // The choice.

    /// The number of a theme; without a name that of the chosen one. -1 for a name that no theme has.
    static int IndexOfName(std::optional<std::string_view> name = {});
    static std::string GetSelectedName();
    static void Select(int index);
    static void SelectFirst() { Select(0); }

    // Its tune.

    /// The cue of whatever music plays.
    static std::string GetPlayingCueName();
    /// A tune that already plays goes on; without a theme the music fades. Answers a line that says what
    /// plays.
    static std::string PlaySelectedCue();

    // Its weather. One that ends fades slowly, and its object goes with its parent.

    /// Null when that theme's weather was the last to begin, or it has none.
    Ref<ParticleSystem> ApplySelectedEffect(Transform* parent);
    static Ref<ParticleSystem> ApplyTo(Transform* parent);
    /// Call it before the parent goes: else the same weather won't begin again.
    static void StopEffect();
    static bool HasEffect();

    void Awake() override { CheckInstance(); }
    static void Describe(auto& v) {
        v.Field("prefabs", &EffectManager::prefabs);
        v.Field("positions", &EffectManager::positions);
        v.Field("channelCount", &EffectManager::channelCount);
    }

private:
    void FadeOutCurrent();
    void FadeCurrentTo(Color colour);

    Ref<ParticleSystem> current;
    int currentIndex = -1;
};

}  // namespace mirelane
