/*
 * Plays the short scenes in a running game, by keys and pointer as a player would, and checks the
 * lines, the letter paper, the boats and the saves on the way. The fixture owns the game and
 * offers ways to move through it: on to a line, back to one, to the end of the scene, or through a
 * save into a new run. The tests find their place by the text in the current window, so they
 * depend on how the lines begin. Most checks of windows need some frames first, because fades and
 * slides must have run out.
 */
#include <functional>
#include <set>

#include "engine/app/screen.h"
#include "game/actors/indexed_object_registry.h"
#include "game/core/advance_api.h"
#include "game/core/advance_controller.h"
#include "game/core/game_main.h"
#include "game/core/system_api.h"
#include "game/effects/camera_rig.h"
#include "game/foundation/parameters.h"
#include "game/message/choices/script_window_controller.h"
#include "game/message/window/indexed_item_container.h"
#include "game/message/window/message_panel.h"
#include "game/message/window/name_plate/name_plate_message_item.h"
#include "game/message/window/object_display_manager.h"
#include "game/message/window/rotating_ornament.h"
#include "game/platform/saves/save_manager.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/days/extra_builtins.h"
#include "game/screens/days/schedule_name_table.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

using testing::StartsWith;

/// The short scenes that are chosen on the lane.
class DaysTest : public FolderTest {
protected:
    static constexpr int letterPaper = 3;

    // The old game is gone before the new one is built, so what a test has fetched from the first
    // mustn't be used afterwards.
    void StartGame(WalkerOptions options = {}) {
        game.reset();
        game.emplace(std::move(options));
    }
    /// What stands in the current window.
    static std::string Line() {
        const auto window = ObjectDisplayManager::GetCurrentItem();
        return window ? window->GetMessagePanel()->shownText : "";
    }
    // Stays where it is if that line stands already. The loop has no bound of its own, so the line
    // must still lie ahead.
    void PlayTo(std::string_view start) {
        while (!Line().starts_with(start)) game->GoOn();
        game->Step(5);
    }
    // Answers count from 0, and the same one is given at each choice. The function runs when the
    // text in the window has changed, also when it has become empty.
    void PlayToEnd(int answer = 0, const std::function<void()>& atLine = {}) {
        std::string before;
        game->StepUntil([&] {
            if (atLine && std::exchange(before, Line()) != Line()) atLine();
            if (Story::AreChoicesOpen()) {
                game->WaitForAnswers();
                // The first Down marks the first answer, so answer 0 takes one tap and answer 1
                // takes two.
                for (int i = 0; i <= answer; ++i) game->Tap(Key::DownArrow);
            }
            game->Tap(Key::Enter);
            return MenuBackdrop::State() == BackdropState::Shown;
        });
        game->WaitForTitle();
    }
    void GoBackTo(std::string_view start) {
        // Ten holds at most. A failed ASSERT leaves only this helper, and the test that called it
        // goes on.
        for (int i = 0; !Line().starts_with(start); ++i) {
            ASSERT_LT(i, 10) << Line();
            game->Hold(Key::Backspace);
            // Waits until the step back is done, or the next look at the line might still see the
            // old one.
            game->StepUntil(&AdvanceApi::IsHistoryEnabled);
        }
        game->Step(30);
    }
    void SaveAndGoOnInTheNextRun() {
        // Looks up the game at each call, so it serves the run that saves as well as the one that
        // loads.
        const auto waitForFiles = [&] { game->StepUntil([] { return !SaveApi::IsBusy(); }); };
        SaveApi::SaveSlot(1);
        waitForFiles();
        StartGame();
        game->WaitForTitle();
        SaveApi::LoadSlot(1);
        waitForFiles();
        ASSERT_EQ(SaveApi::GetStatus(), 0);
        game->OpenStory();
        game->Step(30);
    }

