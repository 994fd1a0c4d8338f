/*
 * Checks what becomes of the player's settings and saves when files are damaged, blocked, shared
 * with a second game or written slowly, and when the game is left in the middle. A test prepares
 * the folder, lets a walker run the game up to a notice or window, and compares the files
 * afterwards. Several tests run the game more than once: each walker lives in its own block, so
 * one run is over before its file is changed for the next. Saving goes on over several frames, so
 * files are read only after a wait.
 */
#include <filesystem>
#include <string>

#include "engine/assets/files.h"
#include "engine/assets/folder_lock.h"
#include "game/core/scene/ui_menu_hook.h"
#include "game/core/system_api.h"
#include "game/foundation/process_flags.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/saves/save_thumbnail_service.h"
#include "game/platform/saves/system_data_saver.h"
#include "tests/days/lane_walker.h"
#include "tests/screens/options_player.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

/// What a player has gathered is kept, or the game says that it can't be.
struct KeepingTest : FolderTest {
    const ScopedValue<bool> quitting{ProcessFlags::quitting, false},
        allowed{ProcessFlags::quitAllowed, false};
    const std::filesystem::path settings = "save/system.dat";

    static void ExpectNotice(Walker& walker, const char* key) {
        const std::string text = walker.ReadNotice();
        EXPECT_EQ(text, SystemApi::GetTextByKey(key));
    }
    /// No file can take the place of a folder.
    void BlockSettings() const {
        std::filesystem::remove(settings);
        // The folder gets something inside because std::filesystem::remove would delete an empty
        // one.
        std::filesystem::create_directories(settings / "inside");
    }
};

TEST_F(KeepingTest, SettingsThatCannotBeReadAreKeptAndTheGameBeginsAnew) {
    std::filesystem::create_directory("save");
    Files::Write(settings.string(), Bytes(100, 7));
    Walker walker;
    walker.BeginWith("boot");
    ExpectNotice(walker, "error.settings");
    walker.WaitForWindow("first-language");
    walker.StepUntil([] { return !SystemDataSaver::IsBusy(); });
    // The damaged bytes move to a file of their own, and the settings path then holds newly
    // written ones.
    EXPECT_EQ(Files::Read("save/system.dat.unread1"), Bytes(100, 7));
    EXPECT_NE(Files::Read(settings.string()), Bytes(100, 7));
}

TEST_F(KeepingTest, WhoeverLeavesWhereSettingsCannotBeReadFindsThemAgain) {
    const Bytes damaged(100, 7);
    {
        Walker walker;
        walker.WaitForTitle();
        SystemManager::SetLanguageIndex(static_cast<int>(GameLanguage::Japanese));
        SystemDataSaver::SaveIfChanged();
        walker.StepUntil([] { return !SystemDataSaver::IsBusy(); });
    }
    const Bytes good = Files::Read(settings.string());
    Files::Write(settings.string(), damaged);
    {
        Walker walker;
        walker.WaitForNotice();
        // The game is left while the notice is still unread. Nothing may replace the damaged file
        // before the player has answered.
        application.Quit();
        walker.StepUntil([] { return application.HasQuit(); });
        EXPECT_EQ(Files::Read(settings.string()), damaged);
    }
    // The run before ended by quitting, and this flag outlives its walker. The next run has to
    // start with it cleared.
    ProcessFlags::quitting = false;
    Walker walker;
    walker.WaitForNotice();
    // The good file returns after the notice has opened but before it is read. Japanese can only
    // come from that file, so it must be read again once the notice is closed.
    Files::Write(settings.string(), good);  // the disk is there again
    ExpectNotice(walker, "error.settings");
    walker.WaitForTitle();
    EXPECT_EQ(SystemManager::GetLanguageCode(), "ja");
    EXPECT_EQ(SystemApi::GetTextByKey("notice.yes"), "はい");
    EXPECT_EQ(Files::Read(settings.string()), good);
}

