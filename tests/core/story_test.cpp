/*
 * Plays short scripts and checks what the story runtime keeps to while they run: unseen runs,
 * snapshots and saves, thread waits, named entries, launched scenes, the order of a frame's steps,
 * pointer targets and colours laid over the scene. A test writes a scene with Play, moves it on
 * with Step, GoOn or a direct call, and then reads messages->line, the notes of the script or the
 * errors. Noted and TakeErrors hand over what has gathered and empty it, so a bare call to Noted
 * clears the way for the next check. The runtime is reached through static interfaces, so each
 * phase of a test starts from the state the phase before it left.
 */
#include "game/core/scene/scene_launcher.h"
#include "game/core/scene/screen_fade_overlay.h"
#include "game/core/scene/ui_screen_d.h"
#include "game/core/story/scene_geometry_helper.h"
#include "game/effects/camera_rig.h"
#include "game/resources/asset_bundle_manager.h"
#include "tests/core/story_fixture.h"

namespace mirelane {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using enum ThreadStateApi::WaitFlag;

class RunningStoryTest : public StoryTest {};

TEST_F(RunningStoryTest, RunsUnseenToItsEnd) {
    // The loop counts i up to 50, the first value for which i < 50 fails, so the last note reads
    // 50.
    Play("scene main en \"One.\" en \"Two.\" Note(1) int i while i < 50 { i++ Wait() } Note(i)");
    int calls = 0;
    // The call returns false while there is more to run, and fast forward has to stay on in
    // between. The limit of 1000 turns a run without an end into a failure instead of a hang.
    while (!GameStateController::Instance()->RunScriptUntilIdle()) {
        EXPECT_TRUE(SystemApi::IsFastForward());
        ASSERT_LT(++calls, 1000);
    }
    // Both notes carry the mark "unseen", the one after the two lines and the one after the loop.
    EXPECT_EQ(Noted(), "1 unseen 50 unseen");
    EXPECT_FALSE(SystemApi::IsFastForward());
}

TEST_F(RunningStoryTest, WhoEndsAnUnseenRunIsSeenAgain) {
    // This loop never ends by itself, so only something from outside can stop the run.
    Play("scene main en \"One.\" while 1 { Note(1) Wait() }");
    GameStateController& controller = *GameStateController::Instance();
    EXPECT_FALSE(controller.RunScriptUntilIdle());
    EXPECT_TRUE(SystemApi::IsFastForward());
    // Once skipping is blocked, the next call gives up the unseen run and reports true, although
    // the script still has more to do.
    GameApi::SetSkipBlocked(true);
    EXPECT_TRUE(controller.RunScriptUntilIdle());
    EXPECT_FALSE(SystemApi::IsFastForward());
    // Throws away the notes of the unseen run, so the two frames that follow are judged alone.
    // They read "1 1", without the mark.
    Noted();
    Step(2);
    EXPECT_EQ(Noted(), "1 1");

    EXPECT_FALSE(controller.RunScriptUntilIdle());
    // Releasing the scene must switch fast forward off as well, because no later call of this run
    // would do it.
    SystemApi::ReleaseScene(true, true);  // in the middle of it
    EXPECT_FALSE(SystemApi::IsFastForward());
}

TEST_F(RunningStoryTest, ASnapshotBringsEverythingBack) {
    Play("scene main en \"One.\" en \"Two.\"");
    // These values differ from the ones set after the snapshot, so a field that the restore leaves
    // out shows up below.
    GameApi::GetDisplayState()->values = {0.5f, 0.25f, 1};
    GameApi::GetTint()->Set(0, 2, 1, 3, false);
    AdvanceApi::SetScriptOptionSecond(false);
    GameApi::SetMenuLock(true);
    ByteStreamWriter writer(1 << 20);
    GameApi::WriteState(writer);

    GameApi::GetDisplayState()->values = {0, 0, 0};
    GameApi::GetTint()->Set(0, 0, 0, 0, false);
    AdvanceApi::SetScriptOptionSecond(true);
    GameApi::SetMenuLock(false);
    GoOn();
    EXPECT_EQ(messages->line, 1);

    GameApi::RestoreAsync(ReaderOf({writer.Written().begin(), writer.Written().end()}));
    // A restore is spread over frames: it is under way as soon as it is asked for and must be over
    // within ten steps.
    EXPECT_TRUE(GameApi::IsRestoring());
    Step(10);
    EXPECT_FALSE(GameApi::IsRestoring());
    EXPECT_EQ(messages->line, 0);
    EXPECT_EQ(GameApi::GetDisplayState()->values[1], 0.25f);
    EXPECT_TRUE(GameApi::GetTint()->IsRunning(0));
    EXPECT_FALSE(AdvanceApi::GetScriptOptionSecond());
    EXPECT_TRUE(GameApi::IsMenuLocked());

    // Two that overlap don't hold each other up.
    const Bytes whole(writer.Written().begin(), writer.Written().end());
    GameApi::RestoreAsync(ReaderOf(whole));
    Step();
    // Asked for one frame after the first, while that may still be at work. Ten steps have to be
    // enough for both.
    GameApi::RestoreAsync(ReaderOf(whole));
    Step(10);
    EXPECT_FALSE(GameApi::IsRestoring());

    // One that is cut off is an error, but the story goes on.
    const auto half = writer.Written().first(writer.Written().size() / 2);
    GameApi::RestoreAsync(ReaderOf({half.begin(), half.end()}));
    Step(10);
    // A damaged snapshot is reported exactly once, and it must not leave IsRestoring set.
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_FALSE(GameApi::IsRestoring());
    GoOn();
    EXPECT_EQ(messages->line, 1);
}

TEST_F(RunningStoryTest, ASaveFindsItsLineInASceneThatHasChanged) {
    Play("scene main en \"One.\" Note(1) en \"Two.\" Note(2)");
    GoOn();
    const Bytes saved = EntryStore::WriteAll();
    // The new script has two notes before the first line and none between the lines, so a save
    // that counted script steps instead of lines would come out at the wrong place.
    Write("scene main Note(3) Note(3) en \"One.\" en \"Two.\" Note(4)");
    Noted();
    SystemApi::RequestRestore(saved, RestoreKind::Load, true);
    Step(30);
    EXPECT_EQ(messages->line, 1);
    GoOn();
    // Neither Note(3) shows up, so the way back to the line leaves no notes. Only the script after
    // "Two." does.
    EXPECT_EQ(Noted(), "4");
}

TEST_F(RunningStoryTest, ThreadsWaitForWhatTheyAreTold) {
    // The script writes a note in each frame in which it runs, so a frame without a note is one in
    // which thread 0 was held.
    Play("scene main int i while 1 { i++ Note(i) Wait() }");
    // Empties the notes, runs one frame and looks whether any were added. With several frames, the
    // result is true only if the thread was held in all of them.
    const auto isHeld = [](int frames = 1, float delta = 0.25f) {
        bool held = true;
        while (frames-- > 0) {
            Noted();
            RunFrame(delta);
            held = held && Noted().empty();
        }
        return held;
    };
    EXPECT_FALSE(isHeld());

    SystemApi::SetTimeScale(1);
    ThreadStateApi::SetTimedInputWait(0, true, 0.5f);
    // Two frames of 0.25 use up the limit of 0.5 and are both still held. The thread runs again in
    // the third.
    EXPECT_TRUE(isHeld(2));
    EXPECT_FALSE(isHeld());
    // When the limit runs out, the input wait has to go together with its timer. A flag left
    // behind would hold the thread or colour its next wait.
    for (const auto flag : {InputWait, InputTimeout, TimerWait, UnscaledTimer})
        EXPECT_FALSE(ThreadStateApi::GetWaitFlag(0, flag));

    sound->voice = 3;
    ThreadStateApi::SetVoiceWait(0, 3, 0.1f, true);
    // Three frames make 0.75, well over the 0.1 given above, yet the thread stays held as long as
    // voice 3 is the current one. Another voice lets it go.
    EXPECT_TRUE(isHeld(3));
    sound->voice = 4;
    EXPECT_FALSE(isHeld());

    ThreadStateApi::SetWaitFlag(0, TransitionWait, true);  // there is none
    // A wait for something that isn't there must not hold the thread for even one frame, and its
    // flag is dropped on the way.
    EXPECT_FALSE(isHeld());
    EXPECT_FALSE(ThreadStateApi::GetWaitFlag(0, TransitionWait));
    ThreadStateApi::SetHold(0, true);
    EXPECT_TRUE(isHeld());
    ThreadStateApi::SetHold(0, false);
    EXPECT_FALSE(isHeld());

    ThreadStateApi::SetWaitingMarked(0, true);
    // The frame has to run first, which the order of the operands ensures: the flag must still be
    // set after it.
    EXPECT_TRUE(isHeld() && ThreadStateApi::GetWaitFlag(0, InputWaitMarked));
    // UpdateWaits answers true while the thread still has to wait. Once SetWaiting ends the wait,
    // it answers false and the marked flag is gone too.
    EXPECT_TRUE(ThreadStateApi::UpdateWaits(0));
    ThreadStateApi::SetWaiting(0, false);
    EXPECT_FALSE(ThreadStateApi::UpdateWaits(0) || ThreadStateApi::GetWaitFlag(0, InputWaitMarked));

    // The next timer counts its own way.
    ThreadStateApi::SetTimerWait(0, true, 5, true);
    ThreadStateApi::SetTimerWait(0, false, 0, false);
    // The first timer was unscaled and this one is not, so UnscaledTimer must not be left over
    // from the first.
    ThreadStateApi::SetTimerWait(0, true, 5, false);
    EXPECT_FALSE(ThreadStateApi::GetWaitFlag(0, UnscaledTimer));
    ThreadStateApi::SetTimerWait(0, false, 0, false);

    // Going on ends the time limits of those that waited for the player, and no other timer.
    ThreadStateApi::SetTimedInputWait(0, true, 5);
    ThreadStateApi::SetTimerWait(1, true, 5, false);
    // The thread number -1 stands for no single thread. Thread 0 loses the timer that came with
    // its input wait, while the plain timer of thread 1 keeps running.
    ThreadStateApi::SetWaiting(-1, false);
    EXPECT_FALSE(ThreadStateApi::GetWaitFlag(0, TimerWait));
    EXPECT_TRUE(ThreadStateApi::GetWaitFlag(1, TimerWait));
}

TEST_F(RunningStoryTest, NamedEntriesLiveAsLongAsTheyAreBusy) {
    // Counts down from 1 and is busy until nothing is left. It writes only the remaining time, so
    // its name has to be saved and brought back by the registry.
    struct Timer final : NamedEntry {
        float left = 1;
        bool IsBusy() override { return left > 0; }
        void Update(float deltaTime) override { left -= deltaTime; }
        void Stop() override { left = 0; }
        void Write(ByteStreamWriter& writer) override { writer.Value(left); }
        void Read(ByteStreamReader& reader) override { reader.Value(left); }
    };
    Play("scene main while 1 { Wait() }");
    const auto make = [](const std::string&, std::int32_t, bool) { return std::make_unique<Timer>(); };
    EXPECT_TRUE(NameRegistry::RegisterFactory(3, make));
    // A kind keeps its first factory, and a second registration is refused. Kind 4 has none, so
    // nothing can be made of it.
    EXPECT_FALSE(NameRegistry::RegisterFactory(3, make));
    EXPECT_FALSE(NameRegistry::CreateEntry(4, "x", 0, false));
    EXPECT_TRUE(NameRegistry::CreateEntry(3, "wave", 7, true));
    // Half of the time is used up: 0.5 is left, the entry is still busy, and this is the state
    // written below.
    Step(1, 0.5f);
    EXPECT_TRUE(NameRegistry::IsBusy(3) && NameRegistry::IsBusy(-1) && !NameRegistry::IsBusy(4));

    ByteStreamWriter writer(1000);
    Story::names->WriteState(writer);
    // The first step brings the rest to 0 and ends the entry, so it can't be found any more.
    // Reading the state must therefore make a new one through the factory.
    Step(2, 0.5f);
    EXPECT_FALSE(NameRegistry::Find(3));
    ByteStreamReader reader(writer.Written());
    Story::names->ReadState(reader);
    ASSERT_TRUE(NameRegistry::Find(3));
    EXPECT_EQ(NameRegistry::Find(3)->name, "wave");
    EXPECT_EQ(static_cast<Timer*>(NameRegistry::Find(3))->left, 0.5f);
}

TEST_F(RunningStoryTest, ALauncherPlaysASceneAndEndsWithIt) {
    Add<AssetBundleManager>().LoadFontSetAsync({});  // none is as good as loaded
    Write("scene main en \"One.\" en \"Two.\"");
    auto& prefab = Prefab<UiScreenD>("launcher");
    auto& launcher = prefab.gameObject->AddComponent<SceneLauncher>();
    launcher.SetRecord("main", "");
    const auto ready = Opened(0, prefab);
    auto& group = Content<UiScreenD>(ready);
    // Loading takes a number of frames that isn't fixed, so this waits for the first line, but for
    // 300 frames at most.
    for (int i = 0; i < 300 && messages->line != 0; ++i) Step();
    EXPECT_EQ(messages->line, 0);
    GoOn();
    // The first GoOn only leads to "Two.", so the page must stay. The second goes past the last
    // line, which ends the scene and closes the page with it.
    EXPECT_TRUE(group.IsOpen());
    GoOn();
    Step(3);
    EXPECT_FALSE(group.IsOpen() || SystemApi::HasScene());

    // One that can't be had ends at once,
    const auto givesUp = [&](UiScreenD& opened) {
        // True only if the page closes by itself within 300 frames.
        for (int i = 0; i < 300 && opened.IsOpen(); ++i) Step();
        return !opened.IsOpen();
    };
    // The record is set on the prefab, so it counts for the page that is opened next.
    launcher.SetRecord("missing", "");
    EXPECT_TRUE(givesUp(Content<UiScreenD>(Opened(0, prefab))));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("has no script")));

    // and so does one that can't be led back to an earlier line.
    launcher.SetRecord("main", "");
    auto& last = Content<UiScreenD>(Opened(0, prefab));
    for (int i = 0; i < 300 && messages->line != 0; ++i) Step();
    Bytes damaged = EntryStore::WriteAll();
    // Half of a save can't be read, so the jump back must fail.
    damaged.resize(damaged.size() / 2);
    // Takes the scene away while the page stays open, as on the way to an earlier line.
    SystemApi::ReleaseScene(false, false);
    Step(10);
    EXPECT_TRUE(last.IsOpen());  // it waits for the line
    SystemApi::RequestRestore(damaged, RestoreKind::HistoryJump, false);
    EXPECT_TRUE(givesUp(last));
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(RunningStoryTest, EachFrameMovesItsPartsInOrder) {
    // Static, because the member functions of a local class can't use an ordinary local variable
    // of the function around it.
    static std::string steps;
    // Adds its letter in lower case for Step and in upper case for LateStep, so that one string
    // shows the order of both passes.
    struct Part final : Component, IStoryPart {
        char name = 0;
        void Step(float) override { steps += name; }
        void LateStep() override { steps += static_cast<char>(std::toupper(name)); }
    };
    const auto make = [&](char name) {
        Part& part = Add<Part>();
        part.name = name;
        return Ref<IStoryPart>(&part);
    };
    // Set in the reverse of the expected order, so the result can't come from the order in which
    // they were assigned.
    Story::picking = make('p');
    Story::drawOrder = make('d');
    Story::camera = make('c');
    Story::names = make('n');
    const auto frame = [&] {
        steps.clear();
        Step();
        return steps;
    };
    EXPECT_EQ(frame(), "");  // there is no story
    Play("scene main en \"One.\"");
    // All calls of Step come before the first LateStep, and both passes go in the same order.
    // Picking has no part in the late pass.
    EXPECT_EQ(frame(), "ncdpNCD");
    SystemApi::SetFastForward(true);
    // Fast forward leaves out picking, since nobody can point at anything during a skip.
    EXPECT_EQ(frame(), "ncdNCD");
    GameMain::SetPaused(true);
    // Fast forward is still on here. A pause stops every Step, but the late pass goes on.
    EXPECT_EQ(frame(), "NCD");
}

