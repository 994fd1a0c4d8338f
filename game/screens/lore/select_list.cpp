/*
 * Fills and animates one row of a list. Awake finds the button and the label's view, which Setup
 * then needs to write the shortened text and the number and to clear the links the row came with.
 * The popup runs on a single tween, so a new call always replaces the one in progress.
 */
#include "game/screens/lore/select_list.h"

#include "engine/base/utf8.h"
#include "engine/motion/transform_tweens.h"
#include "game/core/system_api.h"
#include "game/message/text/text_markup.h"
#include "game/platform/system_manager.h"
#include "game/screens/options/option_values.h"

namespace mirelane {
namespace {

const Registered<SelectList> registeredSelectList;

constexpr float popupSeconds = 0.3f;

/// A language that the options don't offer has no limit.
std::string Shortened(const std::string& label) {
    const int place = OptionValues::IndexOf(SystemManager::GetLanguageIndex());
    if (place < 0) return label;
    const std::size_t limit = At(SelectList::MaxLabelLength, place);
    // Counted in code points and not in bytes, so that the cut can't split a letter.
    const std::u32string letters = CodePoints(label);
    // With a limit of 18, a label of 18 letters stays whole, but one of 19 keeps only its first
    // 17.
    return letters.size() <= limit ? label : ToUtf8(letters.substr(0, limit - 1));
}

}  // namespace

void SelectList::Describe(Description& d) {
    d.Field("text", &SelectList::text);
    d.Field("popup", &SelectList::popup);
    d.Field("digits", &SelectList::digits);
    d.Field("digitSprites", &SelectList::digitSprites);
}

void SelectList::Awake() {
    item = RequireComponent<UiThemedButton>(*this);
    label = RequireComponent<TextLabelView>(*Require(text, *this, "text"));
}

void SelectList::Setup(const std::string& textKey, int index, const Ref<UiMenuItemGroup>& group) {
    using enum InputButton;
    if (!textKey.empty()) SetLabel(TextMarkup::ConvertTags(SystemApi::GetTextByKey(textKey), false));
    SetNumber(index + 1);
    item->index = index;
    UiMenuItem& menuItem = *item->menuItem;
    menuItem.ownerGroup = group;
    for (const InputButton button : {Up, Down}) {
        UiNavLink& link = menuItem.Binding(button);
        link.press.target = link.repeat.target = nullptr;
    }
    for (const InputButton button : {LeftShoulder, RightShoulder, PageUp, PageDown}) {
        UiNavLink& link = menuItem.Binding(button);
        link.press.event = link.repeat.event = {};
    }
}

void SelectList::SetLabel(const std::string& whole) const {
    text->style.overflow = TextStyle::Overflow::Overflow;  // so that the view gets a state for every letter
    label->SetText(Shortened(whole));
    // Set back only after SetText, which has to run with the open mode.
    text->style.overflow = TextStyle::Overflow::Ellipsis;
}

void SelectList::SetNumber(int number) const {
    // Goes from the ones to the tens, so 5 shows as 05. Hundreds are lost: 107 shows as 07. The
    // number must not be negative, as it picks the sprite.
    for (const auto& digit : digits) {
        digit->sprite = At(digitSprites, number % 10);
        digit->SetNativeSize();
        number /= 10;
    }
}

void SelectList::BuildFixedLook() const {
    // Taken once for all four states, so a sprite that is set later needs another call.
    const Ref<Sprite> sprite = RequireComponent<Image>(*item)->sprite;
    item->customTheme = {};
    item->customTheme.enabled = true;
    item->customTheme.sprites = {
        .normal = sprite, .highlighted = sprite, .pressed = sprite, .selected = sprite};
}

void SelectList::PlayPopup(bool show, bool instant) {
    popupTween.Kill();  // one that hides would end by switching off what is shown now
    if (!show && instant) return DeactivatePopup();
    if (show) popup->SetActive(true);
    const Vector3 whole{1, 1, 1}, none;
    // Each run starts from a full or an empty scale, even if the last tween was killed halfway.
    popupTween = Tweens::Scale(popup->GetTransform(), show ? whole : none, popupSeconds)
                     .From(show ? none : whole, false)
                     .SetEase(Ease::InBack)
                     .LinkTo(gameObject);
    // Switched off only at the end, so that the shrinking can be seen.
    if (!show) popupTween.OnComplete(Bind(this, &SelectList::DeactivatePopup));
}

}  // namespace mirelane
