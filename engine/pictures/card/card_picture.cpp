/*
 * Keeps one texture on the graphics card together with what is known about its pixels. Write and
 * UseSmallerCopies both pass through BindForChange, which settles every waiting stroke that needs
 * the old state, gives the picture a new content number and binds the texture for the OpenGL calls
 * that follow. The opacity found while writing later lets Card::Draw skip what lies below. A Card
 * must be open when a picture is made, and one that outlives its card no longer touches OpenGL.
 */
#include "engine/pictures/card/card_picture.h"

#include <algorithm>

#include <epoxy/gl.h>

#include "engine/pictures/card/card.h"

namespace engine {
namespace {

constexpr auto IsFull = [](Color32 c) { return c.a == 255; };

// Rounds to the nearest: 200 at alpha 128 gives (25600 + 127) / 255 = 100. At alpha 255 a colour
// stays as it is, so Write can send opaque pixels without a copy.
constexpr Color32 Multiplied(Color32 c) {
    const auto part = [&](unsigned channel) {
        return static_cast<std::uint8_t>((channel * c.a + 127) / 255);
    };
    return {part(c.r), part(c.g), part(c.b), c.a};
}

/// As wide as the middle row allows, then as high as that width does.
Region FindOpaqueCore(std::span<const Color32> pixels, int width, int height) {
    const auto isOpaque = [&](int x, int y, int count = 1) {
        return std::ranges::all_of(pixels.subspan(static_cast<std::size_t>(y) * width + x, count), IsFull);
    };
    // Grows from the middle pixel; if that one isn't opaque, there is no core.
    Region core{width / 2, height / 2, 1, 1};
    if (!isOpaque(core.x, core.y)) return {};
    while (core.x > 0 && isOpaque(core.x - 1, core.y)) --core.x, ++core.width;
    while (core.XMax() < width && isOpaque(core.XMax(), core.y)) ++core.width;
    // A drawn edge is never quite straight.
    const int rim = core.width / 100;
    // A row 300 wide loses 3 at either end and keeps 294; below 100 nothing is cut.
    core.x += rim, core.width -= 2 * rim;
    while (core.y > 0 && isOpaque(core.x, core.y - 1, core.width)) --core.y, ++core.height;
    while (core.YMax() < height && isOpaque(core.x, core.YMax(), core.width)) ++core.height;
    return core;
}

// Shared by all pictures, which is what keeps their content numbers apart.
std::uint64_t lastContent = 0;

}  // namespace

CardPicture::CardPicture(int width, int height)
    : width(width), height(height), size(Whole().ToRect().Size()), session(Card::Get()->session) {
    glGenTextures(1, &texture);
    BindForChange();
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    for (const GLenum way : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, way, GL_CLAMP_TO_EDGE);
    // The default filter expects smaller copies, and without them the texture would be incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
}

CardPicture::~CardPicture() {
    if (!IsCurrent()) return;  // it went with its display
    // Strokes that wait elsewhere still need the texture, so they are painted before it is
    // deleted.
    Card::Get()->Forget(*this);
    glDeleteTextures(1, &texture);
    if (framebuffer) glDeleteFramebuffers(1, &framebuffer);
}

bool CardPicture::IsCurrent() const { return Card::Get() && Card::Get()->session == session; }

Region CardPicture::RealPixels(const Rect& rect) const {
    // With 1280 real pixels for 320 counted ones the factor is 4: x 10 and width 5 become 40 and
    // 20.
    const float x = static_cast<float>(width) / size.x, y = static_cast<float>(height) / size.y;
    return Region::Nearest({rect.x * x, rect.y * y, rect.width * x, rect.height * y});
}

// Leaves isOpaque alone, so whoever changes the pixels has to keep it right.
void CardPicture::MarkChanged() {
    content = ++lastContent;
    painted.Clear();
    opaqueCore = {};
    lastChange = {};
}

void CardPicture::BindForChange() {
    Card::Get()->FinishAllThatShow(*this);
    Card::Get()->Finish(*this);
    MarkChanged();
    // Bound last, since finishing other pictures binds textures of its own.
    glBindTexture(GL_TEXTURE_2D, texture);
}

void CardPicture::Write(int firstRow, int rowCount, std::span<const Color32> pixels) {
    const bool areOpaque = std::ranges::all_of(pixels, IsFull);
    // Some opaque rows can't make a picture opaque that wasn't; all rows together can.
    isOpaque = areOpaque && (isOpaque || rowCount == height);
    std::vector<Color32> multiplied(areOpaque ? 0 : pixels.size());
    if (!areOpaque) std::ranges::transform(pixels, multiplied.begin(), Multiplied);
    BindForChange();
    // Has to follow BindForChange, which empties the core. After a partial write it stays empty.
    if (!isOpaque && rowCount == height) opaqueCore = FindOpaqueCore(pixels, width, height);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstRow, width, rowCount, GL_RGBA, GL_UNSIGNED_BYTE,
                    areOpaque ? pixels.data() : multiplied.data());
}

void CardPicture::UseSmallerCopies(bool on) {
    // The pixels stay, but they are sampled differently from now on, so it counts as a change for
    // whoever shows them.
    BindForChange();
    if (on) glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, on ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    smallerCopies = on;
}

unsigned CardPicture::Framebuffer() {
    if (!framebuffer) {
        glGenFramebuffers(1, &framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    }
    return framebuffer;
}

}  // namespace engine
