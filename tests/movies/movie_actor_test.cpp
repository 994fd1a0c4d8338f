/*
 * Plays movies through a MovieActor as a script would and judges the result by pixels of the drawn
 * frame. Play prepares and starts the movie, Pass moves the frame and the story's time on, and
 * IsSeenAt compares a pixel with the magenta background. Restore writes the registry to a
 * snapshot, clears it and reads it back, which replaces the actor. The fast forward flag belongs
 * to SystemApi and not to the actor, so each test that sets it also takes it back.
 */
#include "game/actors/kinds/movie_actor.h"

#include "engine/app/screen.h"
#include "engine/pictures/display.h"
#include "engine/tasks/workers.h"
#include "game/audio/movies/movie_manager.h"
#include "game/core/system_api.h"
#include "tests/actors/stage_fixture.h"

namespace mirelane {
namespace {

/// A movie of half a second and 18 x 10 pixels, on a stage of pure magenta.
class MovieActorTest : public StageTest {
protected:
    static void SetUpTestSuite() { Display::Open(); }
    static void TearDownTestSuite() { Display::Close(); }

    MovieActorTest() {
        Workers::KeepInStep(0);
        const Bytes movie = Files::Read("tests/movies/colours.webm");
        AddManager(
            WriteArchive("stage", {{"lamps", WriteZip(std::vector<ZipEntry>{{"lamps.webm", movie}})}}));
        Instantiate(OpenContentBundle("system")->Load<GameObject>("movies"));
        AddCore();
        Screen::SetSize({192, 108});
        Camera& camera = GameObject::New("camera").AddComponent<Camera>();
        camera.background = {1, 0, 1, 1};
        // The screen has 108 rows, so a unit is one pixel here. The movie at its own size covers
        // about 2 x 1 pixels around (96, 54), and a test that looks elsewhere must enlarge it
        // first.
        camera.transform->SetLocalPosition({0, 0, -93.53f});  // from here a unit is ten pixels of 1080
        IndexedObjectRegistry::ReplaceAt(2, DisplayKind::Movie, "", false);
        actor = IndexedObjectRegistry::GetAt(2)->object.As<MovieActor>();
    }
    // The size of the screen outlasts the fixture, so it is put back for the tests that follow.
    ~MovieActorTest() override { Screen::SetSize({1920, 1080}); }

    /// The story's time is that of the frame before.
    void Pass(float seconds) {
        // The first round's frame takes the seconds, and the second round's tick is the one that
        // hands them to the story. The last frame then draws what that tick changed.
        for (const float time : {seconds, 0.0f}) {
            Frame(time);
            SystemCore::Instance()->Tick();
        }
        Frame(0);
    }
    /// What a script does, until the movie can be seen.
    void Play(bool loop) {
        actor->PrepareMovie("stage", "lamps");
        // PlayMovie is asked again in each frame until it agrees, as preparing takes a while.
        StepUntil([&] { return actor->PlayMovie(loop, true); });
        StepUntil([&] { return actor->channel->player->video->IsPlaying(); });
        Pass(0);
    }
    /// From a snapshot.
    void Restore() {
        ByteStreamWriter writer(10000);
        registry->WriteState(writer);
        registry->Clear();
        Pass(0);
        ByteStreamReader reader(writer.Written());
        registry->ReadState(reader);
        // A remainder would mean that reading and writing disagree about the format.
        EXPECT_EQ(reader.Remaining(), 0);
        IndexedObjectRegistry::Reveal(-1);
        // Clearing removed the old actor, so the reference has to be fetched anew from its place.
        actor = IndexedObjectRegistry::GetAt(2)->object.As<MovieActor>();
    }
    static bool IsSeenAt(int x, int y) { return Display::Read().At(x, y) != Color32{255, 0, 255, 255}; }

