/*
 * Animates one thumbnail between a closed and an open look, and its caption between normal and
 * zoomed. CacheComponents finds the rectangles that the tweens work on, so it comes before any of
 * them; Start then closes the thumbnail at once. Opening switches the cover and caption on before
 * moving them, and closing switches them off only when their tweens complete.
 */
#include "game/screens/panorama/gallery_thumbnail.h"

#include "engine/motion/transform_tweens.h"
#include "game/animation/transform_ext.h"
#include "game/screens/common/fade_view.h"

namespace mirelane {
namespace {

const Registered<GalleryThumbnail> registeredGalleryThumbnail;

// With x at 0 the cover has no width, so it unfolds sideways at full height.
constexpr Vector3 foldedCover{0, 1, 1};

auto Hiding(const Ref<GameObject>& object) {
    // The object is captured by value because the callback runs long after the parameter is gone.
    return Bind(object.Get(), [object] { object->SetActive(false); });
}

}  // namespace

void GalleryThumbnail::Describe(Description& d) {
    d.Field("buttonItem", &GalleryThumbnail::buttonItem);
    d.Field("markObject", &GalleryThumbnail::markObject);
    d.Field("cover", &GalleryThumbnail::cover);
    d.Field("closedFace", &GalleryThumbnail::closedFace);
    d.Field("openFace", &GalleryThumbnail::openFace);
    d.Field("caption", &GalleryThumbnail::caption);
    d.Field("parkPositionsX", &GalleryThumbnail::parkPositionsX);
    d.Field("captionOpenPath", &GalleryThumbnail::captionOpenPath);
    d.Field("captionClosePath", &GalleryThumbnail::captionClosePath);
    d.Field("zoomPositions", &GalleryThumbnail::zoomPositions);
    d.Field("zoomScales", &GalleryThumbnail::zoomScales);
    d.Field("coverTime", &GalleryThumbnail::coverTime);
    d.Field("moveTime", &GalleryThumbnail::moveTime);
    d.Field("fadeTime", &GalleryThumbnail::fadeTime);
}

void GalleryThumbnail::CacheComponents() {
    index = Require(buttonItem, *this, "buttonItem")->index;
    ownRect = &RectangleOf(*this);
    coverRect = &RectangleOf(cover->GetTransform());
    captionRect = &RectangleOf(*caption);
    viewComponent = RequireComponent<ViewComponent>(*this);
}

void GalleryThumbnail::ParkIfHidden(float alpha) {
    // This only moves the thumbnail away; nothing here brings it back when the opacity rises
    // again.
    if (alpha <= 0) TransformExt::SetLocalPositionX(*transform, parkPositionsX[1]);
}

Tween GalleryThumbnail::PlayOpen() {
    // An earlier close may have left both objects inactive, and they must be active to be seen
    // moving.
    cover->SetActive(true);
    caption->gameObject->SetActive(true);
    closedFace->SetActive(false);
    openFace->SetActive(true);

    // A close may still be under way; its tween would pull against this one and hide the cover
    // when it completed.
    Tweens::KillOn(coverRect.Get());
    Tweens::Scale(*coverRect, {1, 1, 1}, coverTime)
        .From(foldedCover)
        .SetEase(Ease::OutQuart)
        .LinkTo(gameObject);
    Tweens::KillOn(captionRect.Get());
    captionRect->SetLocalScale(zoomScales[1]);  // it may have been on its way back from a zoom
    Tweens::AnchoredPosition(*captionRect, captionOpenPath[1], moveTime)
        .From(captionOpenPath[0])
        .SetEase(Ease::OutQuart)
        .LinkTo(gameObject);
    return FadeView(*caption->node, 1, fadeTime).From(0).SetEase(Ease::OutQuart).LinkTo(gameObject);
}

Tween GalleryThumbnail::PlayClose(bool instant) {
    closedFace->SetActive(true);
    openFace->SetActive(false);
    if (instant) {
        // An instant close still starts the tweens below, but from an unseen state: the cover's x
        // scale stays at 0 and the caption fades from 0 to 0. Both objects are switched off only
        // when coverTime and moveTime have passed.
        coverRect->SetLocalScale({});
        caption->node->SetAlphaFactor(0);
    }
    Tweens::Scale(*coverRect, foldedCover, coverTime)
        .SetEase(Ease::InCubic)
        .OnComplete(Hiding(cover))
        .LinkTo(gameObject);
    // Completing the move hides the caption, so a fadeTime longer than moveTime would be cut
    // short.
    Tweens::AnchoredPosition(*captionRect, captionClosePath[1], moveTime)
        .SetEase(Ease::InCubic)
        .OnComplete(Hiding(caption->gameObject))
        .LinkTo(gameObject);
    // Starting from the present opacity keeps a caption that was only half faded in from jumping.
    const float shown = caption->node->alphaFactor;
    return FadeView(*caption->node, 0, fadeTime).From(shown).SetEase(Ease::InCubic).LinkTo(gameObject);
}

Tween GalleryThumbnail::PunchOpenFace() {
    constexpr float punch = 0.1f, seconds = 0.4f;
    constexpr int vibrato = 6;
    // PlayClose switches this face off, so the punch shows only while the thumbnail is open.
    return Tweens::PunchScale(openFace->GetTransform(), {punch, punch, punch}, seconds, vibrato)
        .LinkTo(gameObject);
}

// Stop 0 is zoomed, by default at (-640, -94) and 1.4 times the size; stop 1 is normal. Position
// and scale share one duration and ease, so the returned scaling tween also marks the end of the
// move. The normal position should match the end of captionOpenPath, as the defaults do with (40,
// 0), or zooming out leaves the caption somewhere other than where opening put it.
Tween GalleryThumbnail::ZoomCaption(int stop) {
    Tweens::AnchoredPosition(*captionRect, At(zoomPositions, stop), moveTime)
        .SetEase(Ease::OutQuart)
        .LinkTo(gameObject);
    return Tweens::Scale(*captionRect, At(zoomScales, stop), moveTime)
        .SetEase(Ease::OutQuart)
        .LinkTo(gameObject);
}

}  // namespace mirelane
