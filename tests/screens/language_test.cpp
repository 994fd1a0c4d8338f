/*
 * Changes the language from the signpost of the first start, from the start menu and in the middle
 * of the story, and checks that settings, music and the current line survive and that a failed
 * change leads the player back. Linguist builds its helpers on each other: ChangeTo makes one
 * change in the open options, GoRound makes four, and ExpectNoGrowth measures a further round.
 * Tests about a restart let one player go out of scope and start a second one on the same folder.
 */
#include <malloc.h>

#include <string>
#include <utility>

#include "engine/assets/bundle.h"
#include "game/core/scene/ui_menu_hook.h"
#include "game/core/system_api.h"
#include "game/foundation/parameters.h"
#include "game/message/window/message_panel.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/options/notice_screen.h"
#include "game/screens/options/option_values.h"
#include "tests/screens/options_player.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

/// Changes the language in the options that are open, and checks that nothing else has changed.
class Linguist : public OptionsPlayer {
public:
    using OptionsPlayer::OptionsPlayer;

    // Needs the options open where the language item can be reached, and a language other than the
    // current one: choosing the same again keeps the menu, and the wait for the old one to go
    // would never end.
    void ChangeTo(const std::string& button) {
        const auto before = Menu();
        Set("language", button);
        // The old menu has to be gone first, or WaitForMenu could be content with it instead of
        // the new one.
        StepUntil([&] { return !before; });
        WaitForMenu();
        StepUntil([] { return !FindWindow("wait") && !FindWindow("language") && !FindWindow("saving"); });
        Settle();
        EXPECT_TRUE(ControlOf<UiMenuItem>("language").IsCurrent());
        EXPECT_FALSE(Find("tab cursor"));
        EXPECT_FALSE(UiPageManager::IsScreenCovered());
    }
    /// Through all four, and back to English.
    void GoRound(const std::function<void()>& check = [] {}) {
        // Starting from English, every entry differs from the one before, so each step is a real
        // change. The Japanese and the Traditional Chinese heading are alike, but the Simplified
        // one lies between them.
        for (const auto& [button, heading] :
             {std::pair("ja", "設定"), {"sc", "设置"}, {"tc", "設定"}, {"en", "Options"}}) {
            ChangeTo(button);
            EXPECT_EQ(TextOf("heading"), heading);
            check();
        }
    }
    /// Rounds after the first leave nothing behind.
    void ExpectNoGrowth() {
        const auto countObjects = [] {
            int objects = 0;
            // The count never falls below 0, so the callback returns false for each object and
            // does not cut the walk short.
            for (Transform* root : Scene::Roots())
                root->gameObject->Walk(true, [&](GameObject&) { return ++objects < 0; });
            return objects;
        };
        // uordblks covers the blocks in use on the ordinary heap and hblkhd those that malloc maps
        // separately, so large buffers are counted too.
        const auto bytesInUse = [] { return mallinfo2().uordblks + mallinfo2().hblkhd; };
        // Run GoRound once before calling this, as whatever is loaded only once would otherwise
        // count as growth. The number of objects must match exactly; memory may differ by up to
        // 200,000 bytes.
        const int objects = countObjects();
        const std::size_t bytes = bytesInUse();
        GoRound();
        EXPECT_EQ(countObjects(), objects);
        EXPECT_LT(bytesInUse(), bytes + 200'000);
    }
};

using LanguageTest = FolderTest;

TEST_F(LanguageTest, AFirstStartAsksForItAndASecondDoesNot) {
    {
        Walker walker({.hand = Hand::Pointer});
        walker.BeginWith("boot");
        walker.WaitForWindow("first-language");
        const auto moth = Walker::Find("moth");
        // The moth must last at least 540 steps and be gone after 660.
        walker.Step(9 * 60);
        EXPECT_TRUE(moth);
        walker.Step(2 * 60);
        EXPECT_FALSE(moth);

        walker.Choose("tc");
        walker.Tap(Key::Enter);
        walker.WaitForWindow("logo");
        walker.WaitForTitle();
        EXPECT_EQ(application.window.title, "米爾雷恩");
        EXPECT_FALSE(Walker::FindWindow("language"));
    }
    // The first walker is gone by now, so this start knows only what was saved. Nothing is chosen
    // on the way to the title, yet the language must be the one picked before.
    Walker walker;
    walker.BeginWith("boot");
    walker.WaitForTitle();
    EXPECT_EQ(SystemManager::GetLanguageIndex(), static_cast<int>(GameLanguage::ChineseTraditional));
    EXPECT_EQ(EffectManager::GetSelectedName(), "MARSHLIGHT");
}

/// With the name of a prefab that stands in for the screen that changes the language.
struct LanguageFailureTest : FolderTest, testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(MissingOrWrong, LanguageFailureTest, testing::Values("gone", "wait"));

// Tries the failure on both ways to a new language: first from the signpost, which must be usable
// again, then from the options of the start menu, where the player ends up at the title.
TEST_P(LanguageFailureTest, ThePlayerGetsBack) {
    Linguist player;
    player.BeginWith("first-language");
    const auto signpost = player.WaitForWindow("first-language");
    const auto notice = signpost->GetComponent<NoticeScreen>();
    // Set beforehand so that the check further down can tell whether a failed change leaves the
    // flag as it was.
    signpost->releasesAssets = true;
    notice->windowRecords[0].prefabName = GetParam();
    player.Choose("ja");
    player.Settle();
    EXPECT_TRUE(notice->IsIn(NoticeStep::Show));
    EXPECT_TRUE(signpost->releasesAssets);
    EXPECT_FALSE(UiPageManager::IsScreenCovered());
    // Variable 62 is LanguageChosen; at 0 the choice still counts as not made.
    EXPECT_EQ(SystemManager::GetVariableTable()->GetInt(62), 0);
    EXPECT_FALSE(TakeErrors().empty());

    notice->GoToFinal();
    player.OpenOptions();
    // Lets the bundle go along with the window, which the check for an open "options" bundle
    // relies on.
    Walker::FindWindow("options")->releasesAssets = true;
    player.Menu()->languageWindows[0].prefabName = GetParam();
    player.Nudge("music", -1);
    player.Choose("tab1");
    player.Set("language", "ja");
    player.WaitUntilClosed("options");
    player.WaitForTitle();
    player.Settle();
    EXPECT_FALSE(Walker::FindWindow("wait"));
    EXPECT_FALSE(Bundle::FindOpen("options"));
    EXPECT_FALSE(UiPageManager::IsScreenCovered());
    // The volume was changed before the language failed and must be kept all the same.
    EXPECT_FLOAT_EQ(Parameters::GetFloat("volume.music"), 0.7f);
    EXPECT_FALSE(TakeErrors().empty());
}

TEST_F(LanguageTest, WhoClicksThroughTheNoticesChoosesNoLanguageYet) {
    Linguist player({.hand = Hand::Pointer});
    player.BeginWith("first-language");
    player.MovePointer({1330, 516});  // where the second sign will come
    const auto notice = player.WaitForWindow("first-language")->GetComponent<NoticeScreen>();
    // The pointer already lies where a sign will appear, so clicks meant for the notices could hit
    // it as soon as it comes. After all twenty the screen must still be waiting for a choice.
    for (int i = 0; i < 20; ++i) {
        player.PutDown(MouseButton::Left);
        player.LetGo(MouseButton::Left);
    }
    EXPECT_TRUE(notice->IsIn(NoticeStep::Show));
    player.Choose("ja");
    player.StepUntil([&] { return !notice; });
}

TEST_F(LanguageTest, AtTheFirstStartThatOfTheSystemIsLit) {
    Walker walker({.locale = "zh_TW"});
    walker.BeginWith("boot");
    walker.WaitForWindow("first-language");
    // Pressed without moving the selection, so it confirms whatever was lit, which for zh_TW must
    // be Traditional Chinese.
    walker.Press(InputButton::South);
    walker.WaitForTitle();
    EXPECT_EQ(SystemManager::GetLanguageIndex(), static_cast<int>(GameLanguage::ChineseTraditional));
}

TEST_F(LanguageTest, AWrongWindowToComeBackToIsNamedOnce) {
    Linguist player;
    player.BeginWith("first-language");
    player.WaitForWindow("first-language");
    player.Record("first-language").prefabName = "wait";
    player.GoTo("sc");
    Scene::Find<NoticeScreen>()->ConfirmFocused();
    player.StepUntil([] { return SystemManager::GetLanguageIndex() == OptionValues::ValueAt(2); });
    // Leaves time for the error to come up again; exactly one may be there in the end.
    player.Step(120);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("FrameCycleGroup")));
}

