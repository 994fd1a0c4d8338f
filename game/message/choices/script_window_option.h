#pragma once

#include "game/animation/transform_ext.h"
#include "game/message/choices/i_script_choice.h"
#include "game/message/text/text_label_view.h"
#include "game/ui/items/menu_link_record.h"

namespace mirelane {

/// One of the choices: a text on a button. It swells up in its turn, and shrinks away in the end.
class ScriptWindowOption final : public Component, public IScriptChoice {
public:
    // Set by the prefab.

    Ref<RichTextLabel> label;
    UiStateSlots<Color> textColours;  // for each state of the button
    float duration = 1.0f / 6;        // of its coming, and of its going

    Ref<UiButtonItem> button;  // on the same object

    // Snapshots keep these.
    std::int32_t flagBank = -1, flagBit = 0;  // the flag that remembers that it was picked
    Parameters parameters{};
    std::string text;
    std::int32_t textId = -1;  // -1 for what was given as text

    // Kept for the window.
    bool flag0 = false, flag1 = false;  // it has the keys; a pointer presses it
    bool stateSwitch = false;           // it was clicked

    void Init(std::int32_t bank, std::int32_t bit, std::string newText, const Parameters& values);
    void InitById(std::int32_t bank, std::int32_t bit, std::int32_t id, const Parameters& values);
    /// The higher ones come first.
    void Show(std::int32_t newPosition);
    void Hide(float delay) { Animate(0, delay); }
    /// Once a frame: the text takes the colour of the button's state.
    void Refresh();

    // The text, its colour and its outline.
    const std::string& GetText() const { return labelView->GetText(); }
    Color GetLabelColour() const { return labelView->GetColour(); }
    void SetLabelColour(Color colour) { labelView->SetColour(colour); }
    Color GetEffectColour() const { return label->effect->layerColour; }
    void SetEffectColour(Color colour);
    float GetEffectAmount() const { return label->effect->layerAmount; }
    void SetEffectAmount(float amount);

    // As a choice.

    void SetupText(std::int32_t bank, std::int32_t index, std::string newText,
                   const Parameters& values) override {
        Init(bank, index, std::move(newText), values);
    }
    void SetupTextId(std::int32_t bank, std::int32_t index, std::int32_t id,
                     const Parameters& values) override {
        InitById(bank, index, id, values);
    }
    std::int32_t GetIndex() const override { return flagBit; }
    void Present(std::int32_t newPosition) override { Show(newPosition); }
    std::int32_t GetPosition() const override { return position; }
    void Close(float delay) override { Hide(delay); }
    bool IsAnimating() const override { return view->animating; }
    bool IsFocused() const override { return flag0; }
    void SetFocused(bool on) override { flag0 = on; }
    void SetPressed(bool on) override { flag1 = on; }
    void SetActivated(bool on) override { stateSwitch = on; }
    Ref<UiButtonItem> GetButton() const override { return button; }
    Ref<GameObject> GetGameObject() const override { return gameObject; }
    void SetFont(const Ref<Font>& font) override { label->SetFont(font); }
    void Tick(float) override { Refresh(); }
    void WriteState(ByteStreamWriter& writer) override { Serialise(writer); }
    void ReadState(ByteStreamReader& reader) override;

    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    template <class Stream>
    void Serialise(Stream& s) {
        auto parameterCount = static_cast<std::int32_t>(parameters.size());
        s.Value(flagBank, flagBit, parameterCount, parameters, text, textId);
    }
    void Animate(float to, float delay);

    std::int32_t position = -1;  // in the column, from the top
    Ref<TextLabelView> labelView;
    Ref<ViewComponent> view;
    TransformExt::Driver sizing;
};

}  // namespace mirelane
