/*
 * Turns a text with tags into letters that each carry their own look. ReadLetters tries TakeTag at
 * each position, and what is no valid tag goes in as a letter. Tags with an end are kept in a list
 * while they are open; whenever it changes, LookOf works out the look from the whole list, so a
 * closed tag needs no undoing.
 */
#include "engine/text/markup.h"

#include <algorithm>
#include <charconv>
#include <ranges>
#include <utility>

#include "engine/base/text.h"

namespace engine {
namespace {

std::optional<Color32> ParseColor(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return {};
    std::uint32_t number = 0;
    const char* const end = text.data() + text.size();
    // Stopping before the end means a character that is no hex digit, as in #12345g.
    if (std::from_chars(text.data() + 1, end, number, 16).ptr != end) return {};
    // Without an alpha the color is opaque: ff8000 becomes ff8000ff.
    if (text.size() == 7) number = number << 8 | 255;
    const auto byte = [number](int shift) { return static_cast<std::uint8_t>(number >> shift); };
    return Color32{byte(24), byte(16), byte(8), byte(0)};
}

Letter LookOf(const std::vector<TextTag>& open) {
    Letter look;
    for (const TextTag& tag : open) {
        switch (tag.kind) {
            case TextTag::Kind::Color: look.color = tag.color; break;
            // Sizes replace one another and don't multiply: 50 inside 200 gives 0.5.
            case TextTag::Kind::Size: look.size = tag.number / 100; break;
            // Only sizes opened before it count: 0.5 after a size of 50 raises by 0.25, but by 0.5
            // if the size comes later.
            case TextTag::Kind::Raise: look.raise = tag.number * look.size; break;
            case TextTag::Kind::Whole: look.joined = true; break;
            default: break;
        }
    }
    return look;
}

}  // namespace

std::optional<TextTag> TakeTag(std::string_view& text) {
    if (!text.starts_with('<')) return {};
    const std::size_t end = text.find('>');
    if (end == text.npos) return {};
    std::string_view inside = text.substr(1, end - 1);

    TextTag tag;
    tag.ends = inside.starts_with('/');
    if (tag.ends) inside.remove_prefix(1);
    const std::size_t equals = inside.find('=');
    // Without an equals sign this looks up all that is inside.
    const auto info = std::ranges::find(textTags, inside.substr(0, equals), &TextTagInfo::name);
    if (info == textTags.end() || (tag.ends && !info->hasEnd)) return {};
    tag.kind = static_cast<TextTag::Kind>(info - textTags.begin());

    using enum TextTagInfo::Value;
    const bool hasValue = equals != inside.npos;
    // `<size>`, `<whole=1>` and `</size=50>` all fail here and stay text.
    if (hasValue != (info->value != None && !tag.ends)) return {};
    if (hasValue) {
        const std::string_view value = inside.substr(equals + 1);
        const auto color = info->value == Color ? ParseColor(value) : std::nullopt;
        const auto number = info->value == Number ? ParseFloat(value) : std::nullopt;
        if (!color && !number) return {};
        tag.color = color.value_or(Color32());
        tag.number = number.value_or(0);
    }
    // The text is touched only now, so every return above leaves it whole.
    text.remove_prefix(end + 1);
    return tag;
}

std::vector<Letter> ReadLetters(std::string_view text, bool hasTags) {
    std::vector<Letter> letters;
    std::vector<TextTag> open;
    Letter look;  // as the open tags make it
    // Gaps add up until the next letter takes them; after the last letter they are lost.
    float gap = 0;
    bool wholeBegins = false;
    const auto add = [&](char32_t character, int picture) {
        Letter& letter = letters.emplace_back(look);
        letter.character = character;
        letter.picture = picture;
        letter.gap = std::exchange(gap, 0.0f);
        // The first letter of a whole may begin a line: in `<whole>abc</whole>` only b and c are
        // joined.
        letter.joined = look.joined && !std::exchange(wholeBegins, false);
    };
    while (!text.empty()) {
        const std::optional<TextTag> tag = hasTags ? TakeTag(text) : std::nullopt;
        if (!tag) {
            add(NextCodePoint(text), -1);
        } else if (tag->kind == TextTag::Kind::Gap) {
            gap += tag->number;
        } else if (tag->kind == TextTag::Kind::Picture) {
            add(0, ToInt(tag->number));
        } else {
            if (!tag->ends) {
                open.push_back(*tag);
                wholeBegins |= tag->kind == TextTag::Kind::Whole;
            } else if (const auto last =
                           std::ranges::find(open | std::views::reverse, tag->kind, &TextTag::kind);
                       last != open.rend()) {
                // Tags may overlap, so the last open one of this kind goes, wherever it stands.
                // The base of a reverse iterator is one element further on, hence the step.
                open.erase(std::next(last).base());
            }
            look = LookOf(open);
        }
    }
    return letters;
}

}  // namespace engine
