/*
 * Turns JSON text into a tree of values and gives typed access to it. JsonParser goes over the
 * text once: File calls Value, which calls Items or Members for what lies inside, and these call
 * Value again. They share the position `at`; `line` and `lineStart` follow it in SkipSpace alone,
 * which suffices because no string or other token may contain a line break. Each value keeps its
 * line and the source's name, so the As functions can still name the place when the parser is long
 * gone.
 */
#include "engine/base/json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "engine/base/errors.h"
#include "engine/base/utf8.h"

namespace engine {
namespace {

// Values inside one another cost stack, as Value calls itself through Items and Members. Without a
// limit, a long run of opening brackets would exhaust it.
constexpr int deepest = 200;

constexpr bool IsDigit(char c) { return c >= '0' && c <= '9'; }

}  // namespace

class JsonParser {
public:
    JsonParser(std::string_view text, std::string_view source)
        : text(text), source(std::make_shared<const std::string>(source)) {}

    Json File() {
        Take("\xEF\xBB\xBF");  // a byte order mark, with which some editors begin
        Json file = Value();
        SkipSpace();
        if (at < text.size()) Expected("the end of the file");
        return file;
    }

private:
    [[noreturn]] void Expected(std::string_view what) const {
        std::size_t column = 1;  // counted in characters, as editors do
        // UTF-8's continuation bytes (binary 10xxxxxx) don't count, so a two-byte "é" is one
        // column.
        for (std::size_t i = lineStart; i < at; ++i) column += (text[i] & 0xC0) != 0x80;
        throw FormatError(*source + ":" + std::to_string(line) + ":" + std::to_string(column) +
                          ": expected " + std::string(what));
    }

    // The 0 at the end matches no token, digit or quote, which spares the callers a test for the
    // end.
    char Peek() const { return at < text.size() ? text[at] : '\0'; }

    // Moves on only when the token is there, so callers can try one after another. What follows
    // the token isn't looked at: of "trueish" it takes "true", and the caller then fails at "ish".
    bool Take(std::string_view token) {
        if (!text.substr(at).starts_with(token)) return false;
        at += token.size();
        return true;
    }

    void SkipSpace() {
        for (; at < text.size(); ++at) {
            if (text[at] == '\n') {
                ++line;
                lineStart = at + 1;
            } else if (text.substr(at).starts_with("//")) {
                // Stops one short of the line break, so that the loop's step lands on it and the
                // line is counted. A comment that ends the text leads to the text's end the same
                // way.
                at = std::min(text.find('\n', at), text.size()) - 1;
            } else if (text[at] != ' ' && text[at] != '\t' && text[at] != '\r') {
                return;
            }
        }
    }

    Json Value() {
        // Comes before the line is noted, so that it is the one where the value begins.
        SkipSpace();
        Json json;
        json.source = source;
        json.line = line;
        const char first = Peek();
        if (first == '{' || first == '[') {
            // The 200th level still passes, the 201st fails.
            if (depth == deepest) Expected("fewer values inside one another");
            ++depth;
            if (first == '{') {
                json.value = Members();
            } else {
                json.value = Items();
            }
            --depth;
        } else if (first == '"') {
            json.value = String();
        } else if (first == '-' || IsDigit(first)) {
            json.value = Number();
        } else if (Take("true")) {
            json.value = true;
        } else if (Take("false")) {
            json.value = false;
        } else if (!Take("null")) {
            Expected("a value");
        }
        return json;
    }

    /// Whether the list goes on; takes the comma between two entries or the bracket at the end.
    bool More(bool first, std::string_view close) {
        SkipSpace();
        if (Take(close)) return false;
        // The first entry needs no comma. After a later comma the bracket may follow at once, so
        // "[1,]" holds one item, while "[,]" fails in Value.
        if (first) return true;
        if (!Take(",")) Expected("\",\" or \"" + std::string(close) + "\"");
        SkipSpace();
        return !Take(close);
    }

    std::vector<Json> Items() {
        ++at;
        std::vector<Json> items;
        while (More(items.empty(), "]")) items.push_back(Value());
        return items;
    }

    std::vector<Json::Member> Members() {
        ++at;
        std::vector<Json::Member> members;
        while (More(members.empty(), "}")) {
            if (Peek() != '"') Expected("a key in quotes");
            std::string key = String();
            SkipSpace();
            if (!Take(":")) Expected("\":\"");
            members.emplace_back(std::move(key), Value());
        }
        // Only now, as the check takes pointers into `members`, which growth would move.
        RefuseTwins(members);
        return members;
    }

    // Sorts pointers, so the members keep the file's order. Equal keys become neighbours, and as
    // the sort is stable, twin[1] is the later one, whose line the error names.
    static void RefuseTwins(const std::vector<Json::Member>& members) {
        std::vector<const Json::Member*> byKey(members.size());
        std::ranges::transform(members, byKey.begin(), [](const Json::Member& member) { return &member; });
        std::ranges::stable_sort(byKey, {}, &Json::Member::first);
        const auto twin = std::ranges::adjacent_find(byKey, {}, &Json::Member::first);
        if (twin != byKey.end()) twin[1]->second.Fail("\"" + twin[1]->first + "\" stands twice");
    }