TEST_F(LanguageTest, TheSignpostGoesOnOnlyAfterOptionsThatClosedForALanguage) {
    Linguist player;
    player.BeginWith("first-language");
    const auto signpost = player.WaitForWindow("first-language");
    const auto notice = signpost->GetComponent<NoticeScreen>();
    player.Settle();
    const auto options = player.Open("options");
    notice->watchedPage = options->GetOwnerPage();
    notice->ResetOptionsMode();
    // The first call sets the default mode. The second, after the mode was changed by hand, must
    // leave it alone.
    EXPECT_EQ(player.Menu()->openMode, OptionsMenuScreen::defaultMode);
    player.Menu()->SetGameMenuMode();
    notice->ResetOptionsMode();
    EXPECT_EQ(player.Menu()->openMode, OptionsMenuScreen::gameMenuMode) << "only once";

    player.WaitForMenu();
    // Only the window that is being watched may report its closing; any other object is refused
    // with an error.
    EXPECT_THROW(notice->OnOptionsWindowClosed(*signpost->gameObject), Error);
    notice->OnOptionsWindowClosed(*options->gameObject);
    EXPECT_TRUE(notice->IsIn(NoticeStep::Show));
    // The call itself marks the options as closing for a language, even with null data. The same
    // report that was ignored above now moves the signpost on.
    player.Menu()->SetPendingData(nullptr);
    notice->OnOptionsWindowClosed(*options->gameObject);
    EXPECT_TRUE(notice->IsIn(NoticeStep::FollowOn));
}

