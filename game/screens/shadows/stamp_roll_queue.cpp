// All that a roll will do, queued before it begins.
#include "engine/motion/transform_tweens.h"
#include "game/actors/views/interface_views.h"
#include "game/audio/audio_system.h"
#include "game/screens/shadows/alpha_tween.h"
#include "game/screens/shadows/stamp_roll_view.h"

namespace mirelane {
namespace {

constexpr int rollCueSource = 1;
constexpr float groupLeadSeconds = 1;
constexpr float stampScale = 5;
constexpr Vector2 stampOffset{0, 100};

Ref<ViewComponent> ViewOfEntry(const RectTransform& entry) {
    return RequireComponent<UiItemAddon>(entry)->node;
}

}  // namespace

// content/bundles/sounds/cues.json gives these their clips.
decltype(StampRollView::GroupCueNames) StampRollView::GroupCueNames{{
    {"winter-leaving", "winter-lantern", "winter-lighthouse", "winter-wick"},
    {"watch-hill", "", "watch-lane", "watch-heron"},
    {"net-made", "net-torn", "net-parley", "net-door"},
    {"bell-cast", "", "bell-coast", "bell-letter"},
    {"moth-first", "moth-next", "moth-hoarse", "moth-seventh"},
    {"plank-mended", "plank-silent", "", "plank-kettle"},
    {"cat-perch", "cat-cream", "cat-pie", "cat-home"},
    {"post-promise", "post-waiting", "post-carrier", "post-delivered"},
}};
// One row for each tale, read by a counter that runs on through all of its groups. If the first
// group has three entries, the second group begins at the fourth name, so an entry added in
// between shifts the names of those after it.
decltype(StampRollView::EntryCueNames) StampRollView::EntryCueNames{{
    {"", "", "", "", "", "", "", ""},
    {""},
    {"", "pike-comes", "", "pim-alarm", "", "", "pike-listens", "", "", ""},
    {"", "", "", "pim-rings", "", "", "", "", ""},
    {"", "moth-wings", "", "", "", "", "", "", ""},
    {"", "", "", "", "", "plank-creaks", ""},
    {"", "", "", "", "", "", "", ""},
    {"", "", "", "", "", "", ""},
}};

// Can be called again, as it drops the old queue and starts all counters anew. Two groups of three
// and two entries, both with a group cue, give 19 sequences: 10 for the first with its pause and
// advance, 6 for the second, and 3 to end. The last tale has 21.
void StampRollView::BuildQueue() {
    KillQueue();
    groupIndex = entryCounter = queuePosition = 0;
    finished = false;
    groups.clear();
    for (const auto& root : groupRoots) groups.push_back(EntriesOf(*root));
    // The queued fades change nothing before their first step, so the entries must be hidden here
    // or they would be seen before their turn.
    for (const auto& group : groups)
        for (const auto& entry : group) HideEntry(*entry);
    // Without groups the queue stays empty, and has no finishing sequence either.
    if (groups.empty()) return;

    const int tale = owner->currentIndex;
    const auto windOnAfter = [this](float seconds) {
        queue.push_back(MakeIntervalSequence(seconds));
        queue.push_back(MakeAdvanceSequence());
    };
    for (int group = 0; group < std::ssize(groups); ++group) {
        queue.push_back(MakeIntervalSequence(groupLeadSeconds));
        if (const std::string_view cue = At(At(GroupCueNames, tale), group); !cue.empty())
            queue.push_back(MakeCueSequence(cue));
        for (const auto& entry : At(groups, group)) QueueEntry(*entry);
        // The last tale winds on once more, and lingers on its closing words.
        if (group + 1 < std::ssize(groups) || tale == taleCount - 1) windOnAfter(groupPause);
    }
    windOnAfter(2 * groupPause);
    queue.push_back(MakeFinishSequence());
}

void StampRollView::KillQueue() {
    // Killed before the list is cleared, so that nothing from an earlier roll goes on moving the
    // entries.
    for (Sequence& sequence : queue) sequence.Kill();
    queue.clear();
}

std::vector<Ref<RectTransform>> StampRollView::EntriesOf(const GameObject& root) {
    auto entries = root.FindAllBelow<RectTransform>();
    // The search may return the root itself, which is no entry. Whatever remains needs a
    // UiItemAddon, since HideEntry and MakeEntrySequence both ask for its view.
    std::erase_if(entries, [&](const auto& entry) { return entry->gameObject == &root; });
    return entries;
}

void StampRollView::HideEntry(const RectTransform& entry) { ViewOfEntry(entry)->SetAlphaFactor(0); }

void StampRollView::QueueEntry(RectTransform& entry) {
    queue.push_back(MakeCueSequence(At(At(EntryCueNames, owner->currentIndex), entryCounter++)));
    queue.push_back(MakeEntrySequence(entry));
}

// The other Make methods start from this, so nothing in the queue runs until it is played, and all
// of it ends with the object.
Sequence StampRollView::MakePausedSequence() const {
    Sequence sequence;
    sequence.Pause().LinkTo(gameObject);
    return sequence;
}

Sequence StampRollView::MakeIntervalSequence(float seconds) const {
    return MakePausedSequence().AppendInterval(seconds);
}

Sequence StampRollView::MakeCueSequence(std::string_view name) const {
    // The callback keeps only a view of the name, so the characters must outlive the queue, as
    // those in the static tables do.
    return MakePausedSequence().AppendCallback([name] { AudioSystem::PlayCue(rollCueSource, name); });
}

Sequence StampRollView::MakeAdvanceSequence() {
    return MakePausedSequence().AppendCallback(Bind(this, &StampRollView::NextGroup));
}

Sequence StampRollView::MakeFinishSequence() {
    Sequence sequence = MakePausedSequence();
    sequence.OnComplete(Bind(this, &StampRollView::Finish));
    return sequence;
}

/// As a puppet that is brought from the lamp up to the sheet: huge and faint at first, then sharp.
Sequence StampRollView::MakeEntrySequence(RectTransform& entry) const {
    const Vector3 whole{1, 1, 1};
    // The joined tweens run beside the first, so an entry takes `entryTweenTime` plus
    // `entryPause`: 0.4 and 0.2 would make 0.6 seconds. Each entry comes to rest at anchored
    // position zero and scale 1, whatever its layout had before.
    return MakePausedSequence()
        .Append(Tweens::Scale(entry, whole, entryTweenTime)
                    .From(whole * stampScale, false)
                    .SetEase(Ease::OutQuint))
        .Join(Tweens::AnchoredPosition(entry, {}, entryTweenTime)
                  .From(stampOffset, false)
                  .SetEase(Ease::OutQuint))
        .Join(AlphaTween(*this, ViewOfEntry(entry), 0, 1, entryTweenTime).SetEase(Ease::OutQuad))
        .AppendInterval(entryPause);
}

}  // namespace mirelane
