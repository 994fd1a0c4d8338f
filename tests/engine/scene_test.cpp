/*
 * Runs small scenes frame by frame and compares the messages that components receive with the
 * expected order. The speaking components append to one shared list, and the fixture empties it
 * whenever a test reads it, so each expectation covers just what happened since the last reading.
 * Further tests cover handles to destroyed objects, errors thrown inside messages, the question
 * before quitting, and the arithmetic of transforms and anchored rectangles. Creating and
 * switching objects sends messages inside the call, while Start, the updates and the removal of
 * destroyed objects need a Step.
 */
#include "engine/scene/scene.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "tests/support/engine_test.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> heard;

struct Speaker : Component {
    void Awake() override { Say("Awake"); }
    void OnEnable() override { Say("OnEnable"); }
    void Start() override { Say("Start"); }
    void Update() override { Say("Update"); }
    void LateUpdate() override { Say("LateUpdate"); }
    void OnDisable() override { Say("OnDisable"); }
    void OnDestroy() override { Say("OnDestroy"); }

    void Say(std::string_view what) const { heard.push_back(gameObject->name + " " + std::string(what)); }
};
struct EarlySpeaker : Speaker {
    // Moves Start ahead of components with a higher number; the order of Update and LateUpdate
    // stays as it was.
    static constexpr int startNumber = -1;
};
struct Maker : Component {
    void Update() override {
        // The exchange lets just the first Update make an object; otherwise every frame would add
        // another speaker.
        if (!std::exchange(done, true)) GameObject::New("made").AddComponent<Speaker>();
    }
    bool done = false;
};
struct Greeter {
    virtual ~Greeter() = default;
    virtual int Greet() = 0;
};
struct Host : Component, Greeter {
    int greeted = 0;
    int Greet() override { return ++greeted; }
};
struct Broken : Component {
    // Throwing here leaves the component not awake, so its Update must not run and "never" must
    // not appear in the list.
    void Awake() override { throw StateError("no luck"); }
    void Update() override { heard.push_back("never"); }
};
struct Refuser : Component {
    bool OnApplicationQuit() override { return false; }
};

class SceneTest : public EngineTest {
protected:
    // The list is a global that outlives a test, so leftovers of an earlier one have to go before
    // the first message.
    SceneTest() { heard.clear(); }
    // Takes the messages out as it returns them. Calling it without using the result drops what
    // the preparation of a test caused.
    static std::vector<std::string> Heard() { return std::exchange(heard, {}); }
};

TEST_F(SceneTest, MessagesComeInOrder) {
    GameObject& object = GameObject::New("a");
    object.AddComponent<Speaker>();
    EXPECT_THAT(Heard(), ElementsAre("a Awake", "a OnEnable"));
    Step();
    EXPECT_THAT(Heard(), ElementsAre("a Start", "a Update", "a LateUpdate"));
    object.SetActive(false);
    EXPECT_THAT(Heard(), ElementsAre("a OnDisable"));
    Step();
    EXPECT_THAT(Heard(), IsEmpty());
    Destroy(&object);
    Step();
    // No second OnDisable comes, because the object was already switched off when it was
    // destroyed.
    EXPECT_THAT(Heard(), ElementsAre("a OnDestroy"));
}

TEST_F(SceneTest, TheWholeTreeWakesInTheCallAndParentsFirst) {
    GameObject& parent = GameObject::NewAsleep("parent");
    // The child gets its speaker before the parent does, so the expected order below can't come
    // from the order of adding. A parent that is asleep also keeps its new child silent.
    GameObject::New("child", &parent.GetTransform()).AddComponent<Speaker>();
    parent.AddComponent<Speaker>();
    EXPECT_THAT(Heard(), IsEmpty());
    parent.EnterScene();
    EXPECT_THAT(Heard(), ElementsAre("parent Awake", "parent OnEnable", "child Awake", "child OnEnable"));
}

