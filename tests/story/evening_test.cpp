#include "engine/app/application.h"
#include "engine/app/plugin.h"
#include "engine/assets/bundle.h"
#include "engine/assets/files.h"
#include "engine/base/json.h"
#include "engine/base/paths.h"
#include "engine/input/input.h"
#include "engine/prefab/prefab.h"
#include "game/actors/indexed_object_registry.h"
#include "game/audio/sound_api.h"
#include "game/core/advance_api.h"
#include "game/message/window/message_panel.h"
#include "game/message/window/object_display_manager.h"
#include "game/screens/opening/opening.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

/// The whole game, from its start, as somebody plays it.
class EveningTest : public FolderTest {
protected:
    EveningTest() {
        application.systemLanguage = 10;  // English
        const std::string path = JoinPath(Files::ContentFolder(), "start.json");
        const Bytes text = Files::Read(path);
        const Json start = Json::Parse({reinterpret_cast<const char*>(text.data()), text.size()}, path);
        Ref<Bundle> bundle;
        for (const Json& name : start["bundles"].Items())
            bundle = Bundle::Open(JoinPath(Files::ContentFolder(), name.AsString() + ".bundle"));
        Instantiate(bundle->Load<GameObject>(start["scene"].AsString()));

        EXPECT_TRUE(PlayUntil([] {
            const auto title = Scene::Find<TitleScreen>();
            return title && title->CanAcceptInput() && !UiPageManager::IsBusy();
        }));
        Tap("F1");  // the keyboard is there
        Tap("Enter");
        EXPECT_TRUE(PlayUntil([] { return !Line().empty() && !UiPageManager::IsBusy(); }));
    }

    bool PlayUntil(const std::function<bool()>& condition) {
        for (int frame = 0; frame < 6000; ++frame) {
            if (condition()) return true;
            Step();
            std::this_thread::sleep_for(std::chrono::microseconds(200));  // files are read beside the frame
        }
        return false;
    }
    void Press(std::string_view button) { Input::Post(Input::Press{*Input::FindButton(button)}); }
    void Release(std::string_view button) { Input::Post(Input::Release{*Input::FindButton(button)}); }
    void Tap(std::string_view button) {
        Press(button);
        Release(button);
        Step(3);
    }
    static bool IsComing() { return ObjectDisplayManager::IsItemRevealing(-1); }
    /// What stands in the window.
    static std::string Line() {
        const auto window = ObjectDisplayManager::GetCurrentItem();
        return window ? window->GetMessagePanel()->shownText : "";
    }
    /// Shows the whole line, and goes on to the next one.
    std::string Next(std::string_view button = "Enter") {
        const std::string before = Line();
        PlayUntil([] { return !IsComing(); });
        Tap(button);
        EXPECT_TRUE(PlayUntil([&] { return Line() != before; })) << before;
        return Line();
    }
    void PlayTo(std::string_view start) {
        for (int i = 0; i < 40 && !Line().starts_with(start); ++i) Next();
        ASSERT_TRUE(Line().starts_with(start)) << Line();
    }
    static bool IsOnStage(int slot) { return static_cast<bool>(IndexedObjectRegistry::GetAt(slot)->object); }

private:
    Plugin plugin{"vemo"};
};

TEST_F(EveningTest, LinesComeLetterByLetterAndGoOnByEveryDevice) {
    EXPECT_THAT(Line(), testing::StartsWith("When the water"));
    EXPECT_EQ(Next("Space"), "This year, it is Mira.");
    EXPECT_THAT(Next("Pad.A"), testing::StartsWith("Four."));
    Input::Post(Input::MouseMove{{960, 200}});
    Step(3);
    EXPECT_THAT(Next("Mouse.Left"), testing::StartsWith("And you."));

    EXPECT_THAT(Next(), testing::StartsWith("The seventh"));
    Step(5);
    EXPECT_TRUE(IsComing());
    Tap("Enter");  // first only the rest of the line
    EXPECT_FALSE(IsComing());
    EXPECT_THAT(Line(), testing::StartsWith("The seventh"));
}

TEST_F(EveningTest, ByItselfTheStoryWaitsForTheVoices) {
    PlayTo("Four.");
    Tap("A");
    EXPECT_TRUE(AdvanceApi::IsAutoRunning());
    bool spoke = false;
    while (Line().starts_with("Four.")) {
        const bool speaks = SoundApi::IsVoicePlaying(-1);
        spoke |= speaks;
        Step();
        if (speaks) {
            EXPECT_THAT(Line(), testing::StartsWith("Four."));
        }
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    EXPECT_TRUE(spoke);
    EXPECT_THAT(Line(), testing::StartsWith("And you."));
}

TEST_F(EveningTest, BackLineByLineAndThroughWhatWasRead) {
    PlayTo("Two years");
    EXPECT_TRUE(IsOnStage(2));
    std::vector<std::string> seen;
    Press("Backspace");
    PlayUntil([&] {
        if (seen.empty() || seen.back() != Line()) seen.push_back(Line());
        return Line().starts_with("Behind her");
    });
    Release("Backspace");
    Step(5);
    EXPECT_EQ(seen.size(), 3u) << testing::PrintToString(seen);
    EXPECT_FALSE(IsOnStage(2));
    EXPECT_TRUE(IsOnStage(1));
    EXPECT_TRUE(SoundApi::IsBgmPlaying());

    Tap("S");
    EXPECT_TRUE(PlayUntil([] { return Line().starts_with("Two years"); })) << Line();
    Step(120);
    EXPECT_THAT(Line(), testing::StartsWith("Two years"));  // nobody has gone on from it yet
    EXPECT_TRUE(IsOnStage(2));
}

}  // namespace
}  // namespace mirelane