// A target whose place in the order and whose answer to the pointer are set by the test.
class Pick final : public PickTargetBase {
public:
    int order = 0;
    bool underPointer = true;
    int GetSortValue() override { return order; }
    bool TrackPointer(CameraRig&) override { return underPointer; }
};

TEST_F(RunningStoryTest, TheForemostTargetTakesThePointer) {
    auto& arbiter = Add<SceneGeometryHelper>();
    auto& back = Add<Pick>();
    back.order = 3;
    arbiter.Step(0);
    EXPECT_FALSE(back.isHit);  // there is no camera to see it through

    GameMain::Instance()->cameraRigs[0] = &Add<Camera>().gameObject->AddComponent<CameraRig>();
    arbiter.Step(0);
    EXPECT_TRUE(back.HitStarted());
    auto& front = Add<Pick>();
    // 5 is above the 3 of the other target, so this one is in front and takes the hit away from it
    // in the same step.
    front.order = 5;
    arbiter.Step(0);
    EXPECT_TRUE(front.isHit && back.HitEnded() && !back.pickAllowed);
    // An inactive target no longer takes part, so the pointer falls to the next one behind it.
    front.gameObject->SetActive(false);
    arbiter.Step(0);
    EXPECT_TRUE(back.isHit);
}

/// Shows its colour at once, and writes down what can be seen.
class TestColour final : public UiItemGroup, public IUiModalHandler {
public:
    TestColour() {
        showsPagesBelow = letsInputThrough = true;
        fadeInWhenBuilt = false;
    }
    // Shared by all objects of this class, so a test can read it without holding the page that was
    // opened. It changes only in Tell.
    static inline std::string seen;

