/*
 * Drives a MovieChannel from its preparation to its release, with a small screen component in the
 * actor's place. The screen steps the channel once a frame, reports presses to it and notes the
 * fades it asks for. Play takes a name from the movie folder or else from the archive "stage", and
 * waits until the movie runs or has failed. NewChannel puts a fresh channel under the number 5,
 * which the snapshot tests use to read a state into something that has no past.
 */
#include "game/core/system_api.h"
#include "game/input/input_manager.h"
#include "tests/movies/movie_fixture.h"
#include "tests/support/damage.h"

namespace mirelane {
namespace {

using testing::Contains;
using testing::HasSubstr;
using State = MoviePlayerState;

/// Steps its movie as an actor does.
class TestScreen final : public Component, public IMovieScreen {
public:
    Ref<MovieChannel> channel;
    // Each fade is noted as its kind and its tenths of a second, so kind 2 over 0.5 seconds reads
    // "2:5 ".
    std::string fades;
    bool pressed = false;

    void BindMovieChannel(const Ref<MovieChannel>& bound) override { channel = bound; }
    void FadeMovie(std::int32_t kind, float seconds) override {
        fades += std::to_string(kind) + ":" + std::to_string(ToInt(seconds * 10)) + " ";
    }
    bool IsPressed() const override { return pressed; }
    void Update() override {
        // The reference turns null once the channel is destroyed, so a screen may outlive it.
        if (channel) channel->Step(Clock::Delta());
    }
};

class MovieChannelTest : public MovieTest {
protected:
    MovieChannelTest() { NewChannel(); }

    void NewChannel() {
        channel = MovieManager::FindOrCreate(5);
        channel->Setup(&screen);
    }
    /// What scripts do to play the movie of an actor.
    void Play(const std::string& name, bool loop = false) {
        // Prepare refuses a name that is no file of the movie folder, and the name is then looked
        // up in the archive.
        if (!channel->Prepare(name)) channel->Play("stage", name);
        StepUntil([&] { return channel->StartPlayback(loop, false); });
        // A movie that can't be played never starts, so being finished has to end the wait too.
        StepUntil([&] { return channel->player->video->IsPlaying() || channel->IsFinished(); });
    }

