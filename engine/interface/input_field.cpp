/*
 * Turns the keys of a frame into changes of the text while typing is on. Typed text, Backspace and
 * the return to the old text go through SetText, which keeps the limit.
 */
#include "engine/interface/input_field.h"

#include "engine/base/utf8.h"
#include "engine/input/input.h"

namespace engine {
namespace {

const Registered<InputField> registeredInputField;

}  // namespace

void InputField::SetText(std::string_view newText) {
    std::u32string points = CodePoints(newText);
    if (characterLimit > 0 && points.size() > static_cast<std::size_t>(characterLimit))
        points.resize(static_cast<std::size_t>(characterLimit));
    std::string fitting = ToUtf8(points);
    // Compared after the cut: with a limit of 3, "abcd" over "abc" changes nothing and calls
    // nobody.
    if (fitting == text) return;
    text = std::move(fitting);
    textChanged.Invoke(text);
}

void InputField::SetTyping(bool on) {
    // A deselect after Enter finds typing already off, so editEnded isn't called twice.
    if (on == typing) return;
    typing = on;
    if (on) {
        textBefore = text;
        cancelled = false;
        Select();
    } else {
        if (cancelled) SetText(textBefore);
        editEnded.Invoke(text);
    }
}

void InputField::Update() {
    const auto& keyboard = Input::Now().keyboard;
    if (!typing || !keyboard) return;
    if (!keyboard->typed.empty()) SetText(text + keyboard->typed);
    if ((*keyboard)[Key::Backspace].pressed) {
        std::u32string points = CodePoints(text);
        if (!points.empty()) points.pop_back();
        SetText(ToUtf8(points));
    }
    // Set before SetTyping, which reads it to bring the old text back.
    cancelled = (*keyboard)[Key::Escape].pressed;
    if (cancelled || (*keyboard)[Key::Enter].pressed || (*keyboard)[Key::NumpadEnter].pressed)
        SetTyping(false);
}

}  // namespace engine
