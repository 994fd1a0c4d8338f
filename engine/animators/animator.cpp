/*
 * Runs a small state machine over clips. Awake checks the links between states and enters the
 * first one; StepAll advances the running animators, which show their clips and move on to the
 * next state at the end. Play, triggers and these links all change the state through Enter.
 */
#include "engine/animators/animator.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/log.h"

namespace engine {
namespace {

// Plain pointers to those switched on: OnEnable adds one and OnDisable must take it out again.
std::vector<Animator*> animators;

const Registered<Animator> registeredAnimator;

}  // namespace

std::optional<std::size_t> Animator::Find(std::string State::*key, std::string_view name) const {
    const auto found = std::ranges::find(states, name, key);
    if (found == states.end()) return std::nullopt;
    return static_cast<std::size_t>(found - states.begin());
}

std::size_t Animator::Require(std::string State::*key, std::string_view name) const {
    if (const auto found = Find(key, name)) return *found;
    throw ArgumentError(ToText() + " knows no \"" + std::string(name) + "\"");
}

void Animator::Awake() {
    for (const State& state : states)
        if (!state.next.empty()) Require(&State::name, state.next);
    // A state that was entered before Awake is kept.
    if (!current && !states.empty()) Enter(0);
}

void Animator::OnEnable() {
    animators.push_back(this);
    if (triggered) Enter(*triggered);
}
void Animator::OnDisable() { std::erase(animators, this); }

void Animator::Play(std::string_view state, float start) { Enter(Require(&State::name, state), start); }

void Animator::SetTrigger(std::string_view trigger) {
    // Looked up at once, so a wrong name fails here even while switched off. Of several triggers
    // set meanwhile, the last one counts.
    triggered = Require(&State::trigger, trigger);
    if (IsRunning()) Enter(*triggered);
}

void Animator::Enter(std::size_t state, float start) {
    const auto left = std::exchange(current, state);
    // Any change of state drops a waiting trigger, also one made by Play.
    triggered.reset();
    emptyTold = false;
    clips.clear();
    if (const auto& clip = states[state].clip) {
        clips.emplace_back(clip, *gameObject);
        clips.back().time = start * clip->length;
    }
    // Comes last, so that a watcher which calls Play finds the new state complete. Entering the
    // same state again restarts it without news.
    if (left && left != current) Tell(&IAnimatorWatcher::OnStateLeft, *left);
}

float Animator::StateTime() const {
    if (clips.empty() || !clips.front().clip || clips.front().clip->length <= 0) return 1;
    return clips.front().time / clips.front().clip->length;
}

void Animator::Advance(float seconds) {
    float shown = 0;
    for (PlayingClip& playing : clips) {
        playing.time += seconds;
        if (playing.weight <= 0) continue;
        shown += playing.weight;
        // Weights 1, 1 and 2 give parts 1, 1/2 and 1/2, which leaves shares of 1/4, 1/4 and 1/2.
        playing.Show(playing.weight / shown);  // in the end each has its share
    }
    if (!current) return;
    // The flag is set before the news, so that a watcher which enters another state can have it
    // reset. `current` is read afresh below for the same reason.
    if (clips.empty() && !std::exchange(emptyTold, true)) Tell(&IAnimatorWatcher::OnEmptyState, *current);
    if (const std::string& next = states[*current].next; !next.empty() && StateTime() >= 1) Play(next);
}

void Animator::Tell(void (IAnimatorWatcher::*news)(Animator&, std::string_view), std::size_t state) {
    const std::string name = states[state].name;
    for (std::size_t i = 0; i < gameObject->Components().size(); ++i)  // a watcher may add one
        if (auto* watcher = dynamic_cast<IAnimatorWatcher*>(gameObject->Components()[i].get()))
            (watcher->*news)(*this, name);
}

void Animator::StepAll(float delta) {
    // A copy, because an Advance may switch animators on or off and so change the list.
    const std::vector<Ref<Animator>> present(animators.begin(), animators.end());
    for (const Ref<Animator>& animator : present)
        if (animator && animator->IsRunning()) Guard(animator.Get(), [&] { animator->Advance(delta); });
}

}  // namespace engine