TEST_F(SceneTest, StartWaitsUntilTheObjectIsActive) {
    GameObject& late = GameObject::New("late");
    late.AddComponent<Speaker>();
    late.SetActive(false);
    GameObject::New("first").AddComponent<Speaker>();
    GameObject::New("early").AddComponent<EarlySpeaker>();
    Heard();
    Step();
    // The lower startNumber puts early before first for Start alone. In the updates first leads,
    // as it was created earlier, and the inactive late gets nothing.
    EXPECT_THAT(Heard(), ElementsAre("early Start", "first Start", "first Update", "early Update",
                                     "first LateUpdate", "early LateUpdate"));
    late.SetActive(true);
    Heard();
    Step();
    // Although it was switched on last, late leads the updates again, because it was created
    // first. Its Start comes now, once, and the other two don't start a second time.
    EXPECT_THAT(Heard(), ElementsAre("late Start", "late Update", "first Update", "early Update",
                                     "late LateUpdate", "first LateUpdate", "early LateUpdate"));
}

TEST_F(SceneTest, WhatIsMadeDuringTheUpdatesStartsBeforeItIsDrawn) {
    GameObject::New("maker").AddComponent<Maker>();
    Step();
    // The made object misses the Update pass that created it, but its Start still runs before the
    // LateUpdate pass of the same frame. Hence there is a "made LateUpdate" and no "made Update".
    EXPECT_THAT(Heard(), ElementsAre("made Awake", "made OnEnable", "made Start", "made LateUpdate"));
}

TEST_F(SceneTest, DestroyedObjectsAnswerUntilTheFrameEnds) {
    GameObject& object = GameObject::New("a");
    Ref<Speaker> speaker = &object.AddComponent<Speaker>();
    Ref<GameObject> child = &GameObject::New("child", &object.GetTransform());
    Destroy(&object);
    // Destroying twice in a frame has to count as once; the single OnDestroy counted below depends
    // on it.
    Destroy(&object);
    EXPECT_TRUE(speaker);
    EXPECT_EQ(speaker->Name(), "a");
    EXPECT_FALSE(Scene::Find<Speaker>());  // searches leave it out already
    Step();
    EXPECT_FALSE(speaker);
    EXPECT_FALSE(child);
    // Reads the list directly because Awake and OnEnable are still in it, and only the number of
    // OnDestroy messages matters.
    EXPECT_EQ(std::ranges::count(heard, "a OnDestroy"), 1);
    EXPECT_THROW(speaker->Name(), NullReference);

    // A new object in the old place is another one.
    Step(3);
    std::vector<Ref<GameObject>> others;
    for (int i = 0; i < 8; ++i) others.emplace_back(&GameObject::New("b"));
    // The old handle has to stay empty even if one of the eight new objects received the child's
    // former address, so a handle can't be compared by bare address alone.
    EXPECT_FALSE(child);
    EXPECT_EQ(child, nullptr);
    EXPECT_NE(child, others[0]);
}

TEST_F(SceneTest, HandlesWorkForInterfaces) {
    Host& host = GameObject::New("a").AddComponent<Host>();
    Ref<Greeter> greeter = host.GetComponent<Greeter>();
    EXPECT_EQ(greeter->Greet(), 1);
    // Greeter is the second base of Host, so its part usually lies at another address than the
    // component itself. Going to the interface and back must still end at the same component.
    EXPECT_EQ(greeter.As<Host>(), Ref(&host));
    EXPECT_EQ(Ref<Greeter>(&host), greeter);
    auto greet = Bind(&host, &Host::Greet);
    EXPECT_EQ(greet(), 2);
    Destroy(&host);
    Step();
    EXPECT_EQ(greeter, nullptr);
    // Once its component is gone, the bound call returns 0 without running Greet, which would have
    // counted on to 3.
    EXPECT_EQ(greet(), 0);
}

TEST_F(SceneTest, AnErrorEndsOnlyItsMessage) {
    GameObject& object = GameObject::New("a");
    Broken& broken = object.AddComponent<Broken>();
    object.AddComponent<Speaker>();
    Heard();
    Step();
    // The report names the object, then the component type in brackets, then the text of the
    // exception. The speaker on the same object goes on undisturbed.
    EXPECT_THAT(TakeErrors(), ElementsAre("error: a (Broken): no luck"));
    EXPECT_FALSE(broken.IsAwake());
    EXPECT_THAT(Heard(), ElementsAre("a Start", "a Update", "a LateUpdate"));
}

