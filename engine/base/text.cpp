/*
 * Reads numbers from text and writes them back by way of from_chars and to_chars, which ignore the
 * locale. The parsers trim first and then need Parsed to use up the whole text. FormatValues
 * copies the plain parts of a pattern and lets Shaped fill the holes. Unreadable numbers give
 * nullopt, while a bad pattern raises a FormatError.
 */
#include "engine/base/text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/base/errors.h"
#include "engine/base/math.h"

namespace engine {
namespace {

std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view space = " \t\r\n\v\f";
    const auto first = text.find_first_not_of(space);
    return first == text.npos ? std::string_view()
                              : text.substr(first, text.find_last_not_of(space) - first + 1);
}

/// The number that the whole text is.
template <class T>
std::optional<T> Parsed(std::string_view text) {
    // from_chars takes no leading plus, so one is dropped; "+-5" keeps its plus and is refused.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T number{};
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    // A number too large for T reports an error, and "12a" stops before the end; both give
    // nullopt.
    if (error != std::errc() || stop != end) return std::nullopt;
    return number;
}

template <class T>
std::string Shortest(T number) {
    // Plain digits for everything of an everyday size; an exponent only where they would be a row of zeros.
    const T size = std::abs(number);
    // Zero needs its own test, as it lies below the lower limit. Infinities and not-a-number fail
    // the limits and take the scientific form, which writes them as words.
    const bool plain = size == 0 || (size >= T(1e-5) && size < T(1e15));
    char digits[64];
    const auto format = plain ? std::chars_format::fixed : std::chars_format::scientific;
    return {digits, std::to_chars(digits, std::end(digits), number, format).ptr};
}

std::string Fixed(double number, int width, int decimals) {
    char digits[400];  // the largest double has 309 digits
    const auto end = std::to_chars(digits, std::end(digits), number, std::chars_format::fixed, decimals).ptr;
    std::string text(digits, end);
    // 1 behind a minus sign, so that the zeros go after it: -5 at width 3 becomes "-005". The
    // width counts only the digits before the point.
    const std::size_t start = text.starts_with('-');
    const auto whole = static_cast<int>(std::min(text.find('.'), text.size()) - start);
    if (whole < width) text.insert(start, static_cast<std::size_t>(width - whole), '0');
    return text;
}

std::string Listed(std::initializer_list<float> numbers) {
    std::string text;
    for (float number : numbers) text += (text.empty() ? "(" : ", ") + Fixed(number, 1, 2);
    return text + ")";
}

/// One value as the part behind the colon wants it: zeros, perhaps with a point among them.
std::string Shaped(const FormatValue& value, std::string_view shape) {
    if (shape.empty() || !value.number) return value.text;
    // "00.00" has its point at 2 and two decimals, so 3.14159 becomes "03.14".
    const auto point = std::min(shape.find('.'), shape.size());
    const auto decimals = point == shape.size() ? 0 : shape.size() - point - 1;
    // With 50 decimals the longest double takes 361 characters, sign and point included, which
    // fits the buffer in Fixed.
    return Fixed(*value.number, static_cast<int>(point),
                 static_cast<int>(std::min<std::size_t>(decimals, 50)));
}

}  // namespace

template <std::integral T>
std::optional<T> ParseInt(std::string_view text) {
    return Parsed<T>(Trimmed(text));
}
// The template's body is only in this file, so another integer type needs its own line here.
template std::optional<std::int32_t> ParseInt(std::string_view);
template std::optional<std::uint32_t> ParseInt(std::string_view);
template std::optional<std::int64_t> ParseInt(std::string_view);

std::optional<float> ParseFloat(std::string_view text) {
    text = Trimmed(text);
    if (text.find_first_not_of("+-.,0123456789eE") != text.npos) return std::nullopt;  // no "inf" or "nan"
    std::string digits(text.substr(0, text.find('.')));
    // Measured before the commas go, because it is a position in `text`. Only commas before the
    // point are dropped: "1,234.5" reads as 1234.5, while "1.2,3" fails.
    const std::size_t whole = digits.size();
    std::erase(digits, ',');
    return Parsed<float>(digits.append(text.substr(whole)));
}

std::string ToText(float number) { return Shortest(number); }
std::string ToText(double number) { return Shortest(number); }
std::string ToText(Vector2 v) { return Listed({v.x, v.y}); }
std::string ToText(Vector3 v) { return Listed({v.x, v.y, v.z}); }

std::string FormatValues(std::string_view pattern, std::initializer_list<FormatValue> values) {
    std::string text;
    while (!pattern.empty()) {
        const auto brace = std::min(pattern.find_first_of("{}"), pattern.size());
        text += pattern.substr(0, brace);
        pattern.remove_prefix(brace);
        if (pattern.empty()) break;
        // A doubled brace stands for a single one and must be tested before a hole is looked for.
        if (pattern.starts_with("{{") || pattern.starts_with("}}")) {
            text += pattern[0];
            pattern.remove_prefix(2);
            continue;
        }
        const auto end = pattern.find('}');
        // 0 means a closing brace that nothing opened; npos means an opening one that is never
        // closed.
        if (end == 0 || end == pattern.npos)
            throw FormatError("a brace without its partner: " + std::string(pattern));
        const std::string_view hole = pattern.substr(1, end - 1);
        const auto colon = std::min(hole.find(':'), hole.size());
        // Not trimmed, so "{ 0}" is refused, as is an empty "{}".
        const auto index = Parsed<unsigned>(hole.substr(0, colon));
        if (!index || *index >= values.size())
            throw FormatError("no such value: {" + std::string(hole) + "}");
        // Without a colon, `colon` is already the hole's size; the limit keeps substr from
        // throwing and gives an empty shape.
        text += Shaped(values.begin()[*index], hole.substr(std::min(colon + 1, hole.size())));
        pattern.remove_prefix(end + 1);
    }
    return text;
}

}  // namespace engine
