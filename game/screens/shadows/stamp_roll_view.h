#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "engine/motion/sequence.h"
#include "game/screens/shadows/menu_scene_view.h"
#include "game/ui/items/list_scroller.h"

namespace mirelane {

/// A shadow tale: a roll of scenes, its groups, that is wound on by itself while their figures are stamped
/// onto it one by one. When it is over the player may scroll through it.
class StampRollView final : public MenuSceneView {
public:
    enum class Stage { Build, Waiting, Rolling };

    static constexpr int taleCount = 8, mostGroups = 4;
    /// By the screen's index: what sounds as a group begins, and before an entry, counted through all groups.
    static const std::array<std::array<std::string_view, mostGroups>, taleCount> GroupCueNames;
    static const std::array<std::vector<std::string_view>, taleCount> EntryCueNames;

    // Set by the prefab.
    std::vector<Ref<UiButtonItem>> buttons;
    /// One of them. Going down on it hurries the roll on, and dragging it scrolls.
    Ref<UiButtonItem> dragButton;
    Ref<ListScroller> subPanel;
    Ref<ViewComponent> rollView;
    /// All below one of these are its entries: they have a `UiItemAddon`, and come to rest at their anchors.
    std::vector<Ref<GameObject>> groupRoots;
    float entryTweenTime = 1.5f, entryPause = 0.3f, groupPause = 2;  // seconds

    std::vector<std::vector<Ref<RectTransform>>> groups;
    int groupIndex = 0;
    bool startRequested = false, finished = false;
    /// Each is paused until its turn.
    std::vector<Sequence> queue;
    int queuePosition = 0;

    void RequestStart() { startRequested = true; }
    void BeginIfRequested();
    void RefreshSubPanel() { subPanel->Refresh(); }
    /// Back to before its beginning.
    void Rebuild();
    /// What still plays goes on beside it.
    void PlayNext();
    void OnButtonCode(UiEventKind code);

    void OnActivate() override { RequestStart(); }
    void Refresh() override { RefreshSubPanel(); }
    void OnShow() override { BeginIfRequested(); }
    void OnPress(const UiItemEventRecord& event) override;
    void Tick(float deltaTime) override;
    void Awake() override;
    void OnDisable() override { DisableInput(); }
    static void Describe(Description& d);

private:
    /// Ends all that is queued, too.
    void DisableInput();
    void Advance();
    /// To the group that the roll has reached.
    void FollowScroll(float seconds);
    void NextGroup() { ++groupIndex; }
    void Finish();
    Ref<ViewComponent> BarView() const;
    void PutBarAway() const;

    // In stamp_roll_queue.cpp.
    void BuildQueue();
    void KillQueue();
    static std::vector<Ref<RectTransform>> EntriesOf(const GameObject& root);
    static void HideEntry(const RectTransform& entry);
    void QueueEntry(RectTransform& entry);
    Sequence MakePausedSequence() const;
    Sequence MakeIntervalSequence(float seconds) const;
    Sequence MakeCueSequence(std::string_view name) const;
    Sequence MakeAdvanceSequence();
    Sequence MakeFinishSequence();
    Sequence MakeEntrySequence(RectTransform& entry) const;

    int entryCounter = 0;
};

}  // namespace mirelane
