#pragma once

#include <array>

#include "engine/motion/tween.h"
#include "game/actors/views/interface_views.h"
#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

/// Beside the button of one thumbnail. It is closed at first. Opening it changes its face, spreads its cover
/// and brings its caption.
class GalleryThumbnail final : public Component {
public:
    // Set by the prefab.

    Ref<UiThemedButton> buttonItem;
    Ref<GameObject> markObject, cover, closedFace, openFace;
    Ref<UiItemAddon> caption;
    /// The thumbnail's local x in its place, and while it is parked.
    std::array<float, 2> parkPositionsX{0, 1920};
    /// The caption's way, from and to. When the thumbnail closes it starts from where it is.
    std::array<Vector2, 2> captionOpenPath{{{40, -200}, {40, 0}}}, captionClosePath{{{40, 0}, {40, -40}}};
    /// Where the caption is and how large: zoomed, and normal.
    std::array<Vector2, 2> zoomPositions{{{-640, -94}, {40, 0}}}, zoomScales{{{1.4f, 1.4f}, {1, 1}}};
    float coverTime = 0.6f, moveTime = 0.8f, fadeTime = 0.8f;

    Ref<RectTransform> ownRect;
    Ref<ViewComponent> viewComponent;
    /// The index of its button.
    int index = 0;

    float GetAlpha() const { return viewComponent->alphaFactor; }
    void SetAlpha(float alpha) { viewComponent->SetAlphaFactor(alpha); }
    void SetMarkActive(bool active) { markObject->SetActive(active); }
    /// Parks the thumbnail out of sight when that opacity leaves nothing of it.
    void ParkIfHidden(float alpha);

    // Both answer the caption's fade.
    Tween PlayOpen();
    Tween PlayClose(bool instant);
    Tween PunchOpenFace();
    // Both answer the caption's scaling.
    Tween ZoomIn() { return ZoomCaption(0); }
    Tween ZoomOut() { return ZoomCaption(1); }

    void CacheComponents();
    void Awake() override { CacheComponents(); }
    void Start() override { PlayClose(true); }
    static void Describe(Description& d);

private:
    Tween ZoomCaption(int stop);

    Ref<RectTransform> coverRect, captionRect;
};

}  // namespace mirelane
