/*
 * Plays the opening evening of the story by posting input and stepping frames, then checks the
 * text, the stage slots, the sound and the modes. The fixture opens the story before each test,
 * and tests find their place by the first words of a line, going forward with PlayTo and back with
 * GoBackTo. Input is only posted, so frames have to be stepped before its effect can be read. For
 * that reason the helpers wait on a state of the game, such as a changed line or an open choice,
 * before a test checks anything.
 */
#include "game/actors/indexed_object_registry.h"
#include "game/actors/kinds/movie_actor.h"
#include "game/audio/audio_system.h"
#include "game/audio/sound_api.h"
#include "game/core/advance_api.h"
#include "game/core/game_main.h"
#include "game/core/game_state_controller.h"
#include "game/effects/camera_rig.h"
#include "game/effects/particles/effect_record.h"
#include "game/foundation/parameters.h"
#include "game/message/window/message_panel.h"
#include "game/message/window/object_display_manager.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/ui/windows/window_manager.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

/// The first evening, as somebody plays it.
class EveningTest : public FolderTest {
protected:
    EveningTest() {
        game.OpenStory();
        EXPECT_THAT(Line(), testing::StartsWith("When the water"));
    }

    // The result of FindButton is dereferenced, so the name must be one it knows. No frame is
    // stepped here: a caller that wants the button held steps between Press and Release.
    void Press(std::string_view button) { Input::Post(Input::Press{*Input::FindButton(button)}); }
    void Release(std::string_view button) { Input::Post(Input::Release{*Input::FindButton(button)}); }
    void Tap(std::string_view button) {
        Press(button);
        Release(button);
        game.Step(3);
    }
    static bool IsComing() { return ObjectDisplayManager::IsItemRevealing(-1); }
    /// What stands in the window.
    static std::string Line() {
        const auto window = ObjectDisplayManager::GetCurrentItem();
        return window ? window->GetMessagePanel()->shownText : "";
    }
    /// Shows the whole line, and goes on to the next one.
    std::string Next(std::string_view button = "Enter") {
        // The line has to be complete before the tap, because a tap on a line that is still coming
        // only shows the rest of it. An empty window doesn't count as the next line, and neither
        // does the old text, so two equal lines in a row would keep this waiting.
        const std::string before = Line();
        game.StepUntil([] { return !IsComing(); });
        Tap(button);
        game.StepUntil([&] { return !Line().empty() && Line() != before; });
        return Line();
    }
    void PlayTo(std::string_view start) {
        // Nothing is pressed if the wanted line already stands there, so loops may call this at
        // the start of each round. The assertion after it leaves only this helper, not the test
        // that called it.
        for (int i = 0; i < 40 && !Line().starts_with(start); ++i) Next();
        ASSERT_TRUE(Line().starts_with(start)) << Line();
    }
    /// To the letters that are held out.
    void PlayToChoice() {
        PlayTo("He holds");
        game.WaitForAnswers();
    }
    void Point(Vector2 at) {
        Input::Post(Input::MouseMove{at});
        game.Step(3);
    }
    /// The line that follows the answer.
    std::string AfterChoice() {
        // Waits for the choice to close and for the question to leave the window, so that the text
        // returned can't be the question itself.
        game.StepUntil([] { return !Story::AreChoicesOpen() && !Line().starts_with("He holds"); });
        return Line();
    }
    /// Line by line.
    void GoBackTo(std::string_view start) {
        // Each short press is let go before the wait. The start must belong to a line the story
        // has already passed, since only that line ends the loop.
        while (!Line().starts_with(start)) {
            Press("Backspace");
            game.Step(2);
            Release("Backspace");
            game.StepUntil(&AdvanceApi::IsHistoryEnabled);  // the story goes on from there
        }
    }
    void PlayToLastLine() {
        PlayToChoice();
        // The keys are on no answer when a choice opens, so Enter alone would do nothing.
        // DownArrow puts them on the answer that leads to "They smell".
        Tap("DownArrow");
        Tap("Enter");
        AfterChoice();
        PlayTo("Behind them");
        game.WaitForLine();
        game.Step(5);
    }
    // The slot itself is there even when nothing stands in it; an empty object is what marks it as
    // free.
    static bool IsOnStage(int slot) { return static_cast<bool>(IndexedObjectRegistry::GetAt(slot)->object); }

    GameRun game;
};

