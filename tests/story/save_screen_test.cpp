/*
 * Plays through the screen of save slots with keys and pointer, from opening it to answering its
 * questions, and checks the labels, the notices and the files under "save". The fixture's helpers
 * step the game until the screen or a notice has reached a state, since reading, writing and
 * fading take several frames. Slots are counted from 0 in code and file names but from 1 on the
 * screen, with 15 to a page in rows of five, so slot 44 is the last one of page 2 and reads "No.
 * 45". Tests that end the game run in a child process, and the last test looks at a drawn picture
 * instead of labels.
 */
#include <csignal>
#include <cstdlib>
#include <fstream>
#include <memory>

#include "engine/app/application.h"
#include "engine/app/window.h"
#include "engine/pictures/display.h"
#include "engine/pictures/encode.h"
#include "game/core/system_api.h"
#include "game/message/notice/message_window_service.h"
#include "game/message/notice/notice_widget.h"
#include "game/platform/saves/save_file_header.h"
#include "game/platform/saves/system_data_saver.h"
#include "game/platform/system_manager.h"
#include "game/screens/saves/thumbnail_list_screen.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

using ScreenMode = SaveManager::ScreenMode;

/// The player at the slots.
struct SaveScreenTest : FolderTest {
    // Optional, so that a test can end the game and start another one in the same folder, as the
    // next day would.
    std::optional<GameRun> game{std::in_place};
    // Set by the callback that Open hands to the window, so the tests read it after the screen has
    // gone.
    bool loaded = false;

    static Ref<ThumbnailListScreen> Screen() { return Scene::Find<ThumbnailListScreen>(); }
    static Ref<NoticeWidgetController> Notice() { return Scene::Find<NoticeWidgetController>(); }
    // Label 0 holds the number, 1 the date and 2 the line of the story, or the words for an empty
    // slot. It needs an open screen, as Screen() is used unchecked.
    static std::string Detail(int label) { return Screen()->detailPanel->labels.at(label)->label->RawText(); }
    static std::string Text(const char* key) { return SystemApi::GetTextByKey(key); }

    /// As the menus do it.
    void Open(ScreenMode mode) {
        // The mode has to be set apart from the choice of window: 4 is opened for saving and 5 for
        // loading.
        SaveApi::SetScreenMode(mode);
        WindowManager::Open(mode == ScreenMode::Save ? 4 : 5, [this](GameObject& window) {
            loaded = window.GetComponent<UiScreenF>()->controller->loadDone;
        });
        UiPageManager::FadeOut(-1);
        // Input can be enabled while the cover is still there, so the wait for the picture comes
        // on top of this one.
        game->StepUntil([] { return Screen() && UiPageManager::IsMenuInputEnabled(); });
        WaitForPicture();
    }
    void WaitForPicture() {
        game->StepUntil([] { return !UiPageManager::IsScreenCovered() && !UiPageManager::IsBusy(); });
        game->Step(5);
    }
    /// Until the save that has the cursor was read.
    void WaitForDate() {
        // Use it only where a readable save lies under the cursor. The date stays empty at a slot
        // without one, and the wait would not be met.
        game->StepUntil([] { return !Detail(1).empty(); });
    }
    /// What the notice says.
    std::string WaitForNotice() {
        game->StepUntil([] { return Notice() && Notice()->IsWaiting(); });
        game->Step(2);
        return Notice()->label->RawText();
    }
    /// Answers it, and waits until all is done.
    void Answer(Key key = Key::Enter) {
        WaitForNotice();
        // Escape is sent as it is, without moving the cursor first.
        if (key == Key::Enter) game->Tap(Key::RightArrow);  // to "yes"
        game->Tap(key);
        game->StepUntil([] { return !Notice(); });
        // A load closes the screen, while a save or an error gives the input back to it. Either
        // one ends the wait.
        game->StepUntil([] { return !Screen() || UiPageManager::IsMenuInputEnabled(); });
        game->Step(5);
    }
    void Leave() {
        game->Tap(Key::Escape);
        game->StepUntil([] { return !Screen(); });
        WaitForPicture();
    }
    void Click(Vector2 at) {
        Input::Post(Input::MouseMove{at});
        game->Step(3);
        Input::Post(Input::Press{MouseButton::Left});
        game->Step(2);
        Input::Post(Input::Release{MouseButton::Left});
        game->Step(3);
    }

