/*
 * Puts the title prefab alone on a test canvas and posts pointer events to it, to see the lantern
 * light up, ring and change its size, and then come to rest again once the pointer has left.
 */
#include "engine/assets/bundle.h"
#include "engine/assets/files.h"
#include "engine/base/paths.h"
#include "engine/prefab/prefab.h"
#include "game/screens/opening/lantern.h"
#include "tests/engine/interface_fixture.h"

using namespace engine;

namespace {

struct OpeningTest : InterfaceTest {
    // Opened in this order and held as long as the fixture lives; the test itself loads from the
    // last.
    const Ref<Bundle> fonts = Open("fonts"), windows = Open("windows"), bundle = Open("opening");

    static Ref<Bundle> Open(const std::string& name) {
        return Bundle::Open(JoinPath(Files::ContentFolder(), name + ".bundle"));
    }
};

TEST_F(OpeningTest, TheLanternAnswersThePointer) {
    Instantiate(bundle->Load<GameObject>("title"), canvas->transform);
    Step();
    const auto lantern = Scene::Find<mirelane::Lantern>();
    const auto bell = lantern->GetComponent<AudioSource>();
    const auto brightness = [&] { return lantern->GetComponent<Image>()->color.r; };
    EXPECT_LT(brightness(), 1);

    Input::Post(Input::MouseMove{{960, 880}});
    Step();
    EXPECT_EQ(brightness(), 1);
    EXPECT_FALSE(bell->IsPlaying());

    // Both events are posted before the next frame, so even a click that begins and ends within
    // one frame has to ring.
    Input::Post(Input::Press{MouseButton::Left});
    Input::Post(Input::Release{MouseButton::Left});
    Step(3);
    EXPECT_TRUE(bell->IsPlaying());
    EXPECT_NE(lantern->transform->LocalScale(), Vector3(1, 1, 1));

    Input::Post(Input::MouseMove{{100, 100}});
    // Sixty frames let the change of size run out, so that the scale is exactly 1 again.
    Step(60);
    EXPECT_LT(brightness(), 1);
    EXPECT_EQ(lantern->transform->LocalScale(), Vector3(1, 1, 1));
}

}  // namespace
