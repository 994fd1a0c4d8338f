#pragma once

#include <optional>
#include <span>
#include <vector>

#include "game/animation/value_animation.h"
#include "game/screens/backdrops/i_backdrop_content.h"
#include "game/ui/ui_item_group.h"

namespace mirelane {

/// How one pair of panels moves. The left one mirrors the right one.
struct PanelPair {
    float closedX;    // where the right one stands when they are closed
    float way;        // how far it goes to open
    float share = 1;  // of the time: it opens last, and is closed first
};

/// A window of panels that slide apart to open and together to close. As a backdrop it shows itself by
/// closing. Times are in seconds.
class SlidingPanels : public UiItemGroup, public IBackdropContent {
public:
    enum class Request { None, Open, Close };

    /// Left and right of each pair. The prefab has them open.
    std::vector<Ref<Transform>> panels;

    void Open(float duration);
    void Close(float duration);
    /// The panels stay where they are.
    void StopAnimation() { animations.clear(); }
    void Step(float dt);

    bool IsAnimating() const;
    /// Whether the panels rest; the group's test of that name tells whether it can be seen.
    bool IsIdle() const { return !IsAnimating(); }
    /// What the panels were last asked to do, however it ended.
    Request GetState() const { return state; }

    // As a backdrop.
    void Hide(float fadeTime) final { Open(fadeTime); }
    void Show(float fadeTime) final { Close(fadeTime); }
    void Close() final { RequestClose(); }
    using Component::Update;
    void Update(float dt) final { Step(dt); }
    bool IsBusy() const final { return IsAnimating(); }

    static void Describe(Description& d);

protected:
    explicit SlidingPanels(std::span<const PanelPair> pairs) : pairs(pairs) {}

    /// One for each pair of panels; none for a pair that has arrived.
    std::vector<std::optional<ValueAnimation>> animations;

private:
    std::span<const PanelPair> pairs;
    Request state = Request::None;
};

}  // namespace mirelane