    // In a process of its own: the game must end, and nobody can be asked.
    void OpenStoryInAWindow() {
        // SDL looks at this variable when its video part starts, so it must be set before the
        // window is opened.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        Window::Open([] { return 1; });
        game->OpenStory();
    }
    static void RaiseTheEnd() {
        // Unhandled, SIGTERM would end the process on the spot. SDL by default turns it into a
        // quit event once it is running, so the window must be open before this is called.
        std::raise(SIGTERM);
        Window::TakeEvents();
    }
};

TEST_F(SaveScreenTest, TheStoryGoesOnTheNextDay) {
    game->OpenStory();
    game->GoOn();
    game->GoOn();
    const std::string savedText = game->CurrentText();
    Open(ScreenMode::Save);
    // One to the right and one row of five down leads from No. 1 to No. 7.
    game->Tap(Key::RightArrow);
    game->Tap(Key::DownArrow);
    EXPECT_EQ(Detail(0), "No. 7");
    EXPECT_EQ(Detail(2), Text("saves.nothing"));
    game->Tap(Key::Enter);
    EXPECT_EQ(WaitForNotice(), Text("saves.ask-to-save"));
    Answer();
    WaitForDate();
    EXPECT_THAT(Detail(0), testing::StartsWith("No. 7   "));
    EXPECT_EQ(Detail(2), "Mira: Four. Five. Six.");
    Leave();
    EXPECT_FALSE(loaded);

    // The story moves past the saved line first; otherwise the text would be right even if the
    // load did nothing.
    game->GoOn();
    EXPECT_NE(game->CurrentText(), savedText);
    Open(ScreenMode::Load);
    WaitForDate();  // the cursor is on the slot that was used last
    game->Tap(Key::Enter);
    Answer();
    game->StepUntil([] { return !Screen(); });
    ASSERT_TRUE(loaded);
    // Inside a running story the screen only leaves the data pending, and whoever opened it asks
    // for the restore. Here the test does that.
    SystemApi::RequestRestore(*Story::saves->PendingLoadData(), RestoreKind::Load, false);
    WaitForPicture();
    game->WaitForLine();
    EXPECT_EQ(game->CurrentText(), savedText);

    game.reset();
    game.emplace();
    game->WaitForTitle();
    StartMenuScreen::Dismiss();  // numbered windows lie below it
    Open(ScreenMode::Load);
    WaitForDate();
    game->Tap(Key::Enter);
    Answer();
    game->StepUntil([] { return !Screen(); });
    ASSERT_TRUE(loaded);
    // No restore is requested this time: a story opened from the title takes the pending data
    // itself and begins at the saved line.
    MarkerMenuScreen::OpenStory("evening");
    game->WaitForLine();
    EXPECT_EQ(game->CurrentText(), savedText);
}

TEST_F(SaveScreenTest, PagesTurnAndNothingIsLostWithoutAYes) {
    game->OpenStory();
    // 4000 lies far outside the 150 slots, and the cursor must fall back to No. 1.
    SystemManager::SetMarkedEntry(4000);  // as a damaged file may have it
    Open(ScreenMode::Save);
    EXPECT_EQ(Detail(0), "No. 1");
    const auto placeOf = [](const Component& item) {
        // Page positions are measured from the middle, pointer positions from a corner, so half of
        // 1920 by 1080 is added.
        return Vector2(960, 540) + UiPageManager::WorldToPageLocal(item.gameObject).XY();
    };
    // The second click comes while page 5 is still turning in, and page 2 must win. The details
    // stay empty until the turn is done.
    for (const int page : {5, 2}) Click(placeOf(*Screen()->tabs[page]));  // without waiting for the first
    EXPECT_EQ(Detail(0), "");
    game->StepUntil([] { return UiPageManager::IsMenuInputEnabled(); });
    // Place 14 on page 2 is slot 2 * 15 + 14 = 44, so the file is slot44.sav and the label says
    // No. 45.
    Click(placeOf(*Screen()->slots[14]));
    Answer();
    WaitForDate();
    EXPECT_THAT(Detail(0), testing::StartsWith("No. 45 "));
    EXPECT_TRUE(Screen()->latestMarker->IsActive());

    // The time of the file shows whether it was written again, even if the contents would be the
    // same.
    const auto written = std::filesystem::last_write_time("save/slot44.sav");
    Click(placeOf(*Screen()->slots[14]));
    EXPECT_EQ(WaitForNotice(), Text("saves.ask-to-replace"));
    Answer(Key::Escape);
    EXPECT_EQ(std::filesystem::last_write_time("save/slot44.sav"), written);

    game->Tap(Key::DownArrow);  // to the tab of the page, and on to the next one
    game->Tap(Key::RightArrow);
    game->Tap(Key::Enter);
    game->StepUntil([] { return UiPageManager::IsMenuInputEnabled(); });
    // The save just made is on page 2, so its marker must not be carried over to page 3.
    EXPECT_FALSE(Screen()->latestMarker->IsActive());
    game->Tap(Key::DownArrow);
    // Page 3 begins with No. 46, and its tab leads down into the second column.
    EXPECT_EQ(Detail(0), "No. 47");
    Leave();
    EXPECT_FALSE(Story::saves->PendingLoadData());  // else a new story would begin with the save looked at
}

