#pragma once

#include "engine/interface/selectable.h"
#include "engine/prefab/event.h"

namespace engine {

/// A line of text that the player types. A click begins; Enter, or selecting something else, ends; Escape
/// brings the old text back.
class InputField final : public Selectable, public IPointerClickHandler, public ISelectHandler {
public:
    /// In code points; 0 for any number.
    int characterLimit = 0;
    /// For the label that shows it.
    Event<std::string> textChanged;
    Event<std::string> editEnded;

    const std::string& Text() const { return text; }
    /// Cuts off what goes beyond the limit.
    void SetText(std::string_view newText);

    bool IsTyping() const { return typing; }
    void SetTyping(bool on);
    /// Whether the last edit ended with Escape.
    bool WasCancelled() const { return cancelled; }

    void Update() override;
    void OnDisable() override { SetTyping(false); }
    void OnPointerClick(const PointerEvent&) override { SetTyping(true); }
    void OnSelect() override {}
    void OnDeselect() override { SetTyping(false); }

    static void Describe(auto& v) {
        v.Field("text", &InputField::text);
        v.Field("characterLimit", &InputField::characterLimit);
        v.Field("textChanged", &InputField::textChanged);
        v.Field("editEnded", &InputField::editEnded);
    }

private:
    std::string text, textBefore;
    bool typing = false, cancelled = false;
};

}  // namespace engine
