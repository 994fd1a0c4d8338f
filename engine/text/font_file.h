#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/text/distance_field.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace engine {

/// A TTF, OTF or TTC file. Measures are parts of a text's size, but outlines are in pixels.
class FontFile {
public:
    /// How many pixels an outline has for the size of a text.
    static constexpr int pixels = 48;

    /// One of the faces in the file; a FormatError with the name when there is no such font.
    FontFile(std::string_view name, std::vector<std::uint8_t> file, int face);

    /// Another of the file's faces; when there is none such, a FormatError, and the old one stays.
    void SetFace(std::string_view name, int index);
    int Face() const;

    float Ascent() const;
    float Descent() const;  // below the baseline, and so mostly negative
    float LineHeight() const;

    /// Glyph 0 stands for all that the font lacks, and looks like it.
    unsigned FindGlyph(char32_t character) const;
    float AdvanceOf(unsigned glyph) const;
    std::vector<OutlineLine> OutlineOf(unsigned glyph) const;

private:
    struct End {
        void operator()(FT_LibraryRec_* library) const;
    };

    std::vector<std::uint8_t> file;  // read from as long as the font is used
    std::unique_ptr<FT_LibraryRec_, End> library;
    FT_FaceRec_* face = nullptr;  // the library's
};

}  // namespace engine
