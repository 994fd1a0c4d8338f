#pragma once

#include <array>

#include "engine/motion/tween.h"
#include "game/message/text/text_label_view.h"
#include "game/ui/items/ui_themed_button.h"
#include "game/ui/menus/ui_menu_item_group.h"

namespace mirelane {

/// One row of a collection's list, beside its button: a label, its number in two digits, and a mark that
/// pops up.
class SelectList final : public Component {
public:
    /// The most letters of a label, by the language's place among those that the options offer.
    static constexpr std::array<std::size_t, 4> MaxLabelLength{18, 36, 18, 18};

    // Set by the prefab.
    Ref<RichTextLabel> text;  // has a TextLabelView beside it
    Ref<GameObject> popup;
    std::array<Ref<Image>, 2> digits;  // the ones, the tens
    std::array<Ref<Sprite>, 10> digitSprites;

    Ref<UiThemedButton> item;

    /// The row shows `index + 1`, and leads nowhere until its list links it anew. An empty key leaves the
    /// label.
    void Setup(const std::string& textKey, int index, const Ref<UiMenuItemGroup>& group);
    void SetFont(const Ref<Font>& font) const { text->SetFont(font); }
    /// The button keeps its present sprite, whatever happens to it.
    void BuildFixedLook() const;

    /// Only hiding can be instant.
    void PlayPopup(bool show, bool instant);
    void DeactivatePopup() { popup->SetActive(false); }

    void Awake() override;
    static void Describe(Description& d);

private:
    void SetLabel(const std::string& whole) const;
    void SetNumber(int number) const;

    Ref<TextLabelView> label;
    Tween popupTween;
};

}  // namespace mirelane
