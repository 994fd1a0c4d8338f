#include "engine/pictures/card/card_picture.h"

#include <algorithm>

#include <epoxy/gl.h>

#include "engine/pictures/card/card.h"

namespace engine {
namespace {

constexpr Color32 Multiplied(Color32 c) {
    const auto part = [&](unsigned channel) {
        return static_cast<std::uint8_t>((channel * c.a + 127) / 255);
    };
    return {part(c.r), part(c.g), part(c.b), c.a};
}

}  // namespace

CardPicture::CardPicture(int width, int height)
    : width(width), height(height), session(Card::Get()->session) {
    glGenTextures(1, &texture);
    Card::Get()->BindForChange(texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    for (const GLenum way : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, way, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
}

CardPicture::~CardPicture() {
    if (!IsCurrent()) return;  // it went with its display
    Card::Get()->Forget(texture);
    glDeleteTextures(1, &texture);
    if (framebuffer) glDeleteFramebuffers(1, &framebuffer);
}

bool CardPicture::IsCurrent() const { return Card::Get() && Card::Get()->session == session; }

void CardPicture::Write(int firstRow, int rowCount, std::span<const Color32> pixels) {
    static std::vector<Color32> multiplied;
    multiplied.resize(pixels.size());
    std::ranges::transform(pixels, multiplied.begin(), Multiplied);
    Card::Get()->BindForChange(texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstRow, width, rowCount, GL_RGBA, GL_UNSIGNED_BYTE,
                    multiplied.data());
}

void CardPicture::UseSmallerCopies(bool on) {
    Card::Get()->BindForChange(texture);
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
