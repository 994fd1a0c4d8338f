/*
 * Draws one cord as three bars stretched between two rectangles that may move. Setup stores the
 * two ends, PlayShow and PlayHide only tween three progress numbers, and Tick turns those numbers
 * and the ends' current places into position, turn and size. Setup has to come before the first
 * Tick, which reads both ends unchecked.
 */
#include "game/screens/ties/ring/ring_item_view.h"

#include "game/screens/ties/fade_layer.h"
#include "game/screens/ties/ring/tween_field.h"

namespace mirelane {

static const Registered<RingItemView> registeredRingItemView;

void RingItemView::Describe(Description& d) {
    d.Field("headObject", &RingItemView::headObject);
    d.Field("tailObject", &RingItemView::tailObject);
    d.Field("bodyObject", &RingItemView::bodyObject);
    d.Field("margin", &RingItemView::margin);
    d.Field("fadeDuration", &RingItemView::fadeDuration);
    d.Field("headDelay", &RingItemView::headDelay);
    d.Field("tailDelay", &RingItemView::tailDelay);
    d.Field("bodyDelay", &RingItemView::bodyDelay);
    d.Method("Refresh", &RingItemView::Refresh);
}

void RingItemView::Awake() {
    const auto isOwn = [this](const auto& component) { return component->gameObject == gameObject; };
    parts = FindAllBelow<RectTransform>();
    buttons = FindAllBelow<UiThemedButton>();
    // Components on the cord's own object are dropped, so that Button(), which takes the first
    // entry, answers a button of a child.
    std::erase_if(parts, isOwn);
    std::erase_if(buttons, isOwn);

    headBar = &RectangleOf(headObject->GetTransform());
    tailBar = &RectangleOf(tailObject->GetTransform());
    bodyBar = &RectangleOf(bodyObject->GetTransform());
    headBar->SetPivot({0, 0.5f});
    tailBar->SetPivot({1, 0.5f});
    tintView = RequireComponent<ViewComponent>(*headBar);
    // The view wakes up later, and takes its colour from the image then.
    const auto image = headBar->GetComponent<Image>();
    baseColour = image ? image->color : tintView->colour;
}

void RingItemView::Setup(int newIndex, const GameObject& start, const GameObject& finish) {
    ends = {&RectangleOf(start.GetTransform()), &RectangleOf(finish.GetTransform())};
    Button().index = index = newIndex;
    tintView->SetColour(baseColour);
}

void RingItemView::StopBars() {
    // A tween left running would go on writing the same progress number as its successor.
    for (Tween* tween : {&headTween, &tailTween, &bodyTween}) tween->Kill();
}

Tween RingItemView::PlayShow(float seconds, float delay) {
    StopBars();
    // The body keeps its progress: a cord shown again for the jump view stays open while head and
    // tail are drawn anew.
    headProgress = tailProgress = 0;
    // With the default delays, 0.8 seconds and no extra delay, the tail runs from 0.5 to 1.3 and
    // the head from 1.4 to 2.2, so the head sets out once the tail has arrived.
    headTween = TweenField(*this, &RingItemView::headProgress, 1, seconds, delay + headDelay + seconds / 2);
    tailTween = TweenField(*this, &RingItemView::tailProgress, 1, seconds, delay + tailDelay);
    return bodyTween = TweenField(*this, &RingItemView::bodyProgress, 1, seconds / 2, bodyDelay);
}

void RingItemView::PlayHide(float seconds, float delay) {
    StopBars();
    headTween = TweenField(*this, &RingItemView::headProgress, 0, seconds, delay);
    tailTween = TweenField(*this, &RingItemView::tailProgress, 0, seconds, delay);
    bodyTween = TweenField(*this, &RingItemView::bodyProgress, 0, seconds, delay);
    bodyTween.OnComplete(Bind(this, [this] { gameObject->SetActive(false); }));
}

void RingItemView::FadeTint(float alpha) {
    fadeTween.Kill();
    fadeTween = FadeView(*tintView, alpha, fadeDuration).SetEase(Ease::Linear);
}

void RingItemView::Tick() {
    const Vector2 start = ends[0]->AnchoredPosition(), finish = ends[1]->AnchoredPosition();
    const Quaternion towardsStart = Quaternion::Between({1, 0, 0}, start - finish);
    const float length = Length(finish - start), height = headBar->SizeDelta().y;
    const auto place = [&](RectTransform& bar, float along, float grown, int extra) {
        // A bar's own x axis points from finish to start. With the start at x = 0, the finish at
        // 100 and a progress of 0.25, the head's left pivot lands on 25 and its width of 25
        // reaches back to 0; the tail's right pivot lands on 75 and it reaches on to 100, plus the
        // margin.
        bar.SetAnchoredPosition(Lerp(start, finish, along));
        bar.SetRotation(towardsStart);
        bar.SetSizeDelta(Vector2{length * grown, height} + Vector2{1, 1} * static_cast<float>(extra));
    };
    RectangleOf(*this).SetAnchoredPosition({});
    place(*headBar, headProgress, headProgress, 0);
    place(*tailBar, 1 - tailProgress, tailProgress, margin);
    place(*bodyBar, 0.5f, 1, margin);
    bodyBar->SetLocalScale({1, bodyProgress, 1});
}

void RingItemView::SyncLayout() {
    // The order matters: the body copies the tail after that has its margin, so the margin counts
    // once for both.
    LayOver(*tailBar, *headBar, margin);
    LayOver(*bodyBar, *tailBar, 0);
    isPrepared = true;
}

void LayOver(RectTransform& rect, const RectTransform& model, int margin) {
    rect.SetAnchoredPosition(model.AnchoredPosition());
    rect.SetSizeDelta(model.SizeDelta() + Vector2{1, 1} * static_cast<float>(margin));
    rect.SetRotation(model.Rotation());
    rect.SetLocalScale(model.LocalScale());
}

}  // namespace mirelane
