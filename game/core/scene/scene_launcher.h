#pragma once

#include "game/core/scene/ui_menu_hook.h"
#include "game/ui/screen_base.h"

namespace mirelane {

/// On the content of window 3: takes what a scene was launched with.
struct ISceneWindowHook {
    virtual ~ISceneWindowHook() = default;
    virtual void TakeArgument(std::shared_ptr<ParameterStore> settings) = 0;
};

/// The screen that a story is played on. It asks for the scene, or goes on from the save that was chosen;
/// turns the player's gestures into what they mean for the story; and closes when the story is over.
class SceneLauncher final : public ScreenBase, public IMenuItemHandler, public IUiMenuHook {
public:
    // Set by the scene.

    std::string recordName, entryName;          // the script and the label where it begins
    std::vector<Ref<GameObject>> dragTargets;   // a swipe here opens the backlog, or the history
    std::vector<Ref<GameObject>> enterTargets;  // the same for a pointer that rests here, or presses
    bool enterMode = true;                      // which of the two counts
    float targetSwipeDistance = 120;
    float screenSwipeDistance = 200;
    // Unless a curtain has closed, it leaves the screen covered, for whoever comes next to uncover.
    bool fadesAtEnd = false;

    void SetRecord(std::string record, std::string entry);
    /// Opens window 3 once the scene has started, and hands this to it.
    void SetHookArgument(std::shared_ptr<ParameterStore> settings);
    /// Ends the scene at once.
    void Finish();
    void HideTargets();

    // As the system screen's hook.

    void Begin(const std::string& record, const std::string& entry) override { SetRecord(record, entry); }
    void TakeSettings(std::shared_ptr<ParameterStore> settings) override {
        SetHookArgument(std::move(settings));
    }
    bool IsOpen() const override { return busy; }
    void RequestClose() override { Finish(); }
    bool GetStayClosed() const override { return stayClosed; }
    void SetStayClosed(bool stays) override { stayClosed = stays; }
    Ref<GameObject> GetRoot() override { return gameObject; }
    bool OnGesture(const UiItemEventRecord& event) override { return OnItemEvent(event); }
    void Reset() override { ScreenBase::Reset(); }

    bool OnItemEvent(const UiItemEventRecord& event) override;
    void Step(float deltaTime) override;
    static void Describe(Description& d);

private:
    enum class State { Requesting, Building, Starting, Running, Done };

    void StepRequest();
    void StepBuild();
    void StepStart();
    void StepRun(float deltaTime);
    void CountRest(float deltaTime);
    void Ask(Ref<GameObject> enterTarget);
    Task<> EndStory();
    Task<> ReportFailure();

    State state = State::Requesting;
    bool restores = false, hasRun = false;
    std::shared_ptr<ParameterStore> hookArgument;
    bool stayClosed = false;
    struct Gestures {
        bool backlog = false, history = false, skip = false, goBack = false;
    } gestures;
    struct Rest {
        Ref<GameObject> target;  // where the pointer has come to, until it has asked or gone
        Vector2 place{};
        float seconds = 0;
    } rest;
};

}  // namespace mirelane
