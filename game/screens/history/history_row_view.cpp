#include "game/screens/history/history_row_view.h"

#include "game/audio/sound_api.h"
#include "game/message/history/entry_store.h"
#include "game/message/text/player_style.h"
#include "game/message/text/text_markup.h"

namespace mirelane {

static const Registered<HistoryRowView> registeredHistoryRowView;

void HistoryRowView::Awake() {
    Require(voiceButton, *this, "voiceButton");
    nameView = RequireComponent<TextLabelView>(*Require(nameLabel, *this, "nameLabel"));
    textView = RequireComponent<TextLabelView>(*Require(textLabel, *this, "textLabel"));
    buttonItem = RequireComponent<UiButtonItem>(*this);
    ApplyPlayerStyle(*nameLabel);
    ApplyPlayerStyle(*textLabel);
}

void HistoryRowView::Show(int newEntry) {
    entry = newEntry;
    EntryLine line = EntryStore::GetEntryAt(entry);
    nameView->SetText(TextMarkup::ConvertTags(line.name, true));
    textView->SetText(std::move(line.text));
    voices = std::move(line.voices);
    voiceButton->gameObject->SetActive(!voices.empty());
}

void HistoryRowView::PlayVoices() const {
    if (voices.empty()) return;
    SoundApi::StopVoices();
    for (const std::string& name : voices) SoundApi::PlayVoiceUnrecorded(-1, name, 1);
}

}  // namespace mirelane
