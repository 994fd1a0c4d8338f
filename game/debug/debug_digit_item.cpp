/*
 * Keeps one digit within its radix and passes carries and borrows along a chain of digits. Setup
 * fixes the radix; a step asks the higher digit first and then stores its own. The Try forms act
 * on a selected digit alone and call `changed`.
 */
#include "game/debug/debug_digit_item.h"

#include "game/debug/debug_number_editor.h"

namespace mirelane {

static const Registered<DebugDigitItem> registeredDebugDigitItem;

void DebugDigitItem::Describe(Description& d) {
    d.Field("highlightA", &DebugDigitItem::highlightA);
    d.Field("highlightB", &DebugDigitItem::highlightB);
    d.Field("label", &DebugDigitItem::label);
}

std::string DebugDigitItem::DigitText(int value) {
    constexpr std::string_view alphabet = DebugNumberEditor::DigitAlphabet;
    return {alphabet[value >= 0 && value < std::ssize(alphabet) ? static_cast<std::size_t>(value) : 0]};
}

void DebugDigitItem::Setup(std::int64_t value, DebugNumberKind kind) {
    radix = DebugNumberEditor::RadixOf(kind);
    // Must come before SetDigit, which ignores the value while the digit isn't editable.
    editable = true;
    SetDigit(value);
}

void DebugDigitItem::SetDigit(std::int64_t value) {
    if (!editable) return;
    digit = static_cast<int>(value % radix);
    RefreshText();
}

void DebugDigitItem::SetSelected(bool on) {
    selected = on;
    ShowHighlights(on);
}

void DebugDigitItem::ShowHighlights(bool on) {
    highlightA->SetActive(on);
    highlightB->SetActive(on);
}

bool DebugDigitItem::StepBy(int step) {
    if (!editable) return false;
    const int next = digit + step;
    const bool overflows = next < 0 || next >= radix;
    // The higher digit moves first, and if it can't, none changes: a full 999 stays 999.
    if (overflows && !(higher && higher->StepBy(step))) return false;
    // The added radix keeps the remainder from going negative: in decimal, 0 - 1 gives -1, then 9;
    // 9 + 1 gives 10, then 20, then 0.
    SetDigit(next + radix);
    return true;
}

bool DebugDigitItem::TryStepBy(int step) {
    if (!selected) return false;
    StepBy(step);
    if (changed) changed();
    return true;
}

}  // namespace mirelane