    static Ref<NamePlateMessageItem> Paper() {
        return ObjectDisplayManager::GetItem(letterPaper).As<NamePlateMessageItem>();
    }
    // The checks want exactly 0 or 1, so a fade has to be over before this is asked.
    static float OpacityOf(int window) {
        return ObjectDisplayManager::GetItem(window)
            ->GetGameObject()
            ->GetComponent<ViewComponent>()
            ->GetEffectiveScale();
    }
    /// The paper and no other window, and only the sheet that goes with that heading.
    static void ExpectPaper(const std::string& heading) {
        const auto paper = Paper();
        EXPECT_EQ(ObjectDisplayManager::GetCurrentIndex(), letterPaper);
        EXPECT_EQ(OpacityOf(letterPaper), 1);
        EXPECT_EQ(OpacityOf(0), 0);
        EXPECT_EQ(paper->nameText->Text(), heading);
        // Two sheets share the window: A is for text without a heading, B for text with one. With
        // "Saltwick, first week" B must be on and A off, and with no heading the other way round.
        EXPECT_EQ(paper->namePlateA->frameItem->GetComponent<Image>()->IsEnabled(), heading.empty());
        EXPECT_EQ(paper->namePlateB->frameItem->GetComponent<Image>()->IsEnabled(), !heading.empty());
    }

    /// People and frames, once the camera has come to rest.
    static void ExpectNobodyCutOff() {
        // Twelve frames of a whole second each carry the camera through a long move at little
        // cost.
        for (int seconds = 0; seconds < 12; ++seconds) RunFrame(1);
        const struct {
            int slot;
            float halfWidth;
        } all[]{{1, 16}, {2, 16}, {13, 24}, {14, 24}};
        for (const auto& [slot, halfWidth] : all) {
            const auto actor = IndexedObjectRegistry::GetActorAt(slot);
            if (!actor || actor->node->GetEffectiveColour().a == 0) continue;
            // The width is added in the world and only then projected, so the camera's zoom
            // counts. An actor at x = 100 in slot 1 is checked at 84 and at 116.
            for (const float edge : {-halfWidth, halfWidth}) {
                const Vector3 place = actor->transform->Position() + Vector3(edge, 0, 0);
                const float x = GameMain::GetMainCameraRig()->WorldToScreen(place).x;
                EXPECT_TRUE(x > 0 && x < Screen::Size().x)
                    << "slot " << slot << " reaches " << x << ": " << Line();
            }
        }
    }

    // In pixels of the screen, as the pointer has them. There must be an actor in the slot, which
    // isn't checked here.
    static Vector2 SeenAt(int slot) {
        const Vector3 place = IndexedObjectRegistry::GetActorAt(slot)->transform->Position();
        return GameMain::GetMainCameraRig()->WorldToScreen(place).XY();
    }
    void Push(int slot, Vector2 to) {
        const Vector2 from = SeenAt(slot);
        Input::Post(Input::MouseMove{from});
        game->Step(2);
        Input::Post(Input::Press{MouseButton::Left});
        // Ten equal moves with a frame before each, so the press is taken at the starting point.
        // From x = 1000 to 1400 they go to 1040, 1080 and so on. The last one gets its own frame
        // before the button is released.
        for (int i = 1; i <= 10; ++i) {
            game->Step();
            Input::Post(Input::MouseMove{from + (to - from) * (static_cast<float>(i) / 10)});
        }
        game->Step();
        Input::Post(Input::Release{MouseButton::Left});
        game->Step(3);
    }

    // Each test begins with a game of default options; those that need others replace it by
    // StartGame.
    std::optional<Walker> game{std::in_place};
};

/// Every so many of them, so that the runs can go side by side.
constexpr int dayShares = 4;
// The parameter is the position in the table where a share begins: share 1 of 4 takes 1, 5, 9 and
// so on.
struct EveryDayTest : DaysTest, testing::WithParamInterface<int> {};

