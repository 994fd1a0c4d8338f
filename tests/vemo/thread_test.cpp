/*
 * Tries the mutex, the event flag and the thread class with real threads. The first two are used
 * before Init as well as after it. The thread tests hand the fixture's counter to their entry
 * functions as the argument, and watch it to learn how far a run has come.
 */
#include <atomic>
#include <chrono>
#include <string>
#include <vector>

#include "host.h"
#include "vemo_mutex_light.h"
#include "vemo_thread_mgr.h"

namespace vemo {
namespace {

using namespace std::chrono_literals;

TEST(MutexLight, LocksOnlyWhileActive) {
    vemo_MutexLight mutex;
    // Asks from another thread, because the owner may lock again and its own TryLock would tell
    // nothing. A lock that is gained goes back at once.
    const auto lockedByOther = [&] {
        bool taken = false;
        std::thread([&] {
            taken = mutex.TryLock();
            if (taken) mutex.Unlock();
        }).join();
        return !taken;
    };
    // Before Init this takes nothing, so it needs no Unlock.
    mutex.Lock();
    EXPECT_FALSE(mutex.TryLock());
    mutex.Init("lock");
    EXPECT_FALSE(lockedByOther());
    mutex.Lock();
    EXPECT_TRUE(mutex.TryLock());
    // Lock and TryLock each took the mutex once, so it stays held until the second Unlock.
    mutex.Unlock();
    EXPECT_TRUE(lockedByOther());
    mutex.Unlock();
    EXPECT_FALSE(lockedByOther());
}

TEST(EventFlag, WaitsForThePattern) {
    vemo_EventFlag flag;
    // Must return at once without Init, or the test would hang here.
    flag.Wait(1, true, true);
    EXPECT_FALSE(flag.Poll(1, true));

    flag.Init(std::string(70, 'x').c_str());
    EXPECT_EQ(flag.name.size(), 62u);
    // True means that a wait would still block: no bit is set yet.
    EXPECT_TRUE(flag.Poll(1, true));
    flag.Set(3);
    EXPECT_TRUE(flag.Poll(1, true)) << "another bit is set as well";
    EXPECT_FALSE(flag.Poll(1, false));
    // The wait takes its own bit away: 3 becomes 1, which now matches the pattern 1 exactly.
    flag.Wait(2, false, false);
    EXPECT_FALSE(flag.Poll(1, true)) << "only the awaited bit goes";

    flag.Cancel();
    // Bit 8 is never set, so only the cancel before it lets this wait return.
    flag.Wait(8, true, false);
    EXPECT_TRUE(flag.Poll(8, true)) << "a cancel lasts for one wait";

    // The flag may be set before or after the waiter gets there; it must wake either way.
    std::thread waiter([&] { flag.Wait(16, false, true); });
    flag.Set(16);
    waiter.join();
}

struct Threads : WithSystem {
    std::atomic<int> runs = 0;

    static void Count(const vemo_ThreadCall& call) { ++*static_cast<std::atomic<int>*>(call.argument); }
    static void CountOnce(const vemo_ThreadCall& call) {
        Count(call);
        call.self->Exit(0);
    }
    // Sleeps for an hour at a time, so a test ends soon only if the stop request also breaks off
    // the sleep.
    static void UntilStopped(const vemo_ThreadCall& call) {
        Count(call);
        while (!call.self->IsStopRequested()) call.self->Sleep(1h);
    }
};

TEST_F(Threads, RunOnceForEachStart) {
    vemo_Thread thread;
    EXPECT_FALSE(thread.Start());
    ASSERT_TRUE(thread.Create({.entry = Count, .argument = &runs}));
    EXPECT_EQ(thread.name, "VEMO_THREAD");
    EXPECT_FALSE(thread.IsRunning());
    for (int run = 1; run <= 100; ++run) {
        ASSERT_TRUE(thread.Start());
        // The first wait of a pair finds what the run before left behind.
        if (run % 2 == 0) thread.WaitFinished();
        while (thread.IsRunning()) std::this_thread::yield();
        ASSERT_EQ(runs, run);
    }
    std::atomic<int> other = 0;
    thread.SetArgumentAndStart(&other);
    thread.WaitFinished();
    EXPECT_EQ(other, 1);
}

TEST_F(Threads, CanBeReusedWhileTheLastRunIsStillEnding) {
    vemo_Thread thread;
    for (int run = 1; run <= 200; ++run) {
        // The counter goes up before Exit, so the old thread may still be leaving here. An update
        // comes between in every third round only, so reuse must work without one too.
        ASSERT_TRUE(thread.Create({.entry = CountOnce, .argument = &runs}));
        ASSERT_TRUE(thread.Start());
        while (runs < run) std::this_thread::yield();
        if (run % 3 == 0) vemo_SystemUpdate(0);
    }
    thread.Destroy();
    EXPECT_EQ(runs, 200);
}

TEST_F(Threads, StopEndsASleepAndARun) {
    vemo_Thread thread;
    ASSERT_TRUE(thread.Create({.entry = UntilStopped, .argument = &runs}));
    thread.Start();
    while (!runs) std::this_thread::yield();
    thread.RequestQuit();
    EXPECT_FALSE(thread.IsStopRequested());
    EXPECT_NE(*thread.ThreadIdAddress(), std::thread::id());
    thread.Destroy();
    EXPECT_FALSE(thread.Start()) << "the thread has left";
    thread.WaitFinished();
}

TEST_F(Threads, HaveSixtyFourPlacesThatUpdatesFreeAgain) {
    std::vector<vemo_Thread> threads(vemo_ThreadMgr::capacity);
    for (auto& thread : threads) ASSERT_TRUE(thread.Create({.entry = CountOnce, .argument = &runs}));
    vemo_Thread extra;
    const vemo_ThreadParam param{.entry = Count, .argument = &runs};
    // No thread has been started yet: creating one is enough to take a place.
    EXPECT_FALSE(extra.Create(param));

    threads[5].Start();
    while (!extra.Create(param)) std::this_thread::yield();
    vemo_SystemUpdate(0);
    // The place now belongs to `extra`, so the old handle must not start it. Its neighbour is
    // untouched.
    EXPECT_FALSE(threads[5].Start());
    EXPECT_TRUE(threads[6].Start());
}

}  // namespace
}  // namespace vemo
