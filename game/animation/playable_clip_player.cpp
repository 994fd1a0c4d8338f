/*
 * Plays clips by writing straight into the animator's own list of playing clips. A hard switch
 * empties that list and adds one clip; a fade appends the new clip behind the old one and leaves
 * the weights to a coroutine. Place in the list decides the part: the front clip goes out, the
 * back one comes in.
 */
#include "game/animation/playable_clip_player.h"

#include <algorithm>

#include "game/foundation/singleton.h"

namespace mirelane {

static const Registered<PlayableClipPlayer> registeredPlayableClipPlayer;

void PlayableClipPlayer::Awake() { animator = RequireComponent<Animator>(*this); }

void PlayableClipPlayer::Start() {
    if (!clips.empty()) Play(clips.front());
}

Ref<AnimationClip> PlayableClipPlayer::Find(std::string_view name) const {
    const auto found = std::ranges::find_if(clips, [&](const auto& clip) { return clip->name == name; });
    return found == clips.end() ? nullptr : *found;
}

void PlayableClipPlayer::DisconnectInputs() {
    blend.Stop();
    animator->clips.clear();
}

void PlayableClipPlayer::Play(const Ref<AnimationClip>& clip) {
    DisconnectInputs();
    animator->clips.emplace_back(clip, *gameObject);
}

void PlayableClipPlayer::CrossFade(const Ref<AnimationClip>& clip, float seconds) {
    blend.Stop();
    auto& playing = animator->clips;
    if (playing.size() > 1) playing.erase(playing.begin());  // it was on its way out
    playing.emplace_back(clip, *gameObject);
    blend = BlendRoutine(seconds);
}

Coroutine PlayableClipPlayer::BlendRoutine(float seconds) {
    for (PlayingClip& clip : animator->clips) clip.weight = 0;
    const float endTime = Clock::Now() + seconds;
    co_await Until([this, endTime, seconds] { return !BlendStep(endTime, seconds); });
}

bool PlayableClipPlayer::BlendStep(float endTime, float seconds) {
    auto& playing = animator->clips;
    if (playing.empty()) return false;  // a state has taken over
    const float left = endTime - Clock::Now();
    // With two clips and a fade of 0.3 seconds, 0.1 left gives weights of about 0.33 and 0.67. A
    // lone clip is front and back at once, so the next line turns its falling weight into a rising
    // one.
    playing.front().weight = left > 0 ? Clamp01(left / seconds) : 0;
    playing.back().weight = 1 - playing.front().weight;
    return left > 0;
}

}  // namespace mirelane
