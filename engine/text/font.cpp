/*
 * Finds the glyphs of characters and draws them, when first needed, as distance fields into shared
 * texture pages. Find looks in the font's own file and then in the fallbacks; Draw makes the
 * field, and TakePlace finds room for it, row by row, turning to a new page when one is full.
 * Glyph records outlive their pictures: when the pages run out, the glyphs are only marked as not
 * drawn and the pages are used again. The change counter, shared by all fonts, moves whenever a
 * glyph or picture obtained earlier may no longer hold.
 */
#include "engine/text/font.h"

#include <algorithm>
#include <chrono>
#include <deque>
#include <future>
#include <memory>

#include "engine/assets/asset_kind.h"
#include "engine/tasks/workers.h"

namespace engine {
namespace {

constexpr int pageWidth = 1024, pageHeight = 512;
constexpr std::size_t mostPages = 8;
constexpr Color32 nothing{0, 0, 0, 0};

Picture BlankPage() { return Picture::Filled(pageWidth, pageHeight, nothing); }

/// Fresh memory is slow to touch, so a worker has the next pages ready: as many as one window may fill.
std::deque<std::future<Picture>> nextPages;

void PreparePages() {
    while (nextPages.size() < 2) {
        // Shared because std::function needs something it can copy, and a packaged task can only
        // be moved.
        const auto work = std::make_shared<std::packaged_task<Picture()>>(BlankPage);
        nextPages.push_back(work->get_future());
        Workers::Add([work] { (*work)(); });
    }
}

Picture TakeBlankPage() {
    // A page that is not ready is not waited for: a blank one is made here, and the future stays
    // first in line for the next call.
    if (nextPages.front().wait_for(std::chrono::seconds(0)) != std::future_status::ready) return BlankPage();
    Picture page = nextPages.front().get();
    nextPages.pop_front();
    PreparePages();
    return page;
}

Font* MakeFont(AssetFile& file) { return new Font(file.name, std::move(file.bytes)); }
const RegisteredAssets registered{AssetKind::Of<MakeFont>(".ttf"), AssetKind::Of<MakeFont>(".otf"),
                                  AssetKind::Of<MakeFont>(".ttc")};

}  // namespace

std::uint32_t Font::change = 0;

Font::Font(std::string newName, std::vector<std::uint8_t> bytes, int face)
    : file(newName, std::move(bytes), face) {
    name = std::move(newName);
    PreparePages();
}

Font::~Font() { ++change; }

void Font::SetFace(int face) {
    if (face == file.Face()) return;
    file.SetFace(name, face);
    // Glyph numbers and advances belong to the old face, so here the records go too, not just
    // their pictures.
    glyphs.clear();
    DropGlyphs();
}

void Font::AddFallback(Ref<Font> font) {
    fallbacks.push_back(font);
    ++change;
}

void Font::RemoveFallback(const Ref<Font>& font) {
    const auto found = std::ranges::find(fallbacks, font);
    if (found == fallbacks.end()) return;
    fallbacks.erase(found);
    ++change;
}

void Font::DropGlyphs() {
    for (auto& [character, glyph] : glyphs) glyph.drawn = false;
    // The textures stay for TurnPage to wipe. With no page in use, the next TakePlace turns a page
    // and so resets the pen.
    pagesInUse = 0;
    ++change;
}

Ref<Material> Font::GetMaterial() {
    if (!material) {
        material = MakeOwned<Material>(Shader::Find("text"));
        material->name = name;
    }
    return material;
}

Font::Glyph& Font::Own(char32_t character) {
    const auto [found, isNew] = glyphs.try_emplace(character);
    Glyph& glyph = found->second;
    // A character that the file lacks is kept as well, with number 0, so it is looked up only
    // once.
    if (isNew) {
        glyph.font = this;
        glyph.number = file.FindGlyph(character);
        glyph.advance = file.AdvanceOf(glyph.number);
    }
    return glyph;
}

Font::Glyph& Font::Find(char32_t character) {
    Glyph& own = Own(character);
    if (own.number != 0) return own;
    // The first fallback that has the character wins; fallbacks of fallbacks are not asked. If
    // none has it, the font's own glyph 0 stands in.
    for (const Ref<Font>& fallback : fallbacks) {
        if (!fallback) continue;
        if (Glyph& glyph = fallback->Own(character); glyph.number != 0) return glyph;
    }
    return own;
}

// The glyph must be this font's own, since its number is looked up in this file; one that Find
// took from a fallback names its font.
void Font::Draw(Glyph& glyph) {
    if (glyph.drawn) return;
    const DistanceField field(file.OutlineOf(glyph.number));
    // An empty outline, such as a space has, takes no room and still counts as drawn. The width
    // needs no check against the page: a field is at most 1001 pixels plus 14 of margin wide.
    if (field.width > 0 && field.height <= pageHeight) {
        const auto [x, y] = TakePlace(field.width, field.height);
        // Read only after TakePlace, which may have turned the page.
        glyph.texture = pages[pagesInUse - 1];
        const std::span<Color32> rows = glyph.texture->ChangeRows(y, field.height);
        for (std::size_t i = 0; i < field.values.size(); ++i) {
            const std::size_t row = i / field.width, column = i % field.width;
            rows[row * pageWidth + x + column].a = field.values[i];
        }
        const Vector2 size{static_cast<float>(field.width), static_cast<float>(field.height)};
        constexpr float pixel = 1.0f / FontFile::pixels;
        glyph.quad = {static_cast<float>(field.left) * pixel, static_cast<float>(field.bottom) * pixel,
                      size.x * pixel, size.y * pixel};
        glyph.place = {static_cast<float>(x), static_cast<float>(y), size.x, size.y};
    }
    glyph.drawn = true;
}

std::pair<int, int> Font::TakePlace(int width, int height) {
    // With the pen at 1000, a glyph 40 wide would end at 1040, past 1024, so it opens a new row
    // below the tallest glyph of this one.
    if (penX + width > pageWidth) {
        penX = 0;
        penY += std::exchange(rowHeight, 0);
    }
    if (pagesInUse == 0 || penY + height > pageHeight) TurnPage();
    // Must follow TurnPage, which sets the row height to 0.
    rowHeight = std::max(rowHeight, height);
    return {std::exchange(penX, penX + width), penY};
}

void Font::TurnPage() {
    // After the eighth page all glyphs lose their pictures, and the first page is wiped and filled
    // anew.
    if (pagesInUse == mostPages) DropGlyphs();
    if (pagesInUse == pages.size())
        pages.push_back(MakeOwned<Texture>(TakeBlankPage()));
    else
        std::ranges::fill(pages[pagesInUse]->ChangePixels(), nothing);
    ++pagesInUse;
    penX = penY = rowHeight = 0;
}

}  // namespace engine
