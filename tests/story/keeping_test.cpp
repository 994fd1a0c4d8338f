#include <filesystem>
#include <string>

#include "engine/assets/files.h"
#include "engine/assets/folder_lock.h"
#include "game/core/scene/ui_menu_hook.h"
#include "game/core/system_api.h"
#include "game/foundation/process_flags.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/saves/system_data_saver.h"
#include "tests/days/lane_walker.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

/// What a player has gathered is kept, or the game says that it can't be.
struct KeepingTest : FolderTest {
    const ScopedValue<bool> quitting{ProcessFlags::quitting, false}, allowed{ProcessFlags::quitAllowed, false};
    const std::filesystem::path settings = "save/system.dat";

    /// Reads the notice that comes, and closes it.
    static void Confirm(Walker& walker, const char* key) {
        const auto notice = walker.WaitForWindow("notice");
        walker.Settle();
        const auto text = notice->GetComponent<NoticeWidgetController>()->label;
        EXPECT_EQ(text->RawText(), SystemApi::GetTextByKey(key));
        walker.Click("confirm");
        walker.StepUntil([&] { return !notice; });
    }
    /// No file can take the place of a folder.
    void BlockSettings() const {
        std::filesystem::remove(settings);
        std::filesystem::create_directories(settings / "inside");
    }
};

TEST_F(KeepingTest, SettingsThatCannotBeReadAreKeptAndTheGameBeginsAnew) {
    std::filesystem::create_directory("save");
    Files::Write(settings.string(), Bytes(100, 7));
    Walker walker;
    walker.BeginWith("boot");
    Confirm(walker, "error.settings");
    walker.WaitForWindow("first-language");
    walker.StepUntil([] { return !SystemDataSaver::IsBusy(); });
    EXPECT_EQ(Files::Read("save/system.dat.unread1"), Bytes(100, 7));
    EXPECT_NE(Files::Read(settings.string()), Bytes(100, 7));
}

TEST_F(KeepingTest, ASecondGameGivesWayAndWritesNothing) {
    const FolderLock first(Files::CurrentFolder());
    Walker walker;
    Confirm(walker, "error.second-window");
    walker.StepUntil([] { return application.HasQuit(); });
    EXPECT_EQ(application.exitStatus, 1);
    EXPECT_FALSE(std::filesystem::exists(settings));
}

TEST_F(KeepingTest, WhatWasReadOnTheLaneAndCannotBeKeptIsSaidThereAndOnLeaving) {
    LaneWalker walker;
    walker.OpenHub();
    walker.Choose("card-7");
    walker.WaitForLine();
    BlockSettings();
    SystemApi::GetScreenComponent()->RequestClose();
    Confirm(walker, "error.save");
    walker.Hub();

    application.Quit();
    walker.SayYes();
    walker.StepUntil([] {
        const auto notice = Scene::Find<NoticeWidgetController>();
        return notice && notice->label->RawText() == SystemApi::GetTextByKey("error.save");
    });
    std::filesystem::remove_all(settings);  // room is made while the notice is open
    Confirm(walker, "error.save");
    walker.StepUntil([] { return application.HasQuit(); });
    EXPECT_TRUE(std::filesystem::is_regular_file(settings));
}

}  // namespace
}  // namespace mirelane
