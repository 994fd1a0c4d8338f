#pragma once

#include <string>
#include <vector>

#include "game/core/scene/scene_curtain.h"
#include "game/foundation/update_dispatcher.h"
#include "game/screens/backdrops/i_backdrop_content.h"

namespace mirelane {

class UiPage;

enum class BackdropState { None, Hiding, Shown };

/// The curtain between two menu screens: doors, shutters or mist. The screen that leaves shows it and waits
/// while `IsTransitioning`; the one that comes hides it and waits likewise. Times are in seconds.
///
/// Without a backdrop in the scene nothing happens, and nobody has to wait.
class MenuBackdrop final : public SingletonBehaviour<MenuBackdrop>,
                           public ILateUpdateHandler,
                           public ISceneCurtain {
public:
    enum Index { DoorsByDay, DoorsByNight, ShuttersByDay, ShuttersAtDusk, ShuttersByNight, Mist };
    /// Records of the WindowRegistry, by index.
    std::vector<std::string> windowNames;

    /// Does nothing while a backdrop is there, even another one, or one that is going.
    static void Show(int index, float fadeTime);
    // The doors and the shutters, as they look by the player's clock; and the mist, which is always the same.
    static void ShowDayOrNight(float fadeTime);
    static void ShowByTimeOfDay(float fadeTime);
    static void ShowFixed(float fadeTime) { Show(Mist, fadeTime); }
    /// Closes the window afterwards. Does nothing before the window has been built.
    static void Hide(float fadeTime);

    /// It is coming or going; false while it stands still.
    static bool IsTransitioning();
    /// The same, whatever the name suggests.
    static bool IsShown() { return IsTransitioning(); }
    static BackdropState State();

    bool IsClosed() const override { return state == BackdropState::Shown && !IsTransitioning(); }

    void Awake() override {
        if (CheckInstance()) ISceneCurtain::present = this;
    }
    void Start() override;
    void OnDestroy() override;
    void OnLateUpdate(int group) override;
    static void Describe(auto& v) { v.Field("windowNames", &MenuBackdrop::windowNames); }

private:
    enum class Step { Idle, Hiding, Showing };

    void TakeUpContent();
    /// False once the content has come to rest.
    bool MoveContent();

    Step step = Step::Idle;
    BackdropState state = BackdropState::None;
    Ref<UiPage> window;
    Ref<IBackdropContent> content;
    float showTime = 0;
};

}  // namespace mirelane
