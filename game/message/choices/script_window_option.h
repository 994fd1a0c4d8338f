#pragma once

#include "engine/motion/tween.h"
#include "game/message/text/text_label_view.h"
#include "game/ui/items/menu_link_record.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

/// One of the choices: a text on a button. It swells up in its turn, and shrinks away in the end.
class ScriptWindowOption final : public Component {
public:
    // Set by the prefab.

    Ref<RichTextLabel> label;
    UiStateSlots<Color> textColours;  // for each state of the button
    float duration = 1.0f / 6;        // of its coming, and of its going

    static constexpr std::size_t smallestState = 8 * sizeof(std::int32_t) + 1;

    /// Among the choices as the script gave them. That flag of the bank remembers that it was picked.
    std::int32_t index = 0, flagBank = -1;
    std::array<std::int32_t, 4> parameters{};  // only kept
    std::string text;
    std::int32_t textId = -1;  // -1 for what was given as text

    Ref<UiButtonItem> button;  // on the same object
    int position = -1;         // in the column, from the top

    /// The higher ones come first.
    void Show(int newPosition);
    void Hide(float delay);
    bool IsAnimating() const { return view->animating; }
    /// The keys are on it.
    bool IsFocused() const { return button->highlighted; }
    /// Whether pointers find it.
    void SetReachable(bool on);
    /// Once a frame.
    void Refresh();

    template <class Stream>
    void Serialise(Stream& s) {
        auto parameterCount = static_cast<std::int32_t>(parameters.size());
        s.Value(flagBank, index, parameterCount, parameters, text, textId);
        if constexpr (Stream::reading) Translate();
    }

    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    void Translate();
    void Animate(float to, float delay);

    Ref<TextLabelView> labelView;
    Ref<ViewComponent> view;
    Tween sizing;
};

}  // namespace mirelane
