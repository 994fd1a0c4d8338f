#pragma once

#include <array>
#include <vector>

#include "engine/motion/sequence.h"
#include "game/actors/views/interface_views.h"

namespace mirelane {

struct BlinkPictureEntry {
    Ref<Sprite> mainSprite;
    /// Its eyes shut, and half shut. None for a picture that doesn't blink.
    std::vector<Ref<Sprite>> overlaySprites;

    static void Describe(auto& v) {
        v.Field("mainSprite", &BlinkPictureEntry::mainSprite);
        v.Field("overlaySprites", &BlinkPictureEntry::overlaySprites);
    }
};

struct BlinkFrame {
    int overlay;  // -1 for none
    float hold;   // seconds
};

/// In seconds, but for the counts.
namespace BlinkTimings {
constexpr float intervalCentre = 5, intervalSpread = 8;
constexpr float fadeTime = 1;
constexpr int countBase = 1, countSpread = 3;
constexpr float shortDelay = 0.3f, longDelay = 0.8f;
}  // namespace BlinkTimings

/// The portrait on a board. It fades in, blinks a few times, fades out under the next one, and switches its
/// object off.
class BlinkingPicture final : public Component {
public:
    static constexpr std::array<BlinkFrame, 5> frames{{{-1, 0}, {1, 0.1f}, {0, 0.2f}, {1, 0.1f}, {-1, 0}}};
    static constexpr int anyPicture = -1, noPicture = 99;

    Ref<UiItemAddon> mainView, overlayView;
    std::vector<BlinkPictureEntry> entries;

    /// The same picture as the one before it is there at once.
    Tween Play(int previousIndex, int pictureIndex, bool startOpaque, bool shortDelay);
    /// False some time before it fades out: the next one may come.
    bool IsPlaying() const { return playing; }
    int CurrentIndex() const { return currentIndex; }

    void Awake() override;
    static void Describe(Description& d);

private:
    Sequence BuildBlinks();
    void ShowFrame(const BlinkFrame& frame);

    bool playing = false;
    int currentIndex = 0;
};

}  // namespace mirelane
