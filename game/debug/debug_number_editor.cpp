/*
 * Edits one number as a row of digit items, with a detour through a text field. Setup builds the
 * digits and Activate opens the editor, so that Update sends keys to the digits and the cursor.
 * While text is typed the editor is closed and the digits shrink aside; the end of typing stores a
 * valid number and opens it again. Confirm reads the digits back into `value`, and Finish hands
 * `value` and `text` to the callback; neither closes nor destroys the editor.
 */
#include "game/debug/debug_number_editor.h"

#include <algorithm>
#include <charconv>

#include "engine/base/text.h"
#include "engine/prefab/prefab.h"
#include "engine/tasks/waits.h"
#include "game/core/input_command_map.h"

namespace mirelane {
namespace {

const Registered<DebugNumberEditor> registeredDebugNumberEditor;

constexpr float typingScale = 0.65f, scalePerFrame = 0.05f;

std::string InRadix(std::int64_t number, int radix, int leastDigits = 0) {
    // Room for the longest case, 64 binary digits and a sign; to_chars adds no terminating zero,
    // so its end pointer bounds the text.
    char written[65];
    std::string text = Upper({written, std::to_chars(written, std::end(written), number, radix).ptr});
    // Pads with zeros on the left and never cuts: 10 in radix 2 with 8 digits becomes 00001010.
    return text.insert(
        0, static_cast<std::size_t>(std::max<std::ptrdiff_t>(leastDigits - std::ssize(text), 0)), '0');
}

}  // namespace

void DebugNumberEditor::Describe(Description& d) {
    d.Field("digitPrefab", &DebugNumberEditor::digitPrefab);
    d.Field("digitContainer", &DebugNumberEditor::digitContainer);
    d.Field("colourSwatch", &DebugNumberEditor::colourSwatch);
    d.Field("inputField", &DebugNumberEditor::inputField);
}

int DebugNumberEditor::RadixOf(DebugNumberKind kind) {
    using enum DebugNumberKind;
    return kind == Bits ? 2 : kind == Hexadecimal || kind == Colour ? 16 : 10;
}

Color DebugNumberEditor::ColourFromRgba(std::int64_t rgba) {
    // Red sits in the top byte and alpha in the lowest: 0xFF8000FF gives red 1, green 128 / 255,
    // about 0.5, blue 0 and alpha 1.
    const auto channel = [&](int shift) { return static_cast<float>(rgba >> shift & 0xFF) / 255; };
    return {channel(24), channel(16), channel(8), channel(0)};
}

// Setting up.

void DebugNumberEditor::Setup(std::int64_t newValue, DebugNumberKind newKind, std::optional<int> digitCount,
                              bool direct) {
    if (newValue >= 0) value = newValue;
    kind = newKind;
    directEntry = direct;
    const int count = digitCount.value_or(DefaultDigits(kind));
    text = InRadix(value, RadixOf(kind), count);
    if (colourSwatch) colourSwatch->gameObject->SetActive(IsColour());
    ShowColour(value);
    Build(count);
}

void DebugNumberEditor::Build(int count) {
    for (const auto& old : std::exchange(digits, {})) Destroy(old->gameObject);
    std::int64_t rest = value;
    // Each item gets the whole rest and keeps only its remainder: decimal 305 passes 305, 30 and
    // 3, which leaves the digits 5, 0 and 3.
    for (int i = 0; i < count; ++i, rest /= RadixOf(kind)) {
        DebugDigitItem& item = Instantiate(digitPrefab, digitContainer.Get());
        item.Setup(rest, kind);
        item.SetSelected(false);
        // Every higher digit goes in front of the lower ones, so the siblings stand in reading
        // order although they are made from the lowest up.
        item.transform->SetSiblingIndex(0);
        item.gameObject->SetActive(true);
        item.changed = Bind(this, &DebugNumberEditor::UpdatePreview);
        // Bits stand each for itself, and so do the channels of a colour.
        const bool takesCarry = kind == DebugNumberKind::Decimal || kind == DebugNumberKind::Hexadecimal ||
                                (IsColour() && i % 2 == 1);
        // Runs before the new item is appended, while back() is still its lower neighbour. In a
        // colour only digits 1, 3, 5 and 7 take a carry, so a full blue channel doesn't spill into
        // green.
        if (i > 0 && takesCarry) digits.back()->higher = &item;
        digits.emplace_back(&item);
    }
    // A colour starts at its highest digit, the upper one of red; the other kinds start at the
    // lowest. The max keeps a count of 0 from giving -1.
    cursor = IsColour() ? std::max(count - 1, 0) : 0;
    ShowCursor();
}

Task<> DebugNumberEditor::ShowCursor() {
    co_await NextFrame();
    SelectCursor(true);
    gameObject->SetActive(true);
    pendingTextEntry = directEntry;
}

void DebugNumberEditor::Activate() {
    if (!inputField) inputField = FindBelow<InputField>(true);
    SetOpen(true);
}

void DebugNumberEditor::Dismiss() {
    for (const auto& digit : digits)
        if (digit) Destroy(digit->gameObject);  // their container may lie elsewhere
    Destroy(gameObject);
}

void DebugNumberEditor::SetOpen(bool on) {
    open = on;
    SelectCursor(on);
}

// The digits.

void DebugNumberEditor::Update() {
    using enum InputCommandId;
    // Reads `open` anew at each call, so once a callback or a step has closed the editor, the
    // later checks of the same frame do nothing.
    const auto repeats = [&](InputCommandId command) { return open && InputCommandMap::IsRepeat(command); };
    for (const auto& digit : digits) {
        if (repeats(Up)) digit->TryIncrement();
        if (repeats(Down)) digit->TryDecrement();
    }
    if (repeats(Left)) CursorToHigherDigit();
    if (repeats(Right)) CursorToLowerDigit();
    // The `this->` is needed because the using enum above makes the plain name Confirm mean the
    // command; Cancel below has the same clash.
    if (open && (InputCommandMap::IsPressed(Confirm) || pendingConfirm)) this->Confirm();
    if (open && InputCommandMap::IsPressed(Cancel)) this->Cancel();
    if (repeats(TextEntry) || (open && pendingTextEntry)) BeginTextEntry();
}

void DebugNumberEditor::SelectCursor(bool on) {
    if (!digits.empty()) digits[static_cast<std::size_t>(cursor)]->SetSelected(on);
}

void DebugNumberEditor::MoveCursor(int step) {
    // The cursor stops at either end instead of wrapping, and without digits no step is taken.
    if (cursor + step < 0 || cursor + step >= std::ssize(digits)) return;
    SelectCursor(false);
    cursor += step;
    SelectCursor(true);
}

void DebugNumberEditor::SetValue(std::int64_t shown) {
    if (shown < 0) return;
    // Digits beyond the row are dropped: 1234 in three decimal digits shows 234.
    for (const auto& digit : digits) {
        digit->SetDigit(shown);
        shown /= RadixOf(kind);
    }
}

// Works from the highest digit down: 3, 0, 5 in decimal gives 3, then 30, then 305. The sum is
// unsigned so that an overflow wraps instead of being undefined.
std::int64_t DebugNumberEditor::GetValue() const {
    std::uint64_t sum = 0;  // many digits may run over
    for (auto digit = digits.rbegin(); digit != digits.rend(); ++digit)
        sum = sum * static_cast<unsigned>(RadixOf(kind)) + static_cast<std::uint64_t>((*digit)->digit);
    return static_cast<std::int64_t>(sum);
}

std::string DebugNumberEditor::GetValueText() const {
    switch (kind) {
        case DebugNumberKind::Decimal:
        case DebugNumberKind::Hexadecimal: return InRadix(GetValue(), RadixOf(kind));
        case DebugNumberKind::Bits:
        case DebugNumberKind::Colour: return InRadix(GetValue(), RadixOf(kind), 8);
    }
    return "";
}

void DebugNumberEditor::ShowColour(std::int64_t rgba) {
    if (colourSwatch) colourSwatch->color = ColourFromRgba(rgba);
}

void DebugNumberEditor::Confirm() {
    // Digit steps reach `value` only here; a cancel reports it without them.
    value = GetValue();
    Finish(true);
}

void DebugNumberEditor::Finish(bool accepted) {
    if (resultCallback) resultCallback(accepted, value, text);
}

// Typing.

Task<> DebugNumberEditor::BeginTextEntry() {
    // Closing first keeps the typed keys from also moving digits or confirming.
    SetOpen(false);
    co_await NextFrame();
    for (; ShrinkStep(); ScaleDigitsBy(-scalePerFrame)) co_await NextFrame();
}

bool DebugNumberEditor::ShrinkStep() {
    if (!directEntry && digitContainer->LocalScale().x > typingScale) return true;
    // Repeated float steps may not land on the exact scale, so the last step sets it. From 1 down
    // to 0.65 by 0.05 takes about seven frames; direct entry skips them.
    digitContainer->SetLocalScale({typingScale, typingScale, 1});
    inputField->SetText(directEntry ? InRadix(value, 10) : GetValueText());
    inputField->gameObject->SetActive(true);
    // The listener holds a reference that it checks, because the editor may be gone by the time
    // editing ends.
    inputField->editEnded.AddListener([editor = Ref(this)](const std::string&) {
        if (editor) editor->OnTextEntryEnded();
    });
    inputField->SetTyping(true);
    return false;
}

Task<> DebugNumberEditor::OnTextEntryEnded() {
    // Text that is cancelled or can't be read leaves the value, the text and the digits as they
    // were.
    if (const auto typed = TryParse(inputField->Text()); typed && !inputField->WasCancelled()) {
        value = *typed;
        text = inputField->Text();
        SetValue(value);
        ShowColour(value);
    }
    // Each entry adds a listener, so without this a second entry would handle its end twice.
    inputField->editEnded.RemoveListeners();
    inputField->gameObject->SetActive(false);
    co_await NextFrame();
    for (; GrowStep(); ScaleDigitsBy(scalePerFrame)) co_await NextFrame();
}

bool DebugNumberEditor::GrowStep() {
    if (!directEntry && digitContainer->LocalScale().x < 1) return true;
    digitContainer->SetLocalScale({1, 1, 1});
    SetOpen(true);
    // After direct entry the next Update confirms without a key press.
    pendingConfirm = directEntry;
    return false;
}

void DebugNumberEditor::ScaleDigitsBy(float step) {
    digitContainer->SetLocalScale(digitContainer->LocalScale() + Vector3{step, step, 0});
}

std::optional<std::int64_t> DebugNumberEditor::TryParse(std::string_view typed) const {
    const int radix = RadixOf(kind);
    if (radix == 16 && (typed.starts_with("0x") || typed.starts_with("0X"))) typed.remove_prefix(2);
    std::int64_t number = 0;
    const auto [end, error] = std::from_chars(typed.data(), typed.data() + typed.size(), number, radix);
    // from_chars stops at the first character it can't use, so 12x would pass as 12 without the
    // check of the end. Empty text, or 0x alone, is an error too.
    if (error != std::errc() || end != typed.data() + typed.size() || number < 0) return {};
    return number;
}

}  // namespace mirelane
