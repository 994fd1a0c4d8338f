/*
 * Tests the engine's VideoPlayer with a movie of five colours that last a tenth of a second each,
 * so the colour shown tells the time it has reached. The listeners write each event into a list,
 * and the tests compare that list and the picture after steps of chosen length. Requests such as
 * Prepare and Play take effect in a later frame, which is why a step follows them. Clips of
 * bundles, sound alone, damaged data, the targets of the picture and the sound card's clock have
 * tests of their own, and the last one reads a MovieFile without a player.
 */
#include "engine/movies/video_player.h"

#include <algorithm>
#include <thread>

#include "engine/assets/bundle.h"
#include "engine/assets/files.h"
#include "engine/tasks/workers.h"
#include "tests/pictures/drawn_test.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr float length = 0.5f;  // of colours.webm, which has ten pictures a second

class VideoPlayerTest : public DrawnTest {
protected:
    VideoPlayerTest() {
        Workers::KeepInStep(0);
        player.SetFile("tests/movies/colours.webm");
        player.prepared.AddListener([this] { told.push_back("prepared"); });
        player.started.AddListener([this] { told.push_back("started"); });
        // The event comes at the end of each round, and a player that still plays then has begun
        // the next.
        player.endReached.AddListener([this] { told.push_back(player.IsPlaying() ? "next round" : "end"); });
        player.failed.AddListener([this](const std::string&) { told.push_back("failed"); });
    }

    void Start() {
        player.Play();
        Step();
        // Forgets "prepared" and "started", so that tests see only what comes after the start.
        told.clear();
    }
    /// The name of the colour that the picture mostly has.
    std::string Shown() const {
        // Rows begin at the bottom, so the last pixel is the upper right one, far from the white
        // corner.
        const Color32 c = player.GetTexture()->Pixels().back();
        constexpr std::pair<std::string_view, Color32> colours[] = {
            {"red", red}, {"green", green}, {"blue", blue}, {"black", black}, {"yellow", {255, 255, 0}}};
        for (const auto& [name, colour] : colours)
            if (std::abs(c.r - colour.r) + std::abs(c.g - colour.g) + std::abs(c.b - colour.b) < 12)
                return std::string(name);
        return testing::PrintToString(c);
    }

    VideoPlayer& player = GameObject::New("movie").AddComponent<VideoPlayer>();
    std::vector<std::string> told;
};

TEST_F(VideoPlayerTest, TellsWhatHappensInLaterFrames) {
    player.Prepare();
    // Nothing is told within the call itself, so a listener can still be added after Prepare.
    EXPECT_THAT(told, IsEmpty());
    Step();
    EXPECT_THAT(told, ElementsAre("prepared"));
    EXPECT_TRUE(player.IsPrepared());
    EXPECT_EQ(player.Info().width, 18);
    EXPECT_EQ(player.Info().height, 10);
    EXPECT_EQ(player.Info().frameRate, 10);
    EXPECT_NEAR(player.Info().length, length, 0.02);

    player.Play();
    EXPECT_EQ(told.size(), 1);
    Step();
    EXPECT_THAT(told, ElementsAre("prepared", "started"));
    // One step that goes past the end by 0.1 seconds; the end is told once.
    Step(1, length + 0.1f);
    EXPECT_THAT(told, ElementsAre("prepared", "started", "end"));
    player.Play();
    Step();
    EXPECT_TRUE(player.IsPlaying());
    player.Stop();
    // Stop gives up the preparation too, while a movie that merely ended can be played again.
    EXPECT_FALSE(player.IsPrepared());
}

