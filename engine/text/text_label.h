#pragma once

#include "engine/interface/graphic.h"
#include "engine/text/text_layout.h"

namespace engine {

/// Shows a text in its rectangle. Whoever wants to move, colour or fade single letters writes into their
/// corners.
class TextLabel : public Graphic {
public:
    /// May be changed at any time.
    TextStyle style;

    const std::string& Text() const { return text; }
    /// What is asked from now on is about the new text.
    void SetText(std::string newText);

    /// Of the widest line, where only the text itself breaks lines.
    float PreferredWidth() const { return PreferredWidth(text); }
    float PreferredWidth(std::string_view anyText) const {
        return TextLayout::PreferredWidth(anyText, style);
    }
    /// In its rectangle's width.
    float PreferredHeight() const {
        return TextLayout::PreferredHeight(text, style, Rectangle().GetRect().width);
    }

    /// One for each code point, spaces and line breaks too, and for each picture; tags have none.
    std::span<const TextLayout::Entry> Entries() { return FreshLayout().entries; }
    /// The four corners of an entry as they were laid out: bottom left, top left, top right, bottom right.
    /// None for what can't be seen. After a change of style or size, ask for the entries first.
    std::span<const Vertex> PlainCorners(std::size_t entry);
    /// The same as they are drawn, to be written. They stay so until the text is laid out again.
    std::span<Vertex> Corners(std::size_t entry);

    void Render(const std::optional<Rect>& clip) override;
    void BuildMesh(Mesh&) override {}  // there is one for each texture

    static void Describe(auto& v) {
        Graphic::Describe(v);
        v.Field("style", &TextLabel::style);
        v.Field("text", &TextLabel::Text, &TextLabel::SetText);
        v.Method("SetText", &TextLabel::SetText);
    }

protected:
    Ref<Material> DefaultMaterial() const override;

private:
    bool IsOld();
    void LayOut();
    const TextLayout& FreshLayout();
    void OpenMeshes();
    void TakeColours(const std::vector<TextLayout::Entry>& entries, const std::vector<Mesh>& meshes);

    std::string text;

    TextLayout layout;
    bool textIsNew = true;  // and the layout of another one
    TextStyle builtStyle;
    Rect builtRect;
    Color builtColor;
    std::uint32_t builtWith = 0;  // the fonts' change number

    std::vector<Mesh> written;  // in place of the layout's own; none as long as nobody wrote
    std::int64_t writtenIn = -1;
};

}  // namespace engine
