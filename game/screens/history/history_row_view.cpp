/*
 * Fills one row of the history: labels take the name and text, and the list of voices decides
 * whether the bell is seen and the South key acts. Awake finds the views that the setters write
 * through, so it has to run before them.
 */
#include "game/screens/history/history_row_view.h"

#include "game/audio/sound_api.h"
#include "game/foundation/singleton.h"
#include "game/message/text/player_style.h"
#include "game/message/text/text_markup.h"
#include "game/ui/menus/ui_menu_item.h"

namespace mirelane {

static const Registered<HistoryRowView> registeredHistoryRowView;

void HistoryRowView::Awake() {
    Require(voiceButton, *this, "voiceButton");
    nameView = RequireComponent<TextLabelView>(*Require(nameLabel, *this, "nameLabel"));
    textView = RequireComponent<TextLabelView>(*Require(textLabel, *this, "textLabel"));
    buttonItem = RequireComponent<UiButtonItem>(*this);
    ApplyPlayerWords(*nameLabel);
    ApplyPlayerWords(*textLabel);
}

void HistoryRowView::Clear() {
    SetName("");
    SetText("");
    SetVoices({});
}

void HistoryRowView::SetName(const std::string& name) {
    nameView->SetText(TextMarkup::ConvertTags(name, true));
}

void HistoryRowView::SetVoices(std::vector<std::string> names) {
    voices = std::move(names);
    voiceButton->gameObject->SetActive(!voices.empty());
    // Its key would only sound.
    buttonItem->menuItem->Binding(InputButton::South).enabled = !voices.empty();
}

// Those who speak are stopped once, ahead of the loop; stopping inside it would cut off this
// line's own voices. A line without voices leaves the sound as it is.
void HistoryRowView::PlayVoices() {
    if (voices.empty()) return;
    SoundApi::StopVoices();
    for (const std::string& name : voices) SoundApi::PlayVoiceUnrecorded(-1, name, 1);
}

void HistoryRowView::SetFont(const Ref<Font>& font) {
    nameLabel->SetFont(font);
    textLabel->SetFont(font);
}

}  // namespace mirelane
