/*
 * Checks how a component that should exist once becomes known, and what happens to a second one.
 * That depends on order: before Instance has been asked for, a second one is merely reported;
 * afterwards it is destroyed. Two related helpers follow, a reference that looks its component up
 * on an object, and a static slot that checks the type of what it is given.
 */
#include "game/foundation/singleton.h"

#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

class Harbourmaster final : public SingletonBehaviour<Harbourmaster> {
public:
    // Makes the instance known as soon as the component wakes. On an inactive object that waits
    // until the object is switched on.
    void Awake() override { CheckInstance(); }
};

using SingletonTest = EngineTest;

TEST_F(SingletonTest, IsFoundWhenItComesAndWhenItIsSwitchedOn) {
    EXPECT_FALSE(Harbourmaster::HasInstance());
    GameObject& first = GameObject::New("first");
    EXPECT_FALSE(Harbourmaster::HasInstance());
    first.AddComponent<Harbourmaster>();
    EXPECT_TRUE(Harbourmaster::HasInstance());
    Destroy(&first);
    Step();
    EXPECT_FALSE(Harbourmaster::HasInstance());

    GameObject& second = GameObject::New("second");
    second.SetActive(false);
    second.AddComponent<Harbourmaster>();
    EXPECT_FALSE(Harbourmaster::HasInstance());
    second.SetActive(true);
    EXPECT_TRUE(Harbourmaster::HasInstance());
}

TEST_F(SingletonTest, ASecondOneGoesOnlyWhenTheFirstWasAskedFor) {
    const auto add = [](const char* name) {
        return Ref(&GameObject::New(name).AddComponent<Harbourmaster>());
    };
    // The object is still on its way out when "first" arrives, with no step between, and must not
    // be reported as a rival.
    Destroy(add("leaving")->gameObject);
    const auto first = add("first");
    EXPECT_THAT(log, testing::IsEmpty());

    const auto second = add("second");
    Step();
    EXPECT_TRUE(first && second);
    EXPECT_THAT(log, testing::ElementsAre(AllOf(testing::HasSubstr("first"), testing::HasSubstr("second"))));

    // This call settles on the first one; from here on a newcomer is removed by the next step.
    EXPECT_EQ(Harbourmaster::Instance(), first);
    const auto third = add("third");
    Step();
    EXPECT_FALSE(third);
    EXPECT_EQ(Harbourmaster::Instance(), first);
}

TEST_F(SingletonTest, AComponentIsLookedUpAnewOnTheSameObject) {
    GameObject& object = GameObject::New("quay");
    ComponentRef<Harbourmaster> reference;
    reference.Bind(&object);
    EXPECT_FALSE(reference.Get()) << "it had none";
    const Ref<Harbourmaster> first = &object.AddComponent<Harbourmaster>();
    // Binding to the same object again must start a new search, although the last one found
    // nothing.
    reference.Bind(&object);
    EXPECT_EQ(reference.Get(), first);
    Destroy(first);
    Step();
    EXPECT_THROW(reference.Get(), NullReference);
    const Ref<Harbourmaster> second = &object.AddComponent<Harbourmaster>();
    // No Bind comes before this: the reference itself looks again once the component it had is
    // gone.
    EXPECT_EQ(reference.Get(), second);
}

TEST(StaticSingleton, TakesNothingOfAnotherClass) {
    struct Vessel {
        // The virtual destructor gives the class a runtime type, so a Vessel pointer can be told
        // to be a Ferry or not.
        virtual ~Vessel() = default;
    } raft;
    struct Ferry : Vessel {
    } ferry;
    StaticSingleton<Ferry>::SetInstanceTyped(static_cast<Vessel*>(&ferry));
    EXPECT_THROW(StaticSingleton<Ferry>::SetInstanceTyped(&raft), ArgumentError);
    EXPECT_EQ(StaticSingleton<Ferry>::Instance(), &ferry);
    // The ferry lives on this function's stack, so the static slot must let go of it before the
    // test ends.
    StaticSingleton<Ferry>::Clear();
}

}  // namespace
}  // namespace mirelane
