/*
 * Keeps the finished layout of a text and draws it, one mesh for each texture. A layout is made
 * again only when the text, style, rectangle, color or the fonts' change number differs from what
 * it was built with. The first call of Corners for a visible entry copies the meshes, and from
 * then on the copies are drawn until the next layout drops them.
 */
#include "engine/text/text_label.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "engine/base/errors.h"
#include "engine/prefab/description.h"

namespace engine {
namespace {

const Registered<TextLabel> registeredTextLabel;

}  // namespace

void TextLabel::SetText(std::string newText) {
    if (newText == text) return;
    text = std::move(newText);
    // The layout waits until someone asks, so several changes in a row cost only one.
    textIsNew = true;
}

Ref<Material> TextLabel::DefaultMaterial() const {
    return style.font ? style.font->GetMaterial() : Graphic::DefaultMaterial();
}

bool TextLabel::IsOld() {
    // The style is open to be written by anyone, so it is compared with a copy.
    return textIsNew || builtWith != Font::Change() || builtColor != color || builtStyle != style ||
           builtRect != GetRect();
}

void TextLabel::LayOut() {
    // This needs the old style, and so comes before it is overwritten.
    if (style.font != builtStyle.font) {
        if (builtStyle.font) SetMaterial({});  // it was made for that one
        MarkMaterialOld();
    }
    textIsNew = false;
    builtStyle = style;
    builtRect = GetRect();
    builtColor = color;
    layout = TextLayout(text, style, builtRect, Color32::From(color));
    builtWith = Font::Change();  // the layout itself may have needed more room for glyphs
    written.clear();
}

const TextLayout& TextLabel::FreshLayout() {
    if (IsOld()) LayOut();
    return layout;
}

std::span<const Vertex> TextLabel::PlainCorners(std::size_t entry) {
    // Other changes wait for Render or Entries, since a layout here would throw away corners
    // already written.
    if (textIsNew) LayOut();
    const auto [visible, part, first] = At(layout.entries, entry);
    if (!visible) return {};
    return std::span(layout.parts[part].mesh.vertices).subspan(first, 4);
}

std::span<Vertex> TextLabel::Corners(std::size_t entry) {
    if (textIsNew) LayOut();
    const auto [visible, part, first] = At(layout.entries, entry);
    if (!visible) return {};
    // All parts are copied at once, because Render takes either all its meshes from here or none.
    if (written.empty()) OpenMeshes();
    writtenIn = Clock::Frame();
    return std::span(written[part].vertices).subspan(first, 4);
}

void TextLabel::OpenMeshes() {
    for (const TextLayout::Part& part : layout.parts) written.push_back(part.mesh);
}

void TextLabel::TakeColours(const std::vector<TextLayout::Entry>& entries, const std::vector<Mesh>& meshes) {
    OpenMeshes();
    // The numbers of entries can differ, for example when the style stops reading tags.
    for (std::size_t i = 0; !meshes.empty() && i < std::min(entries.size(), layout.entries.size()); ++i) {
        const TextLayout::Entry &from = entries[i], &to = layout.entries[i];  // maybe on another texture now
        for (int corner = 0; from.visible && to.visible && corner < 4; ++corner)
            written[to.part].vertices[to.firstVertex + corner].colour =
                meshes[from.part].vertices[from.firstVertex + corner].colour;
    }
}

void TextLabel::Render(const std::optional<Rect>& clip) {
    // This must be settled before LayOut, which resets the flag, clears the written meshes and
    // replaces the entries. Colours from an earlier frame are dropped, and positions come from the
    // new layout in any case.
    if (IsOld()) {
        // Letters that were hidden or coloured for this very picture stay so, though they may have moved.
        const bool keepsColours = !textIsNew && writtenIn == Clock::Frame();
        const std::vector<Mesh> before = std::move(written);
        const std::vector<TextLayout::Entry> entries = std::move(layout.entries);
        LayOut();
        if (keepsColours) TakeColours(entries, before);
    }
    if (layout.parts.empty()) return;
    // Asked for after LayOut, which may have marked the material old.
    const Ref<Material> material = FreshMaterial();
    for (std::size_t i = 0; i < layout.parts.size(); ++i) {
        const TextLayout::Part& part = layout.parts[i];
        if (!part.texture) continue;
        Draw(written.empty() ? part.mesh : written[i], transform->World(),
             part.isPicture ? nullptr : material, part.texture, clip);
    }
}

}  // namespace engine
