#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/math.h"

// What texts can say about their own look: `<size=50>small</size>`.
namespace engine {

struct TextTag {
    enum class Kind { Color, Size, Raise, Gap, Picture, Whole };

    Kind kind;
    bool ends = false;  // what was before the tag holds again
    float number = 0;
    Color32 color;
};

struct TextTagInfo {
    std::string_view name;
    enum class Value { None, Number, Color } value;
    bool hasEnd;
};
/// In the order of the kinds.
inline constexpr std::array<TextTagInfo, 6> textTags{{
    {"color", TextTagInfo::Value::Color, true},      // #rrggbb or #rrggbbaa
    {"size", TextTagInfo::Value::Number, true},      // percent of the label's size
    {"raise", TextTagInfo::Value::Number, true},     // above the line, in parts of the size that holds there
    {"gap", TextTagInfo::Value::Number, false},      // units to the right; they shrink with the text
    {"picture", TextTagInfo::Value::Number, false},  // shows one of the label's pictures, like a letter
    {"whole", TextTagInfo::Value::None, true},       // is never broken over two lines
}};

/// Takes a tag off the front of `text`. What is no tag stays and is text.
std::optional<TextTag> TakeTag(std::string_view& text);

/// What takes one place in a layout: a code point, or a picture.
struct Letter {
    char32_t character = 0;
    int picture = -1;
    std::optional<Color32> color;
    float size = 1;       // of the label's size
    float raise = 0;      // in parts of the label's size
    float gap = 0;        // before it, in units
    bool joined = false;  // no line begins with it
};

/// Without its tags a text is shown as it stands.
std::vector<Letter> ReadLetters(std::string_view text, bool hasTags = true);

}  // namespace engine