TEST_P(EveryDayTest, BooksItsCardPlaysToItsEndAndClosesTheMist) {
    constexpr int booked = static_cast<int>(UiWindowId::FirstRoutine);
    game->WaitForTitle();
    VariableTable& variables = *SystemManager::GetVariableTable();
    // The game isn't started anew between scenes, so their marks add up, and this set grows along
    // with them.
    std::set<std::string_view> seen;
    for (int position = GetParam(); position < std::ssize(ScheduleNameTable); position += dayShares) {
        const std::string_view scene = At(ScheduleNameTable, position).name;
        SCOPED_TRACE(scene);
        // Set before the scene opens, which has to copy the value into the variable that the index
        // names. The value differs by position, 1005 for position 5, so one left from an earlier
        // scene can't pass for it.
        variables.SetInt(choiceIndexVariable, booked);
        variables.SetLong(choiceValueVariable, 1000 + position);
        game->OpenScene(scene);
        EXPECT_EQ(variables.GetLong(booked), 1000 + position);
        EXPECT_EQ(EntryStore::GetScriptLabel(), SystemApi::GetTextByKey("days." + std::string(scene)));
        ASSERT_NO_THROW(PlayToEnd(0, &ExpectNobodyCutOff));  // which would not name the scene

        seen.insert(scene);
        if (scene == "mira_letter5") seen.insert("morning");
        // Goes through the whole table, not just this share, so a scene that marks another's
        // variable is found as well.
        for (const auto& [other, variable] : ScheduleNameTable)
            EXPECT_EQ(variables.GetInt(variable) == 1, seen.contains(other)) << other;
    }
}
INSTANTIATE_TEST_SUITE_P(Share, EveryDayTest, testing::Range(0, dayShares));

TEST_F(DaysTest, TheOtherAnswersLeadToTheEndToo) {
    for (const std::string_view scene : {"mira_letter3", "teo_noon", "brann_evening", "new_year"}) {
        SCOPED_TRACE(scene);
        game->OpenScene(scene);
        ASSERT_NO_THROW(PlayToEnd(1));
        // Shows that the second answer was really taken, and the scene didn't just end by way of
        // the first.
        EXPECT_EQ(ScriptWindowController::GetSelection(), 1);
    }
}

TEST_F(DaysTest, NothingLeadsBackFromUnderTheClosingMist) {
    game->OpenScene("heron");
    PlayTo("Go to bed");
    game->Tap(Key::Enter);
    game->StepUntil([] { return MenuBackdrop::State() == BackdropState::Shown; });
    game->Step(5);
    for (const Key key : {Key::Backspace, Key::L, Key::M, Key::T, Key::H, Key::Tab, Key::O}) {
        Input::Post(Input::Press{key});
        game->Step(2);
        Input::Post(Input::Release{key});
    }
    // These waits are the check: a key that led out from under the mist would keep the title from
    // coming or the mist from going.
    game->WaitForTitle();
    game->StepUntil([] { return MenuBackdrop::State() == BackdropState::None; });
}

TEST_F(DaysTest, ALetterIsReadBackAndForthAndFromASave) {
    const std::string heading = "Saltwick, first week";
    game->OpenScene("mira_letter1");
    PlayTo("Dear Mira");
    ExpectPaper(heading);
    game->Step(20);
    EXPECT_EQ(Paper()->indicator->view->colour.a, 1);
    PlayTo("Your mother");
    ExpectPaper("");
    PlayTo("Fifteen");
    game->Step(30);
    EXPECT_EQ(OpacityOf(letterPaper), 0);

    GoBackTo("Your mother");
    ExpectPaper("");
    GoBackTo("Dear Mira");
    ExpectPaper(heading);
    // This line comes before the letter, so going back past its first sheet must put the paper
    // away and bring the usual window back.
    GoBackTo("He has tied");
    EXPECT_EQ(OpacityOf(letterPaper), 0);
    EXPECT_EQ(OpacityOf(0), 1);

    PlayTo("Dear Mira");
    SaveAndGoOnInTheNextRun();
    EXPECT_THAT(Line(), StartsWith("Dear Mira"));
    ExpectPaper(heading);
    PlayToEnd();
}

