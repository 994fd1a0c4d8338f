/*
 * Slides pairs of panels with one cubic animation for each pair, whose value runs from 0 for
 * closed to 1 for open. Open and Close replace the animations, and Step moves the panels and drops
 * an animation that has ended. Pair i owns animation i and the panels 2i and 2i + 1, so these
 * orders must agree.
 */
#include "game/screens/backdrops/sliding_panels.h"

#include <algorithm>
#include <ranges>

#include "game/animation/transform_ext.h"

namespace mirelane {
namespace {

ValueAnimation CubicSlide(EaseMode mode, float from, float to) {
    return ValueAnimation::Create(EaseValue::firstId + static_cast<int>(EaseType::Cubic), mode, from, to);
}

}  // namespace

void SlidingPanels::Describe(Description& d) {
    UiItemGroup::Describe(d);
    d.Field("panels", &SlidingPanels::panels);
}

void SlidingPanels::Open(float duration) {
    animations.clear();
    for (const PanelPair& pair : pairs) {
        // With a share of 0.5 and a duration of 2, the pair waits 1 and then moves for 1.
        const float own = duration * pair.share;
        animations.emplace_back(CubicSlide(EaseMode::In, 0, 1).Play(own, duration - own));
    }
    state = Request::Open;
}

void SlidingPanels::Close(float duration) {
    animations.clear();
    for (const PanelPair& pair : pairs)
        animations.emplace_back(CubicSlide(EaseMode::Out, 1, 0).Play(duration * pair.share));
    state = Request::Close;
}

void SlidingPanels::Step(float dt) {
    for (int i = 0; i < std::min(std::ssize(pairs), std::ssize(animations)); ++i) {
        auto& animation = At(animations, i);
        if (!animation) continue;
        const PanelPair& pair = At(pairs, i);
        // With closedX 724 and way 970, a value of 0 gives 724 and 1 gives 1694; the left panel
        // gets the negative.
        const float x = pair.closedX + pair.way * animation->Update(dt);
        TransformExt::SetLocalPositionX(*At(panels, 2 * i), -x);
        TransformExt::SetLocalPositionX(*At(panels, 2 * i + 1), x);
        if (!animation->IsPlaying()) animation.reset();
    }
}

bool SlidingPanels::IsAnimating() const {
    // A save may tell of more animations than there are pairs; those would never end.
    return std::ranges::any_of(animations | std::views::take(pairs.size()),
                               [](const auto& animation) { return animation && animation->IsPlaying(); });
}

}  // namespace mirelane
