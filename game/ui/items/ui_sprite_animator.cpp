/*
 * Shows timed sprites on an image one after another and starts over for each further pass, as long
 * as its owner calls Update.
 */
#include "game/ui/items/ui_sprite_animator.h"

#include "game/foundation/game_time.h"

namespace mirelane {

void UiSpriteAnimator::BuildFrames(int passesToFollow) {
    if (!image || frames.empty()) return;
    loopsLeft = passesToFollow;
    playing = true;
    paused = false;
    current = 0;
    elapsedTime = 0;
    timeLeft = frames.front().duration;
    image->sprite = frames.front().sprite;
}

void UiSpriteAnimator::Update() {
    if (!playing || paused || !image) return;
    image->sprite = frames[current].sprite;
    timeLeft -= GameTime::DeltaTime();
    // Kept aside because BuildFrames sets elapsedTime to 0 when a new pass begins; the last line
    // restores it.
    const float played = elapsedTime += GameTime::DeltaTime();
    if (timeLeft > 0) return;
    const float overshoot = timeLeft;  // the next frame is shorter by it, which keeps the rhythm
    if (++current < frames.size())
        timeLeft = frames[current].duration;
    else if (loopsLeft != 0)
        BuildFrames(loopsLeft > 0 ? loopsLeft - 1 : loopsLeft);
    else
        playing = false;
    timeLeft += overshoot;
    elapsedTime = played;
}

}  // namespace mirelane