TEST_F(DaysTest, ThePaperIsRestoredPutAsideOrHiddenAsItWas) {
    game->OpenScene("mira_letter1");
    const auto stateOfPaper = [] {
        ByteStreamWriter writer(4096);
        Paper()->WriteState(writer);
        const auto bytes = writer.Written();
        // Copied out, as the writer ends with this function.
        return Bytes(bytes.begin(), bytes.end());
    };
    const auto restore = [&](const Bytes& state) {
        ByteStreamReader reader(state);
        Paper()->ReadState(reader);
        game->Step(30);
    };
    // Taken before the letter begins, when the paper hasn't been shown yet.
    const Bytes hidden = stateOfPaper();
    PlayTo("Dear Mira");
    const Bytes shown = stateOfPaper();
    const Vector3 home = ObjectDisplayManager::GetItemLocalPosition(letterPaper);
    game->Back();
    game->Step(30);
    ASSERT_FALSE(Paper()->IsSlidIn());
    const Bytes aside = stateOfPaper();

    ObjectDisplayManager::SetItemLocalPosition(letterPaper, {300, 40, 0});  // for a later line
    restore(shown);
    EXPECT_EQ(OpacityOf(letterPaper), 1);
    EXPECT_EQ(ObjectDisplayManager::GetItemLocalPosition(letterPaper), home);
    restore(hidden);
    EXPECT_EQ(OpacityOf(letterPaper), 0);
    restore(aside);
    EXPECT_EQ(OpacityOf(letterPaper), 0);
    // Hidden and put aside look alike, both with an opacity of 0; only the written state tells
    // them apart.
    EXPECT_EQ(stateOfPaper(), aside);
    game->Tap(Key::Enter);  // brings it back
    game->Step(30);
    // Enter must only bring the paper back. Had the story gone on as well, the state would hardly
    // be the same.
    EXPECT_EQ(stateOfPaper(), shown);
    EXPECT_EQ(OpacityOf(letterPaper), 1);
}

TEST_F(DaysTest, PimSeesWhereTheBoatsWerePushed) {
    game->OpenScene("pim_noon");
    PlayToEnd();
    game->OpenScene("pim_noon");  // now gestures are told a frame later
    PlayTo("You can push");
    game->GoOn();
    EXPECT_THAT(Line(), StartsWith("Or we wait"));
    GoBackTo("Sound hulls");  // in the scene before
    // The boats must be gone here, so that coming forward again has to set them up anew.
    EXPECT_FALSE(IndexedObjectRegistry::GetActorAt(5));

    AdvanceController::Instance()->SetAutoRunning(true);
    PlayTo("You can push");
    EXPECT_FALSE(AdvanceController::Instance()->autoRunning) << "whoever pushes needs his time";
    const Vector2 berth = SeenAt(5);
    // Left of the middle of the boat, and the tap is expected to send it to the right, by more
    // than 30 pixels.
    game->MovePointer(berth - Vector2(20, 0));
    game->Hold(MouseButton::Left);
    game->Step(60);
    EXPECT_THAT(Line(), StartsWith("You can push"));
    EXPECT_GT(SeenAt(5).x, berth.x + 30) << "a tap pushes, too";
    for (const int slot : {5, 6, 7}) {
        // Each boat keeps its own row, 20 pixels below where it lay, so the three don't end up in
        // one place.
        const Vector2 harbour{1400, SeenAt(slot).y + 20};
        Push(slot, harbour);
        EXPECT_LT(Length(SeenAt(slot) - harbour), 1);
    }
    EXPECT_THAT(Line(), StartsWith("You can push"));  // pushing is no click
    game->Tap(Key::DownArrow);
    game->Step(10);
    EXPECT_THAT(Line(), StartsWith("You can push")) << "nor does a push by the arrows go on";
    Push(5, SeenAt(5) - Vector2(0, 160));
    EXPECT_TRUE(Story::CurrentLine()->IsSlidIn()) << "what moves a boat moves no window";
    // Back down by the same 160 pixels, so that the boat lies in its harbour for the checks that
    // follow.
    Push(5, SeenAt(5) + Vector2(0, 160));
    // The right button puts the window aside, but not when it is pressed on a boat. The wheel
    // turns up in the first round and down in the second, while the button is held.
    for (const bool onBoat : {true, false}) {
        Input::Post(Input::MouseMove{onBoat ? SeenAt(5) : Vector2(960, 1000)});
        Input::Post(Input::Press{MouseButton::Right});
        game->Step(30);
        Input::Post(Input::WheelTurn{{0, onBoat ? 1.0f : -1.0f}});
        game->Step(5);
        EXPECT_FALSE(UiPageManager::HasPendingPages()) << "a notch up opens the lines so far";
        Input::Post(Input::Release{MouseButton::Right});
        game->Step(30);
        EXPECT_EQ(Story::CurrentLine()->IsSlidIn(), onBoat);
    }
    game->Tap(Key::Escape);  // brings it back
    game->Step(30);

    const Vector2 harbour = SeenAt(5);
    game->Tap(Key::M);
    game->Step(60);
    Push(5, harbour + Vector2(100, 160));
    EXPECT_LT(Length(SeenAt(5) - harbour), 1) << "nobody pushes a boat that lies behind the menu";
    game->Tap(Key::Escape);
    game->Step(60);
    game->MovePointer(harbour);
    // The button goes down before the menu opens and stays down until the boat has been measured.
    // So the move behind the menu would show, and so would a hold that came back once it closed.
    game->PutDown(MouseButton::Left);
    game->Tap(Key::M);
    game->Step(60);
    game->MovePointer(harbour + Vector2(100, 160));
    game->Tap(Key::Escape);
    game->Step(60);
    EXPECT_LT(Length(SeenAt(5) - harbour), 1) << "nor keeps hold of one when the menu opens";
    game->LetGo(MouseButton::Left);
    game->GoOn();
    EXPECT_THAT(Line(), StartsWith("All three"));

    SaveAndGoOnInTheNextRun();
    EXPECT_THAT(Line(), StartsWith("All three"));
    EXPECT_NEAR(SeenAt(5).x, 1400, 1);
}

