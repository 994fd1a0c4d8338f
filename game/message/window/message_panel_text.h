#pragma once

#include "game/message/text/text_label_view.h"

namespace mirelane {

/// A short text that is there at once, such as the name of who speaks. It writes into the label beside it.
class MessagePanelText final : public Component {
public:
    /// The view of the label, on the same object.
    Ref<TextLabelView> view;

    /// As it was given last. While the story runs unseen it is only noted.
    const std::string& Text() const { return text; }
    void SetText(std::string newText);
    /// What the label shows.
    const std::string& GetText() const { return view->GetText(); }

    Color GetColour() const { return view->GetColour(); }
    void SetColour(Color colour) { view->SetColour(colour); }

    void Awake() override { view = RequireComponent<TextLabelView>(*this); }
    void Start() override;

private:
    std::string text;
};

}  // namespace mirelane