TEST_F(SaveScreenTest, WhoeverKnowsTheWaySavesWithoutWaitingForTheQuestion) {
    game->OpenStory();
    Open(ScreenMode::Save);
    for (const int slot : {1, 2, 3}) {
        EXPECT_EQ(Detail(0), "No. " + std::to_string(slot));
        // The keys follow each other without a look at whether the notice is waiting. If one of
        // them were dropped, no save would be made and WaitForDate would not be met.
        for (const Key key : {Key::Enter, Key::RightArrow, Key::Enter}) {
            game->Tap(key);
            game->Step(2);
        }
        WaitForDate();
        game->StepUntil([] { return !Notice() && UiPageManager::IsMenuInputEnabled(); });
        game->Tap(Key::RightArrow);
    }
}

TEST_F(SaveScreenTest, ASaveConfirmedJustBeforeTheGameMustEndIsMade) {
    // In this style the child runs the test program anew up to the EXPECT_EXIT, instead of going
    // on from a fork of a process that may have threads.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto play = [this] {
        OpenStoryInAWindow();
        Open(ScreenMode::Save);
        game->Tap(Key::Enter);
        WaitForNotice();
        game->Tap(Key::RightArrow);
        game->Tap(Key::Enter);
        // The signal follows straight after the confirming key, with no wait for the save to
        // finish.
        RaiseTheEnd();
        game->StepUntil([] { return application.HasQuit(); });
        // _Exit runs no destructors or exit handlers, so the file must have been there by the time
        // HasQuit became true. Code 0 reports that it was.
        std::_Exit(std::filesystem::exists("save/slot0.sav") ? 0 : 1);
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
}

TEST_F(SaveScreenTest, AGameThatMustEndReadsNoMoreSaves) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto play = [this] {
        OpenStoryInAWindow();
        std::filesystem::create_directories("save");
        // Empty files for slots 0 to 149 give the screen something to read in every slot.
        for (int slot = 0; slot < 150; ++slot) std::ofstream("save/slot" + std::to_string(slot) + ".sav");
        Open(ScreenMode::Save);
        RaiseTheEnd();
        // Reading must not hold up the end: the child reports success only if the game quits
        // within 100 frames.
        for (int frame = 0; !application.HasQuit() && frame < 100; ++frame) game->Step();
        std::_Exit(application.HasQuit() ? 0 : 1);
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
}

TEST_F(SaveScreenTest, TheAnswersFadeInWithTheirQuestion) {
    game->OpenStory();
    Open(ScreenMode::Save);
    // Only the press is posted, and the check follows as soon as the notice is active, before the
    // fade has got anywhere.
    Input::Post(Input::Press{Key::Enter});
    game->StepUntil([] { return Notice() && Notice()->gameObject->IsActive(); });
    for (const auto& answer : Notice()->buttons) {
        const auto words = answer->FindBelow<TextLabel>();
        // Without corners the next line would read past the end, so the test stops here in that
        // case.
        ASSERT_FALSE(words->Corners(0).empty());
        EXPECT_EQ(words->Corners(0)[0].colour.a, 0) << words->Text() << " stands there at once";
    }
}

