/*
 * Plays a queue of sequences one after another while a scroll bar follows the group that has been
 * reached. `Tick` carries the stages: `Build` fills the queue, `Waiting` holds until a start is
 * requested, and `Rolling` begins the next sequence when the current one has ended or is hurried.
 * `DisableInput` kills the queue and goes back to `Build`, so a later tick starts afresh. Once
 * `finished` is set, the bar is left to the player.
 */
#include "game/screens/shadows/stamp_roll_view.h"

#include "game/input/input_manager.h"
#include "game/screens/shadows/alpha_tween.h"

namespace mirelane {
namespace {

const Registered<StampRollView> registeredStampRollView;

constexpr float rollMargin = 150;  // above the first group, and below the last
constexpr float followSeconds = 0.3f, rewindSeconds = 0.8f, fadeSeconds = 0.4f;

}  // namespace

void StampRollView::Describe(Description& d) {
    MenuSceneView::Describe(d);
    d.Field("buttons", &StampRollView::buttons);
    d.Field("dragButton", &StampRollView::dragButton);
    d.Field("subPanel", &StampRollView::subPanel);
    d.Field("rollView", &StampRollView::rollView);
    d.Field("groupRoots", &StampRollView::groupRoots);
    d.Field("entryTweenTime", &StampRollView::entryTweenTime);
    d.Field("entryPause", &StampRollView::entryPause);
    d.Field("groupPause", &StampRollView::groupPause);
}

void StampRollView::Awake() {
    MenuSceneView::Awake();
    Require(buttons, *this, "buttons");
    Require(subPanel, *this, "subPanel");
    rollView->SetAlphaFactor(0);
    PutBarAway();
}

void StampRollView::DisableInput() {
    KillQueue();
    GoTo(Stage::Build);  // should it be shown again
}

Ref<ViewComponent> StampRollView::BarView() const {
    return RequireComponent<ViewComponent>(*subPanel->scrollView);
}

/// Behind the drag button, where no pointer finds it.
void StampRollView::PutBarAway() const {
    BarView()->SetAlphaFactor(0);
    subPanel->scrollView->transform->SetSiblingIndex(0);
}

void StampRollView::OnPress(const UiItemEventRecord& event) {
    if (FindByObject(buttons, event.sender) != dragButton) return;
    subPanel->OnEvent(event);
    OnButtonCode(event.kind);
}

void StampRollView::OnButtonCode(UiEventKind code) {
    if (code == UiEventKind::PointerDown && IsIn(Stage::Rolling)) PlayNext();
}

void StampRollView::Tick(float deltaTime) {
    MenuSceneView::Tick(deltaTime);
    switch (Current<Stage>()) {
        case Stage::Build: Rebuild(); break;
        case Stage::Waiting: BeginIfRequested(); break;
        case Stage::Rolling: Advance(); break;
    }
    subPanel->UpdateAnimated(deltaTime);
}

void StampRollView::Rebuild() {
    PutBarAway();
    BuildQueue();
    GoTo(Stage::Waiting);
}

void StampRollView::BeginIfRequested() {
    // The request may come before the queue is built. It is remembered, and `Tick` asks again in
    // `Waiting`; the stage check is for `OnShow`, which calls at its own time.
    if (!startRequested || !IsIn(Stage::Waiting)) return;
    FollowScroll(0);  // before anything is seen of it
    AlphaTween(*this, rollView, 0, 1, fadeSeconds);
    GoTo(Stage::Rolling);
    if (queue.empty()) return Finish();
    queue.front().Play();
}

void StampRollView::PlayNext() {
    // The position may run past the end: with three queued, a call at 2 makes it 3 and plays
    // nothing.
    if (++queuePosition < std::ssize(queue)) At(queue, queuePosition).Play();
}

void StampRollView::Advance() {
    const bool isHurried = owner->IsOwnerPageHidden() && InputManager::IsPressedButton(0, InputButton::Start);
    // The range check must come first, as it guards `At`. While hurried, one more sequence begins
    // per tick, even beside one that still plays.
    if (queuePosition < std::ssize(queue) && (!At(queue, queuePosition).IsPlaying() || isHurried)) PlayNext();
    if (!finished) FollowScroll(followSeconds);
}

void StampRollView::FollowScroll(float seconds) {
    UiScrollView& bar = *subPanel->scrollView;
    const float part =
        groups.size() > 1 ? static_cast<float>(groupIndex) / static_cast<float>(groups.size() - 1) : 0;
    const Vector2 range = bar.MaxScroll();
    // Keeps the margin at both ends. With four groups and a range of 1300, group 1 is at 1000 / 3
    // + 150, about 483, and the last at 1150.
    bar.ScrollTo({range.x * part, (range.y - 2 * rollMargin) * part + rollMargin}, seconds);
}

void StampRollView::Finish() {
    finished = true;
    const auto rewind = [this] { subPanel->scrollView->ScrollTo({}, followSeconds); };
    Sequence().AppendInterval(rewindSeconds).OnUpdate(Bind(this, rewind)).LinkTo(gameObject);
    AlphaTween(*this, BarView(), 0, 1, fadeSeconds);
    Transform& bar = *subPanel->scrollView->transform;
    // Undoes `PutBarAway`: as the last sibling, index 2 of three, the bar lies over the drag
    // button.
    bar.SetSiblingIndex(static_cast<int>(bar.Parent()->ChildCount()) - 1);
}

}  // namespace mirelane