TEST_F(EveningTest, LinesComeLetterByLetterAndGoOnByEveryDevice) {
    EXPECT_EQ(Next("Space"), "This year, it is Mira.");
    EXPECT_THAT(Next("Pad.A"), testing::StartsWith("Four."));
    Input::Post(Input::MouseMove{{960, 200}});
    game.Step(3);
    EXPECT_THAT(Next("Mouse.Left"), testing::StartsWith("And you."));

    EXPECT_THAT(Next(), testing::StartsWith("The seventh"));
    // Next returns as soon as the new line differs from the old one, so after five more frames
    // this line is still in the middle of coming.
    game.Step(5);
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
        // The voice is sampled before the step and the line after it. A voice that was still
        // playing must therefore find "Four." in place one frame later, and the story may leave
        // only after a silent sample. Without spoke the test would also pass if no voice had
        // played at all.
        const bool speaks = SoundApi::IsVoicePlaying(-1);
        spoke |= speaks;
        game.Step();
        if (speaks) {
            EXPECT_THAT(Line(), testing::StartsWith("Four."));
        }
    }
    EXPECT_TRUE(spoke);
    EXPECT_THAT(Line(), testing::StartsWith("And you."));
}

TEST_F(EveningTest, BackLineByLineAndThroughWhatWasRead) {
    PlayTo("Two years");
    EXPECT_TRUE(IsOnStage(2));
    std::vector<std::string> seen;
    Press("Backspace");
    // A line is recorded only when it differs from the last one, so one that stands for many
    // frames counts once. Recording comes before the comparison, which puts "Behind her" into the
    // list as its last entry.
    game.StepUntil([&] {
        if (seen.empty() || seen.back() != Line()) seen.push_back(Line());
        return Line().starts_with("Behind her");
    });
    Release("Backspace");
    game.Step(5);
    EXPECT_EQ(seen.size(), 3u) << testing::PrintToString(seen);
    EXPECT_FALSE(IsOnStage(2));
    EXPECT_TRUE(IsOnStage(1));
    EXPECT_TRUE(IndexedObjectRegistry::GetAt(10)->effect);  // fireflies
    EXPECT_TRUE(SoundApi::IsBgmPlaying());

    Tap("S");
    game.StepUntil([] { return Line().starts_with("Two years"); });
    // The time is there for skipping to run past this line, if it wrongly took it for one already
    // read.
    game.Step(120);
    EXPECT_THAT(Line(), testing::StartsWith("Two years"));  // nobody has gone on from it yet
    EXPECT_TRUE(IsOnStage(2));
}

TEST_F(EveningTest, NobodySpeaksOnTheWayBackAndTheMusicPlaysOn) {
    // One number tells both whether a slot sounds and how far it has got: -1 stands for no
    // channel, no source or one that isn't playing, and 0 or more is a position in what plays.
    const auto heard = [](int slot) {
        const auto channel = AudioSystem::FindChannel(slot);
        const auto source = channel ? channel->GetComponent<AudioSource>() : nullptr;
        return source && source->IsPlaying() ? source->Position() : -1.0f;
    };
    constexpr int music = 0, voice = 10;
    // From a press of a single frame to one that is held. Each round ends back at "And you.", and
    // the next one plays forward to "Behind her" again.
    for (const int frames : {1, 2, 12}) {
        SCOPED_TRACE(frames);
        PlayTo("Behind her");
        game.Step(60);
        const float position = heard(music);
        Press("Backspace");
        for (int i = 0; i < frames; ++i) {
            game.Step();
            EXPECT_EQ(heard(voice), -1);
        }
        Release("Backspace");
        game.StepUntil(&AdvanceApi::IsHistoryEnabled);
        // Music that had stopped would give -1, and music begun anew would be near 0. Only
        // playback that ran on through the step back is further along than before.
        EXPECT_GT(heard(music), position);
        GoBackTo("And you.");
        game.StepUntil([&] { return heard(voice) >= 0; });
    }

    // However long the key is down.
    PlayTo("The seventh");
    Press("Backspace");
    // Going back is finished here, but the key is still down. The voice of the line has to wait
    // for the release, not just for the line to stand.
    game.StepUntil([] { return Line().starts_with("And you.") && AdvanceApi::IsHistoryEnabled(); });
    for (int i = 0; i < 10; ++i) {
        EXPECT_EQ(heard(voice), -1);
        game.Step();
    }
    Release("Backspace");
    game.StepUntil([&] { return heard(voice) >= 0; });
    EXPECT_THAT(Line(), testing::StartsWith("And you."));
}

