/*
 * Checks how a view's opacity combines with that of its parents and how its animations replace
 * each other and end. The views change an Image on the same object, so the opacity cases step a
 * frame before they read its colour.
 */
#include "game/animation/looks/view_component.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

class ViewTest : public EngineTest {
protected:
    ViewTest() {
        GameObject::New("dispatcher").AddComponent<UpdateDispatcher>();
        GameObject::New("driver").AddComponent<DispatcherDriver>();
    }
    static ViewComponent& View(Transform* parent = nullptr) {
        GameObject& object = GameObject::New("view", parent, GameObject::Kind::Rect);
        object.AddComponent<Image>();
        auto& view = object.AddComponent<ViewComponent>();
        // Two factors of 0.5 give each view an opacity of 0.25 of its own, so a child under such a
        // parent shows 0.25 * 0.25 = 0.0625.
        view.colour.a = view.alphaFactor = 0.5f;
        return view;
    }
    static float Seen(ViewComponent& view) { return view.GetComponent<Image>()->color.a; }
};

TEST_F(ViewTest, OpacityMultipliesFromParentToChild) {
    ViewComponent& above = View();
    ViewComponent& view = View(above.transform);
    Step();
    EXPECT_FLOAT_EQ(Seen(view), 0.0625f);
    // Drops only one of the parent's two factors: 0.25 * 0.5 = 0.125. The effective scale still
    // contains both.
    view.ignoreParentAlpha = true;
    Step();
    EXPECT_FLOAT_EQ(Seen(view), 0.125f);
    EXPECT_FLOAT_EQ(view.GetEffectiveScale(), 0.0625f);
    view.transform->SetParent(nullptr);
    Step();
    EXPECT_FLOAT_EQ(Seen(view), 0.25f);
}

TEST_F(ViewTest, AnimationsEndAtTheirValue) {
    ViewComponent& view = View();
    DisplayAnim::PlayMaterialFade(view, 1, 0.1f);
    // 0.08 of 0.1 s, so the fade is caught shortly before its end.
    Step(2, 0.04f);
    EXPECT_TRUE(view.animating);
    const float stopped = view.alphaFactor;
    DisplayAnim::PlayColour(view, {1, 0, 0, 1}, 0);  // takes the place of the other
    Step(4, 0.04f);
    EXPECT_EQ(view.alphaFactor, stopped);
    EXPECT_EQ(view.colour, (Color{1, 0, 0, 1}));
    EXPECT_FALSE(view.animating);

    view.SetSlot(4, ValueAnimation::Create(23, EaseMode::In, 0, 0.75f).Play(0.1f));
    // The 0.2 s given here are longer than the animation's 0.1 s, so a single frame brings slot 4,
    // which drives alphaFactor, to its end.
    view.nextDeltaTime = 0.2f;
    Step();
    EXPECT_FLOAT_EQ(view.alphaFactor, 0.75f);
    EXPECT_FALSE(view.animating);
    EXPECT_THROW(view.SetSlot(5, {}), IndexError);
}

}  // namespace
}  // namespace mirelane
