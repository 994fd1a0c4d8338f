#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/interface/graphic.h"
#include "engine/interface/input_field.h"
#include "engine/tasks/task.h"
#include "game/debug/debug_digit_item.h"

namespace mirelane {

/// Lets a developer enter one whole number, digit by digit or by typing it. Whoever makes one calls `Setup`
/// and `Activate`, and `Dismiss` when the result has come. The digits have no sign: wherever a negative
/// number is given, the value stays what it was.
class DebugNumberEditor final : public Component {
public:
    static constexpr std::string_view DigitAlphabet = "0123456789ABCDEF";

    Ref<DebugDigitItem> digitPrefab;
    Ref<Transform> digitContainer;
    Ref<Graphic> colourSwatch;   // may be missing
    Ref<InputField> inputField;  // else the first one below

    std::function<void(bool accepted, std::int64_t value, const std::string& text)> resultCallback;

    /// With `direct` it goes straight to typing, and confirms afterwards.
    void Setup(std::int64_t newValue, DebugNumberKind newKind, std::optional<int> digitCount = {},
               bool direct = false);
    void Activate();
    void Dismiss();

    /// The keys work the digits.
    bool IsOpen() const { return open; }
    void SetOpen(bool on);
    bool IsColour() const { return kind == DebugNumberKind::Colour; }

    // What the digits show.
    void SetValue(std::int64_t shown);
    std::int64_t GetValue() const;
    std::string GetValueText() const;

    void Confirm();
    void Cancel() { Finish(false); }
    void Finish(bool accepted);

    void CursorToHigherDigit() { MoveCursor(1); }
    void CursorToLowerDigit() { MoveCursor(-1); }
    void UpdatePreview() { ShowColour(GetValue()); }
    Task<> BeginTextEntry();
    /// None for what is no number in its radix, is negative, or doesn't fit.
    std::optional<std::int64_t> TryParse(std::string_view typed) const;

    static int RadixOf(DebugNumberKind kind);
    static int DefaultDigits(DebugNumberKind kind) { return RadixOf(kind) == 10 ? 10 : 8; }
    static Color ColourFromRgba(std::int64_t rgba);

    void Update() override;
    static void Describe(Description& d);

private:
    void Build(int count);
    Task<> ShowCursor();
    void SelectCursor(bool on);
    void MoveCursor(int step);
    void ShowColour(std::int64_t rgba);
    /// One frame of the digits' making room for the input field, and of their coming back. False when done.
    bool ShrinkStep();
    bool GrowStep();
    void ScaleDigitsBy(float step);
    Task<> OnTextEntryEnded();

    std::vector<Ref<DebugDigitItem>> digits;  // the lowest first
    DebugNumberKind kind = DebugNumberKind::Decimal;
    std::int64_t value = 0;  // as it was last set up, typed or confirmed
    std::string text;
    int cursor = 0;
    bool open = false, directEntry = false, pendingTextEntry = false, pendingConfirm = false;
};

}  // namespace mirelane
