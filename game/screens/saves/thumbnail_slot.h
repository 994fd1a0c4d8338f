#pragma once

#include "engine/interface/image.h"
#include "engine/text/text_label.h"
#include "game/animation/value_animation.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

/// One save on the screen: a button with a picture, behind two shutters.
class ThumbnailSlot final : public Component {
public:
    // Set by the prefab

    Ref<RawImage> picture;  // at first that of an empty slot
    Ref<Texture> noDataImage;
    std::array<Ref<Image>, 2> covers;
    Ref<TextLabel> numberLabel, dateLabel;  // the latter on a plate that is there only with a date

    /// The button on the same object.
    Ref<UiButtonItem> buttonItem;

    /// Whether the object is the slot's own, or that of its picture.
    bool IsOwnObject(const Ref<GameObject>& object) const;

    void ShowNumber(int slot) { numberLabel->SetText(std::to_string(slot + 1)); }
    void ShowDate(const std::string& date);
    void ShowDefault();
    /// Its file can't be read, or holds no picture.
    void ShowNoData() { picture->texture = noDataImage; }
    void ShowImage(const Ref<Texture>& thumbnail) { picture->texture = thumbnail; }

    // The shutters move only while they are ticked. Each takes its turn at their time, so that the second
    // leads, and they are there after half of the seconds.
    void OpenCovers(float seconds) { MoveCovers(1, 0, seconds); }
    void CloseCovers(float seconds) { MoveCovers(0, 1, seconds); }
    void TickCovers(float deltaTime);
    bool IsAnimating() const { return covering.has_value(); }

    void Awake() override;
    static void Describe(Description& d);

private:
    void MoveCovers(float from, float to, float seconds);

    Ref<Texture> defaultImage;
    std::optional<ValueAnimation> covering;  // 0 is open
};

}  // namespace mirelane
