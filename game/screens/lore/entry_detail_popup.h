#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/interface/scroll_view.h"
#include "engine/motion/sequence.h"
#include "game/message/text/text_label_view.h"
#include "game/screens/lore/collection_catalogue.h"
#include "game/ui/items/ui_themed_button.h"

namespace mirelane {

/// The card of one entry. As a preview it shows number and title below the list; opened, it slides up and
/// shows the text too, and the picture if there is one.
class EntryDetailPopup final : public Component {
public:
    enum Layout { Preview, Text, TextAndPicture };
    template <class T>
    using ByLayout = std::array<T, 3>;

    // Set by the prefab.
    Ref<Image> frameImage, pictureImage;  // the picture has a view beside it
    /// The panel that the card belongs to hears of this button.
    Ref<UiThemedButton> closeButton;
    Ref<RichTextLabel> titleLabel, bodyLabel;
    /// Scrolls the body. May be missing.
    Ref<ScrollView> bodyScroll;
    ByLayout<Ref<Sprite>> frameSprites;
    std::vector<Ref<Sprite>> pictureSprites;
    std::array<Ref<Image>, 2> digitImages;  // the ones, the tens
    std::array<Ref<Sprite>, 10> digitSprites;

    // Anchored places, by layout. What a preview doesn't show lies below the screen.
    ByLayout<float> popupY{-238, 300, 220}, bodyY{-1000, -210, -295};
    ByLayout<float> closeY{-1000, -133, -133}, digitY{-133, -133, -218};
    /// The title's place without a picture, and below one.
    std::array<float, 2> titleY{-133, -218};
    float duration = 0.3f;     // of all that moves or fades, in seconds
    float scrollSpeed = 2000;  // what the body gains with each repeat of a key

    /// The card is sliding.
    bool busy = false;
    /// The place of the shown entry in its group.
    int entryIndex = 0;

    /// Slides to the layout that is asked for. Does nothing while the card is busy.
    void Open(int index, const CatalogueEntry& entry, bool preview);
    /// Shows the entry at once; only the title takes its time to make room for a picture.
    void Show(int index, const CatalogueEntry& entry, bool preview);
    /// Once a frame: up and down scroll the body.
    void UpdateScroll();

    void SetFont(const Ref<Font>& font);
    void RefreshLabels();
    void SetTitleText(const std::string& text);
    void SetBodyText(const std::string& text);
    void SetAlpha(float alpha) { view->SetAlphaFactor(alpha); }

    void Awake() override;
    static void Describe(Description& d);

private:
    static Layout LayoutOf(const CatalogueEntry& entry, bool preview);
    void PlaceTitle(Layout layout);
    void FitBody();
    void EndSlide();

    Ref<TextLabelView> titleView, bodyView;
    Ref<UiThemedButton> listScreen;  // its own button
    Ref<UiMenuItem> menuItem;
    Ref<ViewComponent> view;
    Tween titleSequence;
};

}  // namespace mirelane
