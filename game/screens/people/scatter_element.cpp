/*
 * Lets one thing fall down the window, drawn as two images on top of each other in a light and a
 * dark colour. `Setup` does it all afresh for each fall: it picks the sprites, size and colours,
 * then starts the tween, which switches the object off at the end. It needs the views that `Awake`
 * has checked.
 */
#include "game/screens/people/scatter_element.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/motion/transform_tweens.h"
#include "game/platform/system_manager.h"
#include "game/screens/people/people_helpers.h"
#include "game/screens/people/scatter_board_screen.h"
#include "game/ui/items/ui_gesture_button.h"

namespace mirelane {
namespace {

const Registered<ScatterElement> registeredScatterElement;

/// Answers the size that the image has now.
Vector2 Dress(UiItemAddon& view, const Ref<Sprite>& sprite, float scale, Color colour) {
    view.image->sprite = sprite;
    // Undoes the scaling of an earlier fall. Without it, 100 wide at 0.5 would become 50, and 25
    // the next time.
    view.image->SetNativeSize();
    view.SetColour(colour);
    RectTransform& rect = RectangleOf(*view.transform);
    rect.SetSizeDelta(rect.SizeDelta() * scale);
    return rect.SizeDelta();
}

}  // namespace

void ScatterElement::Describe(Description& d) {
    d.Field("firstView", &ScatterElement::firstView);
    d.Field("secondView", &ScatterElement::secondView);
    d.Field("spriteSets", &ScatterElement::spriteSets);
    d.Field("startRange", &ScatterElement::startRange);
    d.Field("endRange", &ScatterElement::endRange);
    d.Field("fallTime", &ScatterElement::fallTime);
}

void ScatterElement::Awake() {
    Require(firstView, *this, "firstView");
    Require(secondView, *this, "secondView");
    view = RequireComponent<ViewComponent>(*this);
    view->SetAlphaFactor(0);
}

void ScatterElement::Setup(int boardKind, ScatterSpawner& from, int variant) {
    constexpr int secondSetOfMoth = 19;
    constexpr float smallest = 0.5f, largest = 1.2f;
    spawner = &from;
    // The moth's second picture has a set of its own at index 19, so its board needs at least 20
    // sets.
    kind = boardKind == ScatterBoardScreen::mothKind && variant == 1 ? secondSetOfMoth : boardKind;
    if (kind >= std::ssize(spriteSets))
        throw ArgumentError(Format("{0} has no set of sprites for kind {1}", ToText(), kind));
    view->SetAlphaFactor(1);
    RequireComponent<UiGestureButton>(*firstView)->BindMenuHandler(from.gameObject);

    const auto& sprites = At(spriteSets, kind).sprites;
    // Sprites lie in pairs, dark before light. Six of them give pairs 0 to 2, and pair 2 is
    // sprites 4 and 5; an odd one at the end is never drawn.
    pairIndex = RandomRange(0, static_cast<int>(sprites.size()) / 2);
    const float scale = RandomRange(smallest, largest);
    const Colours& colours = At(ScatterPalette, RandomRange(0, static_cast<int>(ScatterPalette.size())));
    const Vector2 size = Dress(*firstView, At(sprites, 2 * pairIndex + 1), scale, colours.light);
    Dress(*secondView, At(sprites, 2 * pairIndex), scale, colours.dark);

    const float height = SystemManager::GetWindowSize().y;
    // In a window 1080 high, a thing 200 high goes from 540 to -1280. The time is the same for all
    // sizes, so taller ones fall a little faster.
    const Vector2 end{RandomRange(endRange[0], endRange[1]) + size.x, -size.y - height};
    const Vector2 start{RandomRange(startRange[0], startRange[1]), height / 2};
    Tweens::AnchoredPosition(RectangleOf(*transform), end, fallTime)
        .From(start)
        .SetEase(Ease::InSine)
        .OnComplete(Deactivator(*this));
}

}  // namespace mirelane
