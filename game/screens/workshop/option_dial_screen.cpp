/*
 * Turns the dial parts in each tick, trims the plates under them once at the start, and opens with
 * the second entry selected, so there must be at least two.
 */
#include "game/screens/workshop/option_dial_screen.h"

#include "engine/interface/rectangle.h"

namespace mirelane {

static const Registered<OptionDialScreen> registeredOptionDialScreen;
static const Registered<OptionDialScreenInput> registeredOptionDialScreenInput;

void OptionDialScreen::Describe(Description& d) {
    FrontPageScreen::Describe(d);
    d.Field("dialParts", &OptionDialScreen::dialParts);
    d.Field("dialSpeeds", &OptionDialScreen::dialSpeeds);
}

void OptionDialScreen::Start() {
    constexpr Vector2 plateScale{0.985f, 0.9f};
    FrontPageScreen::Start();
    for (const auto& part : dialParts) {
        Image& plate = *RequireComponent<Image>(*part->Parent());
        // Back to the sprite's own size first, so that the scale doesn't build up on a plate that
        // several parts share. A sprite of 200 by 100 gives a plate of 197 by 90.
        plate.SetNativeSize();
        const Vector2 size = RectangleOf(plate).SizeDelta();
        RectangleOf(plate).SetSizeDelta({size.x * plateScale.x, size.y * plateScale.y});
    }
}

void OptionDialScreen::OnOpened() {
    SelectEntry(*At(entries, 1));
    FrontPageScreen::OnOpened();
}

void OptionDialScreen::Tick(float deltaTime) {
    FrontPageScreen::Tick(deltaTime);
    SpinParts(deltaTime);
}

}  // namespace mirelane