TEST_F(DaysTest, TheMarkOfGoingOnTurnsPulsesAndFadesFromWhereItIs) {
    game->OpenScene("heron");
    const auto mark = Scene::Find<RotatingOrnament>();
    const auto level = [&] { return mark->ringAddOn->node->alphaFactor; };
    const auto angle = [&] { return mark->ringAddOn->transform->LocalAngles().z; };
    EXPECT_EQ(level(), 0);
    mark->speed = 2;
    mark->FadeIn(2);
    mark->Tick(0.25f);
    // A quarter of a second at speed 2 is half a unit, and of a fade of 2 that makes 0.25. Fading
    // out then starts from there and not from 1: an eighth of a second takes off 0.125, and the
    // next 0.13 is just more than what is left.
    EXPECT_FLOAT_EQ(level(), 0.25f);
    mark->FadeOut(2);
    mark->Tick(0.125f);
    EXPECT_FLOAT_EQ(level(), 0.125f);
    mark->Tick(0.13f);
    EXPECT_EQ(mark->GetState(), RotatingOrnament::State::Hidden);

    mark->FadeIn(0);
    mark->Tick(0.1f);
    mark->FadeIn(2);  // it is there already
    const float before = angle();
    mark->Tick(0.5f);
    EXPECT_EQ(level(), 1);
    // Half a second at speed 2 gives a phase of 1, and cos(1) is about 0.54. The tenth of a second
    // before the second FadeIn doesn't count.
    EXPECT_FLOAT_EQ(mark->glowAddOn->node->colour.a, std::cos(1.0f));
    // The remainder takes out the jump at a full turn: from 30 to 300 degrees the difference is
    // 270, which becomes -90.
    EXPECT_NEAR(std::remainder(angle() - before, 360.0f), -90, 0.01f);
}

TEST_F(DaysTest, ThePaperCoversAFifthOfThePictureHoweverClearWindowsAre) {
    for (const char* locale : {"en", "ja"}) {
        StartGame({.locale = locale, .takesPictures = true});
        game->OpenScene("mira_letter1");
        // At 0 the windows are at their clearest, and the paper mustn't follow them.
        Parameters::SetFloat(GameMain::GetConfigStore()->previewAlphaKey, 0);
        while (!Paper()->IsShown()) game->GoOn();
        game->Step(40);
        // Counts light, warm pixels as paper, whatever is written on it; the ink falls out, so a
        // fifth is asked for and not the whole sheet.
        const auto isPaper = [](Color32 c) { return c.r > 200 && c.g > 180 && c.b > 150; };
        const Picture picture = game->TakePicture("letter-paper");
        EXPECT_GT(std::ranges::count_if(picture.pixels, isPaper), std::ssize(picture.pixels) / 5);
    }
}

}  // namespace
}  // namespace mirelane
