/*
 * Tests the ways from the start of the game to the title, and from there through the porch into
 * play, including starts on which something can't be loaded. Each test drives a Walker, which
 * presses buttons, chooses entries by name and waits for windows. Failures are staged by changing
 * a window's record before the window is asked for: another name hides the record, another
 * assetName leaves it without an asset. Such tests then check, among other things, that the player
 * can still go on or is told why not.
 */
#include <cstdint>
#include <string>

#include "engine/base/clock.h"
#include "game/audio/audio_system.h"
#include "game/foundation/parameters.h"
#include "game/foundation/process_flags.h"
#include "game/foundation/utilities/scoped_value.h"
#include "game/platform/saves/platform_save_data.h"
#include "game/platform/saves/system_data_saver.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/opening/logo_sequence_screen.h"
#include "game/ui/windows/window_id.h"
#include "game/ui/windows/window_manager.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

struct WayInTest : FolderTest {
    static Ref<MarkerMenuScreen> EnterPorch(Walker& walker) {
        walker.WaitForTitle();
        walker.Press(InputButton::South);
        walker.Choose("page0/porch");
        const auto porch = walker.WaitForWindow("porch")->GetComponent<MarkerMenuScreen>();
        // The porch is open before it has finished coming in, and 120 frames give its markers time
        // to come to rest.
        walker.Step(120);
        return porch;
    }
    /// Of a player who has been here before.
    static void KeepSystemData() {
        // The walker goes out of scope at the end, so what the next one finds comes from the saved
        // data.
        Walker walker;
        walker.WaitForTitle();
        SystemManager::GetVariableTable()->SetInt(62, 1);
        Parameters::SetFloat("volume.interface", 0.25f);
        SystemDataSaver::SaveIfChanged();
        // Both have to be idle: the saver hands its data to the platform, and the game must not
        // end before that has been written.
        walker.StepUntil([] { return !SystemDataSaver::IsBusy() && !PlatformSaveData::IsBusy(); });
    }
};

TEST_F(WayInTest, ASecondStartLeadsThroughTheLogoAndKeysShortenIt) {
    KeepSystemData();
    const auto framesToTitle = [](Key key) {
        Walker walker;
        walker.BeginWith("boot");
        int pagesSeen = 0;
        while (!StartMenuScreen::FindOpen() && Clock::Frame() < 2000) {
            walker.Tap(key);
            if (const auto logo = Scene::Find<LogoSequenceScreen>()) pagesSeen = logo->pageIndex;
        }
        // The index has to arrive at PageCount, so a key may shorten the pages but not drop the
        // rest.
        EXPECT_EQ(pagesSeen, LogoSequenceScreen::PageCount);
        EXPECT_EQ(AudioSystem::Instance()->groupVolume, 0.25f);
        return Clock::Frame();
    };
    // X shortens nothing and so gives the time to compare with: under 600 frames, of which each of
    // the keys below must save more than 180.
    const auto patient = framesToTitle(Key::X);
    EXPECT_LT(patient, 10 * 60);
    for (const Key key : {Key::Enter, Key::Escape, Key::M, Key::Tab})
        EXPECT_LT(framesToTitle(key), patient - 180);
}

TEST_F(WayInTest, AFirstStartTakesTheSystemsLanguageAndGetsOnWithoutTheQuestion) {
    Walker walker({.locale = "fr"});  // which the game doesn't offer
    walker.BeginWith("boot");
    // With its record renamed, the window that asks for the language can't be found, and the start
    // must go on without it.
    Walker::Record("first-language").name = "gone";
    walker.WaitForWindow("logo");
    walker.WaitForTitle();
    EXPECT_EQ(SystemManager::GetLanguageCode(), "en");
    EXPECT_EQ(Parameters::GetInt("text.language"), 1);
    EXPECT_EQ(EffectManager::GetPlayingCueName(), "MARSHLIGHT");
    EXPECT_FALSE(SystemManager::GetLastSavedSystemData().empty());
}

TEST_F(WayInTest, ThePorchOutlivesWindowsThatAreMissingOrLeftEmptyHanded) {
    Walker walker;
    Walker::Record("reading").assetName = "gone";
    EnterPorch(walker);

    walker.Choose("how-to-read");
    walker.ReadNotice();
    walker.Step(100);
    EXPECT_FALSE(TakeErrors().empty());
    EXPECT_FALSE(UiPageManager::IsScreenCovered());

    walker.Choose("go-on");
    walker.WaitForWindow("saves");
    walker.Back();
    walker.WaitUntilClosed("saves");
    walker.Choose("begin");  // while it is still coming back
    walker.WaitForLine();
    EXPECT_FALSE(Walker::FindWindow("start-menu") || Walker::FindWindow("porch"));
    EXPECT_FALSE(EffectManager::HasEffect());
}