TEST_F(SceneTest, OneRefusalStopsTheQuit) {
    GameObject::New("a").AddComponent<Host>();
    // Host doesn't override OnApplicationQuit, so the inherited answer has to allow quitting.
    EXPECT_TRUE(Scene::AskToQuit());
    GameObject::New("b").AddComponent<Refuser>();
    EXPECT_FALSE(Scene::AskToQuit());
}

TEST_F(SceneTest, PlacesFollowTheParent) {
    Transform& parent = GameObject::New("parent").GetTransform();
    Transform& child = GameObject::New("child", &parent).GetTransform();
    child.SetLocalPosition({1, 0, 0});
    EXPECT_EQ(child.Position(), Vector3(1, 0, 0));
    parent.SetLocalAngles({0, 0, 90});
    parent.SetLocalScale({2, 2, 2});
    // The parent's scale turns (1, 0, 0) into (2, 0, 0), and a quarter turn about z carries that
    // to (0, 2, 0).
    EXPECT_NEAR(child.Position().y, 2, 1e-5f);
    // Without a parent, local and world values are the same, so keeping the world place writes the
    // inherited 2 for position and scale into the child's own values.
    child.SetParent(nullptr, Transform::Keep::World);
    EXPECT_NEAR(child.LocalPosition().y, 2, 1e-5f);
    EXPECT_NEAR(child.LocalScale().x, 2, 1e-5f);
    parent.SetLocalScale({0, 1, 1});
    // A scale of 0 can't be undone by division; that axis gives 0 instead of infinity or not a
    // number.
    EXPECT_EQ(parent.ToLocal({3, 4, 5}).x, 0);
    // A transform can't move below its own child, as the tree would then contain a loop.
    EXPECT_THROW(parent.SetParent(&GameObject::New("below", &parent).GetTransform()), ArgumentError);
}

TEST_F(SceneTest, RectanglesHoldToTheirAnchors) {
    auto& root =
        static_cast<RectTransform&>(GameObject::New("root", nullptr, GameObject::Kind::Rect).GetTransform());
    root.SetSizeDelta({1920, 1080});
    auto& box =
        static_cast<RectTransform&>(GameObject::New("box", &root, GameObject::Kind::Rect).GetTransform());
    box.SetAnchors({0, 0}, {1, 0.5f});
    box.SetSizeDelta({-20, 0});
    // The anchors span the whole width and the lower half of the root, 1920 by 540, and the size
    // delta is added to that: 1920 - 20 = 1900. The lower half runs from -540 to 0, which puts its
    // centre at -270.
    EXPECT_EQ(box.Size(), Vector2(1900, 540));
    EXPECT_EQ(box.LocalPosition(), Vector3(0, -270, 0));
    EXPECT_EQ(box.GetRect(), Rect(-950, -270, 1900, 540));
    // Axis 0 is the width; the height of 540 stays.
    box.SetSize(0, 100);
    EXPECT_EQ(box.Size(), Vector2(100, 540));
    box.SetPivot({0, 0});  // keeps the anchored position, so the picture moves
    EXPECT_EQ(box.AnchoredPosition(), Vector2(0, 0));
    // The anchored position counts from the point of the anchor area that the pivot selects. With
    // pivot (0, 0) that is its lower left corner, (-960, -540).
    EXPECT_EQ(box.LocalPosition(), Vector3(-960, -540, 0));
    box.Fill({10, 20, 30, 40});
    // The margins are left, bottom, right and top, measured from the whole root and not from the
    // former anchors: 1920 - 10 - 30 = 1880 and 1080 - 20 - 40 = 1020. The pivot is still the
    // lower left corner, so it lands at (-960 + 10, -540 + 20).
    EXPECT_EQ(box.Size(), Vector2(1880, 1020));
    EXPECT_EQ(box.ToWorld({0, 0, 0}), Vector3(-950, -520, 0));
}

}  // namespace
}  // namespace engine
