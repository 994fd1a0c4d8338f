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
    /// For a picture that stays: drawn much smaller, it takes its colours from smaller copies of itself.
    void MakeSmallerCopies();
    void DropSmallerCopies();
    /// To draw into or read from; made at the first call.
    unsigned Framebuffer();
    /// Whether it belongs to the display that is open now.
    bool IsCurrent() const;

    const int width, height;
    unsigned texture = 0;

private:
    unsigned framebuffer = 0;
    unsigned session;
};

}  // namespace engine
