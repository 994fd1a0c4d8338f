#pragma once

#include <array>
#include <functional>
#include <vector>

#include "game/animation/looks/material_view.h"
#include "game/animation/value_animation.h"

namespace mirelane {

/// The mood of a picture: three animated values that its shader makes something of. An actor has one, and so
/// has the whole screen.
class DisplayState {
public:
    static constexpr int valueCount = 3;

    std::array<float, valueCount> values{0, 0, 1};
    /// Called once, when the last animation is over.
    std::function<void(DisplayState&)> onCompleted;

    /// The values move only while this is on. Switching it off brings each to the end of its animation.
    bool IsAnimating() const { return animating; }
    void SetAnimating(bool on);

    // Kinds are the values' numbers; for questions -1 stands for any of them.
    void SetAnimation(int kind, std::optional<ValueAnimation> animation);
    void ClearAnimation(int kind) { SetAnimation(kind, std::nullopt); }
    bool HasAnimation(int kind) const;
    bool IsAnimationPlaying(int kind) const;
    bool IsAnimationPaused(int kind) const;
    void SetAnimationPaused(int kind, bool paused);

    // The views on which the state shows, unless it is told others.
    void SetTarget(const Ref<MaterialView>& view) { targets = {view}; }
    void AddTarget(const Ref<MaterialView>& view) { targets.push_back(view); }
    void DropTargets() { targets.clear(); }

    // While it is animating, these move the values and show them.
    void Advance(float deltaTime) { Advance(deltaTime, targets); }
    void Advance(float deltaTime, const std::vector<Ref<MaterialView>>& views);
    void AdvanceOne(float deltaTime, const MaterialView& view);

    void Update(float deltaTime);
    void ApplyTo(Material& material) const;
    /// For those who look for a fault.
    std::string ToText() const;

    template <class Stream>
    void Serialise(Stream& s) {
        s.Value(animating, completionPending, values);
        for (auto& animation : animations) SerialiseAnimation(s, animation);
    }

private:
    static bool IsKind(int kind) { return kind >= 0 && kind < valueCount; }
    template <class Test>
    bool Any(int kind, Test test) const;

    bool animating = false;
    bool completionPending = false;
    std::array<std::optional<ValueAnimation>, valueCount> animations;
    std::vector<Ref<MaterialView>> targets;
};

}  // namespace mirelane
