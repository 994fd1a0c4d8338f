#include "engine/text/text_layout.h"

#include <algorithm>
#include <limits>

#include "engine/text/break_rules.h"
#include "engine/text/markup.h"

namespace engine {
namespace {

constexpr float endless = std::numeric_limits<float>::infinity();
constexpr float tolerance = 0.001f;  // a text fits into the width that it was measured with
constexpr float smallestSize = 10;

// A letter as it is to be set. All measures here are parts of the label's size.
struct Item : Letter {
    Font::Glyph* glyph = nullptr;
    Sprite* sprite = nullptr;
    float width = 0;

    bool IsSpace() const { return !sprite && (character <= ' ' || character == U'\u3000'); }
};

struct Line {
    std::size_t first, end;
    float width = 0;      // without the spaces at its end
    float largest = 0;    // size of its letters
    bool isTorn = false;  // ends inside a word

    float Size() const { return largest > 0 ? largest : 1; }
};

// Steers the text and shows nothing.
bool IsControl(char32_t c) {
    return c < ' ' || c == 0x7F || (c >= 0x200B && c <= 0x200F) || (c >= 0x2028 && c <= 0x202E) ||
           (c >= 0x2060 && c <= 0x2064) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
}

void Measure(Item& item, const TextStyle& style) {
    if (item.picture >= 0 && static_cast<std::size_t>(item.picture) < style.pictures.size())
        item.sprite = style.pictures[static_cast<std::size_t>(item.picture)].Get();
    if (item.sprite)
        item.width = item.sprite->rect.width / item.sprite->rect.height * item.size;
    else if (item.picture < 0 && style.font && !IsControl(item.character))
        item.glyph = &style.font->Find(item.character);
    if (item.glyph) item.width = item.glyph->advance * item.size;
}

// Written without spaces: lines are broken between any two letters.
bool IsIdeographic(char32_t c) {
    return (c >= 0x2E80 && c < 0x3130) || (c >= 0x3190 && c < 0xA4D0) || (c >= 0xF900 && c < 0xFB00) ||
           (c >= 0xFE30 && c < 0xFE50) || (c >= 0xFF00 && c < 0xFFF0) || (c >= 0x20000 && c < 0x40000);
}

bool MayBreakBefore(const std::vector<Item>& items, std::size_t i) {
    const Item &before = items[i - 1], &item = items[i];
    if (item.joined || item.IsSpace()) return false;
    if (before.IsSpace()) return true;
    return (IsIdeographic(before.character) || IsIdeographic(item.character)) &&
           neverFirst.find(item.character) == neverFirst.npos &&
           neverLast.find(before.character) == neverLast.npos;
}

// Sets items into lines. All measures are parts of the label's size, as theirs are.
class Block {
public:
    Block(std::string_view text, const TextStyle& style);

    void BreakLines(float widest, bool onlyAtPauses = false);
    /// Makes lines shorter, as long as that takes no further one: in the middle until they are about as long
    /// as one another, elsewhere until no letter or short word stands alone at the end. Where it can be, each
    /// ends with a pause.
    void EvenOut(float widest);
    float Width() const;
    float Height() const;
    /// From the line before it, or from the top.
    float StepTo(const Line& line) const;
    bool Fits(Vector2 room) const;
    /// Puts an ellipsis where the text leaves the room.
    void Shorten(Vector2 room);

