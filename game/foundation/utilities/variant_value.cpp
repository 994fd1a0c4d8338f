/*
 * Reads, prints and adds to a value according to its kind, which alone decides which field counts.
 * The getters convert on the fly and change nothing. The two adding methods read through those
 * getters, then store the sum in the field of the result's kind and switch to that kind.
 */
#include "game/foundation/utilities/variant_value.h"

#include <algorithm>
#include <charconv>

#include "engine/base/text.h"
#include "game/foundation/prelude.h"

namespace mirelane {
namespace {

// Pads with zeros on the left but never cuts: 5 in base 2 with width 8 gives 00000101. The buffer
// holds the longest case, 32 binary digits.
std::string Digits(std::uint32_t number, int base, std::size_t width) {
    char digits[32];
    const std::string text(digits, std::to_chars(digits, std::end(digits), number, base).ptr);
    // Without the min, a text longer than the width would wrap the unsigned difference to a huge
    // count.
    return std::string(width - std::min(width, text.size()), '0') + Upper(text);
}

}  // namespace

std::int32_t VariantValue::GetInt() const {
    switch (kind) {
        case VariantKind::Word: return static_cast<std::int32_t>(word);
        case VariantKind::Float: return ToInt(number);
        case VariantKind::Text:
        case VariantKind::TextAlt: return ParseInt(text).value_or(0);
        default: return value;
    }
}

std::uint32_t VariantValue::GetWord() const {
    switch (kind) {
        case VariantKind::Word: return word;
        case VariantKind::Float:
            // Converting a float outside the target's range is undefined, so only numbers from 0
            // to below 2^32 are cast directly. The rest, NaN too, go through ToInt.
            return number >= 0 && number < 0x1p32f ? static_cast<std::uint32_t>(number)
                                                   : static_cast<std::uint32_t>(ToInt(number));
        case VariantKind::Text:
        case VariantKind::TextAlt: return ParseInt<std::uint32_t>(text).value_or(0);
        default: return static_cast<std::uint32_t>(value);
    }
}

float VariantValue::GetFloat() const {
    switch (kind) {
        case VariantKind::Word: return static_cast<float>(word);
        case VariantKind::Float: return number;
        case VariantKind::Text:
        case VariantKind::TextAlt: return ParseFloat(text).value_or(0);
        default: return static_cast<float>(value);
    }
}

std::string VariantValue::ToText() const {
    switch (kind) {
        // A negative value shows its full bit pattern: -1 prints 32 ones before the "b".
        case VariantKind::Bits: return Digits(static_cast<std::uint32_t>(value), 2, 8) + "b";
        case VariantKind::ShortCode: return Digits(static_cast<std::uint32_t>(value), 16, 4) + "h";
        case VariantKind::Word: return Digits(word, 16, 8);
        case VariantKind::Float: return engine::ToText(number);
        case VariantKind::Text:
        case VariantKind::TextAlt: return text;
        default: return engine::ToText(value);
    }
}

void VariantValue::CopyFrom(const VariantValue& other) {
    switch (SetKind(other.kind)) {
        case VariantKind::Word: word = other.word; break;
        case VariantKind::Float: number = other.number; break;
        case VariantKind::Text:
        case VariantKind::TextAlt: text = other.text; break;
        default: value = other.value;
    }
}

std::int32_t VariantValue::AddInt(std::int32_t n) {
    // The sum is taken before the kind changes, because GetInt depends on the old kind: text "12"
    // plus 3 becomes the Int 15.
    value = WrapAdd(GetInt(), n);
    kind = VariantKind::Int;
    return value;
}

void VariantValue::AddFloat(float x) {
    number = GetFloat() + x;
    kind = VariantKind::Float;
}

}  // namespace mirelane
