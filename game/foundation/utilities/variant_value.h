#pragma once

#include <cstdint>
#include <string>
#include <utility>

namespace mirelane {

enum class VariantKind : std::int32_t { Int, Bits, ShortCode, Word, Text, Float, TextAlt };

/// One value of one of seven kinds, read as whichever type is wanted. Text that is no number reads as 0.
struct VariantValue {
    std::int32_t value = 0;  // Int, Bits and ShortCode
    std::uint32_t word = 0;
    float number = 0;
    std::string text;  // Text and TextAlt
    VariantKind kind = VariantKind::Int;

    VariantValue() = default;
    VariantValue(std::int32_t value) : value(value) {}
    VariantValue(std::uint32_t word) : word(word), kind(VariantKind::Word) {}
    VariantValue(float number) : number(number), kind(VariantKind::Float) {}
    VariantValue(std::string text) : text(std::move(text)), kind(VariantKind::TextAlt) {}

    static bool IsInteger(VariantKind kind) { return kind < VariantKind::Word; }
    static bool IsWord(VariantKind kind) { return kind == VariantKind::Word; }
    static bool IsFloat(VariantKind kind) { return kind == VariantKind::Float; }
    bool IsInteger() const { return IsInteger(kind); }
    bool IsWord() const { return IsWord(kind); }
    bool IsFloat() const { return IsFloat(kind); }

    std::int32_t GetInt() const;
    std::uint32_t GetWord() const;
    float GetFloat() const;
    /// Bits in binary with a "b" behind them, codes in hexadecimal.
    std::string ToText() const;

    /// Converts nothing: the value is then what that kind's field held.
    VariantKind SetKind(VariantKind other) { return kind = other; }
    /// The other's kind and the field of that kind; the remaining fields stay.
    void CopyFrom(const VariantValue& other);

    std::int32_t AddInt(std::int32_t n);
    void AddFloat(float x);
};

}  // namespace mirelane
