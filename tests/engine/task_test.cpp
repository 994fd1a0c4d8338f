/*
 * Follows tasks and coroutines of a component from the call that starts them to their end. The
 * body runs inside the call up to its first wait; after that Step tests the waits and resumes what
 * is ready. Both kinds belong to a component and end with it, and coroutines also end when their
 * object is switched off. The tests record progress in the worker's list, and read the reference
 * count of a shared pointer to see whether a suspended body has been released.
 */
#include "engine/tasks/waits.h"

#include <algorithm>

#include "tests/support/engine_test.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Worker : Component {
    std::vector<std::string> done;
    bool open = false;
    bool busy = false;
    int answer = 0;

    Task<> Simple(std::string name) {
        done.push_back(name + " begins");
        co_await Until([this] { return open; });
        done.push_back(name + " ends");
    }
    Task<> OneAtATime(std::string name) {
        co_await Until([this] { return !busy; });
        // Set right after the wait without another wait between, so the next task in line finds
        // the flag taken when its own condition is tested.
        busy = true;
        done.push_back(name);
    }
    Task<int> Compute() {
        co_await NextFrame();
        // Passes through both kinds of waiting: a frame of the engine, then a result from another
        // thread that comes back as the value of the task.
        co_return co_await OnWorker([] { return 42; });
    }
    Task<> Ask() { answer = co_await Compute(); }
    Task<> Fail() {
        co_await NextFrame();
        throw StateError("failed");
    }
    Task<> Catch() {
        try {
            // The exception is thrown a frame later than the call, so it has to travel through the
            // await to be caught here.
            co_await Fail();
        } catch (const StateError& error) {
            done.push_back(error.what());
        }
    }
    Coroutine Child() {
        done.push_back("child begins");
        co_await NextFrame();
        done.push_back("child ends");
    }
    Coroutine Parent() {
        co_await Child();
        done.push_back("parent goes on");
    }
};

class TaskTest : public EngineTest {
protected:
    Worker& worker = GameObject::New("worker").AddComponent<Worker>();
    // Refers to the worker's own list, so it must not be used once a test has removed the worker.
    std::vector<std::string>& done = worker.done;
};

TEST_F(TaskTest, RunsToItsFirstWaitInsideTheCall) {
    worker.open = true;
    Task<> task = worker.Simple("a");
    EXPECT_THAT(done, ElementsAre("a begins"));  // a condition is never tested inside the call
    EXPECT_TRUE(task.IsRunning());
    Step();
    EXPECT_THAT(done, ElementsAre("a begins", "a ends"));
    EXPECT_TRUE(task.IsDone());
}

TEST_F(TaskTest, OfSeveralThatWaitForOneFlagOnlyOnePasses) {
    worker.busy = true;
    worker.OneAtATime("first");
    worker.OneAtATime("second");
    worker.busy = false;
    // Three frames pass, and still the second waits, because the first set busy again when it got
    // through.
    Step(3);
    EXPECT_THAT(done, ElementsAre("first"));
    worker.busy = false;
    Step();
    EXPECT_THAT(done, ElementsAre("first", "second"));
}

TEST_F(TaskTest, ResultsAndErrorsReachWhoeverAwaits) {
    // The returned tasks are dropped, which doesn't stop them; the component keeps them going.
    worker.Ask();
    worker.Catch();
    while (worker.answer == 0) Step();
    EXPECT_EQ(worker.answer, 42);
    EXPECT_THAT(done, ElementsAre("failed"));
}

TEST_F(TaskTest, AnErrorThatNobodyAwaitsIsLogged) {
    worker.Fail();
    Step(2);
    // With no one awaiting the task, the error is reported under the object and component that own
    // it.
    EXPECT_THAT(TakeErrors(), ElementsAre("error: worker (Worker): failed"));
}

