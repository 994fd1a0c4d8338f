/*
 * Plays a story of twenty lines and checks what makes it go on, rest or hurry: clicks, auto mode,
 * skipping, held keys and the windows that a key opens. Input is posted as key events or asked for
 * through AdvanceApi, takes effect as frames are stepped, and shows in the fixture's messages and
 * sound and in core->timeScale. The main measure is the line number, which starts at 0.
 */
#include "engine/input/input.h"
#include "engine/prefab/prefab.h"
#include "game/core/scene/controller_link.h"
#include "game/foundation/parameters.h"
#include "game/ui/windows/window_manager.h"
#include "tests/core/story_fixture.h"
#include "tests/support/content_bundle.h"

namespace mirelane {
namespace {

/// A window of the game's fixed ones.
class TestWindow final : public UiWindow {};

/// A story with many lines, and a player with a keyboard.
class AdvanceTest : public StoryTest {
protected:
    AdvanceTest() {
        Instantiate(OpenContentBundle("system")->Load<InputManager>("input"));
        Add<ParameterService>();
        main->settingKeys.messageChoiceKeyA = "skip read lines only";
        main->settingKeys.soundChoiceKeyB = "stop voices";
        main->settingKeys.autoWaitKey = "auto";
        Parameters::SetFloat("auto", 0.5f);  // one second

        // The position in this list is the id by which WindowManager finds a window: L opens 0, M
        // opens 1, Tab opens 2 and H opens 3. The tests rely on that order.
        auto& windows = Add<WindowManager>();
        windows.windows = {Showing(Prefab<TestWindow>("history")), Linked<ControllerLinkView>(),
                           Linked<ControllerLinkPanel>(), Showing(Prefab<TestWindow>("side menu"))};

        std::string lines = "scene main ";
        for (int i = 0; i < 20; ++i) lines += "en \"" + std::to_string(i) + "\" ";
        Play(lines);
    }

    // Puts the controller on the window's prefab. The windows behind M and Tab each need their own
    // kind, and a later test swaps them to get the error.
    template <class Link>
    UiPageOptions Linked() {
        auto& window = Prefab<TestWindow>("question");
        window.gameObject->template AddComponent<Link>();
        return Showing(window);
    }

