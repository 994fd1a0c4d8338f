/*
 * Follows a MoviePlayer through its states, from Preparing over Prepared, Playing and Paused to
 * Finished, for files of the movie folder and for clips of the archive "stage". Players come from
 * a pool of sixteen places. What happens to the video shows in later frames, so the tests step
 * before they look, by a fixed count or until a state is reached. The tests of saved states write
 * them by hand or with WriteState, and mostly read them into another player of the pool.
 */
#include "engine/base/paths.h"
#include "game/core/game_main.h"
#include "game/foundation/parameters.h"
#include "game/platform/system_manager.h"
#include "tests/movies/movie_fixture.h"

namespace mirelane {
namespace {

using testing::Contains;
using testing::HasSubstr;
using State = MoviePlayerState;

class MoviePlayerTest : public MovieTest {
protected:
    void StepUntilIn(State state) {
        StepUntil([&] { return player.State() == state; });
    }
    // The base's constructor has already loaded the pool. This player takes place 0, so the next
    // one acquired gets 1.
    MoviePlayer& player = *MoviePlayerPool::Acquire();
};

TEST_F(MoviePlayerTest, PlaysAFileOfTheMovieFolder) {
    ASSERT_TRUE(player.Prepare("lanterns.webm"));
    EXPECT_EQ(player.State(), State::Preparing);
    // A player that is still preparing refuses a second start, even of the same file.
    EXPECT_FALSE(player.PlayFile("lanterns.webm"));
    Step();
    EXPECT_EQ(player.State(), State::Prepared);
    player.Stop();  // nothing plays yet
    EXPECT_EQ(player.State(), State::Prepared);
    EXPECT_TRUE(player.Play());
    player.SetVolume(1.5f);
    Step();
    EXPECT_EQ(player.State(), State::Playing);
    // The volume of 1.5 counts as 1, and 0.8 is what the source gets at full volume.
    EXPECT_FLOAT_EQ(player.GetComponent<AudioSource>()->volume, 0.8f);
    player.SetPaused(true);
    EXPECT_EQ(player.State(), State::Paused);
    // Ten seconds in a pause change nothing, while eight without it are enough to end the movie.
    // The end also clears the name of the file.
    Step(10, 1);
    EXPECT_EQ(player.State(), State::Paused);
    player.SetPaused(false);
    Step(8, 1);
    EXPECT_EQ(player.State(), State::Finished);
    EXPECT_EQ(player.FileName(), "");
}

TEST_F(MoviePlayerTest, IsAsLoudAsTheSoundsOfTheStory) {
    GameObject::New("settings").AddComponent<ParameterService>();
    // The player finds the setting by the key that GameMain names, so both the key and the
    // parameter service are needed.
    Add<GameMain>([](GameMain& game) { game.settingKeys.seVolumeKey = "effects"; });
    for (const float volume : {0.5f, 0.0f}) {
        Parameters::SetFloat("effects", volume);
        player.PlayFile("lanterns.webm");
        Step(2);
        // The setting scales the usual 0.8: 0.5 gives 0.4, and 0 gives silence.
        EXPECT_FLOAT_EQ(player.GetComponent<AudioSource>()->volume, 0.8f * volume);
    }
}

TEST_F(MoviePlayerTest, APauseRightAfterTheStartLasts) {
    player.PlayFile("lanterns.webm");
    // The video has not started yet, so the pause must hold back the start itself and not just a
    // running movie.
    player.SetPaused(true);
    Step(3);
    EXPECT_EQ(player.State(), State::Paused);
    player.SetPaused(false);
    Step(2);
    EXPECT_TRUE(player.video->IsPlaying());
}

TEST_F(MoviePlayerTest, FindsTheVariantOfALanguage) {
    // The process number keeps test runs at the same time from removing each other's file, as it
    // lies in the real content folder.
    const std::string name = "test-" + std::to_string(getpid()) + ".webm";
    const std::string folder = JoinPath(Files::ContentFolder(), "movies/en");
    std::filesystem::create_directories(folder);
    Files::Write(JoinPath(folder, name), ToBytes("no movie"));
    // The text in it is no movie, but Prepare only has to find the file; whether it can be played
    // shows later.
    EXPECT_TRUE(player.Prepare(name));
    std::filesystem::remove(JoinPath(folder, name));
    EXPECT_FALSE(player.Prepare(name));
    EXPECT_EQ(player.State(), State::Finished);
}

TEST_F(MoviePlayerTest, NeverLeavesTheMovieFolder) {
    // One name climbs out of the folder and one is absolute. Both are refused before anything is
    // prepared, and the error names them.
    for (const std::string& name :
         {std::string("../opening.bundle"), std::filesystem::absolute("check").string()}) {
        EXPECT_FALSE(player.Prepare(name));
        EXPECT_EQ(player.State(), State::Finished);
        EXPECT_THAT(TakeErrors(), Contains(HasSubstr(name)));
    }
}

TEST_F(MoviePlayerTest, ASavedBundleNeverLeavesTheContentFolder) {
    for (const std::string name : {"../player/movie", "/tmp/movie"}) {
        ByteStreamWriter writer(1000);
        // The values stand in the order in which ReadState takes them. After the three numbers,
        // true announces a clip of a bundle, followed by two numbers and two names.
        writer.Value(State::Playing, 1.0f, 1.0f, 1.0f, true, -1, 4, name, name);
        ByteStreamReader reader(writer.Written());
        player.ReadState(reader);
        EXPECT_FALSE(player.Handle());
        // A refused state leaves the player idle, unlike a refused Prepare, which leaves it
        // finished.
        EXPECT_EQ(player.State(), State::Idle);
        EXPECT_THAT(TakeErrors(), Contains(HasSubstr(name)));
    }
}

TEST_F(MoviePlayerTest, PlaysAClipOfAnArchive) {
    // The archive calls it "lamps": the folder, the capital and the ending make no difference.
    const ResourceHandlePtr handle = player.PrepareFromBundle("stage", "lake/Lamps.webm", 4);
    ASSERT_TRUE(handle);
    EXPECT_TRUE(player.Play());
    StepUntilIn(State::Playing);
    Step(1, 1);
    EXPECT_EQ(player.State(), State::Finished);
    // A finished clip keeps its handle, so it can play again without being prepared. Release is
    // what disposes of the handle.
    EXPECT_TRUE(player.Play());  // once more
    StepUntilIn(State::Playing);
    player.Release();
    EXPECT_TRUE(handle->IsDisposed());
    EXPECT_FALSE(player.PrepareFromBundle("stage", "missing", 4));
}

TEST_F(MoviePlayerTest, AClipCanBeStoppedRightAfterItsStart) {
    player.PrepareFromBundle("stage", "lamps", 4);
    StepUntilIn(State::Prepared);
    player.Play();
    // Play has been called but no frame has passed, so Stop must also cancel the start that is
    // due.
    player.Stop();
    Step(3);
    EXPECT_EQ(player.State(), State::Finished);
    EXPECT_FALSE(player.video->IsPlaying());
}

TEST_F(MoviePlayerTest, TakesTheClipOfTheLanguage) {
    Add<SystemManager>([](SystemManager&) {});
    TakeErrors();  // most of the game is missing
    SystemManager::SetLanguageIndex(1);
    // The plain name "dawn" is not in the archive; with this language the one ending in "-en" is
    // taken.
    const ResourceHandlePtr handle = player.PrepareFromBundle("stage", "dawn", 4);
    ASSERT_TRUE(handle);
    EXPECT_EQ(handle->path, "dawn-en");
}

TEST_F(MoviePlayerTest, WhatCannotBePlayedIsFinishedAndLogged) {
    for (const std::string name : {"broken", "empty"}) {
        log.clear();
        // The archive has an entry of this name, so there is a handle, and the failure comes only
        // when the content is opened. A missing file is finished at once instead.
        ASSERT_TRUE(player.PrepareFromBundle("stage", name, 4));
        StepUntilIn(State::Finished);
        EXPECT_THAT(log, Contains(HasSubstr("\"" + name + "\"")));
    }
    player.PlayFile("missing.webm");
    EXPECT_EQ(player.State(), State::Finished);
    EXPECT_THAT(log, Contains(HasSubstr("\"missing.webm\"")));
}

TEST_F(MoviePlayerTest, ASavedOneBeginsAnew) {
    const auto restore = [](const MoviePlayer& saved) {
        ByteStreamWriter writer(1000);
        saved.WriteState(writer);
        ByteStreamReader reader(writer.Written());
        // Another player takes the state, so the saved one goes on beside it and can be released
        // on its own.
        const Ref<MoviePlayer> restored = MoviePlayerPool::Acquire();
        restored->ReadState(reader);
        EXPECT_EQ(reader.Remaining(), 0);
        return restored;
    };
    player.PlayFile("lanterns.webm");
    player.SetVolume(0.5f);
    // Saved before a single frame has passed, so a start that is still due has to be saved as
    // well.
    const Ref<MoviePlayer> fromFile = restore(player);
    Step(2);
    EXPECT_TRUE(fromFile->video->IsPlaying());
    EXPECT_EQ(fromFile->Volume(), 0.5f);

    player.PrepareFromBundle("stage", "lamps", 4);
    player.Play();
    StepUntilIn(State::Playing);
    const Ref<MoviePlayer> fromArchive = restore(player);
    StepUntil([&] { return fromArchive->video->IsPlaying(); });
    player.Release();
    // The restored player holds a handle of its own, which the release of the first one must leave
    // alone.
    EXPECT_FALSE(fromArchive->Handle()->IsDisposed());
}

TEST_F(MoviePlayerTest, ASavedOneThatDidNotPlayDoesNotBegin) {
    // Each pair is a saved state and the one it should settle in. Preparing can't stay as it is,
    // since the file is prepared anew and then waits.
    for (const auto& [saved, after] :
         {std::pair(State::Preparing, State::Prepared), std::pair(State::Prepared, State::Prepared),
          std::pair(State::Paused, State::Paused)}) {
        ByteStreamWriter writer(1000);
        // Here false announces a file, so just its name follows.
        writer.Value(saved, 1.0f, 1.0f, 1.0f, false, std::string("lanterns.webm"));
        ByteStreamReader reader(writer.Written());
        const Ref<MoviePlayer> restored = MoviePlayerPool::Acquire();
        restored->ReadState(reader);
        StepUntil([&] { return restored->State() == after; });
        EXPECT_TRUE(restored->HasFile());
        EXPECT_FALSE(restored->video->IsPlaying());
    }
}

TEST_F(MoviePlayerTest, ThePoolGivesTheLowestFreePlace) {
    const Ref<MoviePlayer> second = MoviePlayerPool::Acquire();
    EXPECT_EQ(second->index, 1);
    // With places 0 and 1 taken these calls fill 2 to 15, and the next one finds nothing free.
    for (int place = 2; place < 16; ++place) EXPECT_EQ(MoviePlayerPool::AcquireForCamera({}), place);
    EXPECT_EQ(MoviePlayerPool::AcquireForCamera({}), -1);
    Destroy(second->gameObject);
    // The destroyed object stays until the next step, so it is Release that frees its place right
    // away.
    second->Release();
    const Ref<MoviePlayer> third = MoviePlayerPool::Acquire();
    EXPECT_EQ(third->index, 1);
    Step();  // the second one goes, but not with the place of the third
    EXPECT_EQ(MoviePlayerPool::Get(1), third);
}

}  // namespace
}  // namespace mirelane