// Pointer positions over two of the answers, shared by the tests below. A click on the first leads
// to "They smell", a click on the second to "Later."
constexpr Vector2 takeThem{960, 660}, firstTheLanterns{960, 540};

TEST_F(EveningTest, TheLettersAreAnsweredByEveryDevice) {
    PlayToChoice();
    const std::string question = Line();
    Tap("Enter");  // too soon: the keys are on no answer yet
    game.Step(60);
    EXPECT_TRUE(Story::AreChoicesOpen());
    EXPECT_EQ(Line(), question);
    Tap("DownArrow");
    Tap("Enter");
    EXPECT_THAT(AfterChoice(), testing::StartsWith("They smell"));

    GoBackTo("He holds");
    game.WaitForAnswers();
    Point(firstTheLanterns);
    Tap("Mouse.Left");
    EXPECT_THAT(AfterChoice(), testing::StartsWith("Later."));

    GoBackTo("He holds");
    game.WaitForAnswers();
    // The pointer still lies on the answer clicked last, so it is moved off and the pad alone
    // decides. Two presses upwards then end on the same answer that the pointer took before.
    Point({960, 200});
    Tap("Pad.Up");
    Tap("Pad.Up");  // round the end
    Tap("Pad.A");
    EXPECT_THAT(AfterChoice(), testing::StartsWith("Later."));
    EXPECT_THAT(Next(), testing::StartsWith("You have missed"));
}

TEST_F(EveningTest, BackOverTheLettersInEveryMode) {
    PlayToChoice();
    GoBackTo("I wrote every");
    EXPECT_FALSE(Story::AreChoicesOpen());
    for (const std::string_view mode : {"Enter", "A", "S"}) {
        SCOPED_TRACE(mode);
        // The line before is read by now, so that all modes go on from it.
        Tap(mode);
        game.StepUntil([] { return Line().starts_with("He holds"); });
        game.WaitForAnswers();
        // From the second round on the pointer still lies at takeThem from the click before. Going
        // to the other answer first makes the second move a real arrival.
        Point(firstTheLanterns);  // what comes under a pointer that rests takes no click
        Point(takeThem);
        Tap("Mouse.Left");
        EXPECT_THAT(AfterChoice(), testing::StartsWith("They smell"));
        Tap(mode);
        GoBackTo("I wrote every");
        EXPECT_FALSE(Story::AreChoicesOpen());
    }
}

TEST_F(EveningTest, AQuestionEndsSkippingAndNothingElse) {
    Parameters::SetInt(GameMain::GetConfigStore()->messageChoiceKeyA, 0);  // skips new lines, too
    for (const int stops : {1, 0}) {
        Parameters::SetInt(GameMain::GetConfigStore()->messageChoiceKeyB, stops);
        for (const std::string_view mode : {"A", "S"}) {
            SCOPED_TRACE(testing::Message() << mode << ", " << stops);
            PlayTo("I wrote every");
            game.StepUntil([] { return !IsComing(); });
            Tap(mode);
            game.WaitForAnswers();
            Tap("DownArrow");
            Tap("Enter");
            AfterChoice();
            EXPECT_EQ(AdvanceApi::IsAutoRunning(), mode == "A");
            // The setting concerns skipping alone. With stops at 1, S is over after the answer;
            // with stops at 0 it still runs. The automatic mode outlasts the question in both
            // rounds.
            EXPECT_EQ(AdvanceApi::IsSkipRunning(), mode == "S" && !stops);
            // A mode left running would carry the story forward while GoBackTo steps back, and
            // would leak into the next round.
            AdvanceApi::StopModes(true);
            GoBackTo("I wrote every");
        }
    }
}

