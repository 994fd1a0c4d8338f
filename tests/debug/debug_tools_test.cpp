/*
 * Runs the debug tools inside a started story: overlay, pause, number editor, confirm dialog and
 * the controller that changes actors. Developer installs the debug prefab, opens the story and
 * then makes further tools beside the overlay. Tests post input, step frames and read back texts,
 * actor state or the answers gathered in results. Most tests that press keys in the editor pause
 * the story first, so that Enter doesn't move it on.
 */
#include "engine/assets/bundle.h"
#include "engine/base/text.h"
#include "engine/prefab/prefab.h"
#include "game/actors/indexed_object_registry.h"
#include "game/actors/scene_object.h"
#include "game/debug/debug_confirm_dialog.h"
#include "game/debug/debug_number_editor.h"
#include "game/debug/debug_options.h"
#include "game/debug/debug_overlay.h"
#include "game/debug/debug_status_display.h"
#include "game/debug/debug_transform_controller.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

/// Somebody who has switched the tools on, in the running story.
class Developer : public Walker {
public:
    explicit Developer(bool takesPictures = false) : Walker({.takesPictures = takesPictures}) {
        // The prefab has to be set before the story opens, because the overlay is fetched right
        // after that.
        SystemManager::Instance()->startupPrefab = Prefab("debug");
        OpenStory();
        overlay = DebugOverlay::Instance();
    }
    static Ref<GameObject> Prefab(std::string_view name) {
        return Bundle::FindOpen("system")->Load<GameObject>(name);
    }
    template <class Tool>
    Ref<Tool> Make(std::string_view prefab) {
        return Instantiate(Prefab(prefab), overlay->transform->Parent()).GetComponent<Tool>();
    }
    // Opens an editor whose answer goes into results as "yes" or "no", the number and the text,
    // then closes it. The callback is in place before Activate, so no answer can be missed.
    Ref<DebugNumberEditor> Edit(std::int64_t value, DebugNumberKind kind, std::optional<int> digits,
                                bool direct = false) {
        const auto editor = Make<DebugNumberEditor>("debug-number");
        editor->resultCallback = [this, editor](bool accepted, std::int64_t number, const std::string& text) {
            results.push_back(Format("{0} {1} {2}", accepted ? "yes" : "no", number, text));
            editor->Dismiss();
        };
        editor->Setup(value, kind, digits, direct);
        editor->Activate();
        Step(4);
        return editor;
    }
    // Takes whichever InputField the scene finds, so no more than one should be open. The field is
    // emptied first, and Enter confirms the new text.
    void Type(const std::string& text) {
        Step(12);
        Scene::Find<InputField>()->SetText("");
        Input::Post(Input::Typing{text});
        Step();
        Hold(Key::Enter);
        Step(12);
    }

    Ref<DebugOverlay> overlay;
    std::vector<std::string> results;
};

using DebugToolsTest = FolderTest;

TEST_F(DebugToolsTest, APlayerMeetsNoneOfThem) {
    GameRun game;
    game.Step(5);
    EXPECT_FALSE(DebugOverlay::HasInstance());
    EXPECT_FALSE(DebugStatusDisplay::IsPaused());
    EXPECT_TRUE(DebugOptions::GetSwitch());
}

TEST_F(DebugToolsTest, TheOverlayTellsOfTheFrameAndKeepsALineForOneOnly) {
    Developer game(true);
    DebugOverlay::AppendLog("first");
    DebugOverlay::AppendLog("second");
    Input::Post(Input::Press{PadButton::A});
    // 1 / 0.016 is 62.5, shown as 62. The frame of length 0 further down must show 0 instead of
    // dividing by it.
    RunFrame(0.016f);
    EXPECT_THAT(game.overlay->statusText->Text(), HasSubstr("fps 62 [Mirelane]"));
    EXPECT_THAT(game.overlay->messageText->Text(), HasSubstr("first\nsecond\n"));
    EXPECT_THAT(game.overlay->messageText->Text(), HasSubstr("selected: "));
    RunFrame(0);
    EXPECT_THAT(game.overlay->statusText->Text(), HasSubstr("fps 0 "));
    // Logged lines last for one frame; a tool that wants to keep its line has to append it again.
    EXPECT_THAT(game.overlay->messageText->Text(), Not(HasSubstr("first")));
    EXPECT_THAT(game.overlay->messageText->Text(), HasSubstr("A on / off"));

    EXPECT_FALSE(game.overlay->messagePanel->IsRunning());
    EXPECT_TRUE(DebugStatusDisplay::ShowInputState());
    game.Step();
    EXPECT_TRUE(game.overlay->messagePanel->IsRunning());
    game.Edit(0x12FF34FF, DebugNumberKind::Colour, {})->transform->SetLocalPosition({500, 300, 0});
    game.Make<DebugConfirmDialog>("debug-dialog")->Open(0, {});
    game.TakePicture("debug");
    Input::Post(Input::Press{Key::F12});
    game.Step();
    EXPECT_FALSE(DebugStatusDisplay::ShowInputState());
}

