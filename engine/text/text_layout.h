#pragma once

#include <string_view>

#include "engine/pictures/mesh.h"
#include "engine/pictures/sprite.h"
#include "engine/text/font.h"

namespace engine {

/// How a text is set in its rectangle.
struct TextStyle {
    Ref<Font> font;
    float size = 36;
    /// Smaller sizes are taken as long as the text doesn't fit.
    bool shrinks = false;
    /// Breaks lines at the rectangle's width.
    bool wraps = true;
    /// What becomes of text that goes on beyond the rectangle.
    enum class Overflow { Overflow, Ellipsis } overflow = Overflow::Overflow;
    /// Parts of the room that is left, from the lower left corner.
    Vector2 alignment{0, 1};
    float lineSpacing = 0;  // more room between lines, in parts of the size
    bool hasTags = true;    // false shows them as they stand
    std::vector<Ref<Sprite>> pictures = {};

    bool operator==(const TextStyle&) const = default;

    static void Describe(auto& v) {
        v.Field("font", &TextStyle::font);
        v.Field("size", &TextStyle::size);
        v.Field("shrinks", &TextStyle::shrinks);
        v.Field("wraps", &TextStyle::wraps);
        v.Field("overflow", &TextStyle::overflow);
        v.Field("alignment", &TextStyle::alignment);
        v.Field("lineSpacing", &TextStyle::lineSpacing);
        v.Field("hasTags", &TextStyle::hasTags);
        v.Field("pictures", &TextStyle::pictures);
    }
};

/// Where each letter of a text stands.
struct TextLayout {
    /// One for each code point, spaces and line breaks too, and for each picture; tags have none.
    struct Entry {
        bool visible = false;
        int part = 0;
        int firstVertex = 0;  // of its four
    };
    /// What has one texture: letters of one font, or a picture.
    struct Part {
        Ref<Texture> texture;
        bool isPicture;
        Mesh mesh;
    };

    std::vector<Entry> entries;
    std::vector<Part> parts;
    float size = 0;  // smaller than the style's if the text had to shrink

    TextLayout() = default;
    TextLayout(std::string_view text, const TextStyle& style, const Rect& rect, Color32 color);

    /// Of the widest line, where only the text itself breaks lines.
    static float PreferredWidth(std::string_view text, const TextStyle& style);
    /// Of all lines, broken at that width.
    static float PreferredHeight(std::string_view text, const TextStyle& style, float width);
};

}  // namespace engine