TEST_F(SaveScreenTest, WhatCantBeReadIsSaid) {
    game->OpenStory();
    const Bytes story = EntryStore::WriteAll();
    const auto write = [](int slot, const Bytes& bytes) {
        std::ofstream("save/slot" + std::to_string(slot) + ".sav", std::ios::binary)
            .write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    };
    std::filesystem::create_directories("save");
    SaveFileHeader other;
    // Slot 0 is whole but carries a version one higher than the game's own.
    other.version += 1;
    write(0, other.Write(story, {}));
    Bytes damaged = SaveFileHeader().Write(story, {});
    // One flipped bit in the middle must be enough for slot 1 to be refused.
    damaged[damaged.size() / 2] ^= 1;
    write(1, damaged);
    // Slot 2 holds the story and a picture 1100 pixels wide. Its slot falls back to the image for
    // no data, although its date is still shown.
    const Picture huge{1100, 8, std::vector<Color32>(1100 * 8)};
    write(2, SaveFileHeader().Write(story, EncodeJpeg(huge, 50)));

    Open(ScreenMode::Load);
    const auto& slots = Screen()->slots;
    game->StepUntil([&] { return slots[2]->picture->texture == slots[2]->noDataImage; });
    game->Tap(Key::Enter);
    EXPECT_EQ(WaitForNotice(), Text("saves.other-version"));
    Answer();
    game->Tap(Key::RightArrow);
    // The damaged save looks like an empty slot: a number, no date and the words for nothing.
    // Enter still brings up the load error.
    EXPECT_EQ(Detail(0) + Detail(1) + Detail(2), "No. 2" + Text("saves.nothing"));
    game->Tap(Key::Enter);
    EXPECT_EQ(WaitForNotice(), Text("error.load"));
    Answer();
    game->Tap(Key::RightArrow);
    EXPECT_FALSE(Detail(1).empty());
    game->Tap(Key::RightArrow);
    game->Tap(Key::Enter);
    game->Step(60);
    EXPECT_FALSE(Notice());  // nothing to load

    // The question and the error after it must both appear with the service gone.
    Destroy(MessageWindowService::Instance());
    game->Step();
    game->Tap(Key::LeftArrow);
    game->Tap(Key::Enter);
    EXPECT_EQ(WaitForNotice(), Text("saves.ask-to-load"));
    game->SayYes();
    game->StepUntil([] { return Notice() && Notice()->label->RawText() == Text("error.load"); });
    Answer();
    Leave();
    EXPECT_FALSE(loaded);
}

TEST_F(SaveScreenTest, PagesTurnUnderTheCursorWhichARestingPointerLeavesAlone) {
    game->OpenStory();
    // The pointer rests on the page before the screen opens. Only a pointer that moves may take
    // the cursor along, so it starts at No. 1.
    Input::Post(Input::MouseMove{{960, 640}});
    game->Step(2);
    Open(ScreenMode::Save);
    EXPECT_EQ(Detail(0), "No. 1");
    const auto turned = [this] {
        game->Step(60);
        // The first number comes from the slot and the second from the details, so a page that
        // turned without its cursor would show two different numbers.
        return Screen()->slots[0]->numberLabel->Text() + ", " + Detail(0);
    };
    game->Tap(Key::E);
    EXPECT_EQ(turned(), "16, No. 16");
    game->Tap(Key::PageUp);
    EXPECT_EQ(turned(), "1, No. 1");
    // Five quick notches make one turn, not five. It goes back from the first page round to the
    // last, whose first slot is 9 * 15 + 1 = 136.
    for (int notch = 0; notch < 5; ++notch) {  // in one go
        Input::Post(Input::WheelTurn{{0, 1}});
        game->Step(2);
    }
    EXPECT_EQ(turned(), "136, No. 136");
    // Key presses all count, even during a turn. From the tenth page five steps forward and one
    // back make four, round the end to the fourth page: 3 * 15 + 1 = 46.
    for (const Key key : {Key::E, Key::E, Key::E, Key::Q, Key::E, Key::E}) game->Tap(key);
    EXPECT_EQ(turned(), "46, No. 46");
}

TEST_F(SaveScreenTest, AFailedSaveLeavesTheSlotsAsTheyWere) {
    const auto saveAndRead = [this] {
        game->Tap(Key::Enter);
        game->SayYes();
        // The question is a notice as well. The third button, active on an error, tells the two
        // apart.
        game->StepUntil(
            [] { return Notice() && Notice()->IsWaiting() && Notice()->buttons[2]->gameObject->IsActive(); });
        return Notice()->label->RawText();
    };
    // No file can take the place of a folder.
    const auto block = [](const std::filesystem::path& file) {
        std::filesystem::remove(file);
        std::filesystem::create_directories(file / "inside");
    };
    game->OpenStory();
    Open(ScreenMode::Save);
    // With only the settings blocked, the save itself is made: the date appears and slot 0 becomes
    // the marked entry, though an error is shown.
    block("save/system.dat");
    EXPECT_EQ(saveAndRead(), Text("error.save-settings"));
    Answer();
    WaitForDate();
    EXPECT_EQ(SystemManager::GetMarkedEntry(), 0);

    block("save/slot0.sav");
    // 7 is a value the save would replace with 0, so finding it afterwards shows that the failed
    // save left the mark alone.
    SystemManager::SetMarkedEntry(7);
    const std::string line = Detail(2);
    EXPECT_EQ(saveAndRead(), Text("error.save"));
    EXPECT_EQ(Detail(2), line);
    EXPECT_TRUE(Screen()->slots[0]->dateLabel->gameObject->IsActive());
    Answer(Key::Escape);
    EXPECT_EQ(SystemManager::GetMarkedEntry(), 7);
    TakeErrors();
}

