/*
 * Gives picture tests a display, a small screen and short ways to put sprites on it. The display
 * is opened once for a whole suite, the screen size is set for each test, and a test then builds
 * its scene and compares the picture that a step of the engine leaves.
 */
#pragma once

#include "engine/app/screen.h"
#include "engine/pictures/camera.h"
#include "engine/pictures/display.h"
#include "engine/pictures/graphics.h"
#include "engine/pictures/renderer.h"
#include "engine/scene/transform.h"
#include "tests/support/engine_test.h"

namespace engine {

// Lets GoogleTest print colours in its messages; without the int the channels would come out as
// characters.
inline void PrintTo(Color32 c, std::ostream* out) {
    *out << '(' << int{c.r} << ", " << int{c.g} << ", " << int{c.b} << ", " << int{c.a} << ')';
}

inline constexpr Color32 red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, white{}, black{0, 0, 0};

/// Real pixels on a small screen, drawn by the graphics card or by the processor in its place.
class DrawnTest : public EngineTest {
protected:
    static void SetUpTestSuite() { Display::Open(); }
    static void TearDownTestSuite() { Display::Close(); }

    explicit DrawnTest(Vector2 screen = {16, 12}) { Screen::SetSize(screen); }
    // The size is shared by the whole program, so it mustn't outlast the test.
    ~DrawnTest() override { Screen::SetSize({1920, 1080}); }

    static Owned<Texture> TextureOf(int width, int height, std::vector<Color32> pixels) {
        return MakeOwned<Texture>(Picture{width, height, std::move(pixels)});
    }
    static Camera& FlatCamera() {
        Camera& camera = GameObject::New("camera").AddComponent<Camera>();
        camera.flat = true;
        return camera;
    }
    /// A unit for each pixel.
    static SpriteRenderer& Show(const Ref<Texture>& texture, Vector3 position = {}) {
        SpriteRenderer& renderer = GameObject::New("sprite").AddComponent<SpriteRenderer>();
        // The pivot is the middle, so a sprite with an odd side needs a position ending in .5 to
        // fill whole pixels.
        renderer.sprite = new Sprite(texture, {0, 0, texture->Size().x, texture->Size().y}, {0.5f, 0.5f}, 1);
        renderer.transform->SetPosition(position);
        return renderer;
    }
    Picture Frame() {
        Step();
        return Display::Read();
    }
};

}  // namespace engine
