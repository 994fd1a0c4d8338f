#pragma once

#include <span>

#include "engine/base/math.h"

namespace engine {

/// A texture on the graphics card. Its colours are multiplied by their alpha, so that pictures mix rightly,
/// also in textures that were drawn into and along the edges of what is cut out.
struct CardPicture {
    CardPicture(int width, int height);
    CardPicture(const CardPicture&) = delete;
    ~CardPicture();

    /// Sends whole rows of plain colours.
    void Write(int firstRow, int rowCount, std::span<const Color32> pixels);
    /// Drawn much smaller than it is, a picture takes its colours from smaller copies of itself. They are
    /// made anew each time they are switched on.
    void UseSmallerCopies(bool on);
    bool HasSmallerCopies() const { return smallerCopies; }
    /// To draw into or read from; made at the first call.
    unsigned Framebuffer();
    /// Whether it belongs to the display that is open now.
    bool IsCurrent() const;

    const int width, height;
    unsigned texture = 0;

private:
    unsigned framebuffer = 0;
    bool smallerCopies = false;
    unsigned session;
};

}  // namespace engine
