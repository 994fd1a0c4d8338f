#pragma once

#include "game/message/text/text_label_view.h"
#include "game/script/script_runtime.h"

namespace mirelane {

/// Whether a language is written with readings above the lines.
bool HasReadings(std::int32_t language);

/// Shows a story's text letter by letter, on the label beside it. A script may write the text into the panel
/// piece by piece first.
class MessagePanel final : public Component, public IScriptTextSink {
public:
    // Set by prefabs.

    // How bold the letters are, and their outline.
    float faceAmount = 0.3f, layerAmount = 0.3f;
    Color layerColour = Color::Black();
    /// The letters wait while the game is paused.
    bool pauseAware = true;
    /// The spacing of the plain layout, and of the one with room for readings.
    std::vector<float> lineSpacings;

    /// The label that it writes on, on the same object.
    Ref<RichTextLabel> label;
    Ref<TextLabelView> view;

    /// Put on the label last; snapshots keep it. While the story runs unseen it is only noted.
    std::string shownText;
    /// What a script has written into the panel, and is not shown yet.
    std::string pendingText;
    /// The pending text went on the label. What comes now waits until the panel is cleared.
    bool isSetUp = false;

    /// Puts the text on the label with all letters hidden.
    void SetText(std::string text);
    /// The same, and what was gathered is dropped.
    void Setup(std::string text);
    /// The same for what was gathered. False when that was done before.
    bool ShowPending();
    /// Forgets the texts. What the label shows stays.
    void Clear();
    /// Empties the label. The texts stay.
    void Blank();
    /// What the label shows.
    const std::string& GetText() const { return view->GetText(); }

    /// Each letter appears that many seconds after the one before, roughly; the markup may say otherwise. 0
    /// or less shows them all at once.
    void StartReveal(float duration);
    void CompleteReveal();
    bool IsRevealing() const { return reveal.has_value(); }
    /// See IStoryLine.
    float ReadingTime(float pause) const;
    /// At most 1, the usual speed.
    void SetRevealSpeed(float speed) { revealSpeed = std::min(speed, 1.0f); }

    /// Leaves room for readings above the lines.
    void SetAlternateLayout(bool on);

    bool AppendText(std::string_view text) override;
    void AppendLineBreak() override { pendingText += '\n'; }

    void Awake() override;
    void Start() override;
    void OnDestroy() override;
    static void Describe(auto& v) {
        v.Field("faceAmount", &MessagePanel::faceAmount);
        v.Field("layerAmount", &MessagePanel::layerAmount);
        v.Field("layerColour", &MessagePanel::layerColour);
        v.Field("pauseAware", &MessagePanel::pauseAware);
        v.Field("lineSpacings", &MessagePanel::lineSpacings);
    }

private:
    struct Reveal {
        float time = 0, end = 0;  // since its start
        float fade = 0;           // how long a letter takes
        std::vector<float> starts;
        std::int64_t frame = -1;  // when it moved on last
    };
    void UpdateCharacter(int index, DisplayObjectState& state);
    void SetLettersVisible(bool visible);

    std::optional<Reveal> reveal;
    float revealSpeed = 1;
};

}  // namespace mirelane