TEST_F(EveningTest, AClickEndsTheMovie) {
    PlayToChoice();
    Point(takeThem);
    Tap("Mouse.Left");
    AfterChoice();
    PlayTo("Then the village");
    game.StepUntil([] { return !IsComing(); });
    Tap("Enter");
    Ref<MovieActor> movie;
    // The actor, its channel and the first picture may each come frames apart, so all are awaited
    // before the click. The tests run from left to right and stop at the first one that is
    // missing.
    game.StepUntil([&] {
        movie = IndexedObjectRegistry::GetActorAt(4).As<MovieActor>();
        return movie && movie->channel && movie->channel->IsPlaying() && movie->view->GetTexture();
    });
    Point({1500, 900});
    EXPECT_EQ(movie->channel->releaseType, 0);
    Press("Mouse.Left");
    game.Step(2);
    EXPECT_EQ(movie->channel->releaseType, 1);  // it fades out
    // The pointer moves with the button still down. The press that ended the movie must not also
    // take hold of it and drag it away.
    Point({1000, 700});
    EXPECT_EQ(movie->transform->LocalPosition(), Vector3());
    Release("Mouse.Left");
    game.StepUntil([] { return Line().starts_with("By the time"); });
}

TEST_F(EveningTest, APictureOfTheFourthTypeCanBePushedAbout) {
    // Puts a picture into the slot at a tenth of its size, so that the pointer can also be beside
    // it, and returns once it is active. Both pictures start at the same place, and the one at
    // depth 10 is met before the one at 30.
    const auto put = [this](int slot, int depth) {
        IndexedObjectRegistry::ReplaceAt(slot, DisplayKind::Texture, "lane-night", false);
        IndexedObjectRegistry::SetDepth(slot, depth);
        IndexedObjectRegistry::Reveal(slot);
        const auto thing = IndexedObjectRegistry::GetActorAt(slot);
        thing->transform->SetLocalScale({0.1f, 0.1f, 1});
        game.StepUntil([&] { return thing->view->gameObject->IsActive(); });
        return thing;
    };
    const auto front = put(20, 10), behind = put(21, 30);
    const auto seenAt = [](const Ref<SceneObject>& thing) {
        return GameMain::GetMainCameraRig()->WorldToScreen(thing->transform->Position()).XY();
    };
    constexpr Vector2 middle{960, 540}, grip{30, 20}, way{300, 200};

    Point({200, 900});
    Press("Mouse.Left");
    game.Step();
    // The press began beside the pictures. Moving onto one of them with the button down must not
    // take hold of it.
    Point(middle);  // with the button down already
    Point(middle + grip);
    Release("Mouse.Left");
    game.Step(2);
    EXPECT_EQ(front->transform->LocalPosition(), Vector3());

    front->gameObject->SetActive(false);  // it is as good as before afterwards
    front->gameObject->SetActive(true);
    Press("Mouse.Left");
    game.Step();
    // The picture keeps its distance from the pointer. Gripped at {990, 560}, 30 and 20 off its
    // middle, and pulled to {1290, 760}, it ends with its middle at {1260, 740}, which is middle +
    // way.
    Point(middle + grip + way);
    Release("Mouse.Left");
    game.Step();
    Point({200, 900});
    EXPECT_LT(Length(seenAt(front) - middle - way), 0.1f);
    EXPECT_EQ(behind->transform->LocalPosition(), Vector3());

    // The front picture is out of the way now, so a touch at the same place reaches the one
    // behind. Moved by -way, its middle ends at {660, 340}.
    Input::Post(Input::TouchChange{1, TouchPhase::Began, middle});
    game.Step(2);
    Input::Post(Input::TouchChange{1, TouchPhase::Moved, middle - way});
    game.Step(2);
    Input::Post(Input::TouchChange{1, TouchPhase::Ended, middle - way});
    game.Step(2);
    EXPECT_LT(Length(seenAt(behind) - middle + way), 0.1f);

    Press("Mouse.Right");
    Input::Post(Input::WheelTurn{{0, 1}});
    game.Step(2);
    EXPECT_FLOAT_EQ(front->transform->LocalPosition().z, 1.2f);
}

