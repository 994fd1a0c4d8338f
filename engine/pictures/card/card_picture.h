#pragma once

#include <span>

#include "engine/pictures/card/pass.h"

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

    Region Whole() const { return {0, 0, width, height}; }
    /// Of a rectangle in the pixels that the game counts.
    Region RealPixels(const Rect& rect) const;
    /// Another number after each change of its pixels; no two pictures share one.
    std::uint64_t Content() const { return content; }
    void MarkChanged();

    const int width, height;
    Vector2 size;  // as the game counts
    unsigned texture = 0;
    /// Known to let nothing through, once what waits is drawn.
    bool isOpaque = false;
    /// Of one that isn't: a part around its middle that is, such as the body of a panel.
    Region opaqueCore;
    /// Of a target: the content that it had before it was last painted, and where it differs from that.
    struct {
        std::uint64_t from = 0;
        std::vector<Region> regions;
    } lastChange;
    /// Of a target: what is yet to be drawn into it, and what alone has made it as it is.
    Pass waiting, painted;

private:
    void BindForChange();

    std::uint64_t content = 0;
    unsigned framebuffer = 0;
    bool smallerCopies = false;
    unsigned session;
};

}  // namespace engine
