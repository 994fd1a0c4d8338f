/*
 * Runs the card of one entry, which rests low as a preview and slides up to show the text and, if
 * there is one, the picture. Open picks a layout and moves the card, while Show does the filling:
 * sprites, places, digits and texts follow from that layout. The busy flag spans a slide: it is
 * set when the tween starts, turns away further calls to Open, and is cleared by EndSlide. Awake
 * has to run first, since it finds the views that the text setters write through.
 */
#include "game/screens/lore/entry_detail_popup.h"

#include <algorithm>

#include "engine/interface/rectangle.h"
#include "engine/motion/transform_tweens.h"
#include "game/core/system_api.h"
#include "game/input/input_manager.h"
#include "game/message/text/player_style.h"
#include "game/message/text/text_markup.h"
#include "game/screens/common/fade_view.h"
#include "game/ui/menus/ui_menu_item.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {
namespace {

const Registered<EntryDetailPopup> registeredEntryDetailPopup;

void PutAtY(const Component& part, float y) {
    RectTransform& rect = RectangleOf(part);
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, y});
}

void ShowSprite(Image& image, const Ref<Sprite>& sprite) {
    image.sprite = sprite;
    image.SetNativeSize();
}

}  // namespace

void EntryDetailPopup::Describe(Description& d) {
    d.Field("frameImage", &EntryDetailPopup::frameImage);
    d.Field("pictureImage", &EntryDetailPopup::pictureImage);
    d.Field("closeButton", &EntryDetailPopup::closeButton);
    d.Field("titleLabel", &EntryDetailPopup::titleLabel);
    d.Field("bodyScroll", &EntryDetailPopup::bodyScroll);
    d.Field("bodyLabel", &EntryDetailPopup::bodyLabel);
    d.Field("frameSprites", &EntryDetailPopup::frameSprites);
    d.Field("pictureSprites", &EntryDetailPopup::pictureSprites);
    d.Field("digitImages", &EntryDetailPopup::digitImages);
    d.Field("digitSprites", &EntryDetailPopup::digitSprites);
    d.Method("RefreshLabels", &EntryDetailPopup::RefreshLabels);
}

void EntryDetailPopup::Awake() {
    Require(titleLabel, *this, "titleLabel");
    Require(bodyLabel, *this, "bodyLabel");
    titleView = RequireComponent<TextLabelView>(*titleLabel);
    bodyView = RequireComponent<TextLabelView>(*bodyLabel);
    listScreen = RequireComponent<UiThemedButton>(*this);
    menuItem = RequireComponent<UiMenuItem>(*this);
    view = RequireComponent<ViewComponent>(*this);
    SetAlpha(1);
    menuItem->Binding(InputButton::South).enabled = false;  // confirming is for the rows
    ApplyPlayerWords(*titleLabel);
    ApplyPlayerWords(*bodyLabel);
}

// A preview wins over the rest, so an entry with a picture still gets the Preview layout until it
// is opened. The result indexes the by-layout arrays.
EntryDetailPopup::Layout EntryDetailPopup::LayoutOf(const CatalogueEntry& entry, bool preview) {
    return preview ? Preview : entry.pictureIndex == CatalogueEntry::noPicture ? Text : TextAndPicture;
}

void EntryDetailPopup::Open(int index, const CatalogueEntry& entry, bool preview) {
    constexpr float inPlace = 1e-5f;
    if (busy) return;
    RectTransform& rect = RectangleOf(*this);
    const Vector2 from = rect.AnchoredPosition(), to{from.x, popupY[LayoutOf(entry, preview)]};
    // A preview already at its height needs no slide: the content is swapped at once and busy
    // stays false, so moving through the list doesn't lock the card.
    if (preview && Length(to - from) < inPlace) return Show(index, entry, true);

    // A card opens before it rises, and folds after it has sunk.
    if (preview) {
        // A title still on its way down to make room for a picture would otherwise go on moving
        // while the card sinks.
        titleSequence.Kill();
    } else {
        Show(index, entry, false);
        // Show has just put the card at its goal, so it goes back to the start, read beforehand,
        // for the tween to have a way to go.
        rect.SetAnchoredPosition(from);
    }
    busy = true;
    entryIndex = index;
    FadeView(*RequireComponent<ViewComponent>(*pictureImage), preview ? 0 : 1, duration);
    Tweens::AnchoredPosition(rect, to, duration)
        .SetEase(Ease::OutQuart)
        .LinkTo(gameObject)
        .OnComplete(Bind(this, [this, index, entry, preview] {
            if (preview) Show(index, entry, true);
            EndSlide();
        }));
}