    void SetActive(bool on) override { active = on, Tell(); }
    bool IsActive() override { return active; }
    bool IsBusy() override { return false; }
    void SetLevel(float) override {}
    void CaptureCover(const Ref<Texture>&, float) override {}
    void CaptureUncover(const Ref<Texture>&, float) override {}
    void Cover(Color, float) override {}
    void Uncover(Color, float) override {}
    // Takes on the end colour straight away and ignores the duration. A fade to red therefore
    // reads "red" from its start, and only the overlay itself knows when it is over.
    void FadeColour(Color, Color to, float) override { colour = to, Tell(); }
    void Stop() override {}
    void WriteState(ByteStreamWriter&) override {}
    void ReadState(ByteStreamReader&) override {}

private:
    // Being inactive or fully transparent comes first, then red decides. So {1, 0, 0, 1} gives
    // "red", and an opaque colour without red gives "black".
    void Tell() { seen = !active || colour.a == 0 ? "nothing" : colour.r > 0 ? "red" : "black"; }
    bool active = true;
    Color colour = Color::Black();
};

TEST_F(RunningStoryTest, AColourOverTheSceneComesBackWhenItsPageWasClosed) {
    const auto overlay = MakeOwned<ScreenFadeOverlay>();
    overlay->Open(5, Showing(Prefab<TestColour>("colour")));
    overlay->StartFade(Color::Clear(), Color::Black(), 0);  // too early
    Step(6);
    EXPECT_EQ(TestColour::seen, "nothing");
    EXPECT_TRUE(UiPageManager::IsMenuInputEnabled());
    constexpr Color red{1, 0, 0, 1};
    overlay->StartFade(Color::Clear(), red, 0);
    EXPECT_EQ(TestColour::seen, "red");
    // Closing hides the colour, but the page stays in the scene and is used again below.
    overlay->Close();
    EXPECT_EQ(TestColour::seen, "nothing");

    // A fade that comes back from a save is seen to end.
    overlay->StartFade(red, Color::Clear(), 1);
    ByteStreamWriter writer(200);
    overlay->WriteState(writer);
    // Closed between writing and reading, so that being active afterwards can only come from the
    // saved state.
    overlay->Close();
    ByteStreamReader reader(writer.Written());
    overlay->ReadState(reader);
    EXPECT_TRUE(overlay->IsActive());
    EXPECT_TRUE(Scene::Find<TestColour>()->IsActive());
    Step(2);
    EXPECT_FALSE(overlay->IsActive());
    EXPECT_FALSE(Scene::Find<TestColour>()->IsActive());

    // The page is closed without the overlay being told. The next fade has to get it back, for
    // which it has five frames.
    UiPageManager::ClosePage(Scene::Find<TestColour>());
    Step(5);
    overlay->StartFade(Color::Clear(), red, 0);
    Step(5);
    EXPECT_EQ(TestColour::seen, "red");

    // A page that it has let go is left alone.
    overlay->StartFade(red, Color::Clear(), 1);
    overlay->Detach();
    Step(2);
    overlay->StartFade(Color::Clear(), Color::Black(), 0);
    EXPECT_TRUE(Scene::Find<TestColour>()->IsActive());
    // Still the start of the fade before Detach. The later StartFade from clear was not taken up
    // at all.
    EXPECT_EQ(overlay->fromColour, red);
}

