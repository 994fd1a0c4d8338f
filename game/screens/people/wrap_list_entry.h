#pragma once

#include <array>

#include "engine/motion/tween.h"
#include "engine/scene/transform.h"
#include "game/actors/views/interface_views.h"
#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

/// A card in the row of people. That in the middle is shown: its name unfolds and its figure steps up.
/// Each `Play` answers the last tween that it made.
class WrapListEntry final : public Component {
public:
    /// Takes its presses.
    Ref<UiThemedButton> item;
    Ref<GameObject> root;
    /// The name, and the figure.
    Ref<RectTransform> scalePart;
    Ref<UiItemAddon> slidePart;
    /// One of the two is active.
    Ref<RectTransform> hiddenLook, shownLook;

    std::array<float, 2> parkX{0, 1920};
    // The figure's ways onto the card and off it, each from where and to where.
    std::array<Vector2, 2> showPositions{{{40, -200}, {40, 0}}};
    std::array<Vector2, 2> hidePositions{{{40, 0}, {40, -40}}};
    // Where the figure is, and how large, while the card's window is open, and otherwise.
    std::array<Vector2, 2> focusPositions{{{-640, -94}, {40, 0}}};
    std::array<Vector2, 2> focusScales{{{1.4f, 1.4f}, {1, 1}}};
    float scaleDuration = 0.6f, slideDuration = 0.8f, fadeDuration = 0.8f;

    Ref<RectTransform> rect;
    /// Its place in the row: the index of the button on its own object.
    int Index() const { return index; }

    void SetRootActive(bool active) { root->SetActive(active); }
    /// Out of sight on the right, unless `x` is above 0.
    void ParkRight(float x);

    Tween PlayShow();
    Tween PlayHide(bool immediate);
    Tween PlayPunch();
    /// The figure steps out to where its window has it, and back onto the card.
    Tween PlayFocus() { return MoveFigure(0); }
    Tween PlayHighlight() { return MoveFigure(1); }

    void Awake() override;
    static void Describe(Description& d);

private:
    void UseLook(bool shown);
    Tween MoveFigure(int place);
    Tween FadeFigure(float alpha, Ease ease);

    Ref<RectTransform> slidePartRect;
    int index = -1;
};

}  // namespace mirelane
