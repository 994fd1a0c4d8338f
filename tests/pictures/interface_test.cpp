/*
 * Draws a nested interface on a screen of 160 by 120 and checks single points of the one resulting
 * picture. Rectangles are given from the middle of their parent and points from the middle of the
 * canvas, so the places below can be worked out by adding centres.
 */
#include "engine/interface/canvas.h"
#include "engine/interface/image.h"
#include "tests/pictures/drawn_test.h"

using namespace engine;

namespace {

class InterfaceDrawnTest : public DrawnTest {
protected:
    InterfaceDrawnTest() : DrawnTest({160, 120}) {
        GameObject& object = GameObject::New("canvas", nullptr, GameObject::Kind::Rect);
        canvas = &object.AddComponent<Canvas>();
        canvas->mode = Canvas::Mode::Camera;
        canvas->camera = &FlatCamera();
    }

    /// `place` counts from the middle of the parent.
    template <class T = Image>
    T& Add(Rect place, Color color, Component* parent = nullptr) {
        // Without a parent the graphic hangs directly on the canvas.
        GameObject& object = GameObject::New("graphic", parent ? parent->transform : canvas->transform,
                                             GameObject::Kind::Rect);
        T& graphic = object.AddComponent<T>();
        graphic.color = color;
        graphic.Rectangle().SetAnchoredPosition(place.Centre());
        graphic.Rectangle().SetSizeDelta(place.Size());
        return graphic;
    }
    /// A point of the canvas in the finished picture.
    static Color32 At(const Picture& picture, int x, int y) { return picture.At(80 + x, 60 + y); }

    Ref<Canvas> canvas;
};

}  // namespace

TEST_F(InterfaceDrawnTest, ImagesAreNestedTintedTurnedAndClipped) {
    const auto halves = TextureOf(2, 1, {red, blue});
    const auto right = MakeOwned<Sprite>(halves, Rect{1, 0, 1, 1});

    Image& panel = Add({-70, -50, 100, 100}, Color{0, 0.5f, 0, 1});
    // The panel's centre is (-20, 0), so this covers x -60 to -20 and y 10 to 30, red left of -40
    // and blue right of it.
    RawImage& picture = Add<RawImage>({-40, 10, 40, 20}, Color{0.5f, 1, 1, 1}, &panel);
    picture.texture = halves;
    Image& turned = Add({-40, -35, 40, 10}, Color::White(), &panel);
    turned.sprite = right;
    // Turned about its centre (-40, -30), it covers x -45 to -35 and y -50 to -10. Point (-55,
    // -30) would be blue if it still lay flat.
    turned.transform->SetLocalAngles({0, 0, 90});

    Image& window = Add({40, -20, 30, 40}, Color{0.25f, 0.25f, 0.25f, 1});
    // The window covers x 40 to 70 and y -20 to 20; the padding takes 5 from the left and 10 from
    // the bottom, for its children only.
    window.gameObject->AddComponent<RectMask>().padding = {5, 0, 0, 10};
    Add({-100, -100, 200, 200}, Color{1, 1, 1, 0.5f}, &window);

    const Picture shown = Frame();
    EXPECT_EQ(At(shown, 75, 55), black);
    EXPECT_EQ(At(shown, -65, -45), Color32(0, 127, 0));
    EXPECT_EQ(At(shown, -55, 20), Color32(127, 0, 0));
    EXPECT_EQ(At(shown, -25, 20), blue);
    EXPECT_EQ(At(shown, -40, -15), blue) << "it stands upright";
    EXPECT_EQ(At(shown, -55, -30), Color32(0, 127, 0));
    EXPECT_EQ(At(shown, 42, 0), Color32(63, 63, 63)) << "a mask leaves its own object alone";
    // Half white over 63 gives 63 / 2 + 255 / 2, about 159.
    EXPECT_NEAR(At(shown, 60, 0).r, 159, 1);
    EXPECT_EQ(At(shown, 60, -15), Color32(63, 63, 63));
    EXPECT_EQ(At(shown, 75, 0), black);
}
