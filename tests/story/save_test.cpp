/*
 * Saves a story, ends the game and loads in a second run, then compares text, picture, settings,
 * variables and music with what was there before. A GameRun in its own block is over before the
 * next one starts, and both work in the same test folder. SaveApi works over several frames, so a
 * request is followed by steps until IsBusy is false, and only then is the status or the pending
 * data looked at. Loading leaves data pending and opening the story takes it up, unless a test
 * asks for the restore itself. Bad saves must lead to a notice and a fresh start.
 */
#include "engine/particles/particle_system.h"
#include "engine/pictures/decode.h"
#include "engine/pictures/display.h"
#include "game/actors/indexed_object_registry.h"
#include "game/actors/kinds/movie_actor.h"
#include "game/audio/sound_manager.h"
#include "game/core/game_main.h"
#include "game/core/system_api.h"
#include "game/foundation/parameters.h"
#include "game/platform/saves/save_manager.h"
#include "game/platform/saves/system_data_saver.h"
#include "game/platform/system_manager.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

struct SaveTest : FolderTest {
    // A failed ASSERT leaves a test before its own Display::Close, so the display is closed here
    // too. It also runs after tests that never opened it.
    ~SaveTest() override { Display::Close(); }

    /// How much of one picture is another colour in the other; somebody may blink.
    static double Difference(const Picture& a, const Picture& b) {
        // The loop counts by the first picture and reads both, so they must have the same size.
        std::size_t different = 0;
        for (std::size_t i = 0; i < a.pixels.size(); ++i) {
            const auto apart = [&](std::uint8_t Color32::*channel) {
                // The bytes become int before they are subtracted, so 3 - 250 is -247 and does not
                // wrap round.
                return std::abs(a.pixels[i].*channel - b.pixels[i].*channel) > 8;
            };
            different += apart(&Color32::r) || apart(&Color32::g) || apart(&Color32::b);
        }
        return static_cast<double>(different) / static_cast<double>(a.pixels.size());
    }
    /// How much of a small picture of the stage is darker or lighter than the screen, above the message
    /// window.
    static double DifferenceOfSmall(const Picture& small, const Picture& screen) {
        // The screen must be a whole multiple of the small picture. A width of 1920 over 240 would
        // give 8, so 64 pixels of the screen are averaged for one small pixel.
        const int times = screen.width / small.width;
        int different = 0, all = 0;
        // The first two fifths of the rows and the last tenth of the columns are left out. Of 100
        // rows, 40 to 99 are compared.
        for (int y = small.height * 2 / 5; y < small.height; ++y)
            for (int x = 0; x < small.width * 9 / 10; ++x, ++all) {
                int light = 0;
                // One counter walks the whole square: with 8 pixels a side, i = 19 is column 3 of
                // row 2.
                for (int i = 0; i < times * times; ++i)
                    light += screen.At(x * times + i % times, y * times + i / times).g;
                different += std::abs(small.At(x, y).g - light / (times * times)) > 20;
            }
        return static_cast<double>(different) / all;
    }
    /// Fireflies are never in the same place twice. Answers how many swarms there were.
    static std::size_t HideEffects() {
        const auto systems = GameMain::GetObjectRoot()->FindAllBelow<ParticleSystem>();
        // The systems are switched off and not removed, so the number returned can be compared
        // between the two runs.
        for (const auto& system : systems) system->SetEnabled(false);
        return systems.size();
    }
};

TEST_F(SaveTest, ASaveGoesOnInTheNextRun) {
    constexpr int slot = 7;
    std::string savedText, nextText;
    Picture seen;
    std::size_t effects = 0;
    {
        GameRun game;
        game.OpenStory();
        game.GoOn();
        Display::Open();  // faces are put together when somebody enters
        game.GoOn();
        savedText = game.CurrentText();
        game.Step(60);  // what moves comes to rest
        // The effects go before the picture is read; the second run does the same, or the
        // fireflies alone would make a difference.
        effects = HideEffects();
        EXPECT_GT(effects, 0u);
        game.Step(3);
        seen = Display::Read();

        SaveApi::SaveSlot(slot);
        game.StepUntil([] { return !SaveApi::IsBusy(); });
        EXPECT_EQ(SaveApi::GetStatus(), 0);
        Display::Close();
        // The line after the save is noted too, so the second run can show that the story goes on
        // from there and not only that the saved line appears.
        game.GoOn();
        nextText = game.CurrentText();

        // The setting goes into the system data, which are saved apart from the slot. The true
        // below means that a change was found to save.
        Parameters::SetFloat("text.speed", 1);
        EXPECT_TRUE(SystemDataSaver::SaveIfChanged());
        game.StepUntil([] { return !SystemDataSaver::IsBusy(); });
    }
    {
        GameRun game;
        game.WaitForTitle();
        EXPECT_EQ(Parameters::GetFloat("text.speed"), 1);

        SaveApi::StartListing();
        game.StepUntil([] { return !SaveApi::IsBusy(); });
        ASSERT_THAT(*SaveApi::GetResultList(), testing::SizeIs(1));
        SaveApi::LoadSlot(slot);
        game.StepUntil([] { return !SaveApi::IsBusy(); });
        ASSERT_EQ(SaveApi::GetStatus(), 0);
        EXPECT_EQ(SaveManager::Instance()->loadedTexts.text, savedText);
        const auto thumbnail = DecodePicture(SaveManager::Instance()->loadedThumbnail);
        ASSERT_TRUE(thumbnail);
        EXPECT_LT(DifferenceOfSmall(*thumbnail, seen), 0.01) << "Mira came with the line, and is there";

        // The display opens before the story does, since the restored people need their faces put
        // together as they enter.
        Display::Open();
        game.OpenStory();
        game.Step(60);
        EXPECT_EQ(game.CurrentText(), savedText);
        // As many swarms as before must have come back with the save.
        EXPECT_EQ(HideEffects(), effects);
        game.Step(3);
        // At most one pixel in 200 may differ, which leaves room for a blink.
        EXPECT_LT(Difference(seen, Display::Read()), 0.005);
        Display::Close();
        game.GoOn();
        EXPECT_EQ(game.CurrentText(), nextText);
    }
}