TEST_F(LanguageTest, WithoutACoverNothingOpensAndTheMenuStays) {
    Linguist player;
    player.OpenOptions();
    player.Menu()->coverWindow = {};
    // The request fails before anything is opened, so no window may be on its way and the menu
    // must still take input and close normally.
    EXPECT_THROW(player.Menu()->RequestLanguageChange(3), NullReference);
    player.Settle();
    EXPECT_FALSE(WindowRegistry::IsWindowComing());
    EXPECT_TRUE(player.Menu()->IsInteractive());
    player.Leave();
    player.WaitForTitle();
}

TEST_F(LanguageTest, ItChangesFromTheStartMenuAndTheOtherSettingsComeAlong) {
    {
        Linguist player;
        player.OpenOptions();
        player.Nudge("music", -1);
        player.Choose("tab1");
        const auto menu = player.Menu();
        player.Set("language", "en");
        player.Step(60);
        // Choosing the current language must not rebuild the menu; the reference would be empty if
        // it had.
        EXPECT_TRUE(menu && menu->IsInteractive()) << "it is English already";

        // The check runs after each of the four changes, so the lowered volume has to be carried
        // over every time.
        player.GoRound([&] { EXPECT_FLOAT_EQ(player.Working().GetFloat("volume.music"), 0.7f); });
        player.ExpectNoGrowth();
        player.ChangeTo("ja");
        player.GoTo("tab1");
        EXPECT_TRUE(Walker::Find("tab cursor"));
        player.Leave();
        player.WaitForTitle();
        EXPECT_EQ(application.window.title, "ミレレイン");
    }
    // A new start reads back what the first player left: the language and the volume together.
    Walker walker;
    walker.WaitForTitle();
    EXPECT_EQ(SystemManager::GetLanguageCode(), "ja");
    EXPECT_FLOAT_EQ(Parameters::GetFloat("volume.music"), 0.7f);
}

TEST_F(LanguageTest, TheStoryGoesOnAtTheSameLine) {
    Linguist player({.hand = Hand::Pointer});
    player.OpenStory();
    for (int i = 0; i < 4; ++i) player.GoOn();
    const std::string line = player.CurrentText(), music = EffectManager::GetPlayingCueName();
    const int lines = EntryStore::GetRecordCount();
    const auto openOptions = [&] {
        player.Hold(Key::M);
        player.Choose("entries/options");
        player.WaitForMenu();
    };
    // Goes back through both menus and returns the text on show. The number of records must not
    // have grown, since the line is shown anew and not read a second time.
    const auto backToStory = [&] {
        player.Leave();
        player.Choose("entries/go on");
        player.WaitUntilClosed("side-menu");
        player.WaitForLine();
        player.Step(60);
        EXPECT_EQ(EntryStore::GetRecordCount(), lines);
        EXPECT_EQ(EffectManager::GetPlayingCueName(), music);
        return Scene::Find<MessagePanel>()->shownText;
    };
    openOptions();
    player.Nudge("theme", 2);
    player.Choose("tab1");
    player.ChangeTo("ja");
    const std::string translated = backToStory();
    EXPECT_NE(translated, line);
    // CurrentText gives the line in the language now set, so what is shown must be its translation
    // and not some other line.
    EXPECT_EQ(translated, player.CurrentText());

    openOptions();
    player.Choose("tab1");
    player.ChangeTo("en");
    player.GoRound();
    player.ExpectNoGrowth();
    EXPECT_EQ(backToStory(), line);
    player.GoOn();
    // Going on adds exactly one record, so the changes neither skipped nor repeated a line.
    EXPECT_EQ(EntryStore::GetRecordCount(), lines + 1);

    SystemApi::GetScreenComponent()->RequestClose();
    player.WaitForWindow("hub");
}

}  // namespace
}  // namespace mirelane