TEST_F(EveningTest, NightFallsBehindTheLanterns) {
    PlayToChoice();
    Point(takeThem);
    Tap("Mouse.Left");
    AfterChoice();
    PlayTo("Then the village");
    EXPECT_TRUE(IsOnStage(0));

    game.StepUntil([] { return !IsComing(); });
    Tap("Enter");
    const auto isMoviePlaying = [] {
        const auto movie = IndexedObjectRegistry::GetActorAt(4).As<MovieActor>();
        return movie && movie->IsMoviePlaying();
    };
    game.StepUntil(isMoviePlaying);
    Tap("M");
    game.Step(900);  // longer than it takes
    EXPECT_TRUE(isMoviePlaying()) << "it waits while the player is at the menu";
    Tap("Enter");  // goes on
    game.StepUntil([] { return GameStateController::Instance()->CanRun(); });
    game.Step(60);
    EXPECT_TRUE(isMoviePlaying()) << "what he presses there doesn't end it";
    game.StepUntil([] { return Line().starts_with("By the time"); });
    game.StepUntil([] { return !Story::effects->IsTransitionActive(); });
    game.Step(2);
    EXPECT_FALSE(IsOnStage(0));  // the dusk
    EXPECT_FALSE(IsOnStage(4));  // the movie
    // Nobody may be left half faded in by the transition, so the effective opacity has to be
    // exactly 1.
    for (const int slot : {1, 2, 3}) {
        ASSERT_TRUE(IsOnStage(slot));
        EXPECT_EQ(IndexedObjectRegistry::GetAt(slot)->object->node->GetEffectiveColour().a, 1) << slot;
    }

    // The fireflies of the dusk die out, and a step back brings only those of the night again.
    const auto swarms = [] {
        std::vector<std::string> names;
        // An effect that doesn't play gets a suffix, so comparing with "night" alone checks that
        // there is one swarm and that it is running.
        for (const auto& effect : GameMain::GetObjectRoot()->GetTransform().FindAllBelow<EffectRecord>())
            names.push_back(effect->gameObject->name + (effect->IsSystemPlaying() ? "" : " (still)"));
        return names;
    };
    game.StepUntil([&] { return swarms().size() < 2; });
    EXPECT_THAT(swarms(), testing::ElementsAre("night"));
    Next();
    Tap("Backspace");
    game.StepUntil([&] { return Line().starts_with("By the time"); });
    game.StepUntil([] { return !Story::effects->IsTransitionActive(); });  // the stage is built anew under it
    EXPECT_THAT(swarms(), testing::ElementsAre("night"));
}

TEST_F(EveningTest, GoingBackAndOnAtOnceFromTheLastLineLeavesAStoryThatRuns) {
    PlayToLastLine();
    Press("Backspace");
    game.Step();
    Press("Enter");
    game.Step(2);
    Release("Backspace");
    Release("Enter");
    // At most 20 rounds of 33 frames, counting the 3 inside Tap. A story that got stuck on the two
    // overlapping keys wouldn't reach the title in that time.
    for (int i = 0; i < 20 && !Scene::Find<StartMenuScreen>(); ++i) {
        Tap("Enter");
        game.Step(30);
    }
    EXPECT_TRUE(Scene::Find<StartMenuScreen>());
}

TEST_F(EveningTest, TheMistLiesOverTheEndUntilTheTitleIsThere) {
    PlayToLastLine();
    Tap("Enter");
    // The backdrop is checked at three moments in order: when the stage is cleared, when the title
    // screen exists, and when the title is ready. It has to be open only at the last.
    game.StepUntil([] { return !IsOnStage(1); });
    EXPECT_TRUE(MenuBackdrop::Instance()->IsClosed());
    game.StepUntil([] { return static_cast<bool>(Scene::Find<StartMenuScreen>()); });
    EXPECT_TRUE(MenuBackdrop::Instance()->IsClosed());
    game.WaitForTitle();
    EXPECT_FALSE(MenuBackdrop::Instance()->IsClosed());
    EXPECT_FALSE(UiPageManager::IsFadeOverlayActive());
}

TEST_F(EveningTest, AChoiceWaitsUnderTheMenuAndTheLinesSoFar) {
    PlayToChoice();
    const auto visit = [&](int window) {
        game.StepUntil([&] { return WindowManager::IsOpen(window) && UiPageManager::IsMenuInputEnabled(); });
        game.Step(60);
        // This press belongs to the window. If it went through to the answers below, the DownArrow
        // at the end of the test would no longer be their first.
        Tap("DownArrow");
        Tap("Escape");
        game.StepUntil([&] { return !WindowManager::IsOpen(window) && !UiPageManager::IsBusy(); });
        game.Step(60);
        EXPECT_TRUE(Story::AreChoicesOpen());
    };
    Tap("M");
    visit(3);
    Tap("L");
    visit(0);
    Input::Post(Input::WheelTurn{{0, 1}});
    visit(0);
    Tap("DownArrow");
    Tap("Enter");
    EXPECT_THAT(AfterChoice(), testing::StartsWith("They smell"));
}

}  // namespace
}  // namespace mirelane