TEST_F(VideoPlayerTest, ShowsEachPictureAtItsTime) {
    Start();
    std::vector<std::string> shown{Shown()};
    for (int i = 1; i < 5; ++i) {
        // The first step is longer so that the times are 0.15, 0.25, 0.35 and 0.45, in the middle
        // of each picture, where rounding can't tip them into the next.
        Step(1, i == 1 ? 0.15f : 0.1f);
        shown.push_back(Shown());
    }
    EXPECT_THAT(shown, ElementsAre("red", "green", "blue", "black", "yellow"));
    // The white corner is the lower left one, and nothing else is.
    const auto pixels = player.GetTexture()->Pixels();
    // The last picture is yellow, which has no blue, so blue marks the white corner. Index 17 is
    // the lower right corner and 18 * 9 the upper left.
    EXPECT_GT(pixels[0].b, 100);  // colours run into each other in movies
    EXPECT_LT(pixels[17].b, 12);
    EXPECT_LT(pixels[18 * 9].b, 12);
}

TEST_F(VideoPlayerTest, APauseHoldsTheTimeAndTheStart) {
    player.Play();
    player.Pause();
    Step(3, 1);
    // The movie gets prepared during the pause, but it doesn't start until Play is called again.
    EXPECT_THAT(told, ElementsAre("prepared"));
    player.Play();
    Step();
    Step(1, 0.25f);
    player.Pause();
    Step(3, 1);
    // The time stands at 0.25, in the third picture. Three seconds of pause add nothing, and 0.1
    // more leads to 0.35 and the fourth.
    EXPECT_EQ(Shown(), "blue");
    player.Play();
    Step(1, 0.1f);
    EXPECT_EQ(Shown(), "black");
    EXPECT_THAT(told, ElementsAre("prepared", "started"));
}

TEST_F(VideoPlayerTest, LoopsUntilItIsToldNotTo) {
    player.loop = true;
    Start();
    Step(1, 0.55f);
    // 0.55 seconds are 0.05 into the second round, so this step reaches 0.15 and green. A step of
    // the whole length then ends at the same picture one round later.
    Step(1, 0.1f);
    EXPECT_EQ(Shown(), "green");
    Step(1, length);
    EXPECT_EQ(Shown(), "green");
    player.loop = false;
    Step(1, length);
    EXPECT_THAT(told, ElementsAre("next round", "next round", "end"));
}

TEST_F(VideoPlayerTest, PlaysClipsOfBundles) {
    const Ref<Bundle> bundle =
        new Bundle("movies.bundle", {{"lake/Colours.webm", Files::Read("tests/movies/colours.webm")},
                                     {"tone.webm", Files::Read("tests/movies/tone.webm")}});
    player.SetClip(bundle->Load<MovieClip>("colours"));
    Start();
    // The movie has to go on without its bundle once it has started.
    bundle->Unload();
    Step(1, 0.15f);
    EXPECT_EQ(Shown(), "green");
}

TEST_F(VideoPlayerTest, WithoutPicturesOnlyTimePasses) {
    player.SetFile("tests/movies/tone.webm");
    Start();
    EXPECT_FALSE(player.GetTexture());
    // The sound lasts 0.25 seconds: at 0.2 it still plays, at 0.3 it is over.
    Step(1, 0.2f);
    EXPECT_TRUE(player.IsPlaying());
    Step(1, 0.1f);
    EXPECT_THAT(told, ElementsAre("end"));
}

TEST_F(VideoPlayerTest, WhatIsNoMovieFails) {
    auto file = Files::Read("tests/movies/colours.webm");
    auto cut = file;
    cut.resize(100);
    const std::vector<std::uint8_t> text(1000, 'x');
    // No bytes at all, bytes that are no movie, and a movie cut off after its first 100. In each
    // case the one event is the failure, with no "prepared" before it.
    for (const auto& bytes : {std::vector<std::uint8_t>(), text, cut}) {
        const auto clip = MakeOwned<MovieClip>("broken", bytes);
        player.SetClip(clip);
        player.Play();
        Step();
        EXPECT_THAT(told, ElementsAre("failed")) << bytes.size();
        EXPECT_FALSE(player.IsPlaying());
        told.clear();
    }
    player.SetFile("missing.webm");
    player.Play();
    Step();
    EXPECT_THAT(told, ElementsAre("failed"));
}

