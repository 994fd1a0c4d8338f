#pragma once

#include <unordered_map>

#include "engine/pictures/material.h"
#include "engine/text/font_file.h"

namespace engine {

/// The letters of a font file, for any size of text. They are drawn into the font's textures when they are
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

    /// Makes room: the textures stay, and what is still in use comes back by itself.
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
        Rect place;  // in its texture, in pixels
        Ref<Texture> texture;
        bool drawn = false;
    };
    /// That of the first font which has the character, or the one for missing characters.
    Glyph& Find(char32_t character);
    void Draw(Glyph& glyph);

    FontFile file;

private:
    Glyph& Own(char32_t character);
    /// Gives the lower left corner of a free place on the last page in use.
    std::pair<int, int> TakePlace(int width, int height);
    void TurnPage();

    static std::uint32_t change;

    std::vector<Ref<Font>> fallbacks;
    std::unordered_map<char32_t, Glyph> glyphs;
    /// Small ones, since one large texture that grows would hold up a frame each time.
    std::vector<Owned<Texture>> pages;
    std::size_t pagesInUse = 0;
    Owned<Material> material;
    int penX = 0, penY = 0, rowHeight = 0;  // a page fills up row by row
};

}  // namespace engine