    // Initialised before the constructor's body, which already hands the screen to the first
    // channel.
    TestScreen& screen = GameObject::New("screen").AddComponent<TestScreen>();
    Ref<MovieChannel> channel;
};

TEST_F(MovieChannelTest, PlaysFilesAndClips) {
    for (const std::string name : {"lanterns.webm", "lamps"}) {
        Play(name);
        EXPECT_TRUE(channel->IsPlaying());
        Step();
        EXPECT_FALSE(channel->IsPreparing());
        // A release over no time ends the movie within the call, without another step.
        channel->Release(0, 0);
        EXPECT_TRUE(channel->IsFinished());
        EXPECT_EQ(channel->FileName(), "");
    }
}

TEST_F(MovieChannelTest, NobodyWaitsForWhatCannotBePlayed) {
    for (const std::string name : {"missing", "broken", "empty"}) {
        // Emptied for each name, so that a message of an earlier round can't satisfy the check.
        log.clear();
        NewChannel();
        Play(name);
        Step();
        EXPECT_FALSE(channel->IsPreparing()) << name;
        EXPECT_THAT(log, Contains(HasSubstr("\"" + name + "\"")));
    }
}

TEST_F(MovieChannelTest, FadesItsSoundWithTheActor) {
    Play("lanterns.webm");
    channel->Release(2, 0.5f);
    EXPECT_EQ(screen.fades, "2:5 ");
    EXPECT_EQ(channel->releaseType, 2);
    Step(1, 0.25f);
    // After 0.25 of 0.5 seconds half the volume is left. The movie plays on until the fade is
    // over.
    EXPECT_FLOAT_EQ(channel->player->Volume(), 0.5f);
    EXPECT_TRUE(channel->IsPlaying());
    Step(1, 0.25f);
    EXPECT_TRUE(channel->IsFinished());
    EXPECT_EQ(channel->player->Volume(), 1);  // for the next one
}

TEST_F(MovieChannelTest, CuesEndItOnce) {
    Play("lanterns.webm");
    channel->AddCue(30, 9, 0);
    // This cue answers the press, and its 1 and 0.2 seconds become "1:2 ". Neither the other cue
    // with 28 nor a second frame with the press held adds another fade.
    channel->AddCue(28, 1, 0.2f);
    channel->AddCue(28, 2, 0);
    Step();
    EXPECT_EQ(screen.fades, "");
    screen.pressed = true;
    Step(2);
    EXPECT_EQ(screen.fades, "1:2 ");
}

TEST_F(MovieChannelTest, ANewOneTakesTheNumberAndThePlace) {
    Play("lanterns.webm");
    const Ref<MovieChannel> old = channel;
    const int place = old->player->index;
    NewChannel();
    EXPECT_EQ(MovieManager::GetChannel(5), channel);
    // The new channel has the old one's place at once, though the old one is still there. When
    // that goes in a later frame, it must not take the number or the place along.
    EXPECT_EQ(channel->player->index, place);
    Step(2);
    EXPECT_FALSE(old);
    EXPECT_EQ(MovieManager::GetChannel(5), channel);
    EXPECT_EQ(MoviePlayerPool::Get(place), channel->player);
}

TEST_F(MovieChannelTest, ASnapshotBeginsTheMovieAnew) {
    for (const std::string name : {"lanterns.webm", "lamps"}) {
        Play(name, true);
        channel->AddCue(28, 1, 0);
        ByteStreamWriter writer(1000);
        channel->WriteState(writer);
        ByteStreamReader reader(writer.Written());
        NewChannel();
        channel->ReadState(reader);
        EXPECT_EQ(reader.Remaining(), 0);
        StepUntil([&] { return channel->player->video->IsPlaying(); });
        // Ten seconds are longer than either movie, so one that had lost its loop would be
        // finished by now.
        Step(10, 1);
        EXPECT_TRUE(channel->IsPlaying());  // it still loops
        // The cue was added before the snapshot, so it must have come along for the press to end
        // the movie.
        screen.pressed = true;
        Step();
        EXPECT_TRUE(channel->IsFinished());
        // Otherwise the next round's cue would fire in its first frame.
        screen.pressed = false;
    }
}

TEST_F(MovieChannelTest, WhatASnapshotOnlyFindsPreparedWaitsForItsStart) {
    const auto restore = [&] {
        ByteStreamWriter writer(1000);
        channel->WriteState(writer);
        ByteStreamReader reader(writer.Written());
        NewChannel();
        channel->ReadState(reader);
    };
    for (const std::string name : {"lanterns.webm", "lamps"}) {
        NewChannel();
        if (!channel->Prepare(name)) channel->Play("stage", name);
        restore();
        StepUntil([&] { return channel->IsPrepared(); });
        // Some more frames give a wrong start the time to show itself.
        Step(10);
        EXPECT_FALSE(channel->IsPlaying()) << name;
        EXPECT_TRUE(channel->StartPlayback(false, false));
        // The same snapshot after StartPlayback does play, which shows that the request to start
        // is saved and not just the preparation.
        restore();
        StepUntil([&] { return channel->player->video->IsPlaying(); });
    }
}

TEST_F(MovieChannelTest, DamagedStatesDoNoHarm) {
    ByteStreamWriter ofChannel(1000), ofPlayer(1000);
    ofChannel.Value(std::string("stage"), std::string("gone.webm"), true, false, false, 0,
                    std::vector<MovieCue>{{28, 1, 0.5f}});
    // The names exist nowhere, so even an undamaged state leads to a movie that can't be found.
    ofPlayer.Value(State::Playing, 1.0f, 1.0f, 1.0f, true, 0, 4, std::string("gone"), std::string("gone"));
    const auto tryAll = [](const ByteStreamWriter& writer, auto& reads) {
        const auto written = writer.Written();
        ForEachDamage({written.begin(), written.end()}, [&](const Bytes& bytes) {
            // All the damaged forms are read into the same object, one after another, so each also
            // meets what the last one left behind.
            ByteStreamReader reader(bytes);
            reads.ReadState(reader);
        });
    };
    tryAll(ofChannel, *channel);
    tryAll(ofPlayer, *channel->player);
    Step(5);
    TakeErrors();  // of names that lie elsewhere, and of files that aren't there
}

TEST_F(MovieChannelTest, TheStoryCanEndAllAtOnce) {
    Play("lanterns.webm");
    Story::movies->Clear();
    EXPECT_TRUE(channel->IsFinished());
    // Clearing is a release of kind 0 over no time, and the actor hears of it like of any other.
    EXPECT_EQ(screen.fades, "0:0 ");
}

}  // namespace
}  // namespace mirelane
