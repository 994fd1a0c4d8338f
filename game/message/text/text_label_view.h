#pragma once

#include "game/animation/looks/view_component.h"
#include "game/message/text/rich_text_label.h"

namespace mirelane {

/// What becomes of one letter on its way from the layout to the screen.
struct DisplayObjectState {
    CharacterRecord record;

    // About the label's own origin: a larger letter also stands further away from it.
    Vector3 offset, scale{1, 1, 1};
    Quaternion rotation;
    /// Letters that the markup has coloured take the alpha only.
    Color colour;
    float alphaFactor = 1;

    void ApplyColourBytes(std::span<const Vertex> plain, std::span<Vertex> shown, float opacity) const;
};

/// Lets others move, colour and fade single letters of the text beside it. It also fades the text with the
/// view on its parent.
class TextLabelView final : public Component, public ILateUpdateHandler {
public:
    /// The text that it works on, on the same object.
    Ref<RichTextLabel> label;
    /// Of the parent's view only the alpha factor counts.
    bool useParentAlphaFactorOnly = false;

    /// One for each letter; none for what can't be seen. A new text has new ones.
    std::vector<std::optional<DisplayObjectState>> states;
    /// Asked for each letter that can be seen, right before it is shown.
    std::function<void(int, DisplayObjectState&)> characterHook;

    void SetText(std::string text);
    const std::string& GetText() const { return label->Text(); }
    void RebuildCharacterStates();
    /// Writes the states into the label's mesh, unless its object is switched off.
    void ApplyCharacterStates();
    void ReleaseStates() { states.clear(); }
    template <class Change>
    void ForEachState(Change change) {
        for (auto& state : states)
            if (state) change(*state);
    }

    // The colour of the label's face, and of the letters that it has now.
    Color GetColour() const { return colour; }
    void SetColour(Color newColour);
    float GetAlpha() const { return colour.a; }
    void SetAlpha(float alpha);

    /// It has begun to show the states.
    bool IsRegistered() const { return registered; }

    void Awake() override;
    void Start() override;
    void OnLateUpdate(int) override { ApplyCharacterStates(); }
    void OnDestroy() override;
    static void Describe(auto& v) {
        v.Field("useParentAlphaFactorOnly", &TextLabelView::useParentAlphaFactorOnly);
    }

private:
    Color colour = Color::White();
    bool registered = false;
    ParentView parentView;
};

}  // namespace mirelane