TEST_F(SaveScreenTest, TheDetailsWaitForASaveThatIsStillBeingRead) {
    game->OpenStory();
    Open(ScreenMode::Save);
    ThumbnailDetailPanel& panel = *Screen()->detailPanel;
    // The entry is made by hand, so the test decides in which frame it counts as read.
    const auto entry = std::make_shared<ThumbnailCacheEntry>();
    entry->listing.slotNumber = 149;
    entry->lineText = "Seven.";
    for (const bool cursorStays : {true, false}) {
        entry->loaded = false;
        panel.Show(0, nullptr);
        panel.Show(149, entry);
        game->Step();
        EXPECT_EQ(Detail(0), "No. 1");
        // Once the cursor has moved on, an entry that finishes late must not fill the details.
        if (!cursorStays) game->Tap(Key::UpArrow);
        entry->loaded = true;
        entry->status = 0;
        game->Step();
        EXPECT_EQ(Detail(0) + Detail(2), cursorStays ? "No. 150Seven." : "");
    }
}

TEST_F(SaveScreenTest, BothShuttersComeAllTheWayInHalfTheirTime) {
    game->OpenStory();
    Open(ScreenMode::Save);
    ThumbnailSlot& slot = *Screen()->slots[0];
    const auto height = [&](int cover) { return slot.covers.at(cover)->transform->LocalScale().y; };
    // The whole time is 1 and two ticks of 0.25 make half of it. Cover 0 is behind after the first
    // tick, but both must be at full height after the second.
    slot.CloseCovers(1);
    slot.TickCovers(0.25f);
    EXPECT_LT(height(0), height(1));
    slot.TickCovers(0.25f);
    EXPECT_FALSE(slot.IsAnimating());
    EXPECT_EQ(height(0), 1);
    EXPECT_EQ(height(1), 1);
}

TEST_F(SaveScreenTest, ItsWindowCanChangeWhatItIsFor) {
    game->OpenStory();
    Open(ScreenMode::Save);
    const auto window = Screen()->GetComponent<UiScreenF>();
    window->UseLoadMode();
    // The slot is empty, so Enter asks nothing in load mode, while the same key in save mode asks
    // whether to save.
    game->Tap(Key::Enter);
    game->Step(60);
    EXPECT_FALSE(Notice());  // nothing to load
    window->UseSaveMode();
    game->Tap(Key::Enter);
    EXPECT_EQ(WaitForNotice(), Text("saves.ask-to-save"));
}

TEST_F(SaveScreenTest, WithoutAManagerEverySlotIsEmpty) {
    game->OpenStory();
    // The screen must still open and ask without the manager; only the confirmed save ends in an
    // error.
    Destroy(SaveManager::Instance());
    game->Step();
    Open(ScreenMode::Save);
    game->Tap(Key::Enter);
    game->SayYes();
    game->StepUntil([] { return Notice() && Notice()->label->RawText() == Text("error.save"); });
    Answer();
    Leave();
}

using SavePictureTest = FolderTest;

TEST_F(SavePictureTest, ASlotShowsTheStageOfItsLine) {
    Walker walker({.takesPictures = true});
    walker.OpenStory();
    Display::SkipFrames(false);  // each line takes the stage as it was last drawn
    walker.Step(2);
    Display::SkipFrames(true);
    walker.GoOn();
    walker.Tap(Key::M);
    walker.Choose("entries/save");
    walker.Choose("slot-2");
    walker.Choose("yes");
    walker.Step(120);
    // The sunset on the water, at the right of the slot.
    const Color32 water = walker.TakePicture("saves-kept").At(750, 1080 - 262);
    EXPECT_GT(water.r, 100);
    // Red must also keep up with blue: with a blue of 200 it has to be above 150.
    EXPECT_GT(water.r, water.b * 3 / 4);
}

}  // namespace
}  // namespace mirelane
