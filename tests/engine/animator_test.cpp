/*
 * Checks how an animator moves objects by clips read from JSON, either through named states that
 * follow triggers and the ends of clips, or by mixing several clips by weight. The fixture loads a
 * door prefab from a bundle in memory; tests move time with Step or Advance and compare places,
 * pictures and the states a listener heard of. StateTime counts in lengths of the clip and not in
 * seconds.
 */
#include "engine/animators/animator.h"

#include "engine/assets/bundle.h"
#include "engine/base/errors.h"
#include "engine/interface/image.h"
#include "engine/pictures/encode.h"
#include "engine/prefab/prefab.h"
#include "tests/support/engine_test.h"
#include "tests/support/to_bytes.h"

using namespace engine;

namespace {

class Listener final : public Component, public IAnimatorWatcher {
public:
    std::vector<std::string> over;
    // Both events go into one list, so a test sees in what order states were over, whether they
    // had a clip or not.
    void OnStateLeft(Animator&, std::string_view state) override { over.emplace_back(state); }
    void OnEmptyState(Animator&, std::string_view state) override { over.emplace_back(state); }
};

/// A door with a lamp below it. Times and values are such that floats hold them exactly.
class AnimatorTest : public EngineTest {
protected:
    const std::vector<std::uint8_t> dot = EncodePng(Picture::Filled(1, 1, {255, 0, 0, 255}));
    const Ref<Bundle> bundle = new Bundle(
        "test.bundle",
        {{"dark.png", dot},
         {"lit.png", dot},
         {"open.clip", ToBytes(R"({
             "position": {"ease": "Linear", "0": [0, 0], "1": [8, 0], "2": [8, 4]},
             "lamp/position": {"ease": "Linear", "0": [0, 0], "2": [0, 8]},
             "lamp/Image.sprite": {"0": "dark", "0.5": "lit"},
         })")},
         {"swing.clip", ToBytes(R"({"loop": true, "length": 4, "position": {"0": [0, 2], "2": [0, 4]}})")},
         {"door.json", ToBytes(R"({
             "Animator": {"states": [
                 {"name": "shut"},
                 {"name": "opening", "clip": "open", "trigger": "open", "next": "swinging"},
                 {"name": "swinging", "clip": "swing"},
             ]},
             "children": {"lamp": {"size": [10, 10], "anchor": "top", "Image": {}}},
         })")}});

    static Ref<Bundle> Files(std::string_view clip) {
        return new Bundle("bad.bundle", {{"bad.clip", ToBytes(clip)}});
    }

    // Members are made in the order of their declaration, so the bundle must stay above the door,
    // and the door above its lamp and listener.
    Animator& door = Instantiate(bundle->Load<Animator>("door"));
    Transform& lamp = door.transform->Child(0);
    Listener& listener = door.gameObject->AddComponent<Listener>();
    Vector2 DoorPlace() const { return door.transform->LocalPosition().XY(); }
};

TEST_F(AnimatorTest, AClipChangesPlacesAndPicturesOverTime) {
    door.Play("opening");
    // Advancing by nothing shows the clip's start without moving time.
    door.Advance(0);
    const Ref<Image> image = lamp.GetComponent<Image>();
    EXPECT_EQ(image->sprite, bundle->Load<Sprite>("dark"));
    Step(1, 0.5f);
    EXPECT_EQ(DoorPlace(), Vector2(4, 0));
    EXPECT_EQ(image->sprite, bundle->Load<Sprite>("lit"));
    // For a rectangle a place means what it means in prefabs.
    EXPECT_EQ(dynamic_cast<RectTransform&>(lamp).AnchoredPosition(), Vector2(0, 2));
    // Now 1.5 s are over: x has reached 8, and y is half-way from 0 to 4. The last key makes the
    // clip 2 s long, so the state's time is 1.5 / 2 = 0.75.
    Step(1, 1);
    EXPECT_EQ(DoorPlace(), Vector2(8, 2));
    EXPECT_FLOAT_EQ(door.StateTime(), 0.75f);
}

TEST_F(AnimatorTest, StatesFollowTriggersAndTheEndOfClips) {
    Step();
    EXPECT_EQ(listener.over, std::vector<std::string>{"shut"});  // it has no clip to wait for
    EXPECT_GE(door.StateTime(), 1);

    door.SetEnabled(false);
    // While disabled the animator remembers the trigger but does not move. Once enabled, the whole
    // next second counts for the opening.
    door.SetTrigger("open");
    Step(1, 1);
    EXPECT_EQ(DoorPlace(), Vector2(0, 0));
    door.SetEnabled(true);
    Step(1, 1);
    EXPECT_EQ(DoorPlace(), Vector2(8, 0));
    listener.over.clear();
    // The start is given in clip lengths, so 0.5 means 1 s of 2, and one more second reaches the
    // end.
    door.Play("opening", 0.5f);  // the same state anew is none that was left
    EXPECT_FLOAT_EQ(door.StateTime(), 0.5f);
    Step(1, 1);
    EXPECT_EQ(listener.over, std::vector<std::string>{"opening"});

    Step(1, 1);  // half-way, slow at both ends
    EXPECT_EQ(DoorPlace(), Vector2(0, 3));
    // Time is now 3 s: after the last key at 2 the place stays until the length of 4 is reached.
    // Two seconds later 5 wraps round to 1, while the state's time goes on to 5 / 4 = 1.25.
    Step(1, 2);
    EXPECT_EQ(DoorPlace(), Vector2(0, 4));
    Step(1, 2);  // round again
    EXPECT_EQ(DoorPlace(), Vector2(0, 3));
    EXPECT_FLOAT_EQ(door.StateTime(), 1.25f);
    door.SetEnabled(false);
    Step(1, 1);
    EXPECT_EQ(DoorPlace(), Vector2(0, 3));

    EXPECT_THROW(door.Play("closing"), ArgumentError);
    EXPECT_THROW(door.SetTrigger("close"), ArgumentError);
}

TEST_F(AnimatorTest, ClipsAreMixedByTheirWeights) {
    GameObject& object = GameObject::New("mixed");
    Animator& animator = object.AddComponent<Animator>();
    // This object has no lamp, so the clip's lamp entries find nothing to change, which must not
    // stop the rest.
    for (const char* name : {"open", "swing"})
        animator.clips.emplace_back(bundle->Load<AnimationClip>(name), object);
    const auto show = [&](float first, float second) {
        animator.clips[0].weight = first;
        animator.clips[1].weight = second;
        animator.Advance(0);
        return object.GetTransform().LocalPosition().XY();
    };
    animator.Advance(1);  // (8, 0) and (0, 3)
    EXPECT_EQ(show(1, 0), Vector2(8, 0));
    // That is 0.75 * 8 and 0.25 * 3. Weights are divided by their sum, so a single weight of 0.5
    // below still gives the full (0, 3).
    EXPECT_EQ(show(0.75f, 0.25f), Vector2(6, 0.75f));
    EXPECT_EQ(show(0, 0), Vector2(6, 0.75f));  // nothing is seen of either, so all stays
    EXPECT_EQ(show(0, 0.5f), Vector2(0, 3));
}

TEST_F(AnimatorTest, MistakesInClipsAreNamed) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {R"({"place": {"0": 1}})", "there is no field place"},
        {R"({"lamp/Picture.sprite": {"0": 1}})", "there is no component class Picture"},
        {R"({"Image.material": {"0": "fade"}})", "a clip can't change Image.material"},
        {R"({"scale": {}})", "expected a value for at least one time"},
        {R"({"scale": {"soon": [1, 1]}})", "expected a number"},
    };
    for (const auto& [clip, message] : cases) {
        EXPECT_FALSE(Files(clip)->Load<AnimationClip>("bad"));
        EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr(message))) << clip;
    }
}

}  // namespace