    double Number() {
        const std::size_t start = at;
        // At least one digit is a must, so "1." and "1e" fail.
        const auto digits = [&] {
            if (!IsDigit(Peek())) Expected("a digit");
            while (IsDigit(Peek())) ++at;
        };
        Take("-");
        // After a leading 0 no more digits are taken: of "01" the 1 is left over, and whoever
        // called Value refuses it.
        if (!Take("0")) digits();
        if (Take(".")) digits();
        if (Take("e") || Take("E")) {
            if (!Take("+")) Take("-");
            digits();
        }
        double number = 0;
        // The loop above has settled the form, so what fails here is the size, as with 1e999.
        // Going back makes the error point to the number's beginning.
        if (std::from_chars(text.data() + start, text.data() + at, number).ec != std::errc()) {
            at = start;
            Expected("a number of a sensible size");
        }
        return number;
    }

    std::string String() {
        ++at;
        std::string string;
        while (!Take("\"")) {
            // Refuses raw control characters, line breaks among them. Without the cast, the bytes
            // of other UTF-8 characters could be negative and would be refused, too.
            if (at == text.size() || static_cast<unsigned char>(text[at]) < ' ')
                Expected("the closing quote");
            if (Take("\\")) {
                Escape(string);
            } else {
                string += text[at++];
            }
        }
        return string;
    }

    void Escape(std::string& string) {
        // Both texts run in step: "n" is at index 5 of the names, and the line feed at index 5 of
        // the meanings.
        constexpr std::string_view names = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
        if (Take("u")) {
            char32_t c = Unit();
            if (c >= 0xD800 && c < 0xDC00 && Take("\\u")) {
                const char32_t low = Unit();
                // Each half brings 10 bits. D83D and DE00 give 0x10000 + 0xF400 + 0x200 = 0x1F600.
                // A wrong second half puts 0xD800 here, so that the test below refuses it like a
                // lone half.
                c = low >= 0xDC00 && low < 0xE000 ? 0x10000 + ((c - 0xD800) << 10) + (low - 0xDC00) : 0xD800;
            }
            if (c >= 0xD800 && c < 0xE000) Expected("both halves of a surrogate pair");
            AppendUtf8(string, c);
        } else if (const auto name = names.find(Peek()); name != names.npos) {
            string += meanings[name];
            ++at;
        } else {
            Expected("a character that can be escaped");
        }
    }

    char32_t Unit() {
        std::uint32_t unit = 0;
        const char* start = text.data() + at;
        // Near the text's end there may be fewer than four characters; then the parse can't reach
        // start + 4 and fails.
        const char* end = start + std::min<std::size_t>(4, text.size() - at);
        if (std::from_chars(start, end, unit, 16).ptr != start + 4) Expected("four hexadecimal digits");
        at += 4;
        return unit;
    }

    std::string_view text;
    // One string for all values of the file, which share it beyond the parser's life.
    std::shared_ptr<const std::string> source;
    std::size_t at = 0, lineStart = 0;
    int line = 1;
    int depth = 0;
};

Json Json::Parse(std::string_view text, std::string_view source) { return JsonParser(text, source).File(); }

void Json::Fail(std::string_view what) const {
    // A value that was not parsed has no source.
    throw FormatError((source ? *source : "(no file)") + ":" + std::to_string(line) + ": " +
                      std::string(what));
}

Json Json::With(Value other) const {
    Json json;
    json.value = std::move(other);
    json.source = source;
    json.line = line;
    return json;
}

Json Json::Meaning(std::string_view text) const {
    double number = 0;
    const char* end = text.data() + text.size();
    // The whole text must be a number: "12px" stays a text. So do "inf" and "nan", which
    // from_chars would accept. It is looser than the parser, as "007" means 7.
    if (!text.empty() && std::from_chars(text.data(), end, number).ptr == end && std::isfinite(number))
        return With(number);
    if (text == "true" || text == "false") return With(text == "true");
    return With(std::string(text));
}

template <Json::Kind kind>
const auto& Json::As(std::string_view expected) const {
    if (!Is(kind)) Fail("expected " + std::string(expected));
    // Kind and the alternatives of Value stand in the same order, so after the test get_if can't
    // give null. The reference lives only as long as this value.
    return *std::get_if<static_cast<std::size_t>(kind)>(&value);
}

bool Json::AsBool() const { return As<Kind::Bool>("true or false"); }
double Json::AsNumber() const { return As<Kind::Number>("a number"); }
const std::string& Json::AsString() const { return As<Kind::String>("a text"); }
const std::vector<Json>& Json::Items() const { return As<Kind::Array>("a list"); }
const std::vector<Json::Member>& Json::Members() const { return As<Kind::Object>("an object"); }

std::int32_t Json::AsInt() const {
    const double number = AsNumber();
    using Limits = std::numeric_limits<std::int32_t>;
    // 2.0 passes and 2.5 doesn't. The range has to be tested before the cast, which is undefined
    // for numbers that don't fit.
    if (number != std::trunc(number) || number < Limits::min() || number > Limits::max())
        Fail("expected a whole number");
    return static_cast<std::int32_t>(number);
}

float Json::AsFloat() const {
    const double number = AsNumber();
    // Tests the size only; digits that a float can't hold are rounded away.
    if (std::abs(number) > std::numeric_limits<float>::max()) Fail("expected a smaller number");
    return static_cast<float>(number);
}

const Json* Json::Find(std::string_view key) const {
    // Looks through the members one by one. Members() fails for anything but an object, so null
    // means just that the key is missing.
    for (const auto& [name, member] : Members())
        if (name == key) return &member;
    return nullptr;
}

const Json& Json::operator[](std::string_view key) const {
    if (const Json* member = Find(key)) return *member;
    Fail("\"" + std::string(key) + "\" is missing");
}

}  // namespace engine
