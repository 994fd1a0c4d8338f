#pragma once

#include "engine/interface/image.h"
#include "engine/text/text_label.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

/// One save on the screen: a button with a picture, behind two shutters.
class ThumbnailSlot final : public Component {
public:
    // Set by the prefab

    Ref<RawImage> picture;  // at first that of an empty slot
    Ref<Texture> noDataPicture;
    std::array<Ref<Image>, 2> covers;
    Ref<TextLabel> numberLabel, dateLabel;  // the latter on a plate that is there only with a date

    /// On the same object.
    Ref<UiButtonItem> button;

    void ShowNumber(int slot) { numberLabel->SetText(std::to_string(slot + 1)); }
    void ShowDate(const std::string& date);
    void ShowDefault();
    /// Its file can't be read, or holds no picture.
    void ShowNoData() { picture->texture = noDataPicture; }
    void ShowImage(const Ref<Texture>& thumbnail) { picture->texture = thumbnail; }
    /// From 0, open, to 1.
    void SetCovered(float amount);

    void Awake() override;
    static void Describe(Description& d);

private:
    Ref<Texture> defaultPicture;
};

}  // namespace mirelane