TEST_F(SaveTest, OlderSystemDataTakeNoVariablesAway) {
    {
        GameRun game;
        game.WaitForTitle();
        VariableTable& variables = *SystemManager::GetVariableTable();
        // An empty table set up afresh has only 10 variables and stands in for data from a smaller
        // table. Index 9 is its last one.
        variables = {};
        variables.EnsureInitialized();
        ASSERT_EQ(variables.Count(), 10);
        variables.SetInt(9, 7);
        ASSERT_TRUE(SystemDataSaver::SaveIfChanged());
        game.StepUntil([] { return !SystemDataSaver::IsBusy(); });
    }
    GameRun game;
    game.WaitForTitle();
    EXPECT_EQ(SystemManager::GetVariableTable()->GetInt(9), 7);
    // The next run must give the table its full 512 places again and keep the value that was read.
    EXPECT_EQ(SystemManager::GetVariableTable()->Count(), 512);
}

TEST_F(SaveTest, AQuestionIsAskedAgainInTheNextRun) {
    constexpr int slot = 1;
    {
        GameRun game;
        game.OpenStory();
        while (!game.CurrentText().starts_with("He holds")) game.GoOn();
        // The save is made with the answers open, so the next run has to open them again along
        // with the line.
        game.WaitForAnswers();
        SaveApi::SaveSlot(slot);
        game.StepUntil([] { return !SaveApi::IsBusy(); });
    }
    GameRun game;
    game.WaitForTitle();
    SaveApi::LoadSlot(slot);
    game.StepUntil([] { return !SaveApi::IsBusy(); });
    game.OpenStory();
    game.WaitForAnswers();
    EXPECT_THAT(game.CurrentText(), testing::StartsWith("He holds"));
    game.Tap(Key::DownArrow);
    game.Tap(Key::Enter);
    game.StepUntil([] { return !Story::AreChoicesOpen(); });
    game.WaitForLine();
    // The old text can still stand when the answers have closed, so the comparison waits until it
    // has changed.
    game.StepUntil([&] { return !game.CurrentText().starts_with("He holds"); });
    EXPECT_THAT(game.CurrentText(), testing::StartsWith("They smell"));
}

TEST_F(SaveTest, ASaveOfAnUnknownScriptIsRefusedAndForgotten) {
    {
        GameRun game;
        game.OpenStory();
        SaveApi::SaveSlot(1);
        game.StepUntil([] { return !SaveApi::IsBusy(); });
    }
    GameRun game;
    game.WaitForTitle();
    SaveApi::LoadSlot(1);
    game.StepUntil([] { return !SaveApi::IsBusy(); });
    constexpr std::size_t scriptNumberAt = 13;
    // One flipped bit makes the script number unknown while the rest of the save stays whole. The
    // pending data are handed out as const, hence the cast.
    const_cast<Bytes&>(*Story::saves->PendingLoadData()).at(scriptNumberAt) ^= 1;

    MarkerMenuScreen::OpenStory("evening");
    const auto notice = [] { return Scene::Find<NoticeWidgetController>(); };
    game.StepUntil([&] { return notice() && notice()->IsWaiting() && !UiPageManager::IsBusy(); });
    EXPECT_EQ(notice()->label->RawText(), SystemApi::GetTextByKey("error.load"));
    // The notice would be of no use behind the cover, so the cover must have gone by now.
    EXPECT_FALSE(UiPageManager::IsScreenCovered());
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("has no script")));
    game.Step(2);
    game.Tap(Key::Enter);
    // Opening the story again starts at its first line, which shows that the refused save is no
    // longer pending.
    game.OpenStory();
    EXPECT_THAT(game.CurrentText(), testing::StartsWith("When the water"));
}

