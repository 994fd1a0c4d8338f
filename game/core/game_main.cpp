/*
 * Steps the game once a frame and dresses the screen's layers. OnUpdate takes the frame's time
 * from the core, moves the story's parts with it, lays the current look on the layers and then
 * steps the sound; OnLateUpdate gives the same parts their second half. A look works in two
 * stages: switching it rebuilds the materials, and each frame writes the present values into them.
 * Most static entries reach the one instance through With, handing it the answer to give when
 * there is none.
 */
#include "game/core/game_main.h"

#include "engine/app/application.h"
#include "game/core/asset_preloader.h"
#include "game/core/game_state_controller.h"
#include "game/core/system_api.h"
#include "game/debug/debug_status_display.h"
#include "game/effects/camera_rig.h"
#include "game/foundation/game_time.h"
#include "game/foundation/parameters.h"
#include "game/platform/system_manager.h"
#include "game/resources/shader_registry.h"
#include "game/ui/windows/window_manager.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {
namespace {

const Registered<GameMain> registeredGameMain;

// Start adds the handlers under this number and OnDestroy removes them under it, so both must use
// the same one.
constexpr int groupOfStory = 6;

// The stage has a shader of its own; everything above it shares one.
constexpr std::array<std::string_view, 3> layerShaderNames{"scene", "overlay", "overlay"};

// A name's place is its id: "sepia" is 11 and "silhouette" 24. A new name belongs at the end, or
// the ids behind it shift. The first doubles as the answer for what isn't found.
constexpr std::array<std::string_view, 25> systemVariableNames{
    "normal",  "add",  "subtract", "multiply", "screen",  "overlay",    "darken",     "lighten", "difference",
    "exclude", "grey", "sepia",    "negative", "hue",     "saturation", "colour",     "light",   "blur",
    "mosaic",  "wave", "noise",    "dissolve", "outline", "glow",       "silhouette",
};

}  // namespace

void GameMain::Describe(Description& d) {
    d.Field("objectRoot", &GameMain::objectRoot);
    d.Field("auxRoot", &GameMain::auxRoot);
    d.Field("cameraRigs", &GameMain::cameraRigs);
    d.Field("indexedStrings", &GameMain::indexedStrings);
    d.Field("settingKeys", &GameMain::settingKeys);
    d.Field("layerGraphics", &GameMain::layerGraphics);
    d.Field("windowOptions", &GameMain::windowOptions);
    d.Field("isPaused", &GameMain::isPaused);
}

void GameMain::Start() {
    ResetLayerTints(false, nullptr);
    UpdateDispatcher::AddUpdateHandler(groupOfStory, this);
    UpdateDispatcher::AddLateUpdateHandler(groupOfStory, this);
}

void GameMain::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    UpdateDispatcher::RemoveUpdateHandler(groupOfStory, this);
    UpdateDispatcher::RemoveLateUpdateHandler(groupOfStory, this);
}

// The frame. What moves comes in the order of Story::FrameParts.

void GameMain::OnUpdate(int) {
    const bool hasCore = SystemCore::HasInstance();
    // The core is ticked ahead of both pause checks, so it goes on while the story stands still.
    const float deltaTime = hasCore ? SystemCore::Instance()->Tick() : GameTime::DeltaTime();
    const bool debugPaused = DebugStatusDisplay::IsPaused();

    // The two pauses differ: isPaused holds the story's parts and the picking but not the sound,
    // while the debug pause holds the parts, the sound and the pruning of windows but lets the
    // picking go on.
    if (!isPaused && GameStateController::HasInstance()) {
        if (!debugPaused)
            for (const auto& part : Story::FrameParts())
                if (part) part->Step(deltaTime);
        if (Story::picking && !SystemApi::IsFastForward()) Story::picking->Step(deltaTime);
    }
    // Runs in both pauses, so a look that is switched on meanwhile still gets its values.
    ApplyLayerLooks();
    if (debugPaused) return;
    if (Story::sound) Story::sound->Step(deltaTime);
    if (WindowManager::HasInstance()) WindowManager::Instance()->PruneClosed();
}

