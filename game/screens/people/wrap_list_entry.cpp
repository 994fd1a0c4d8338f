/*
 * Plays the motions of one card by tweens on two parts: `scalePart` folds and unfolds sideways,
 * and `slidePart` slides, fades and grows. PlayShow and PlayHide are opposites that also swap the
 * two looks, and a hide switches both parts off when its tweens end. Awake has to run first, since
 * it finds the rectangle that the slides move and the index by which the row knows the card.
 */
#include "game/screens/people/wrap_list_entry.h"

#include "engine/motion/transform_tweens.h"
#include "game/screens/common/fade_view.h"
#include "game/screens/people/people_helpers.h"

namespace mirelane {
namespace {

const Registered<WrapListEntry> registeredWrapListEntry;

constexpr Vector3 folded{0, 1, 1}, unfolded{1, 1, 1};

}  // namespace

void WrapListEntry::Describe(Description& d) {
    d.Field("item", &WrapListEntry::item);
    d.Field("root", &WrapListEntry::root);
    d.Field("scalePart", &WrapListEntry::scalePart);
    d.Field("slidePart", &WrapListEntry::slidePart);
    d.Field("hiddenLook", &WrapListEntry::hiddenLook);
    d.Field("shownLook", &WrapListEntry::shownLook);
    d.Field("parkX", &WrapListEntry::parkX);
    d.Field("showPositions", &WrapListEntry::showPositions);
    d.Field("hidePositions", &WrapListEntry::hidePositions);
    d.Field("focusPositions", &WrapListEntry::focusPositions);
    d.Field("focusScales", &WrapListEntry::focusScales);
    d.Field("scaleDuration", &WrapListEntry::scaleDuration);
    d.Field("slideDuration", &WrapListEntry::slideDuration);
    d.Field("fadeDuration", &WrapListEntry::fadeDuration);
}

void WrapListEntry::Awake() {
    rect = RequireComponent<RectTransform>(*this);
    Require(scalePart, *this, "scalePart");
    slidePartRect = RequireComponent<RectTransform>(*Require(slidePart, *this, "slidePart"));
    index = RequireComponent<UiThemedButton>(*this)->index;
    // The row's screen reads the index from `item` as well as from Index(), so the two have to
    // agree.
    Require(item, *this, "item")->index = index;
}

void WrapListEntry::ParkRight(float x) {
    if (x > 0) return;
    const Vector3 position = transform->LocalPosition();
    transform->SetLocalPosition({parkX[1], position.y, position.z});
}

Tween WrapListEntry::PlayShow() {
    scalePart->gameObject->SetActive(true);
    slidePart->gameObject->SetActive(true);
    UseLook(true);

    // A hide still under way would go on folding the name and switch it off at its end, so it is
    // stopped before the new tween starts.
    Tweens::KillOn(scalePart.Get());
    Tweens::Scale(*scalePart, unfolded, scaleDuration).From(folded).SetEase(Ease::OutQuart);
    Tweens::KillOn(slidePartRect.Get());
    Tweens::AnchoredPosition(*slidePartRect, showPositions[1], slideDuration)
        .From(showPositions[0])
        .SetEase(Ease::OutQuart);
    // The fade below goes up to 1, so the figure has to start out invisible.
    slidePart->node->SetAlphaFactor(0);
    return FadeFigure(1, Ease::OutQuart);
}

Tween WrapListEntry::PlayHide(bool immediate) {
    UseLook(false);
    // Nothing is to be seen from now on, but the tweens below still run, and the parts are
    // switched off when they end.
    if (immediate) {
        scalePart->SetLocalScale({});
        slidePart->node->SetAlphaFactor(0);
    }
    Tweens::Scale(*scalePart, folded, scaleDuration)
        .SetEase(Ease::InCubic)
        .OnComplete(Deactivator(*scalePart));
    Tweens::AnchoredPosition(*slidePartRect, hidePositions[1], slideDuration)
        .SetEase(Ease::InCubic)
        .OnComplete(Deactivator(*slidePart));
    return FadeFigure(0, Ease::InCubic);
}

Tween WrapListEntry::PlayPunch() {
    constexpr float seconds = 0.4f, elasticity = 1;
    constexpr int vibrato = 6;
    return Tweens::PunchScale(*shownLook, {0.1f, 0.1f, 0.1f}, seconds, vibrato, elasticity);
}

void WrapListEntry::UseLook(bool shown) {
    shownLook->gameObject->SetActive(shown);
    hiddenLook->gameObject->SetActive(!shown);
}

Tween WrapListEntry::MoveFigure(int place) {
    // By default place 0 takes the figure to (-640, -94) at 1.4 times its size, and place 1 back
    // to (40, 0), where PlayShow leaves it.
    Tweens::AnchoredPosition(*slidePartRect, At(focusPositions, place), slideDuration)
        .SetEase(Ease::OutQuart);
    return Tweens::Scale(*slidePartRect, At(focusScales, place), slideDuration).SetEase(Ease::OutQuart);
}

Tween WrapListEntry::FadeFigure(float alpha, Ease ease) {
    return FadeView(*slidePart->node, alpha, fadeDuration).SetEase(ease);
}

}  // namespace mirelane