void EntryDetailPopup::EndSlide() {
    busy = false;
    UiPageManager::SetMenuInputEnabled(true);
}

void EntryDetailPopup::Show(int index, const CatalogueEntry& entry, bool preview) {
    entryIndex = index;
    const Layout layout = LayoutOf(entry, preview);
    ShowSprite(*frameImage, frameSprites[layout]);
    pictureImage->SetEnabled(layout == TextAndPicture);
    if (layout == TextAndPicture) ShowSprite(*pictureImage, At(pictureSprites, entry.pictureIndex));

    PlaceTitle(layout);
    PutAtY(*this, popupY[layout]);
    // Without a scroll view the label itself is moved; with one, the view is moved and FitBody
    // places the label inside it.
    PutAtY(bodyScroll ? static_cast<Component&>(*bodyScroll) : *bodyLabel, bodyY[layout]);
    PutAtY(*closeButton, closeY[layout]);
    // Digits are taken from the right, counting entries from one: index 11 gives 12, so the ones
    // show 2 and the tens 1. Index 0 shows 01. With two images, index 99 would show 00.
    for (int number = index + 1; const auto& digit : digitImages) {
        PutAtY(*digit, digitY[layout]);
        ShowSprite(*digit, At(digitSprites, number % 10));
        number /= 10;
    }

    RefreshLabels();
    // An entry without a title key leaves the title that was there before.
    if (!entry.titleKey.empty()) SetTitleText(SystemApi::GetTextByKey(entry.titleKey));
    if (layout == Preview) return;
    if (!entry.bodyKey.empty()) SetBodyText(SystemApi::GetTextByKey(entry.bodyKey));
    FitBody();
}

/// As high as its lines, of which the first are seen.
void EntryDetailPopup::FitBody() {
    if (!bodyScroll) return;
    RectTransform& body = RectangleOf(*bodyLabel);
    const float view = RectangleOf(*bodyScroll).Size().y;
    // Shorter text still fills the view: with a view of 300, lines of 120 give a body of 300, and
    // lines of 480 one of 480. Place and velocity are reset after this so that a new entry starts
    // at its first line.
    body.SetSizeDelta({body.SizeDelta().x, std::max(view, bodyLabel->PreferredHeight())});
    PutAtY(*bodyLabel, 0);
    bodyScroll->velocity = {};
}

void EntryDetailPopup::PlaceTitle(Layout layout) {
    if (layout != TextAndPicture) return PutAtY(*titleLabel, titleY[0]);
    const auto moveTo = [this](float y) -> Tween {
        return Tweens::AnchoredY(RectangleOf(*titleLabel), y, duration)
            .SetEase(Ease::OutQuart)
            .LinkTo(gameObject);
    };
    moveTo(titleY[0]);  // where it rests if the sequence, which is newer and wins, is cut short
    titleSequence = Sequence().Append(moveTo(titleY[1])).LinkTo(gameObject);
}

void EntryDetailPopup::UpdateScroll() {
    if (!bodyScroll || !listScreen->pageOwner->IsReachable()) return;
    // Each repeat adds to the velocity that is left, so a held key speeds the body up.
    if (InputManager::IsRepeatButton(0, InputButton::Up))
        bodyScroll->velocity.y -= scrollSpeed;
    else if (InputManager::IsRepeatButton(0, InputButton::Down))
        bodyScroll->velocity.y += scrollSpeed;
}

void EntryDetailPopup::SetFont(const Ref<Font>& font) {
    for (const auto& label : {titleLabel, bodyLabel}) label->SetFont(font);
}

void EntryDetailPopup::RefreshLabels() {
    for (const auto& label : {titleLabel, bodyLabel}) label->SetText(label->RawText());
}

void EntryDetailPopup::SetTitleText(const std::string& text) {
    titleView->SetText(TextMarkup::ConvertTags(text, false));
}

void EntryDetailPopup::SetBodyText(const std::string& text) {
    bodyView->SetText(TextMarkup::ConvertTags(text, false));
}

}  // namespace mirelane
