#pragma once

#include <unordered_map>

#include "engine/pictures/material.h"
#include "engine/text/font_file.h"

namespace engine {

/// The letters of a font file, for any size of text. They are drawn into the font's texture when they are
/// first seen.
class Font final : public Asset {
public:
    /// From the bytes of a TTF, OTF or TTC file; a collection has several faces. A FormatError for anything
    /// else.
    Font(std::string name, std::vector<std::uint8_t> file, int face = 0);
    ~Font() override;

    /// All texts in this font take the letter forms of another face of its collection.
    void SetFace(int face);

    /// Asked in their order for characters that this font lacks. May be null.
    void AddFallback(Ref<Font> font);
    /// The first one that is this font, if any.
    void RemoveFallback(const Ref<Font>& font);

    /// Makes room: the texture keeps its size, and what is still in use comes back by itself.
    void DropGlyphs();

    /// What texts in this font are drawn with: the `text` shader with its first values.
    Ref<Material> GetMaterial();

    /// Another number after anything that makes finished layouts wrong, in whatever font.
    static std::uint32_t Change() { return change; }

    /// Measures are parts of a text's size.
    struct Glyph {
        Font* font = nullptr;
        unsigned number = 0;  // in the file
        float advance = 0;
        /// Until it is drawn, and for what can't be seen, both are empty.
        Rect quad;   // from the pen on the baseline
        Rect place;  // in the font's texture, in pixels
        bool drawn = false;
    };
    /// That of the first font which has the character, or the one for missing characters.
    Glyph& Find(char32_t character);
    void Draw(Glyph& glyph);
    Ref<Texture> GetTexture() const { return texture; }

    FontFile file;

private:
    Glyph& Own(char32_t character);
    /// Gives the lower left corner of a free place in the texture.
    std::pair<int, int> TakePlace(int width, int height);
    void Grow();

    static std::uint32_t change;

    std::vector<Ref<Font>> fallbacks;
    std::unordered_map<char32_t, Glyph> glyphs;
    Owned<Texture> texture;
    Owned<Material> material;
    int penX = 0, penY = 0, rowHeight = 0;  // the texture fills up row by row
};

}  // namespace engine