TEST_F(VideoPlayerTest, ADamagedEndIsPassedOver) {
    auto file = Files::Read("tests/movies/colours.webm");
    // The first half stays whole, so the movie opens and starts, and the damage is met while it
    // plays.
    std::fill(file.begin() + static_cast<std::ptrdiff_t>(file.size() / 2), file.end(), 'x');
    const auto clip = MakeOwned<MovieClip>("damaged", file);
    player.SetClip(clip);
    player.loop = true;
    Start();
    // Two seconds are several rounds, so the player has to get past the damage more than once
    // before it is told to end.
    Step(20, 0.1f);
    player.loop = false;
    Step(10, 0.1f);
    EXPECT_EQ(told.back(), "end");
}

TEST_F(VideoPlayerTest, IsShownWhereItIsWanted) {
    Camera& camera = GameObject::New("camera").AddComponent<Camera>();
    camera.background = {0, 0, 1, 1};
    const auto screen = MakeOwned<RenderTexture>(18, 20);
    SpriteRenderer& sprite = GameObject::New("sprite").AddComponent<SpriteRenderer>();
    player.Play();

    player.target = Ref(&camera);
    Step();
    Picture seen = Frame();  // 16 x 12, so the movie leaves a row and a half free above and below
    EXPECT_GT(seen.At(8, 6).r, 240);
    EXPECT_EQ(seen.At(8, 0), blue);
    EXPECT_EQ(seen.At(8, 11), blue);

    player.target = Ref<RenderTexture>(screen);
    // With another target the camera gets its plain background back.
    seen = Frame();
    EXPECT_EQ(seen.At(8, 6), blue);
    seen = Graphics::Read(screen);
    // The texture is as wide as the movie and twice as high, so the picture fills rows 5 to 14.
    // Row 10 is red and row 4 stays black.
    EXPECT_GT(seen.At(8, 10).r, 240);
    EXPECT_EQ(seen.At(8, 4), black);

    player.target = Ref<Renderer>(&sprite);
    Step();
    // A renderer gets the picture as the main texture of its material.
    EXPECT_EQ(sprite.GetMaterial()->GetTexture(MaterialValue::MainTexture), player.GetTexture());
}

TEST_F(VideoPlayerTest, KeepsInStepWithASoundCard) {
    // The dummy driver takes sound without a real device, so the test also runs where there is
    // none.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(Mixer::OpenDevice());
    player.audio = &player.gameObject->AddComponent<AudioSource>();
    player.Play();
    // Frames that say far too little time: only the sound can bring it to its end.
    for (int i = 0; i < 5000 && (told.empty() || told.back() != "end"); ++i) {
        Step(1, 0.00001f);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    EXPECT_THAT(told, ElementsAre("prepared", "started", "end"));
    // The last picture stays after the end.
    EXPECT_EQ(Shown(), "yellow");
    Mixer::CloseDevice();
}

TEST(MovieFileTest, GivesItsSoundAsTheMixerWantsIt) {
    MovieFile file("tests/movies/tone.webm");
    std::size_t count = 0;
    float loudest = 0;
    while (const auto sound = file.NextSound()) {
        // Each piece must begin where the ones before it ended, so a gap or an overlap shows as a
        // wrong time.
        EXPECT_NEAR(sound->time, static_cast<double>(count) / Mixer::rate, 0.01);
        // The samples of two channels alternate, so half their number is the count to divide by
        // the rate.
        count += sound->pairs.size() / 2;
        for (const float sample : sound->pairs) loudest = std::max(loudest, std::abs(sample));
    }
    EXPECT_NEAR(static_cast<double>(count) / Mixer::rate, 0.25, 0.01);
    EXPECT_NEAR(loudest, 0.125f, 0.05f);
    file.Rewind();
    // The loop above has read to the end, where NextSound gives nothing; after Rewind it has to
    // give sound again.
    EXPECT_TRUE(file.NextSound());
}

}  // namespace
}  // namespace engine