TEST_F(SaveTest, WhereARunningStoryGivesWayToABadSaveAButtonLeadsToTheTitle) {
    GameRun game;
    game.OpenStory();
    // These are the bare bytes of the story, without the header of a save file, since
    // RequestRestore takes them directly.
    const Bytes save = EntryStore::WriteAll();
    constexpr std::size_t scriptNumberAt = 13;
    Bytes ofUnknownScript = save, cut = save;
    ofUnknownScript.at(scriptNumberAt) ^= 1;
    // Half of the data has its script number in place but ends too soon, so it fails at another
    // point than the first one.
    cut.resize(save.size() / 2);

    for (const Bytes& bad : {ofUnknownScript, cut}) {
        // As the menu does it, when the story has gone already.
        UiPageManager::FadeOut(0);
        SystemApi::ReleaseScene(false, false);
        SystemApi::RequestRestore(bad, RestoreKind::Load, false);
        const auto notice = [] { return Scene::Find<NoticeWidgetController>(); };
        game.StepUntil([&] { return notice() && notice()->IsWaiting() && !UiPageManager::IsBusy(); });
        EXPECT_EQ(notice()->label->RawText(), SystemApi::GetTextByKey("error.load"));
        // There is no story left to return to, so the notice must offer its third button; Enter on
        // it leads to where a story can be opened.
        EXPECT_TRUE(notice()->buttons[2]->gameObject->IsActive());
        EXPECT_FALSE(UiPageManager::IsScreenCovered());
        // Each bad save may report one error and no more. Taking the errors also empties the list
        // for the next pass.
        EXPECT_EQ(TakeErrors().size(), 1u);
        game.Step(2);
        game.Tap(Key::Enter);
        game.OpenStory();
        EXPECT_THAT(game.CurrentText(), testing::StartsWith("When the water"));
    }
}

/// What players have saved must go on loading. When this fails, a saved form has changed: read both forms, or
/// raise `SaveFileHeader::version`, and then make the file anew with
///
///     MAKE_SAVE=1 build/check/bin/test_story --gtest_filter=SaveTest.TheSaveThatIsKeptHereLoads
TEST_F(SaveTest, TheSaveThatIsKeptHereLoads) {
    const std::filesystem::path kept = before / "tests/story/kept.sav", slot = "save/slot1.sav";
    // An ASSERT inside a lambda leaves only the lambda, so the test itself runs on after a failure
    // here.
    const auto finish = [](GameRun& game) {
        game.StepUntil([] { return !SaveApi::IsBusy(); });
        ASSERT_EQ(SaveApi::GetStatus(), 0);
    };
    // Beside the people, one of each kind: each has a form of its own.
    constexpr int firstSlot = 20;
    // The value of a kind is added to 20, so each actor gets a place of its own and can be found
    // there again after loading.
    constexpr std::array kinds{DisplayKind::Image, DisplayKind::Portrait, DisplayKind::Texture,
                               DisplayKind::Movie};
    const auto actorOf = [](DisplayKind kind) {
        return IndexedObjectRegistry::GetActorAt(firstSlot + static_cast<int>(kind));
    };
    if (std::getenv("MAKE_SAVE")) {
        GameRun game;
        game.OpenStory();
        while (!game.CurrentText().starts_with("He holds")) game.GoOn();
        game.WaitForAnswers();
        for (const DisplayKind kind : kinds)
            IndexedObjectRegistry::ReplaceAt(firstSlot + static_cast<int>(kind), kind,
                                             kind == DisplayKind::Portrait ? "mira" : "lane-dusk", false);
        actorOf(DisplayKind::Movie).As<MovieActor>()->PrepareMovie("", "lanterns.webm");
        game.StepUntil(&Story::AreObjectsReady);
        // The actors were put in after the line had come, so the state is pushed once more, when
        // they are ready, for the save to hold them.
        EntryStore::PushState(false);
        SaveApi::SaveSlot(1);
        finish(game);
        std::filesystem::copy_file(slot, kept, std::filesystem::copy_options::overwrite_existing);
    }
    std::filesystem::create_directories(slot.parent_path());
    // A kept file that was just made is copied back as well, so the loading below is tested the
    // same way with or without MAKE_SAVE.
    std::filesystem::copy_file(kept, slot, std::filesystem::copy_options::overwrite_existing);
    GameRun game;
    game.WaitForTitle();
    SaveApi::LoadSlot(1);
    finish(game);
    game.OpenStory();
    game.WaitForAnswers();
    for (const DisplayKind kind : kinds) EXPECT_TRUE(actorOf(kind)) << static_cast<int>(kind);
    // The music must come back with the save as well.
    EXPECT_EQ(SoundManager::Instance()->CurrentBgm()->name, "MARSHLIGHT");
}

}  // namespace
}  // namespace mirelane