// No pause is checked here: the parts get their late step even in a frame that skipped Step.
void GameMain::OnLateUpdate(int) {
    if (GameStateController::HasInstance()) {
        for (const auto& part : Story::FrameParts())
            if (part) part->LateStep();
        With<AssetPreloader>([](AssetPreloader& preloader) { preloader.Prune(); });
    }
    if (Story::sound) Story::sound->LateStep();
}

// The layers of the screen.

void GameMain::ResetLayerTints(bool on, std::shared_ptr<DisplayState> tint) {
    With<GameMain>([&](GameMain& main) {
        // The state is shared, not copied, so what its owner changes later reaches the layers with
        // the next frame. The flag has to be set before the rebuild, which picks the shaders by
        // it.
        main.layerTint = tint ? std::move(tint) : std::make_shared<DisplayState>();
        main.layerTint->SetAnimating(on);
        main.RebuildLayerMaterials();
    });
}

void GameMain::SetCurveForAll(bool on, std::shared_ptr<ScreenEffectParams> effect) {
    With<GameMain>([&](GameMain& main) {
        main.layerEffect = effect ? std::move(effect) : std::make_shared<ScreenEffectParams>();
        main.layerEffect->enabled = on;
        main.RebuildLayerMaterials();
    });
}

void GameMain::RebuildLayerMaterials() {
    layerMaterials.resize(layerGraphics.size());
    // Layers beyond the list take its last name: for i = 4, min(4, 2) gives "overlay".
    for (std::size_t i = 0; i < layerGraphics.size(); ++i)
        RebuildLayerMaterial(i, layerShaderNames[std::min(i, layerShaderNames.size() - 1)]);
}

// Puts the shader's name together from what is on. For "scene" that is "plain-scene" with neither,
// "state-scene" with the tint, "ripple-scene" with the effect and "state-ripple-scene" with both,
// so the registry is asked for any of the four.
void GameMain::RebuildLayerMaterial(std::size_t layer, std::string_view shaderName) {
    if (!layerGraphics[layer]) return;
    const bool hasTint = layerTint && layerTint->IsAnimating();
    const bool hasEffect = layerEffect && layerEffect->enabled;
    std::string name = hasTint ? "state-" : "";
    if (hasEffect) name += "ripple-";
    if (name.empty()) name = "plain-";
    layerMaterials[layer] = MakeOwned<Material>(ShaderRegistry::Get(name.append(shaderName)));
    layerGraphics[layer]->SetMaterial(layerMaterials[layer]);
}

void GameMain::ApplyLayerLooks() {
    for (const auto& material : layerMaterials) {
        if (!material) continue;
        // The same two conditions chose the shader in RebuildLayerMaterial. Switching either one
        // without a rebuild would send values to a shader that wasn't picked for them.
        if (layerTint && layerTint->IsAnimating()) layerTint->ApplyTo(*material);
        if (layerEffect && layerEffect->enabled) layerEffect->Apply(*material);
    }
}

// What everybody needs to find.

Ref<CameraRig> GameMain::GetMainCameraRig() { return HasInstance() ? Instance()->cameraRigs[0] : nullptr; }
Ref<CameraRig> GameMain::GetSecondCameraRig() { return HasInstance() ? Instance()->cameraRigs[1] : nullptr; }
Ref<GameObject> GameMain::GetObjectRoot() { return With<GameMain>(Ref<GameObject>(), &GameMain::objectRoot); }
Ref<GameObject> GameMain::GetAuxRoot() { return With<GameMain>(Ref<GameObject>(), &GameMain::auxRoot); }
Ref<UiItemGroup> GameMain::GetMainScreen() {
    return With<GameMain>(Ref<UiItemGroup>(), &GameMain::mainScreen);
}
void GameMain::RegisterMainScreen(const Ref<UiItemGroup>& group) {
    With<GameMain>([&](GameMain& main) { main.mainScreen = group; });
}
const SettingKeys* GameMain::GetConfigStore() {
    return With<GameMain>(static_cast<const SettingKeys*>(nullptr),
                          [](GameMain& main) -> const SettingKeys* { return &main.settingKeys; });
}
bool GameMain::IsPaused() { return With<GameMain>(false, &GameMain::isPaused); }
void GameMain::SetPaused(bool paused) {
    With<GameMain>([&](GameMain& main) { main.isPaused = paused; });
}
std::string GameMain::GetIndexedString(int index) {
    return With<GameMain>(std::string(), [&](GameMain& main) {
        const bool isThere = index >= 0 && index < std::ssize(main.indexedStrings);
        return isThere ? At(main.indexedStrings, index) : std::string();
    });
}

