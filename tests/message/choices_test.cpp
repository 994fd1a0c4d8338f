/*
 * Plays the choice window from opening to pick, first by hand and then from a compiled script, and
 * saves and restores it. The controller opens a group, takes texts once that is ready, and Show
 * puts them before the player; a click or the time limit ends it. The result stays in a static
 * selection that outlives the window, and picks are also kept as flags. Nothing moves unless the
 * test runs frames.
 */
#include <set>

#include "engine/interface/image.h"
#include "game/core/advance_api.h"
#include "game/core/game_api.h"
#include "game/core/system_api.h"
#include "game/message/choices/script_window_controller.h"
#include "game/message/choices/script_window_group.h"
#include "game/message/choices/script_window_option.h"
#include "game/message/choices/script_window_value.h"
#include "game/script/builtins/builtin_table.h"
#include "tests/message/stage_fixture.h"
#include "tests/support/damage.h"
#include "tools/scene_compiler/scene_compiler.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

/// The window as a script opens it. Picks are remembered in the flags of bank 5.
class ChoicesTest : public StageTest {
protected:
    // The engine and the choices advance separately, and a frame needs both; with Step alone the
    // window would stand still.
    void Run(int frames, float delta = 1.0f / 60) {
        while (frames-- > 0) {
            Step(1, delta);
            Story::choices->Step(delta);
        }
    }
    void Open(std::initializer_list<std::string> texts, float timeLimit = 0) {
        controller->ShowAsync(5, timeLimit, 1, 2);
        // Opening takes some frames, and adding a text without an open window throws.
        Run(10);
        for (const std::string& text : texts) controller->AddChoiceText(text, {3, 4, 5, 6});
    }
    /// Until the player can choose.
    void Ask(std::initializer_list<std::string> texts, float timeLimit = 0) {
        Open(texts, timeLimit);
        controller->Show(-1, false);
        Run(60);
    }
    static ScriptWindowGroup& Group() { return *Scene::Find<ScriptWindowGroup>(); }
    // In the order of the group, which after mixing differs from the order in which the texts were
    // added.
    static std::vector<Ref<ScriptWindowOption>> Choices() {
        std::vector<Ref<ScriptWindowOption>> options;
        for (const auto& choice : Group().choices)
            options.push_back(choice->GetGameObject()->GetComponent<ScriptWindowOption>());
        return options;
    }
    // Goes straight to the group, past the pointer and the buttons.
    static void Send(UiEventKind kind, const Component& to) {
        Group().HandleEvent({kind, to.gameObject, {}});
    }
    // Text and height together, so one comparison covers both order and layout.
    static std::vector<std::pair<std::string, float>> Column() {
        std::vector<std::pair<std::string, float>> column;
        for (const auto& choice : Choices())
            column.emplace_back(choice->label->RawText(), choice->transform->LocalPosition().y);
        return column;
    }
    Bytes Saved() {
        ByteStreamWriter writer(10'000);
        controller->WriteState(writer);
        // Copied, because the written bytes belong to the local writer.
        return {writer.Written().begin(), writer.Written().end()};
    }

    // Declared before the controller, because members are made in this order and the controller is
    // looked up in the scene afterwards.
    MessageWindowItem& window = OpenWindows();
    Ref<ScriptWindowController> controller = Scene::Find<ScriptWindowController>();
};

TEST_F(ChoicesTest, StandOneBelowTheOther) {
    Ask({"stay", "leave", "wait"});
    // Neighbours are 120 apart. Three of them stand 60 higher than centred ones would, which would
    // be 120, 0 and -120; a single one stands at 0.
    EXPECT_THAT(Column(),
                ElementsAre(std::pair("stay", 180.0f), std::pair("leave", 60.0f), std::pair("wait", -60.0f)));
    Ask({"alone"});
    EXPECT_THAT(Column(), ElementsAre(std::pair("alone", 0.0f)));

    // However they are mixed, each is there once, and means what it did.
    Open({"0", "1", "2", "3", "4", "5", "6", "7"});
    controller->Show(-1, true);
    std::set<std::string> texts;
    bool isMixed = false;
    for (const auto& choice : Choices()) {
        // The index is the order of adding, the position the place on the screen. The flag and the
        // selection follow the index, so mixing must not part a text from its index.
        EXPECT_EQ(choice->text, std::to_string(choice->GetIndex()));
        isMixed |= choice->GetIndex() != choice->GetPosition();
        texts.insert(choice->text);
    }
    EXPECT_EQ(texts.size(), 8u);
    EXPECT_TRUE(isMixed);
}

TEST_F(ChoicesTest, ThePickOutlastsTheOthersAndIsRemembered) {
    // Switched off here, so that the check after the pick shows that it has come back on.
    AdvanceApi::SetMenuWindow2Enabled(false);
    Ask({"stay", "leave"});
    const auto stay = Choices()[0], leave = Choices()[1];
    Send(UiEventKind::Submit, *leave);  // without the keys
    // Input is still on, so the submit has picked nothing.
    EXPECT_TRUE(UiPageManager::IsMenuInputEnabled());
    Send(UiEventKind::Click, *leave);
    Run(20);
    const auto isSeen = [](const auto& choice) { return choice->button->view->alphaFactor > 0; };
    EXPECT_FALSE(isSeen(stay));
    EXPECT_TRUE(isSeen(leave));
    float veil = 1;
    // The veil is read before each step, since the group may be gone after it; the last value is
    // the one just before closing. The limit of 30 frames ends the test if the window never
    // closes.
    for (int frame = 0; Story::AreChoicesOpen(); ++frame) {
        ASSERT_LT(frame, 30);
        veil = Group().view->alphaFactor;
        Run(1);
    }
    EXPECT_LT(veil, 0.1f) << "it goes without a jump";
    EXPECT_EQ(ScriptWindowController::GetSelection(), 1);
    // The second choice has index 1, so flag 1 of the bank is set and flag 0 stays clear.
    EXPECT_TRUE(GameApi::IsFlagSetAt(5, 1));
    EXPECT_FALSE(GameApi::IsFlagSetAt(5, 0));
    EXPECT_TRUE(AdvanceApi::IsMenuWindow2Enabled());

    // The same texts are asked again, and the one picked before now takes this colour while the
    // other stays white.
    core->tintColourB = Color::Black();
    Ask({"stay", "leave"});
    const auto lettersOf = [](const auto& choice) {
        return choice->label->template GetComponent<TextLabelView>()->states.at(0)->colour;
    };
    EXPECT_EQ(lettersOf(Choices()[0]), Color::White());
    EXPECT_EQ(lettersOf(Choices()[1]), Color::Black());
}

TEST_F(ChoicesTest, ThePickStaysLitWhereverThePointerGoes) {
    Ask({"stay", "leave"});
    const auto button = Choices()[1]->button;
    // Sent through the button's own handlers, as a real pointer would do it.
    button->pageOwner->OnPointerEnter({});
    Run(2);
    button->pageOwner->OnPointerClick({});
    Run(2);
    EXPECT_EQ(ScriptWindowController::GetSelection(), 1);
    // Switched on by hand so that the exit and the deselection come under ordinary conditions; the
    // picked button has to keep its look all the same.
    UiPageManager::SetMenuInputEnabled(true);
    button->pageOwner->OnPointerExit({});
    button->pageOwner->OnDeselect();
    Run(2);
    EXPECT_TRUE(button->hovered);
    EXPECT_TRUE(button->highlighted);
}

TEST_F(ChoicesTest, OneIsLitAndItsWordsCanBeReadAlsoAfterTheKeysWereElsewhere) {
    Ask({"stay", "leave"});
    // Picture and letter colour have to change together, or the words could not be read on their
    // background.
    const auto look = [](const auto& choice) {
        const bool isLit = choice->button->template GetComponent<Image>()->sprite->name == "choice-lit";
        return std::pair(isLit, choice->label->effect->faceColour == choice->textColours.selected);
    };
    constexpr std::pair lit{true, true}, plain{false, false};
    const auto stay = Choices()[0], leave = Choices()[1];
    stay->button->pageOwner->OnPointerEnter({});
    Run(2);
    stay->button->pageOwner->OnPointerExit({});
    stay->button->pageOwner->OnDeselect();  // a window has opened above
    Run(2);
    // Losing pointer and selection does not unlight a choice; the light moves when another one is
    // entered.
    EXPECT_EQ(look(stay), lit);
    leave->button->pageOwner->OnPointerEnter({});
    Run(2);
    EXPECT_EQ(look(stay), plain);
    EXPECT_EQ(look(leave), lit);
}

TEST_F(ChoicesTest, TheTimeStandsStillUnderAnotherWindow) {
    Ask({"stay", "leave"}, 2);
    const float before = Group().timeLeft;
    Run(10);
    EXPECT_LT(Group().timeLeft, before);
    auto& question = GameObject::New("question").AddComponent<UiItemGroup>();
    // The choices stay visible beneath, so it is not their disappearance that stops the clock.
    question.showsPagesBelow = true;
    UiPageOptions options;
    options.prefab = question.gameObject;
    const auto above = UiPageManager::OpenPage(9, options);
    Run(10);
    // Taken after the window above has had ten frames to open.
    const float covered = Group().timeLeft;
    // About 3.3 seconds, more than the whole limit of 2, so a running clock would have closed the
    // choices.
    Run(200);
    EXPECT_TRUE(Story::AreChoicesOpen());
    EXPECT_EQ(Group().timeLeft, covered);
    UiPageManager::ClosePage(above->content);
    Run(200);
    EXPECT_FALSE(Story::AreChoicesOpen());
}

TEST_F(ChoicesTest, WhatIsNoChoiceDecidesNothing) {
    Ask({"stay", "leave"});
    auto& other = GameObject::New("other", Group().transform).AddComponent<TestItem>();
    // The group has to know the new item before events can reach it. The item gets its click, but
    // the choices stay open and can still be picked afterwards.
    Group().BuildItemMap();
    Send(UiEventKind::Click, other);
    EXPECT_THAT(other.events, ElementsAre(UiEventKind::Click));
    Run(60);
    EXPECT_TRUE(Story::AreChoicesOpen());
    Send(UiEventKind::Click, *Choices()[0]);
    Run(60);
    EXPECT_FALSE(Story::AreChoicesOpen());
}

TEST_F(ChoicesTest, TimeRunsOutOnceThePlayerCanChoose) {
    // A leftover value, so that the -1 below is proved to come from the time running out.
    ScriptWindowController::SetSelection(7);
    Ask({"stay", "leave"}, 3);
    const auto timer = Scene::Find<ScriptWindowValue>();
    ASSERT_TRUE(timer);
    // Ask has already run 70 frames, about 1.17 seconds. Counted from the opening, 1.83 would be
    // left, so the clock has started later.
    EXPECT_GT(Group().timeLeft, 2);
    Run(3, 0.5f);
    // The bar is 760 wide at the full time and shrinks with it: half the time left means 380.
    EXPECT_NEAR(timer->line->Size().x, 760 * Group().timeLeft / 3, 1);
    Run(5, 0.5f);
    EXPECT_FALSE(Story::AreChoicesOpen());
    EXPECT_EQ(ScriptWindowController::GetSelection(), -1);
    EXPECT_FALSE(GameApi::IsFlagSetAt(5, 0) || GameApi::IsFlagSetAt(5, 1));
}

TEST_F(ChoicesTest, ClosedAtAnyMomentTheyLeaveTheInputToOthers) {
    // Each round stops at a later moment: while the window is still opening, as the choices
    // appear, or shortly after the group was told to finish. After each, input must be back on and
    // the group gone within five frames.
    for (int frames = 0; frames < 30; frames += 3) {
        controller->ShowAsync(-1, 0, 0, 0);
        Run(frames);
        if (ScriptWindowController::IsReady()) {
            controller->AddChoiceText("stay", {});
            controller->Show(-1, false);
            Run(frames);
            Story::choices->FinishGroup();
            Run(2);
        }
        Story::choices->Clear();
        EXPECT_TRUE(UiPageManager::IsMenuInputEnabled());
        EXPECT_FALSE(ScriptWindowController::IsReady());
        Run(5);
        EXPECT_FALSE(Scene::Find<ScriptWindowGroup>());
    }
    EXPECT_THROW(controller->AddChoiceText("too late", {}), StateError);
}

TEST_F(ChoicesTest, AScriptOffersThemAndWaits) {
    // The language has no texts as numbers, which older scripts pass.
    const auto offer = [](int slot) {
        // Written as raw units: they push 1, the text's slot, four zeros and a 6, and then call
        // the builtin.
        std::string units = "unit LoadImmediate 1 unit Load " + std::to_string(slot);
        for (int argument : {0, 0, 0, 0, 6}) units += " unit LoadImmediate " + std::to_string(argument);
        return units + " unit CallStackBuiltin 88 ";
    };
    SceneCompiler compiler({"en"}, BuiltinTable());
    compiler.Compile(
        "scene test text first = \"stay\" text second = \"leave\" ScriptWindow(0, 5, 120, 0, 0, 0) " +
            offer(0) + offer(1) +
            "ScriptWindow(3, -1, 0, 0, 0, 0) "
            "if GetScriptWindowSelection() == 1 { ScriptWindow(5, 9, 0, 0, 0, 0) }",
        "test.scene");
    auto& story = advance->gameObject->AddComponent<GameStateController>();
    constexpr std::array stackSizes{1000};
    story.NewGame(stackSizes, compiler.scripts.front().second, 0);
    const auto run = [&](int frames) {
        while (frames-- > 0) {
            // The script ticks only while no choices are open, so it waits at the question until
            // the pick is done.
            Run(1);
            if (!Story::AreChoicesOpen()) story.runtime->Tick();
        }
    };
    SystemApi::SetFastForward(true);
    run(10);
    EXPECT_FALSE(ScriptWindowController::IsReady());  // nobody is there to choose
    SystemApi::SetFastForward(false);
    run(40);
    // The script passes 120, which comes out as 2 seconds.
    EXPECT_EQ(Group().timeLimit, 2);
    EXPECT_THAT(Column(), ElementsAre(std::pair("stay", 120.0f), std::pair("leave", 0.0f)));
    EXPECT_TRUE(story.runtime->IsThreadRunning(0));
    Send(UiEventKind::Click, *Choices()[1]);
    run(60);
    EXPECT_FALSE(story.runtime->IsThreadRunning(0));
    // The pick gave 1, which the script checks and then replaces with 9.
    EXPECT_EQ(ScriptWindowController::GetSelection(), 9);
}

TEST_F(ChoicesTest, ASnapshotBringsThemBack) {
    // Gives the number of bytes left unread; zero means that reading and writing agree on the
    // length.
    const auto restore = [this](const Bytes& state) {
        const auto reader = ReaderOf(state);
        Story::choices->ReadStateAsync(reader);
        Run(60);
        return reader->Remaining();
    };
    ScriptWindowController::SetSelection(4);
    // Saved without a window, but with the selection of 4. Restoring it must close the open
    // choices and bring the 4 back.
    const Bytes none = Saved();
    Open({"a", "b", "c", "d", "e"}, 20);
    controller->Show(-1, true);
    Run(60);
    // Two seconds pass, so the time left differs from the limit and a restart from the full time
    // would be noticed.
    Run(4, 0.5f);
    const Bytes asked = Saved();
    const auto column = Column();
    const float timeLeft = Group().timeLeft;

    EXPECT_EQ(restore(none), 0u);
    EXPECT_FALSE(Story::AreChoicesOpen());
    EXPECT_EQ(ScriptWindowController::GetSelection(), 4);

    Story::choices->ReadStateAsync(ReaderOf(asked));
    // The restore is still under way, and clearing has to stop it from opening the window later.
    Story::choices->Clear();  // the player has loaded another save meanwhile
    Run(10);
    EXPECT_FALSE(Story::AreChoicesOpen());

    EXPECT_EQ(restore(asked), 0u);
    ASSERT_TRUE(Story::AreChoicesOpen());
    EXPECT_EQ(Column(), column);
    // The clock goes on from the saved time while the restore runs its 60 frames, so less than a
    // second is missing.
    EXPECT_LT(Group().timeLeft, timeLeft);
    EXPECT_GT(Group().timeLeft, timeLeft - 1);
    EXPECT_EQ(Choices()[0]->parameters, (std::array{3, 4, 5, 6}));
    const auto picked = Choices()[2];
    // After mixing, the third place may hold any index. The flag has to follow the index, which
    // shows that the restored choices know their bank and their meaning.
    const int index = picked->GetIndex();
    Send(UiEventKind::Click, *picked);
    EXPECT_TRUE(GameApi::IsFlagSetAt(5, index));
}

TEST_F(ChoicesTest, ADamagedSnapshotDoesNoHarm) {
    Ask({"stay", "leave"}, 5);
    ForEachDamage(Saved(), [this](const Bytes& damaged) {
        // The task is kept in a variable while the frames run.
        const auto task = Story::choices->ReadStateAsync(ReaderOf(damaged));
        Step(6);
        // Some damage still yields an open window, perhaps without choices. Where there is one, it
        // is picked, so that its restored values are used as well.
        if (ScriptWindowController::IsReady() && !Group().choices.empty())
            Send(UiEventKind::Click, *Choices()[0]);
    });
    TakeErrors();
}

}  // namespace
}  // namespace mirelane