TEST_F(RunningStoryTest, WhatASceneWasCoveredWithDoesNotOutlastTheWayBack) {
    auto& colour = Prefab<TestColour>("colour");
    core->overlayOwner = colour.gameObject;
    core->Start();
    manager->fadeSettings.overlay = Showing(colour);
    Play("scene main en \"One.\" en \"Two.\" en \"Three.\"");
    // Covers the screen in black and makes sure of it, since both halves of the test depend on the
    // cover being there.
    const auto cover = [this] {
        SystemApi::SetCustomFadeColor(true);
        UiPageManager::StartFadeOut(Color::Black(), 0);
        Step(5);
        EXPECT_TRUE(UiPageManager::IsScreenCovered());
    };
    GoOn();
    SystemApi::StartOverlayFade(1, Color::Clear(), Color::Black(), 0);
    EXPECT_EQ(TestColour::seen, "black");
    cover();
    StepWhile(true, 2);
    Step(20);
    EXPECT_EQ(messages->line, 0);
    EXPECT_EQ(TestColour::seen, "nothing");
    EXPECT_FALSE(UiPageManager::IsFadeOverlayActive());

    // But a line that was covered when it was read is covered again.
    cover();
    GoOn();
    EXPECT_EQ(messages->line, 1);
    SystemApi::SetCustomFadeColor(false);
    UiPageManager::FadeIn(0);
    Step(5);
    GoOn();
    StepWhile(true, 2);
    Step(20);
    EXPECT_EQ(messages->line, 1);
    EXPECT_TRUE(UiPageManager::IsScreenCovered());
}

TEST_F(RunningStoryTest, SlidersBecomeTimes) {
    // Each row holds the slider's place, the wait time and the scale. Places outside 0 to 1 count
    // as the nearer end: -0.5 gives the same as 0, and 2 the same as 1. The scale falls evenly
    // from 2 to 0, while the wait time is still 0.737 of 0.928 halfway.
    const float cases[][3] = {{-0.5f, 0.928f, 2}, {0, 0.928f, 2}, {0.5f, 0.737f, 1}, {1, 0, 0}, {2, 0, 0}};
    for (const auto& [place, wait, speed] : cases) {
        EXPECT_NEAR(GameMain::SliderToWaitTime(place), wait, 0.001f) << place;
        EXPECT_NEAR(GameMain::SliderToScale(place), speed, 0.001f) << place;
    }
}

}  // namespace
}  // namespace mirelane