TEST_F(TaskTest, EndsSilentlyWithItsObject) {
    auto local = std::make_shared<int>(1);
    // The lambda captures nothing, because a suspended body would otherwise outlast its captures.
    // The worker passed first is the owner, and the pointer is kept only to be counted.
    const auto hold = [](Worker& owner, std::shared_ptr<int>) -> Task<> {
        co_await Until([&owner] { return owner.open; });
        owner.done.push_back("never");
    };
    hold(worker, local);
    Task<> stopped = hold(worker, local);
    // One count for local itself and one for each of the two suspended bodies.
    EXPECT_EQ(local.use_count(), 3);
    stopped.Stop();
    EXPECT_FALSE(stopped.IsRunning());
    Step();
    // The stopped body has let go of its copy, although the handle to the task still exists.
    EXPECT_EQ(local.use_count(), 2);
    // With the flag open, a body that was still resumed would go on and write "never". The
    // condition also reads the owner, so it must not be tested after the removal.
    worker.open = true;
    Destroy(worker.gameObject);
    Destroy(&worker);
    Scene::RemoveDestroyed();
    Step();
    EXPECT_EQ(local.use_count(), 1);
}

TEST_F(TaskTest, WorkerThreadsOutliveTheObjectThatAsked) {
    std::atomic<bool> go = false, finished = false;
    const auto ask = [](Worker&, std::atomic<bool>& go, std::atomic<bool>& finished) -> Task<> {
        std::vector<int> data(1000, 1);  // the work reads it after the object is gone
        // The work borrows data from the suspended body. Ending the task together with its object
        // may therefore release that body only after the work has returned.
        co_await OnWorker([&] {
            while (!go) std::this_thread::yield();
            finished = std::ranges::count(data, 1) == 1000;
        });
    };
    ask(worker, go, finished);
    Destroy(worker.gameObject);
    // The work is held back by go, so these frames remove the object while the thread is still
    // busy.
    Step(5);
    go = true;
    while (!finished) std::this_thread::yield();
    Step(2);
    // After the work is done, the postponed task has to leave the wait list too.
    EXPECT_EQ(WaitList::Of(Routine::Kind::Task).Count(), 0u);
}

TEST_F(TaskTest, WhoAwaitsAnEndedTaskEndsToo) {
    Worker& other = GameObject::New("other").AddComponent<Worker>();
    const auto wait = [](Worker& owner, Worker& other) -> Task<> {
        co_await other.Simple("inner");
        owner.done.push_back("never");
    };
    Task<> outer = wait(worker, other);
    Destroy(other.gameObject);
    Step(4);
    EXPECT_FALSE(outer.IsRunning());
    // Not running and not done together mean that the task was ended before its last line. The
    // inner task died with other, so outer can't go on although its own worker lives.
    EXPECT_FALSE(outer.IsDone());
    EXPECT_THAT(done, IsEmpty());
}

TEST_F(TaskTest, ANestedCoroutineHandsOverInTheFrameItEnds) {
    worker.Parent();
    EXPECT_THAT(done, ElementsAre("child begins"));
    // A single frame ends the child and resumes the parent; waiting for the parent's own turn
    // would cost another frame.
    Step();
    EXPECT_THAT(done, ElementsAre("child begins", "child ends", "parent goes on"));
}

TEST_F(TaskTest, SwitchingOffEndsCoroutinesButNotTasks) {
    worker.Parent();
    worker.Simple("task");
    done.clear();
    worker.open = true;
    worker.gameObject->SetActive(false);
    // Switching on again must not bring the coroutine back, so neither "child ends" nor "parent
    // goes on" may appear.
    worker.gameObject->SetActive(true);
    Step(2);
    EXPECT_THAT(done, ElementsAre("task ends"));
}

TEST_F(TaskTest, TimeAndFrameWaits) {
    const auto wait = [](Worker& owner) -> Task<> {
        co_await Seconds(0.5f);
        owner.done.push_back("half a second");
        co_await Frames(3);
        owner.done.push_back("three frames");
    };
    wait(worker);
    Step(4, 0.1f);
    EXPECT_THAT(done, IsEmpty());
    // Four frames make 0.4 seconds and this one 0.51. Passing the mark by 0.01 keeps rounding in
    // the sum from deciding the test.
    Step(1, 0.11f);
    EXPECT_THAT(done, ElementsAre("half a second"));
    // Counting starts after the frame in which the wait began: two frames aren't enough, the third
    // is.
    Step(2);
    EXPECT_EQ(done.size(), 1u);
    Step();
    EXPECT_EQ(done.size(), 2u);
}

}  // namespace
}  // namespace engine