    void Tap(Key key) {
        Input::Post(Input::Press{key});
        Step();
        Input::Post(Input::Release{key});
        Step();
    }
    AdvanceController& Advance() { return *AdvanceController::Instance(); }
};

TEST_F(AdvanceTest, AClickFirstShowsTheWholeLine) {
    messages->isRevealing = true;
    GoOn();
    EXPECT_FALSE(messages->isRevealing);
    EXPECT_EQ(messages->line, 0);
    // The store isn't ready again until the story has gone on to another line, which the next GoOn
    // brings about.
    EntryStore::CaptureSnapshot(true);
    EXPECT_FALSE(EntryStore::IsReady());
    GoOn();
    EXPECT_EQ(messages->line, 1);
    EXPECT_TRUE(EntryStore::IsReady());

    AdvanceApi::RequestWindowToggle(true);
    Step();
    EXPECT_FALSE(messages->isSlidIn);
    GoOn();  // nobody sees the line
    EXPECT_EQ(messages->line, 1);
    AdvanceApi::RequestWindowToggle(true);
    Step();
    AdvanceApi::SetInputEnabled(false);
    GoOn();
    EXPECT_EQ(messages->line, 1);
}

TEST_F(AdvanceTest, GoesOnByItselfOnceNobodySpeaks) {
    sound->voice = 2;
    Tap(Key::A);
    EXPECT_EQ(messages->marks, "auto");
    // Ten frames of 0.25 make 2.5 seconds, far more than the wait of one second, yet a playing
    // voice holds the line.
    Step(10, 0.25f);
    EXPECT_EQ(messages->line, 0);
    sound->voice = -1;
    // The wait begins when the voice ends: after 4 frames, or 1 second, the line still stands, and
    // after 7 frames, or 1.75 seconds, it has gone on.
    Step(4, 0.25f);
    EXPECT_EQ(messages->line, 0);
    Step(3, 0.25f);
    EXPECT_EQ(messages->line, 1);
    Step(5, 0.25f);
    EXPECT_EQ(messages->line, 2);
    GoOn();  // the player takes over
    EXPECT_EQ(messages->marks, "");

    const int next = messages->line;
    messages->readingTime = 3;  // nobody speaks
    Tap(Key::A);
    // Without a voice the reading time counts too: 13 frames are 3.25 seconds, short of the 3 + 1
    // for reading and waiting, and 18 frames are 4.5, past it.
    Step(13, 0.25f);
    EXPECT_EQ(messages->line, next);
    Step(5, 0.25f);
    EXPECT_EQ(messages->line, next + 1);
    sound->voice = 2;
    Step();
    sound->voice = -1;
    Step(6, 0.25f);
    EXPECT_EQ(messages->line, next + 2) << "a line that was heard needs no reading";
}

TEST_F(AdvanceTest, SkipsLinesAsThePlayerHasSetIt) {
    Parameters::SetInt("skip read lines only", 1);
    Tap(Key::S);
    EXPECT_EQ(messages->marks, "skip");
    // The line is unread and the setting lets only read ones pass, so skip mode is on but stands
    // still.
    Step(10);
    EXPECT_EQ(messages->line, 0);
    EXPECT_EQ(core->timeScale, 1) << "nothing hurries while a new line waits";
    AdvanceApi::SetLineRead(true);
    Step(10);
    EXPECT_GT(core->timeScale, 1);
    const int read = messages->line;
    EXPECT_GT(read, 2);
    AdvanceApi::SetLineRead(false);
    Tap(Key::S);  // off again
    Step(3);

    const int before = messages->line;
    // The setting still holds unread lines back for the S key; the held key passes over them
    // regardless.
    Input::Post(Input::Press{Key::LeftCtrl});  // any line, as long as it is held
    Step(8);
    EXPECT_GT(messages->line, before + 2);
    Input::Post(Input::Release{Key::LeftCtrl});
    Step(3);
    const int after = messages->line;
    Step(5);
    EXPECT_EQ(messages->line, after);
    EXPECT_EQ(messages->marks, "");
}

TEST_F(AdvanceTest, GoingOnCutsTheVoiceOffWhenThePlayerWantsThat) {
    sound->voice = 1;
    GoOn();
    EXPECT_EQ(sound->voice, 1);
    Parameters::SetInt("stop voices", 1);
    // A click on a line that is still appearing is spent on showing it, so the voice plays on
    // until the click after that. StopVoices then sets it to -1.
    messages->isRevealing = true;
    GoOn();
    EXPECT_EQ(sound->voice, 1) << "the player only wants to see the whole line";
    GoOn();
    EXPECT_EQ(sound->voice, -1);
}

TEST_F(AdvanceTest, OpensTheWindowsOfTheStory) {
    const std::pair<Key, int> cases[] = {{Key::H, 3}, {Key::L, 0}, {Key::M, 1}, {Key::Tab, 2}};
    for (const auto& [key, id] : cases) {
        Tap(key);
        Step(8);
        const auto window = WindowManager::Find(id).As<TestWindow>();
        ASSERT_TRUE(window) << id;
        GoOn();
        AdvanceApi::RequestAdvance(false);
        EXPECT_EQ(messages->line, 0);  // the story rests
        WindowManager::Close(id);
        SystemApi::SetOverlayOpen(false);
        Step(8);
    }
    // Moves on by exactly one line, which shows that no request made under a window was kept for
    // later.
    GoOn();
    EXPECT_EQ(messages->line, 1);

    GameApi::SetMenuLock(true);
    Tap(Key::Tab);
    Step(8);
    EXPECT_FALSE(WindowManager::IsOpen(2));
}

TEST_F(AdvanceTest, UnderAWindowNothingIsInAHurry) {
    // Backspace asks to go back and LeftCtrl to skip. Each is held down while another key opens a
    // window, which has to end the hurry without a release.
    for (const auto& [held, opens] : {std::pair(Key::Backspace, Key::H), std::pair(Key::LeftCtrl, Key::M)}) {
        Input::Post(Input::Press{held});
        Step(3);
        EXPECT_TRUE(AdvanceApi::IsAdvanceModeActive());
        Tap(opens);
        Step(8);
        EXPECT_FALSE(AdvanceApi::IsAdvanceModeActive());
        EXPECT_FALSE(SystemApi::IsReturnRequested());
        EXPECT_EQ(core->timeScale, 1);
        WindowManager::Close(opens == Key::M ? WindowId::SceneExit : WindowId::SideMenu);
        Step(8);
        EXPECT_TRUE(AdvanceApi::IsAdvanceModeActive());  // the key is still down
        Input::Post(Input::Release{held});
        Step(3);
    }
}

TEST_F(AdvanceTest, NoWindowKeepsASceneFromComing) {
    class Objects final : public Component, public IStoryObjects {
    public:
        bool ready = false;
        bool AreReady() override { return ready; }
        void RevealAll() override {}
        void SetSharedOffset(Vector3) override {}
    };
    auto& objects = Add<Objects>();
    Story::objects = &objects;
    // Begins the scene anew, and this time it has to wait for the objects, so the keys below come
    // before the story has started.
    EntryStore::JumpToEntry(0);
    Step(20);
    for (const Key key : {Key::L, Key::M, Key::Tab, Key::H}) {
        Tap(key);
        Step(8);
    }
    for (int id = 0; id < 4; ++id) EXPECT_FALSE(WindowManager::IsOpen(id)) << id;
    EXPECT_FALSE(GameApi::IsStarted());
    objects.ready = true;
    Step(8);
    EXPECT_TRUE(GameApi::IsStarted());
    Tap(Key::M);
    Step(8);
    EXPECT_TRUE(WindowManager::IsOpen(WindowId::SceneExit));
}

TEST_F(AdvanceTest, TheSharedWindowStandsInForOneThatMayNotOpen) {
    Advance().historyUsesSharedWindow = true;
    Advance().historyOpensWindow3 = false;
    main->windowOptions = Showing(Prefab<TestGroup>("shared"));
    for (int round = 0; round < 2; ++round) {
        Tap(Key::H);
        Step(8);
        const auto window = GameMain::GetSharedWindow();
        ASSERT_TRUE(UiPageManager::IsPageOpen(window));
        WindowRegistry::CloseWindow(window->content);
        Step(8);
    }
    EXPECT_FALSE(WindowManager::IsOpen(WindowId::SideMenu));
}

TEST_F(AdvanceTest, AMenuWindowWithTheOthersControllerIsAnErrorAndTheStoryRunsOn) {
    auto& windows = WindowManager::Instance()->windows;
    // The window behind M now carries ControllerLinkPanel and the one behind Tab
    // ControllerLinkView, so each error names the controller that was looked for in vain.
    std::swap(windows[WindowId::SceneExit], windows[WindowId::RecordRestore]);
    const std::tuple<Key, int, const char*> cases[] = {
        {Key::M, WindowId::SceneExit, "ControllerLinkView"},
        {Key::Tab, WindowId::RecordRestore, "ControllerLinkPanel"}};
    for (const auto& [key, id, missing] : cases) {
        const int line = messages->line;
        Tap(key);
        Step(8);
        WindowManager::Close(id);
        Step(8);
        EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr(missing)));
        GoOn();
        EXPECT_EQ(messages->line, line + 1);
    }
}

TEST_F(AdvanceTest, NothingIsAskedOfThePlayerWhilePausedOrChoosing) {
    class Choices final : public Component, public IStoryChoices {
    public:
        bool IsOpen() override { return open; }
        void FinishGroup() override {}
        bool open = true;
    };
    auto& choices = Add<Choices>();
    // Slid away beforehand, so that it is seen to come back through the request.
    messages->isSlidIn = false;
    Story::choices = &choices;
    GoOn();
    EXPECT_EQ(messages->line, 0);
    EXPECT_TRUE(messages->isSlidIn) << "the question can't be read";
    // A read line with skip running would raise timeScale at other times, so it is the open choice
    // that holds it at 1.
    AdvanceApi::SetLineRead(true);
    AdvanceApi::SetSkipRunning(true);
    Step(5);
    EXPECT_EQ(core->timeScale, 1) << "nor does anything hurry meanwhile";
    AdvanceApi::SetSkipRunning(false);
    choices.open = false;
    GameMain::SetPaused(true);
    GoOn();
    EXPECT_EQ(messages->line, 0);
    GameMain::SetPaused(false);
    GoOn();
    EXPECT_EQ(messages->line, 1);
}

}  // namespace
}  // namespace mirelane