    Ref<MovieActor> actor;
};

TEST_F(MovieActorTest, AppearsWithItsMovieAndHidesWithIt) {
    Pass(0);
    EXPECT_FALSE(IsSeenAt(96, 54));
    Play(false);
    EXPECT_FLOAT_EQ(actor->view->transform->LocalScale().x * RendererView::pixelsPerUnit, 18);
    EXPECT_FALSE(IsSeenAt(5, 5));
    actor->SetProperty(ObjectProperty::SizeX, 1920);
    actor->SetProperty(ObjectProperty::SizeY, 1080);
    Pass(0);
    EXPECT_TRUE(IsSeenAt(5, 5));
    // An unfinished movie gives no value at all, which is not the same as 0. After its end the
    // value is 0 here, and 1 where StopMovie was called with 1.
    EXPECT_FALSE(actor->FinishMovie());
    Pass(1);
    EXPECT_FALSE(IsSeenAt(5, 5));
    EXPECT_EQ(actor->FinishMovie(), 0);
}

TEST_F(MovieActorTest, FadesOutBeforeItHides) {
    Play(true);
    actor->SetProperty(ObjectProperty::SizeY, 1080);
    actor->StopMovie(1, 1);
    Pass(0.5f);
    // Half of the fade of one second has passed. The next 0.6 seconds go beyond its end, and only
    // then is the actor hidden.
    EXPECT_FLOAT_EQ(actor->colours.opacity, 0.5f);
    EXPECT_TRUE(IsSeenAt(96, 54));
    Pass(0.6f);
    EXPECT_FALSE(IsSeenAt(96, 54));
    EXPECT_TRUE(actor->hidden);
    EXPECT_EQ(actor->FinishMovie(), 1);
}

TEST_F(MovieActorTest, NobodyWaitsForAMovieThatIsMissing) {
    actor->PrepareMovie("stage", "missing");
    // Agreeing at once matters, because a script that keeps asking would otherwise hang on a movie
    // that can't come.
    EXPECT_TRUE(actor->PlayMovie(false, false));
    EXPECT_TRUE(actor->FinishMovie());
    EXPECT_TRUE(actor->hidden);
}

TEST_F(MovieActorTest, ARunThroughTheStoryWaitsForNoMovie) {
    Play(true);
    // It loops and so would not end by itself; the fast forward alone changes the answer.
    EXPECT_FALSE(actor->FinishMovie());
    SystemApi::SetFastForward(true);
    EXPECT_TRUE(actor->FinishMovie());
    SystemApi::SetFastForward(false);
}

TEST_F(MovieActorTest, ASnapshotBringsItBack) {
    Play(true);
    actor->SetProperty(ObjectProperty::SizeY, 1080);
    Restore();
    StepUntil([&] { return actor->channel->player->video->IsPlaying(); });
    Pass(2);
    // Only the height was set, so the movie is a narrow column: it reaches (96, 5) but not (5,
    // 54). Two seconds are four times its length, so it also still loops.
    EXPECT_TRUE(IsSeenAt(96, 5));
    EXPECT_FALSE(IsSeenAt(5, 54));
}

TEST_F(MovieActorTest, WhatTheStoryDidUnseenShowsAfterwards) {
    SystemApi::SetFastForward(true);
    actor->PrepareMovie("stage", "lanterns.webm");
    // During the run nothing waits for the movie, yet the start and the loop are remembered and
    // take effect after the snapshot.
    EXPECT_TRUE(actor->PlayMovie(true, true));
    SystemApi::SetFastForward(false);
    Restore();
    StepUntil([&] { return actor->channel->player->video->IsPlaying(); });
    EXPECT_TRUE(actor->channel->IsLooping());

    SystemApi::SetFastForward(true);
    actor->StopMovie(1, 1);
    SystemApi::SetFastForward(false);
    Restore();
    Pass(2);
    // The reference may be null after restoring, so both no actor and one without a playing movie
    // are accepted.
    EXPECT_FALSE(actor && actor->IsMoviePlaying());
    EXPECT_FALSE(IsSeenAt(96, 54));
}

}  // namespace
}  // namespace mirelane
