/*
 * Builds a portrait's whole showing as one sequence when `Play` is called: fade in, blinks, a
 * pause, fade out, object off. `Play` settles `currentIndex` first, since both the blinks and
 * `ShowFrame` look up their sprites by it. `playing` turns false before the fade out, so that
 * whoever polls `IsPlaying` can start the next portrait while this one is still there.
 */
#include "game/screens/people/blinking_picture.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/screens/common/fade_view.h"
#include "game/screens/people/people_helpers.h"

namespace mirelane {
namespace {

const Registered<BlinkingPicture> registeredBlinkingPicture;

float RandomAround(float centre, float spread) {
    return RandomRange(centre - spread / 2, centre + spread / 2);
}

}  // namespace

void BlinkingPicture::Describe(Description& d) {
    d.Field("mainView", &BlinkingPicture::mainView);
    d.Field("overlayView", &BlinkingPicture::overlayView);
    d.Field("entries", &BlinkingPicture::entries);
}

void BlinkingPicture::Awake() {
    Require(mainView, *this, "mainView");
    Require(overlayView, *this, "overlayView");
    RequireComponent<ViewComponent>(*mainView)->SetAlphaFactor(0);
}

Tween BlinkingPicture::Play(int previousIndex, int pictureIndex, bool startOpaque, bool shortDelay) {
    const int count = static_cast<int>(entries.size());
    if (pictureIndex >= count) throw ArgumentError(Format("{0} has no picture {1}", ToText(), pictureIndex));
    // `anyPicture` is -1, so it passes the check above and is replaced by a random index below
    // `count`.
    currentIndex = pictureIndex == anyPicture ? RandomRange(0, count) : pictureIndex;
    mainView->image->sprite = At(entries, currentIndex).mainSprite;
    playing = true;

    ViewComponent& view = *mainView->node;
    // The caller names the picture before, as a portrait from a pool knows only its own last one.
    // On a match the fade goes from 1 to 1: it takes its second, but nothing changes.
    const bool isThere = startOpaque || previousIndex == currentIndex;
    Sequence sequence;
    sequence.Append(FadeView(view, 1, BlinkTimings::fadeTime).From(isThere ? 1 : 0));
    sequence.Append(BuildBlinks());
    // 2.5 give or take 2, so 0.5 to 4.5 seconds.
    sequence.AppendInterval(RandomAround(BlinkTimings::intervalCentre / 2, BlinkTimings::intervalSpread / 2));
    sequence.AppendCallback(Bind(this, [this] { playing = false; }));
    sequence.AppendInterval(shortDelay ? BlinkTimings::shortDelay : BlinkTimings::longDelay);
    sequence.Append(FadeView(view, 0, BlinkTimings::fadeTime).From(1, false));
    return sequence.OnComplete(Deactivator(*this)).LinkTo(gameObject);
}

Sequence BlinkingPicture::BuildBlinks() {
    using namespace BlinkTimings;
    // One to four blinks, as the upper bound is left out.
    int count = RandomRange(countBase, countBase + countSpread + 1);
    // One round remains for its wait of 1 to 9 seconds; `ShowFrame` then shows nothing.
    if (At(entries, currentIndex).overlaySprites.empty()) count = 1;
    Sequence blinks;
    for (; count > 0; --count) {
        blinks.AppendInterval(RandomAround(intervalCentre, intervalSpread));
        for (const BlinkFrame& frame : frames)
            blinks.AppendCallback(Bind(this, [this, frame] { ShowFrame(frame); })).AppendInterval(frame.hold);
    }
    return blinks;
}

void BlinkingPicture::ShowFrame(const BlinkFrame& frame) {
    const auto& sprites = At(entries, currentIndex).overlaySprites;
    // The frames ask for overlays 1, 0, 1, so a picture needs either none or at least two.
    const bool isShown = frame.overlay >= 0 && !sprites.empty();
    overlayView->image->SetEnabled(isShown);
    if (isShown) overlayView->image->sprite = At(sprites, frame.overlay);
}

}  // namespace mirelane
