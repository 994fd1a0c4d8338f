/*
 * Keeps the chosen theme as a name in a system variable and turns it into a tune and a weather.
 * Select writes the name; the other calls read it afresh and look up its index, which also picks
 * the prefab and the position. A weather that runs is held in current, with its theme in
 * currentIndex, and the two are set and cleared together so that asking again for the same theme
 * doesn't start it twice.
 */
#include "game/screens/backdrops/effect_manager.h"

#include <algorithm>

#include "engine/motion/tween.h"
#include "engine/prefab/prefab.h"
#include "game/audio/audio_system.h"
#include "game/audio/sound_api.h"
#include "game/platform/system_manager.h"

namespace mirelane {
namespace {

const Registered<EffectManager> registeredEffectManager;

constexpr int themeVariable = 63;
// A tune that gives way to another gets 0.5 to stop, one that nothing follows gets 2.
constexpr float tuneChangeTime = 0.5f, tuneEndTime = 2, weatherFadeTime = 10;
// White without alpha, so that a fade between this and full white changes the alpha alone.
constexpr Color unseenWeather{1, 1, 1, 0};

std::string CueOnChannel(int number) {
    const auto channel = AudioSystem::GetChannel(number);
    return channel ? channel->cueName : "";
}

}  // namespace

int EffectManager::IndexOfName(std::optional<std::string_view> name) {
    if (!HasInstance()) return -1;
    const auto found = std::ranges::find(names, name ? std::string(*name) : GetSelectedName());
    return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

std::string EffectManager::GetSelectedName() {
    const VariableTable* variables = SystemManager::GetVariableTable();
    return HasInstance() && variables ? variables->GetString(themeVariable) : "";
}

void EffectManager::Select(int index) {
    if (!HasInstance()) return;
    const std::string name(At(names, index));
    if (VariableTable* variables = SystemManager::GetVariableTable())
        variables->SetString(themeVariable, name);
}

// Channels are tried from 0 upwards and the first one with a cue answers. Without a manager the
// count is 0 and the loop never runs.
std::string EffectManager::GetPlayingCueName() {
    const int count = With<EffectManager>(0, &EffectManager::channelCount);
    for (int number = 0; number < count; ++number)
        if (std::string cue = CueOnChannel(number); !cue.empty()) return cue;
    return "";
}

std::string EffectManager::PlaySelectedCue() {
    if (!HasInstance()) return "";
    const std::string name = GetSelectedName();
    if (name.empty()) {
        SoundApi::StopBgm(tuneEndTime);
    } else if (name != CueOnChannel(0)) {
        SoundApi::StopBgm(tuneChangeTime);
        SoundApi::PlayBgm(name, true, 0, 0, 0, 1);
    }
    return "theme: " + name;
}

Ref<ParticleSystem> EffectManager::ApplySelectedEffect(Transform* parent) {
    const int index = IndexOfName();
    // Also leaves when both are -1: an unknown theme, and no weather to end.
    if (index == currentIndex) return {};
    FadeOutCurrent();
    // FadeOutCurrent returns early when current is null and then doesn't touch the index, so it is
    // put back here too.
    currentIndex = -1;
    // System data may name a theme that this game doesn't have.
    if (index < 0 || !At(prefabs, index)) return {};

    const GameObject& weather = Instantiate(At(prefabs, index), parent, {}, {});
    current = RequireComponent<ParticleSystem>(weather.GetTransform());
    current->transform->SetLocalPosition(At(positions, index));
    current->Play();
    // The fade starts from the colour that the material has, so it must be made invisible first.
    current->GetMaterial()->SetColor(MaterialValue::Colour, unseenWeather);
    FadeCurrentTo(Color::White());
    currentIndex = index;
    return current;
}

Ref<ParticleSystem> EffectManager::ApplyTo(Transform* parent) {
    return With<EffectManager>(Ref<ParticleSystem>(), &EffectManager::ApplySelectedEffect, parent);
}

void EffectManager::StopEffect() { With<EffectManager>(&EffectManager::FadeOutCurrent); }

bool EffectManager::HasEffect() {
    return With<EffectManager>(false,
                               [](const EffectManager& manager) { return manager.currentIndex != -1; });
}

void EffectManager::FadeOutCurrent() {
    if (!current) return;
    Log::Info("the weather " + std::string(current->Name()) + " ends", this);
    current->Stop();
    // This takes the material from current, so it has to come before current is cleared.
    FadeCurrentTo(unseenWeather);
    current = {};
    currentIndex = -1;
}

void EffectManager::FadeCurrentTo(Color colour) {
    // The fade holds the material itself, because current may be cleared or replaced long before
    // the fade is over.
    const Ref<Material> material = current->GetMaterial();
    Tweens::To<Color>(
        material.Get(), [material] { return material->GetColor(MaterialValue::Colour); },
        [material](Color now) { material->SetColor(MaterialValue::Colour, now); }, colour, weatherFadeTime)
        .LinkTo(gameObject);
}

}  // namespace mirelane