    const TextStyle& style;
    std::vector<Item> items;
    std::vector<Line> lines;
};

Block::Block(std::string_view text, const TextStyle& style) : style(style) {
    for (const Letter& letter : ReadLetters(text, style.hasTags)) {
        Item& item = items.emplace_back(Item{letter});
        item.gap = style.size > 0 ? item.gap / style.size : 0;
        Measure(item, style);
    }
}

void Block::BreakLines(float widest, bool onlyAtPauses) {
    lines.clear();
    Line line{0, 0}, chance{0, 0};  // the line so far, and as far as the last good place for a break
    float pen = 0;
    const auto end = [&](const Line& ended) {
        lines.push_back(ended);
        line = chance = {ended.end, ended.end};
        pen = 0;
    };
    while (line.end < items.size()) {
        const Item& item = items[line.end];
        if (line.end > line.first && MayBreakBefore(items, line.end) &&
            (!onlyAtPauses || pauses.find(items[line.end - 1].character) != pauses.npos))
            chance = line;
        pen += item.gap + item.width;
        if (pen > widest + tolerance && line.end > line.first && !item.IsSpace()) {
            line.isTorn = chance.end == chance.first;
            end(line.isTorn ? line : chance);
            continue;
        }
        ++line.end;
        if (!item.IsSpace()) {
            line.width = std::max(line.width, pen);
            line.largest = std::max(line.largest, item.size);
        }
        if (item.character == '\n') end(line);
    }
    end(line);
}

void Block::EvenOut(float widest) {
    constexpr float step = 0.5f, enough = 5;  // for a last line
    const auto isUneven = [&] {
        if (lines.size() < 2) return false;
        const Line& last = lines.back();
        return style.alignment.x == 0.5f || (last.width < enough && items[last.first - 1].character != '\n');
    };
    const auto shorten = [&](float width, bool onlyAtPauses) {
        std::vector<Line> before = lines;
        BreakLines(width, onlyAtPauses);
        if (lines.size() <= before.size() && std::ranges::none_of(lines, &Line::isTorn)) return true;
        lines = std::move(before);
        return false;
    };
    for (const bool onlyAtPauses : {true, false}) {
        float width = widest;
        while (width > 1 && isUneven() && shorten(width, onlyAtPauses)) width -= step;
        if (width < widest) return;
    }
}

float Block::Width() const { return std::ranges::max(lines, {}, &Line::width).width; }

float Block::StepTo(const Line& line) const {
    const FontFile& font = style.font->file;
    const float step = &line == &lines.front() ? font.Ascent() : font.LineHeight() + style.lineSpacing;
    return step * line.Size();
}

float Block::Height() const {
    float height = -style.font->file.Descent() * lines.back().Size();
    for (const Line& line : lines) height += StepTo(line);
    return height;
}

bool Block::Fits(Vector2 room) const {
    return Width() <= room.x + tolerance && Height() <= room.y + tolerance &&
           std::ranges::none_of(lines, &Line::isTorn);
}

void Block::Shorten(Vector2 room) {
    // The first line that is too wide, or has one below it that is too low.
    std::size_t last = 0;
    float height = StepTo(lines[0]);
    for (; last + 1 < lines.size() && lines[last].width <= room.x + tolerance; ++last) {
        const Line& next = lines[last + 1];
        height += StepTo(next);
        if (height - style.font->file.Descent() * next.Size() > room.y + tolerance) break;
    }
    Line& line = lines[last];
    if (last + 1 == lines.size() && line.width <= room.x + tolerance) return;

    Item dots;
    dots.character = U'…';
    Measure(dots, style);
    std::size_t cut = line.first;
    float pen = 0;
    for (; cut < line.end; ++cut) {
        const float next = pen + items[cut].gap + items[cut].width;
        if (next + dots.width > room.x + tolerance) break;
        pen = next;
    }
    for (; cut > line.first && items[cut - 1].IsSpace(); --cut)
        pen -= items[cut - 1].gap + items[cut - 1].width;

    // They take the place of a letter, not of a space, so that they can fade in like one.
    const auto cutItems = std::span(items).subspan(cut);
    const auto place = std::ranges::find_if_not(cutItems, &Item::IsSpace);
    if (place == cutItems.end()) return;
    dots.color = place->color;
    std::ranges::fill(cutItems, Item());
    *place = dots;
    line.end = items.size();
    line.width = pen + dots.width;
    lines.erase(lines.begin() + static_cast<std::ptrdiff_t>(last) + 1, lines.end());
}

// Some may throw others out of their textures.
void DrawGlyphs(const std::vector<Item>& items) {
    std::uint32_t change;
    int tries = 0;
    do {
        change = Font::Change();
        for (const Item& item : items)
            if (item.glyph) item.glyph->font->Draw(*item.glyph);
    } while (change != Font::Change() && ++tries < 8);
}

void Show(const Item& item, Vector2 pen, Color32 color, TextLayout& layout, TextLayout::Entry& entry) {
    Ref<Texture> texture;
    Rect quad, uv;
    if (item.sprite) {
        texture = item.sprite->texture;
        quad = {0, -0.12f, item.width / item.size, 1};  // as high and as low as an ideograph
        uv = item.sprite->TextureRect();
    } else if (item.glyph && item.glyph->quad.width > 0) {
        texture = item.glyph->texture;
        quad = item.glyph->quad;
        const Rect& place = item.glyph->place;
        const Vector2 size = texture->Size();
        uv = {place.x / size.x, place.y / size.y, place.width / size.x, place.height / size.y};
    } else {
        return;
    }
    const auto fits = [&](const TextLayout::Part& part) {
        return part.texture == texture && part.isPicture == (item.sprite != nullptr);
    };
    auto part = std::ranges::find_if(layout.parts, fits);
    if (part == layout.parts.end()) part = layout.parts.insert(part, {texture, item.sprite != nullptr, {}});

    if (item.sprite) color = {255, 255, 255, color.a};
    if (item.color)
        color = {item.color->r, item.color->g, item.color->b,
                 static_cast<std::uint8_t>(item.color->a * color.a / 255)};
    entry = {true, static_cast<int>(part - layout.parts.begin()),
             static_cast<int>(part->mesh.vertices.size())};
    const float size = layout.size * item.size;
    part->mesh.AddQuad({pen.x + quad.x * size, pen.y + quad.y * size, quad.width * size, quad.height * size},
                       uv, color);
}

}  // namespace

TextLayout::TextLayout(std::string_view text, const TextStyle& style, const Rect& rect, Color32 color)
    : size(style.size) {
    Block block(text, style);
    entries.resize(block.items.size());
    if (!style.font || style.size <= 0) return;

    const auto breakAt = [&](float newSize) {
        size = newSize;
        block.BreakLines(style.wraps ? rect.width / size : endless);
    };
    breakAt(style.size);
    if (style.shrinks && !block.Fits(rect.Size() / size)) {
        float fits = std::min(smallestSize, size), large = size;
        while (large - fits > 0.5f) {
            const float middle = (fits + large) / 2;
            breakAt(middle);
            (block.Fits(rect.Size() / size) ? fits : large) = middle;
        }
        breakAt(fits);
    }
    if (style.wraps) block.EvenOut(rect.width / size);
    if (style.overflow == TextStyle::Overflow::Ellipsis) block.Shorten(rect.Size() / size);
    DrawGlyphs(block.items);

    const float height = block.Height() * size;
    float y = rect.y + height + (rect.height - height) * style.alignment.y;
    for (const Line& line : block.lines) {
        y -= block.StepTo(line) * size;
        Vector2 pen{rect.x + (rect.width - line.width * size) * style.alignment.x, std::round(y)};
        for (std::size_t i = line.first; i < line.end; ++i) {
            const Item& item = block.items[i];
            pen.x += item.gap * size;
            Show(item, {pen.x, pen.y + item.raise * size}, color, *this, entries[i]);
            pen.x += item.width * size;
        }
    }
}

float TextLayout::PreferredWidth(std::string_view text, const TextStyle& style) {
    Block block(text, style);
    block.BreakLines(endless);
    return block.Width() * style.size;
}

float TextLayout::PreferredHeight(std::string_view text, const TextStyle& style, float width) {
    if (!style.font || style.size <= 0) return 0;
    Block block(text, style);
    block.BreakLines(style.wraps ? width / style.size : endless);
    return block.Height() * style.size;
}

}  // namespace engine