TEST_F(DebugToolsTest, ThePauseHoldsTheStory) {
    Developer game;
    // Enter would normally bring a new record. The count stays the same through 200 paused frames,
    // and GoOn shows that the story can still continue afterwards.
    const int lines = EntryStore::GetRecordCount();
    DebugStatusDisplay::Instance()->Paused = true;
    game.Tap(Key::Enter);
    game.Step(200);
    EXPECT_EQ(EntryStore::GetRecordCount(), lines);
    DebugStatusDisplay::Instance()->Paused = false;
    game.GoOn();
}

TEST_F(DebugToolsTest, DigitsCarryAsFarAsTheirKindLetsThem) {
    using enum DebugNumberKind;
    const Key up = Key::UpArrow, down = Key::DownArrow, left = Key::LeftArrow, right = Key::RightArrow;
    // The result gives the number reached and then the text, which in these rows is the starting
    // value. Decimals begin at the last digit and stop at either end: 199 plus 1 carries to 200,
    // 999 stays, and 7 can't lend a ten but gains a hundred. With four digits 12345 becomes 2345.
    // A bit that is already 1 doesn't carry, so 1 becomes 3. The colour ends as 0x22FF34FF: FF
    // doesn't spill into its neighbour. Escape gives the starting value back.
    const struct {
        DebugNumberKind kind;
        std::int64_t value;
        std::optional<int> digits;
        std::vector<Key> keys;
        std::string result;
    } cases[] = {
        {Decimal, 199, 3, {right, up, Key::Enter}, "yes 200 199"},
        {Decimal, 999, 3, {up, Key::Enter}, "yes 999 999"},
        {Decimal, 100, 3, {down, Key::Enter}, "yes 99 100"},
        {Decimal, 7, 3, {left, down, left, left, up, Key::Enter}, "yes 107 007"},
        {Decimal, 12345, 4, {Key::Enter}, "yes 2345 12345"},
        {Bits, 1, {}, {up, left, up, Key::Enter}, "yes 3 00000001"},
        {Colour, 0x12FF34FF, {}, {up, right, right, right, up, Key::Enter}, "yes 587150591 12FF34FF"},
        {Hexadecimal, 255, 3, {up, Key::Escape}, "no 255 0FF"},
    };
    Developer game;
    DebugStatusDisplay::Instance()->Paused = true;
    for (const auto& [kind, value, digits, keys, result] : cases) {
        game.Edit(value, kind, digits);
        for (const Key key : keys) game.Hold(key);
        // The exchange empties the list, so each row is checked against its own answer alone.
        EXPECT_THAT(std::exchange(game.results, {}), ElementsAre(result));
    }
}

TEST_F(DebugToolsTest, BitsAndColoursAreWrittenWithAllEightDigits) {
    Developer game;
    EXPECT_EQ(game.Edit(5, DebugNumberKind::Bits, {})->GetValueText(), "00000101");
    EXPECT_EQ(game.Edit(0xFF80, DebugNumberKind::Colour, {})->GetValueText(), "0000FF80");
    // A hexadecimal value is written without leading zeros here, even with six digits asked for.
    EXPECT_EQ(game.Edit(0xFF80, DebugNumberKind::Hexadecimal, 6)->GetValueText(), "FF80");
}

TEST_F(DebugToolsTest, OnlyANumberCanBeTyped) {
    Developer game;
    DebugStatusDisplay::Instance()->Paused = true;
    const auto editor = game.Edit(5, DebugNumberKind::Hexadecimal, {});
    // The order matters: 0x1f sets 31, and the next three must leave it there. They are a negative
    // number, a word and 2 to the power of 64, one more than 64 bits can hold. A0 then shows that
    // the editor still takes input.
    for (const auto& [typed, value] :
         {std::pair{"0x1f", 31}, {"-2", 31}, {"lantern", 31}, {"10000000000000000", 31}, {"A0", 160}}) {
        game.Hold(Key::F2);
        game.Type(typed);
        EXPECT_EQ(editor->GetValue(), value) << typed;
        EXPECT_TRUE(editor->IsOpen());
    }
    // Gone before the next editor opens, since Type looks for an InputField in the whole scene.
    editor->Dismiss();

    // A direct editor needs no F2 to begin typing, and Enter gives the answer at once.
    game.Edit(5, DebugNumberKind::Decimal, {}, true);
    game.Type("42");
    EXPECT_THAT(game.results, ElementsAre("yes 42 42"));
}