// Settings.

bool GameMain::IsSettingOn() {
    const SettingKeys* keys = GetConfigStore();
    return keys && Parameters::GetInt(keys->messageFlagKey) != 0;
}
float GameMain::GetWaitTimeSetting() {
    const SettingKeys* keys = GetConfigStore();
    return keys ? SliderToWaitTime(Parameters::GetFloat(keys->messageSpeedKey)) : 0;
}
float GameMain::GetSpeedSetting() {
    const SettingKeys* keys = GetConfigStore();
    return keys ? SliderToScale(Parameters::GetFloat(keys->autoWaitKey)) : 0;
}
// A higher place means less waiting. It becomes a base between 0.8 and 0, which the exponent
// bends: place 0.5 gives 0.4, and an exponent of 2 makes that 0.16. As the base stays below 1, a
// greater exponent shortens the times.
float GameMain::SliderToWaitTime(float place) {
    constexpr float longest = 0.8f;
    return HasInstance() ? std::pow((1 - Clamp01(place)) * longest, SystemApi::GetWaitExponent()) : 0;
}
// Straight where the other is curved: place 0.25 with a factor of 4 gives 0.75 * 4 = 3, and place
// 1 gives 0.
float GameMain::SliderToScale(float place) {
    return HasInstance() ? (1 - Clamp01(place)) * SystemApi::GetSpeedFactor() : 0;
}

// An unknown name gives 0 just as "normal" does, so a caller can't tell a misspelt one by the
// result.
int GameMain::GetSystemVariableId(std::string_view name) {
    const auto found = std::ranges::find(systemVariableNames, name);
    return found == systemVariableNames.end() ? 0 : static_cast<int>(found - systemVariableNames.begin());
}
std::string_view GameMain::GetSystemVariableName(int id) {
    const bool isThere = id >= 0 && id < std::ssize(systemVariableNames);
    return At(systemVariableNames, isThere ? id : 0);
}

// Window and title.

Ref<UiPage> GameMain::GetSharedWindow() {
    return With<GameMain>(Ref<UiPage>(), [](GameMain& main) {
        constexpr int sortOrder = 4;
        if (main.sharedWindow) return main.sharedWindow;
        if (!main.windowOptions.prefab && main.windowOptions.prefabName.empty()) return Ref<UiPage>();
        // Forgets the window when it closes, so that the next call opens a new one.
        const auto closed = Bind(&main, [&main](GameObject&) { main.sharedWindow = nullptr; });
        main.sharedWindow = WindowRegistry::OpenWindow(main.windowOptions, sortOrder, {}, closed);
        if (!main.sharedWindow) throw StateError("the window that all screens share can't be opened");
        return main.sharedWindow;
    });
}

void GameMain::UpdateWindowTitle(std::optional<std::string_view> text) {
    if (!HasInstance()) return;
    // No text and an empty one differ: without one the history's label is looked up, while an
    // empty one leaves the bare title. A label "Harbour" is added as " - Harbour".
    const std::string label(text             ? *text
                            : Story::history ? SystemApi::GetText(Story::history->LabelTextId())
                                             : "");
    std::string title = SystemManager::GetWindowTitle();
    if (!label.empty()) title += " - " + label;
    SystemManager::SetWindowTitle(title);
}

}  // namespace mirelane
