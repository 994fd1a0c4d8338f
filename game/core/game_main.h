#pragma once

#include "engine/interface/image.h"
#include "game/animation/looks/display_state.h"
#include "game/animation/looks/screen_effect_params.h"
#include "game/core/game_variables.h"
#include "game/core/setting_keys.h"
#include "game/foundation/update_dispatcher.h"
#include "game/ui/ui_page.h"

namespace mirelane {

class CameraRig;

/// The spine of the game's frame: steps the core, and after it everything that moves and sounds in the
/// running story, always in the same order. It also holds what everybody needs to find: the roots of the
/// scene, the keys of the player's settings, the screen's layers. The static entries answer the plain default
/// without an instance.
class GameMain final : public SingletonBehaviour<GameMain>, public IUpdateHandler, public ILateUpdateHandler {
public:
    // Set by the scene.

    Ref<GameObject> objectRoot;  // of what scripts put on the stage
    Ref<GameObject> auxRoot;
    std::array<Ref<CameraRig>, 2> cameraRigs;  // the stage is seen through the first
    // Archives: that with all that the stage needs, then those of music, effects and voices.
    std::vector<std::string> indexedStrings;
    SettingKeys settingKeys;
    std::vector<Ref<RawImage>> layerGraphics;  // the pictures that make up the screen, the stage's first
    UiPageOptions windowOptions;               // of the window that all screens share

    GameVariables gameVariables;
    /// Lets everything on the stage stand still; the scripts go on.
    bool isPaused = false;
    Ref<UiItemGroup> mainScreen;

    static Ref<CameraRig> GetMainCameraRig();
    static Ref<CameraRig> GetSecondCameraRig();
    static Ref<GameObject> GetObjectRoot();
    static Ref<GameObject> GetAuxRoot();
    static Ref<UiItemGroup> GetMainScreen();
    static void RegisterMainScreen(const Ref<UiItemGroup>& group);
    static const SettingKeys* GetConfigStore();
    static bool IsPaused();
    static void SetPaused(bool paused);
    /// Empty for a number that isn't there.
    static std::string GetIndexedString(int index);

    // The player's settings.

    /// An option for the windows of the story's lines. Ours looks the same either way.
    static bool IsSettingOn();
    /// How long a letter takes to appear.
    static float GetWaitTimeSetting();
    /// How long the story waits before it goes on by itself.
    static float GetSpeedSetting();
    // From a slider's place, 0 to 1, to such times.
    static float SliderToWaitTime(float place);
    static float SliderToScale(float place);

    // The looks that scripts choose for actors, by name. An unknown one is the first.
    static int GetSystemVariableId(std::string_view name);
    static std::string_view GetSystemVariableName(int id);

    /// Opens the window unless it is open. Null when the scene names none; an error when it doesn't come.
    static Ref<UiPage> GetSharedWindow();
    /// The game's title, and a text behind it. Without one, the text that names this part of the story.
    static void UpdateWindowTitle(std::optional<std::string_view> text);

    // The look of all layers. Null stands for a new, plain one.
    static void ResetLayerTints(bool on, std::shared_ptr<DisplayState> tint);
    static void SetCurveForAll(bool on, std::shared_ptr<ScreenEffectParams> effect);

    void Awake() override { CheckInstance(); }
    void Start() override;
    void OnDestroy() override;
    void OnUpdate(int group) override;
    void OnLateUpdate(int group) override;
    static void Describe(Description& d);

private:
    void RebuildLayerMaterials();
    /// Its shader is the one of that name which can do what the layer shows now.
    void RebuildLayerMaterial(std::size_t layer, std::string_view shaderName);
    void ApplyLayerLooks();

    std::vector<Owned<Material>> layerMaterials;
    // All layers look the same.
    std::shared_ptr<DisplayState> layerTint;
    std::shared_ptr<ScreenEffectParams> layerEffect;
    Ref<UiPage> sharedWindow;
};

}  // namespace mirelane
