/*
 * Sets an image swaying in Start, then answers the pointer: hovering swaps its colour, and a click
 * plays the sound, swells the image and invokes rung for whoever listens.
 */
#include "game/screens/opening/lantern.h"

#include "engine/interface/image.h"
#include "engine/motion/transform_tweens.h"
#include "engine/scene/game_object.h"
#include "game/foundation/prelude.h"

namespace mirelane {
namespace {

const Registered<Lantern> registeredLantern;

constexpr Color dim{0.82f, 0.78f, 0.86f}, bright = Color::White();

}  // namespace

void Lantern::Start() {
    source = &gameObject->GetOrAddComponent<AudioSource>();
    source->SetClip(bell);
    GetComponent<Image>()->color = dim;

    constexpr float sway = 3;
    // The tween runs to +3 degrees and back, so starting at -3 makes the swing even about the
    // upright. At 2 seconds each way, a full swing takes 4.
    transform->SetLocalRotation(Quaternion::FromAngles({0, 0, -sway}));
    Tweens::Rotation(*transform, {0, 0, sway}, 2)
        .SetEase(Ease::InOutSine)
        .SetLoops(-1, Loop::ThereAndBack)
        .LinkTo(this);
}

void Lantern::OnPointerEnter(const PointerEvent&) { GetComponent<Image>()->color = bright; }
void Lantern::OnPointerExit(const PointerEvent&) { GetComponent<Image>()->color = dim; }

void Lantern::OnPointerClick(const PointerEvent&) {
    source->Play();
    swelling.Kill(true);  // the next one starts from the full size
    swelling = Tweens::PunchScale(*transform, {0.12f, 0.12f, 0}, 0.8f, 5).LinkTo(this);
    rung.Invoke();
}

}  // namespace mirelane