TEST_F(DebugToolsTest, ANegativeNumberNeverReachesTheDigits) {
    Developer game;
    const auto editor = game.Edit(-15, DebugNumberKind::Decimal, 3);
    // A negative start becomes 0, while a negative SetValue later is ignored and leaves 27
    // standing.
    EXPECT_EQ(editor->GetValue(), 0);
    editor->SetValue(27);
    editor->SetValue(-4);
    editor->Confirm();
    EXPECT_THAT(game.results, ElementsAre("yes 27 000"));
}

TEST_F(DebugToolsTest, TheDialogAnswersOnceAndGoes) {
    Developer game;
    for (const auto& keys : {std::vector{Key::Escape}, {Key::Enter, Key::Escape}}) {
        const auto dialog = game.Make<DebugConfirmDialog>("debug-dialog");
        dialog->Open(2, [&](bool answer) { game.results.push_back(answer ? "yes" : "no"); });
        EXPECT_EQ(dialog->firstLabel->Text(), "Sure?");
        game.Step(2);
        // In the second round Enter and Escape arrive together, yet just one answer may come.
        for (const Key key : keys) Input::Post(Input::Press{key});
        game.Step(2);
        for (const Key key : keys) Input::Post(Input::Release{key});
        EXPECT_FALSE(dialog);
    }
    EXPECT_THAT(game.results, ElementsAre("no", "yes"));
}

TEST_F(DebugToolsTest, TheWheelChangesTheChosenActor) {
    Developer game;
    DebugTransformController controller;
    // Runs one pass with the key down and one after its release, so that the same key counts as a
    // new press next time. Returns false as soon as the controller wants to end.
    const auto frame = [&](std::optional<Key> key = {}, float notches = 0) {
        if (key) Input::Post(Input::Press{*key});
        Input::Post(Input::WheelTurn{{0, notches}});
        game.Step();
        const bool goesOn = controller.Step();
        if (key) Input::Post(Input::Release{*key});
        game.Step();
        return goesOn && controller.Step();
    };
    frame();
    frame(Key::LeftArrow);
    // Going left from the starting slot leads round to the last one.
    EXPECT_EQ(controller.slot, IndexedObjectRegistry::GetSlotCount() - 1);
    frame(Key::DownArrow);
    EXPECT_THAT(game.overlay->messageText->Text(), HasSubstr("is empty"));
    while (!IndexedObjectRegistry::GetActorAt(controller.slot)) frame(Key::RightArrow);
    const auto actor = IndexedObjectRegistry::GetActorAt(controller.slot);
    EXPECT_TRUE(actor->highlighted);

    const float width = actor->transform->LocalScale().x;
    frame(Key::DownArrow);
    // One notch down takes 0.012 off the width. In the next mode it turns the actor by -1.2
    // degrees, which reads as 358.8.
    frame(Key::Digit1, -1);
    EXPECT_FLOAT_EQ(actor->transform->LocalScale().x, width - 0.012f);
    EXPECT_FALSE(actor->highlighted);
    frame(Key::DownArrow);
    frame(Key::Digit1, -1);
    EXPECT_NEAR(actor->transform->LocalAngles().z, 358.8f, 0.01f);
    frame(Key::DownArrow);
    // A thousand notches go far past the end of the range; the colour stops at 0, and the display
    // value below at -4.
    frame(Key::Digit2, -1000);
    EXPECT_EQ(actor->colours.colour.g, 0);
    frame(Key::DownArrow);
    frame(Key::Digit1);
    frame(Key::Digit5, -1000);
    EXPECT_TRUE(actor->displayState.IsAnimating());
    EXPECT_EQ(actor->displayState.values[1], -4);
    EXPECT_THAT(game.overlay->messageText->Text(), HasSubstr("→ look"));
    EXPECT_FALSE(frame(Key::F12));
}

}  // namespace
}  // namespace mirelane
