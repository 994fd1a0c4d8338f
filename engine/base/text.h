#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/utf8.h"

// One rule for everybody: no language, region or locale of the player's machine changes what these give.
namespace engine {

struct Vector2;
struct Vector3;

/// Code point by code point: Latin, Greek, Cyrillic, Armenian and full-width letters. Both kinds of Turkish i
/// that have no partner stay as they are.
std::string Upper(std::string_view text);
std::string Lower(std::string_view text);

/// Below 0, 0 or above 0. Compares by letters first; where only the case differs, small comes before capital.
int CompareText(std::string_view a, std::string_view b);

/// White space around the number and a sign are allowed; anything else, or a number that does not fit, gives
/// none. For int32, uint32 and int64.
template <std::integral T = std::int32_t>
std::optional<T> ParseInt(std::string_view text);
/// With a decimal point, an exponent, and commas between the thousands.
std::optional<float> ParseFloat(std::string_view text);

/// As few digits as tell the number from its neighbours.
std::string ToText(float number);
std::string ToText(double number);
std::string ToText(std::integral auto number) { return std::to_string(number); }
/// (1.00, 2.00)
std::string ToText(Vector2 v);
std::string ToText(Vector3 v);

/// What a pattern can show.
struct FormatValue {
    std::string text;
    std::optional<double> number;

    FormatValue(std::string_view text) : text(text) {}
    template <class T>
    requires(!std::convertible_to<const T&, std::string_view>) FormatValue(const T& value)
        : text(ToText(value)) {
        if constexpr (std::is_arithmetic_v<T>) number = static_cast<double>(value);
    }
};

std::string FormatValues(std::string_view pattern, std::initializer_list<FormatValue> values);

/// Puts the values into a pattern: `{0}` as ToText gives it, `{1:000}` with at least so many digits,
/// `{2:0.00}` with so many decimals. `{{` and `}}` stand for the braces themselves.
template <class... T>
std::string Format(std::string_view pattern, const T&... values) {
    return FormatValues(pattern, {FormatValue(values)...});
}

}  // namespace engine