TEST_F(WayInTest, DoorsOpenWithoutTheirBackdrop) {
    Walker walker;
    Walker::Record("backdrop-2").assetName = "gone";
    walker.WaitForTitle();
    walker.Press(InputButton::South);
    walker.Choose("page0/village");
    walker.Choose("page1/places");
    walker.WaitForWindow("places");
    walker.Back();
    walker.WaitUntilClosed("places");
    walker.WaitForTitle();
    EXPECT_FALSE(TakeErrors().empty());
}

TEST_F(WayInTest, WithoutAStartMenuThePlayerIsToldAndTheGameEnds) {
    // These flags belong to the process and would outlast the test, so they are put back at the
    // end of the scope.
    const ScopedValue quitting(ProcessFlags::quitting, false), allowed(ProcessFlags::quitAllowed, false);
    Walker walker;
    walker.BeginWith("logo");
    Walker::Record("start-menu").assetName = "gone";
    walker.WaitForWindow("notice");
    walker.Settle();
    EXPECT_THAT(walker.TextOf("panel/text"), testing::HasSubstr("missing or damaged"));
    EXPECT_FALSE(UiPageManager::IsScreenCovered());
    walker.Click("confirm");
    walker.StepUntil([] { return application.HasQuit(); });
    EXPECT_EQ(application.exitStatus, 1);
    EXPECT_FALSE(TakeErrors().empty());
}

TEST_F(WayInTest, TheQuestionWhetherToQuitIsHeardWhateverGoesOnBelow) {
    Walker walker;
    walker.WaitForTitle();
    walker.Press(InputButton::South);  // once the lantern has rung, the menu switches input off
    application.Quit();
    walker.WaitForWindow("notice");
    // Long enough for the menu below to go on and switch input off; Back must reach the notice
    // even so.
    walker.Step(200);
    walker.Back();
    walker.WaitUntilClosed("quit");
}

TEST_F(WayInTest, AfterItsOptionsThePorchCanBeLeft) {
    Walker walker;
    EnterPorch(walker);
    walker.Choose("how-to-read");
    walker.WaitForWindow("reading");
    walker.Back();
    walker.WaitUntilClosed("reading");
    walker.Back();
    walker.WaitUntilClosed("porch");
}

TEST_F(WayInTest, ThePorchOutlivesOptionsThatNobodyKnowsAndSavesThatAreMissing) {
    Walker walker;
    const auto porch = EnterPorch(walker);
    // Two kinds of failure: the first door finds no record of that name, the second finds one
    // whose asset is gone.
    Walker::Record("reading").name = "renamed";
    At(WindowManager::Instance()->windows, WindowId::Load).assetName = "gone";
    for (const auto* door : {"how-to-read", "go-on"}) {
        SCOPED_TRACE(door);
        walker.Choose(door);
        walker.ReadNotice();
        walker.Step(100);
        EXPECT_FALSE(TakeErrors().empty());
        EXPECT_FALSE(UiPageManager::IsScreenCovered());
        EXPECT_FALSE(porch->IsAnyMarkerMoving());
    }
    walker.Choose("begin");
    walker.WaitForLine();
}

TEST_F(WayInTest, OnThePorchAnArrowFindsTheCursorAndEscapeLeavesWithoutOne) {
    Walker walker;
    const auto porch = EnterPorch(walker);
    const auto loseCursor = [&] {
        // The item, the page and the porch each keep note of the selection, so all three must let
        // go of it.
        porch->items[0]->OnMenuDeselect();
        UiPageManager::SetPageFocus(porch->itemGroup, nullptr);
        porch->selected = -1;
    };
    loseCursor();
    walker.Press(InputButton::Down);
    EXPECT_EQ(porch->selected, porch->items[0]->index);
    loseCursor();
    walker.Back();
    walker.WaitUntilClosed("porch");
}

TEST_F(WayInTest, TenVisitsToThePorchLeaveNothingBehind) {
    Walker walker;
    walker.WaitForTitle();
    walker.Press(InputButton::South);
    const auto visit = [&] {
        walker.Choose("page0/porch");
        walker.WaitForWindow("porch");
        walker.Back();
        walker.WaitUntilClosed("porch");
        walker.Step(400);
        // The callback below only counts: ++objects is never below 0, so it returns false for each
        // object.
        int objects = 0;
        for (Transform* root : Scene::Roots())
            root->gameObject->Walk(true, [&](GameObject&) { return ++objects < 0; });
        return std::pair{objects, Tweens::Count()};
    };
    const auto first = visit();
    // The first visit is the measure: what it leaves may stay, but nine more must not add to it.
    for (int i = 0; i < 9; ++i) EXPECT_EQ(visit(), first);
}

}  // namespace
}  // namespace mirelane
