#pragma once

#include "game/message/text/text_label_view.h"
#include "game/screens/history/i_history_row_view.h"

namespace mirelane {

/// Shows one line of the history: who said it, what was said, and a bell to hear it again.
class HistoryRowView final : public Component, public IHistoryRowView {
public:
    // Set by the prefab.
    Ref<UiButtonItem> voiceButton;  // there only for a line with a voice
    Ref<RichTextLabel> nameLabel, textLabel;

    void Clear() override;
    void SetName(const std::string& name) override;
    void SetText(const std::string& text) override { textView->SetText(text); }
    void SetVoices(std::vector<std::string> names) override;
    void PlayVoices() override;
    void SetFont(const Ref<Font>& font) override;

    Ref<GameObject> GetGameObject() const override { return gameObject; }
    Ref<UiButtonItem> GetVoiceButton() const override { return voiceButton; }
    Ref<UiButtonItem> GetButtonItem() const override { return buttonItem; }

    void Awake() override;
    static void Describe(auto& v) {
        v.Field("voiceButton", &HistoryRowView::voiceButton);
        v.Field("nameLabel", &HistoryRowView::nameLabel);
        v.Field("textLabel", &HistoryRowView::textLabel);
    }

private:
    std::vector<std::string> voices;
    Ref<UiButtonItem> buttonItem;  // on the same object
    Ref<TextLabelView> nameView, textView;
};

}  // namespace mirelane
