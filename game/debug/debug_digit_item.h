#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/text/text_label.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// `Colour` is red, green, blue and alpha, two hexadecimal digits each.
enum class DebugNumberKind : std::int32_t { Decimal, Bits, Hexadecimal, Colour };

/// One digit of a DebugNumberEditor.
class DebugDigitItem final : public Component {
public:
    Ref<GameObject> highlightA, highlightB;
    Ref<TextLabel> label;

    int digit = 0;
    /// Without it nothing changes the digit.
    bool editable = true;
    /// It carries into this one, and borrows from it.
    Ref<DebugDigitItem> higher;
    std::function<void()> changed;

    static std::string DigitText(int value);

    void Setup(std::int64_t value, DebugNumberKind kind);
    void SetDigit(std::int64_t value);
    void SetSelected(bool on);
    void HideHighlights() { ShowHighlights(false); }
    void RefreshText() { label->SetText(DigitText(digit)); }

    // False when it is at its end, and no higher one helps out; then it stays.
    bool Increment() { return StepBy(1); }
    bool Decrement() { return StepBy(-1); }
    // The same for the selected one only, which tells of the change. False for any other.
    bool TryIncrement() { return TryStepBy(1); }
    bool TryDecrement() { return TryStepBy(-1); }

    static void Describe(Description& d);

private:
    bool StepBy(int step);
    bool TryStepBy(int step);
    void ShowHighlights(bool on);

    int radix = 10;
    bool selected = false;
};

}  // namespace mirelane
