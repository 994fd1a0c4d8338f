/*
 * Reads the measures and outlines of a font's glyphs from bytes in memory, through FreeType. The
 * constructor keeps the bytes, starts the library and opens a face with SetFace, which can later
 * swap it. Measures are font units divided by the units of an em. For outlines FreeType walks the
 * contours and calls the tracer, which collects straight lines in pixels.
 */
#include "engine/text/font_file.h"

#include <utility>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H

#include "engine/base/errors.h"

namespace engine {
namespace {

// FreeType counts in 64ths of a pixel.
Vector2 ToPixels(const FT_Vector* point) {
    return {static_cast<float>(point->x) / 64, static_cast<float>(point->y) / 64};
}

// Follows an outline and makes straight lines of its curves.
struct Tracer {
    std::vector<OutlineLine> lines;
    Vector2 at;

    void LineTo(Vector2 to) {
        lines.push_back({at, to});
        at = to;
    }

    template <class Curve>
    void CurveTo(float length, Curve curve) {
        // The length is that of the control polygon, which is never shorter than the curve. 16
        // pixels give 4 * 1.5 + 1 = 7 lines, 100 give 16, and even the shortest curve gets one.
        const int steps = static_cast<int>(std::sqrt(length) * 1.5f) + 1;
        for (int i = 1; i <= steps; ++i) LineTo(curve(static_cast<float>(i) / static_cast<float>(steps)));
    }

    static Tracer& Of(void* user) { return *static_cast<Tracer*>(user); }

    static int Move(const FT_Vector* to, void* user) {
        Of(user).at = ToPixels(to);
        return 0;
    }
    static int Line(const FT_Vector* to, void* user) {
        Of(user).LineTo(ToPixels(to));
        return 0;
    }
    static int Conic(const FT_Vector* control, const FT_Vector* to, void* user) {
        const Vector2 a = Of(user).at, b = ToPixels(control), c = ToPixels(to);
        // The start is a copy, since LineTo moves `at` with each step.
        Of(user).CurveTo(Length(b - a) + Length(c - b), [=](float t) {
            const float u = 1 - t;
            return a * (u * u) + b * (2 * u * t) + c * (t * t);
        });
        return 0;
    }
    static int Cubic(const FT_Vector* control1, const FT_Vector* control2, const FT_Vector* to, void* user) {
        const Vector2 a = Of(user).at, b = ToPixels(control1), c = ToPixels(control2), d = ToPixels(to);
        Of(user).CurveTo(Length(b - a) + Length(c - b) + Length(d - c), [=](float t) {
            const float u = 1 - t;
            return a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + d * (t * t * t);
        });
        return 0;
    }
};

}  // namespace

// This closes the library's faces too. Members end in reverse order, so the bytes are still there.
void FontFile::End::operator()(FT_LibraryRec_* library) const { FT_Done_FreeType(library); }

FontFile::FontFile(std::string_view name, std::vector<std::uint8_t> newFile, int index)
    : file(std::move(newFile)) {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made)) throw StateError("FreeType doesn't start");
    library.reset(made);
    SetFace(name, index);
}

void FontFile::SetFace(std::string_view name, int index) {
    FT_Face made = nullptr;
    // FreeType takes a negative index as a mere question about the file, so that is ruled out
    // first. `made` may be read only once the face is open.
    if (index < 0 ||
        FT_New_Memory_Face(library.get(), file.data(), static_cast<FT_Long>(file.size()), index, &made) ||
        !FT_IS_SCALABLE(made) || made->units_per_EM == 0 || FT_Set_Pixel_Sizes(made, 0, pixels))
        throw FormatError(std::string(name) + ": no font that can be scaled");
    // Nothing can throw from here on, so a bad index leaves the old face in use.
    if (face) FT_Done_Face(face);
    face = made;
}

int FontFile::Face() const { return static_cast<int>(face->face_index); }

float FontFile::Ascent() const { return static_cast<float>(face->ascender) / face->units_per_EM; }
float FontFile::Descent() const { return static_cast<float>(face->descender) / face->units_per_EM; }
float FontFile::LineHeight() const { return static_cast<float>(face->height) / face->units_per_EM; }

unsigned FontFile::FindGlyph(char32_t character) const { return FT_Get_Char_Index(face, character); }

float FontFile::AdvanceOf(unsigned glyph) const {
    FT_Fixed advance = 0;
    // Unscaled, the advance is in font units: 1000 of 2000 give 0.5.
    if (FT_Get_Advance(face, glyph, FT_LOAD_NO_SCALE, &advance)) return 0;
    return static_cast<float>(advance) / face->units_per_EM;
}

std::vector<OutlineLine> FontFile::OutlineOf(unsigned glyph) const {
    Tracer tracer;
    constexpr FT_Outline_Funcs steps{Tracer::Move, Tracer::Line, Tracer::Conic, Tracer::Cubic, 0, 0};
    // The face has one slot for glyphs, which the next load overwrites. A failure halfway gives no
    // lines at all.
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) ||
        face->glyph->format != FT_GLYPH_FORMAT_OUTLINE ||
        FT_Outline_Decompose(&face->glyph->outline, &steps, &tracer))
        return {};
    return std::move(tracer.lines);
}

}  // namespace engine