TEST_F(KeepingTest, ASecondGameGivesWayAndWritesNothing) {
    // Stands for the game that is already running. It is declared before the walker, so the folder
    // stays locked until the walker is gone.
    const FolderLock first(Files::CurrentFolder());
    Walker walker;
    ExpectNotice(walker, "error.second-window");
    walker.StepUntil([] { return application.HasQuit(); });
    EXPECT_EQ(application.exitStatus, 1);
    EXPECT_FALSE(std::filesystem::exists(settings));
}

TEST_F(KeepingTest, WhatWasReadOnTheLaneAndCannotBeKeptIsSaidThereAndOnLeaving) {
    LaneWalker walker;
    walker.OpenHub();
    walker.Choose("card-7");
    walker.WaitForLine();
    // Blocked only once the line is on screen, so the game has started with usable settings and it
    // is the save on closing that fails.
    BlockSettings();
    SystemApi::GetScreenComponent()->RequestClose();
    ExpectNotice(walker, "error.save");
    walker.Hub();

    application.Quit();
    walker.SayYes();
    walker.StepUntil([] {
        const auto notice = Scene::Find<NoticeWidgetController>();
        return notice && notice->label->RawText() == SystemApi::GetTextByKey("error.save");
    });
    std::filesystem::remove_all(settings);  // room is made while the notice is open
    ExpectNotice(walker, "error.save");
    walker.StepUntil([] { return application.HasQuit(); });
    // The folder was removed while the notice was open, so a regular file here shows that saving
    // was tried once more after it.
    EXPECT_TRUE(std::filesystem::is_regular_file(settings));
}

TEST_F(KeepingTest, TheFirstEveningIsInTheAlbumAlsoAfterAPowerCut) {
    Bytes kept;
    {
        LaneWalker walker;
        walker.OpenStory();
        walker.ReadToTheEnd();
        walker.Settle();
        // Taken while the game still runs. Writing these bytes back after the block undoes
        // whatever the walker's end may have saved, as if the power had failed at this moment.
        kept = Files::Read(settings.string());
    }
    Files::Write(settings.string(), kept);
    LaneWalker walker;
    walker.OpenAlbum();
    walker.Choose("tab1");
    walker.GoTo("leaf-evening");
    EXPECT_FALSE(walker.IsCovered("evening"));
}

TEST_F(KeepingTest, ClosingTheWindowAsksEvenWhileTheLanguageChanges) {
    OptionsPlayer player;
    player.OpenOptions();
    player.Choose("tab1");
    player.Set("language", "ja");
    // Picks a moment in the middle of the language change, when the service isn't loaded, for the
    // attempt to quit.
    player.StepUntil([] { return !SaveThumbnailService::Instance()->IsLoaded(); });
    application.Quit();
    player.ReadNotice();
    player.Step(60);
    EXPECT_FALSE(application.HasQuit());
}

TEST_F(KeepingTest, TheQuestionIsHeardWhileASaveTakesLongAndTheSaveIsFinishedAllTheSame) {
    Walker walker({.lateFrames = 200});
    walker.OpenStory();
    walker.GoOn();
    walker.Tap(Key::M);
    walker.Choose("entries/save");
    walker.Choose("slot-2");
    walker.SayYes();
    walker.WaitForWindow("saving");
    application.Quit();
    walker.WaitForWindow("quit");
    walker.Step(30);
    // With 200 late frames the save is still under way 30 frames after the question opened, so
    // both windows are there together.
    EXPECT_TRUE(Walker::FindWindow("saving"));
    walker.Click("yes");
    // The answer alone doesn't end the game. It quits some frames later, and by then the file of
    // the chosen slot exists.
    EXPECT_FALSE(application.HasQuit());
    walker.StepUntil([] { return application.HasQuit(); });
    EXPECT_TRUE(std::filesystem::exists("save/slot1.sav"));
}

}  // namespace
}  // namespace mirelane
