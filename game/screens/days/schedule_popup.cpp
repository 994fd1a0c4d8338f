/*
 * Places, fades and bounces one pin of the hub. Awake sets its alpha to 0, Show gives it a row
 * index and a position, and Open and Close then scale and fade it after a delay.
 */
#include "game/screens/days/schedule_popup.h"

#include "engine/motion/transform_tweens.h"
#include "game/foundation/singleton.h"
#include "game/ui/items/ui_gesture_button.h"

namespace mirelane {

static const Registered<SchedulePopup> registeredSchedulePopup;

void SchedulePopup::Awake() {
    RequireComponent<UiGestureButton>(*this);
    view = &gameObject->GetOrAddComponent<ViewComponent>();
    view->SetAlphaFactor(0);
}

void SchedulePopup::Show(int recordIndex, ScheduleMode mode, Vector2 position) {
    gameObject->SetActive(true);
    value = recordIndex;
    // Only modes 1 and 2 pick a badge, so icons must reach index 2; any other mode leaves the
    // sprite as it was.
    if (IsAnniversary(mode)) icon->sprite = At(icons, static_cast<int>(mode));
    transform->SetLocalPosition({position.x, position.y, 0});
}

void SchedulePopup::Open(float duration, float delay) {
    Bounce(duration, delay);
    DisplayAnim::PlayMaterialFade(*view, 1, duration, 0, delay);
}

void SchedulePopup::Close(float duration, float delay) {
    Tweens::Scale(*transform, {0.8f, 0.8f, 1}, duration).SetEase(Ease::InSine).SetDelay(delay);
    DisplayAnim::PlayMaterialFade(*view, 0, duration, 0, delay);
}

void SchedulePopup::Pulse() {
    if (pulseLock) return;
    Bounce(1.0f / 6, 0);
    pulseLock = true;
}

void SchedulePopup::Bounce(float duration, float delay) {
    // Only the first half carries the delay, as the second follows it in the sequence. A pulse of
    // 1/6 s grows for 1/12 s and shrinks for 1/12 s.
    Sequence()
        .Append(
            Tweens::Scale(*transform, {1.1f, 1.1f, 1}, duration / 2).SetEase(Ease::InSine).SetDelay(delay))
        .Append(Tweens::Scale(*transform, {1, 1, 1}, duration / 2).SetEase(Ease::OutSine))
        .LinkTo(gameObject);
}

}  // namespace mirelane
