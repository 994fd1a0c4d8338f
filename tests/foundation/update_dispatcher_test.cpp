/*
 * Checks how handlers join and leave numbered groups, which RunUpdate goes through in rising
 * order. Joining and leaving take effect when the group has its turn, so requests made during a
 * pass still count for later groups. The remaining tests cover destroyed handlers, the single
 * dispatcher of a scene, and the frame time that the pass brings up to date.
 */
#include "game/foundation/update_dispatcher.h"

#include "game/foundation/game_time.h"
#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Records the groups it is called for; a test can set then to act in the middle of a pass.
struct Handler : Component, IUpdateHandler {
    std::vector<int> calls;
    std::function<void()> then;
    void OnUpdate(int group) override {
        calls.push_back(group);
        if (then) then();
    }
};

class DispatcherTest : public EngineTest {
protected:
    Handler& Make() { return GameObject::New("handler").AddComponent<Handler>(); }

    UpdateDispatcher& dispatcher = GameObject::New("system").AddComponent<UpdateDispatcher>();
    Handler &a = Make(), &b = Make();
};

TEST_F(DispatcherTest, JoiningAndLeavingCancelEachOther) {
    // The last argument asks for one call at once, before a pass has run.
    UpdateDispatcher::AddUpdateHandler(3, &a, true);
    EXPECT_THAT(a.calls, ElementsAre(3));
    UpdateDispatcher::AddUpdateHandler(3, &b);
    UpdateDispatcher::RemoveUpdateHandler(3, &b);
    dispatcher.RunUpdate();
    EXPECT_THAT(a.calls, ElementsAre(3, 3));
    EXPECT_THAT(b.calls, IsEmpty());
    UpdateDispatcher::RemoveUpdateHandler(3, &a);
    // Leaving and joining again before the next pass must leave one membership: the third call
    // shows that it was neither lost nor doubled.
    UpdateDispatcher::AddUpdateHandler(3, &a);
    dispatcher.RunUpdate();
    EXPECT_EQ(a.calls.size(), 3u);
    EXPECT_THROW(UpdateDispatcher::AddUpdateHandler(10, &a), IndexError);
    // The group is checked before the immediate call, so the refused handler is not called either.
    EXPECT_THROW(UpdateDispatcher::AddUpdateHandler(-1, &a, true), IndexError);
    EXPECT_EQ(a.calls.size(), 3u);
}

TEST_F(DispatcherTest, ALaterGroupSeesANewHandlerInTheSamePass) {
    UpdateDispatcher::AddUpdateHandler(5, &a);
    a.then = [&] {
        a.then = {};
        // Group 7 is still ahead while group 5 runs, so b is called in this pass. Group 2 has
        // already had its turn and must wait for the next one, which gives 7, then 2 and 7.
        UpdateDispatcher::AddUpdateHandler(7, &b);
        UpdateDispatcher::AddUpdateHandler(2, &b);
        UpdateDispatcher::RemoveUpdateHandler(5, &a);
    };
    dispatcher.RunUpdate();
    EXPECT_THAT(b.calls, ElementsAre(7));
    dispatcher.RunUpdate();
    EXPECT_THAT(b.calls, ElementsAre(7, 2, 7));
    EXPECT_THAT(a.calls, ElementsAre(5));
}

TEST_F(DispatcherTest, DestroyedHandlersAreForgotten) {
    UpdateDispatcher::AddUpdateHandler(0, &a);
    UpdateDispatcher::AddUpdateHandler(0, &b);
    dispatcher.RunUpdate();
    // The handler goes without signing off, so the dispatcher itself has to notice before the next
    // pass.
    Destroy(a.gameObject);
    Step();
    dispatcher.RunUpdate();
    EXPECT_THAT(b.calls, ElementsAre(0, 0));
}

TEST_F(DispatcherTest, OneManagerOfAKind) {
    // Asking for the instance first is what makes the second dispatcher go at the next step.
    EXPECT_EQ(UpdateDispatcher::Instance().Get(), &dispatcher);
    Ref<UpdateDispatcher> second = &GameObject::New("second").AddComponent<UpdateDispatcher>();
    Step();
    EXPECT_FALSE(second);
    Destroy(dispatcher.gameObject);
    Step();
    EXPECT_FALSE(UpdateDispatcher::HasInstance());
    // HasInstance asks silently; Instance is the one that logs a warning when there is none.
    EXPECT_THAT(log, IsEmpty());
    EXPECT_FALSE(UpdateDispatcher::Instance());
    EXPECT_THAT(log, ElementsAre("warning: UpdateDispatcher is not in the scene"));
}

TEST_F(DispatcherTest, AllWorkOfAFrameSeesTheSameTime) {
    // A stopwatch that was not started reads 0, here even before a GameTime exists.
    EXPECT_EQ(GameTime::GetStopwatch("never"), 0);
    dispatcher.gameObject->AddComponent<GameTime>();
    Step(1, 0.25f);
    EXPECT_EQ(GameTime::DeltaTime(), 0.25f);
    // A step alone leaves the time at 0.25; RunUpdate takes over the new 0.5, so handlers of one
    // pass share a value.
    Step(1, 0.5f);  // nobody runs the groups here
    EXPECT_EQ(GameTime::DeltaTime(), 0.25f);
    dispatcher.RunUpdate();
    EXPECT_EQ(GameTime::DeltaTime(), 0.5f);
    GameTime::StartStopwatch();
    EXPECT_LT(GameTime::GetStopwatch(""), 1);
}

}  // namespace
}  // namespace mirelane
