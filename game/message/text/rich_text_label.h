#pragma once

#include "engine/text/text_label.h"
#include "game/message/text/ui_graphic_effect.h"

namespace mirelane {

/// What a letter is to those who show texts letter by letter.
struct CharacterRecord {
    char32_t character = 0;  // 0 for a picture
    int value = -1;          // the picture's number
    float wait = -1;         // seconds after the letter before it; up to 0 means the usual time
    bool reading = false;    // stands above a word
    bool firstBase = false, lastBase = false;  // of such a word

    // For effects on long dashes: the text's first dash, and from there on each letter that no dash follows.
    bool runStart = false, beforeNonRun = false;

    // For whoever animates the letter.
    Vector3 offset{}, scale{1, 1, 1};
    Color colour = Color::White();
};

/// A text in the game's own markup, which text_markup.h describes. It needs a UiGraphicEffect beside it.
class RichTextLabel final : public TextLabel {
public:
    /// The effect that colours and outlines the text, on the same object.
    Ref<UiGraphicEffect> effect;

    // What the next text is converted with.

    bool rubyShown = true;
    /// Sets every line lower, so that the first one too has room for readings above it.
    bool alternateLayout = true;
    float rubyScale = 0.5f;  // of readings, by the size of the text
    float rubyOffset = 1;    // how high they stand
    /// What the player has chosen for {A} and {B}.
    std::string styleTextA, styleTextB;

    const std::string& RawText() const { return rawText; }
    void SetText(std::string markup);
    void SetRawText(std::string markup) { SetText(std::move(markup)); }
    /// The same text in the engine's markup. The records are those of this text from now on.
    std::string ConvertMarkup(std::string text);
    /// The readings' places depend on it, so the text is converted anew.
    void SetFont(const Ref<Font>& font);
    /// One for each letter of the text, as many as the label has entries.
    const std::vector<CharacterRecord>& GetCharacterRecords() const { return records; }

    // Its look, which is the effect's. Amounts are held within 0 to 1.
    void SetFaceColour(Color colour) { ChangeEffect().faceColour = colour; }
    void SetFaceAmount(float amount) { ChangeEffect().faceAmount = Clamp01(amount); }
    void SetEffectLayerOn(bool on) { ChangeEffect().layerEnabled = on; }
    void SetEffectLayerColour(Color colour) { ChangeEffect().layerColour = colour; }
    void SetEffectLayerAmount(float amount) { ChangeEffect().layerAmount = Clamp01(amount); }

    void Awake() override;
    static void Describe(auto& v) {
        TextLabel::Describe(v);
        v.Field("rubyShown", &RichTextLabel::rubyShown);
        v.Field("alternateLayout", &RichTextLabel::alternateLayout);
        v.Field("rubyScale", &RichTextLabel::rubyScale);
        v.Field("rubyOffset", &RichTextLabel::rubyOffset);
        v.Field("text", &RichTextLabel::RawText, &RichTextLabel::SetText);
        v.Method("SetText", &RichTextLabel::SetText);
    }

private:
    /// The label takes its material anew before it is next drawn.
    UiGraphicEffect& ChangeEffect();

    std::string rawText;
    std::vector<CharacterRecord> records;
};

}  // namespace mirelane
