#pragma once

#include "game/message/text/text_label_view.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

/// Shows one line of the history: who said it, what was said, and a bell to hear it again.
class HistoryRowView final : public Component {
public:
    // Set by the prefab.
    Ref<UiButtonItem> voiceButton;  // there only for a line with a voice
    Ref<RichTextLabel> nameLabel, textLabel;

    Ref<UiButtonItem> buttonItem;  // on the same object

    /// The line's place in the history; -1 as long as it shows none.
    int Entry() const { return entry; }
    void Show(int newEntry);
    /// All voices of the line, in place of those that speak now.
    void PlayVoices() const;

    void Awake() override;
    static void Describe(auto& v) {
        v.Field("voiceButton", &HistoryRowView::voiceButton);
        v.Field("nameLabel", &HistoryRowView::nameLabel);
        v.Field("textLabel", &HistoryRowView::textLabel);
    }

private:
    int entry = -1;
    std::vector<std::string> voices;
    Ref<TextLabelView> nameView, textView;
};

}  // namespace mirelane
