/*
 * Tests pieces that several screens share: a sliding mover, a fading spinner, grouped buttons, a
 * layout switch, a list screen, the prompt behind a back button, a picker and the names of window
 * ids. The cases on the UiTest fixture build their objects by hand and wire the references
 * themselves, then feed in events or time and read public state, the log or the collected errors.
 * The picker and the names need no scene and use plain TEST.
 */
#include "game/screens/common/list_screen.h"
#include "game/screens/common/ui_window_id.h"
#include "game/screens/common/widgets/dialogue_view_group.h"
#include "game/screens/common/widgets/item_layout_switch.h"
#include "game/screens/common/widgets/spinner_indicator.h"
#include "game/screens/common/widgets/vertical_slide_mover.h"
#include "tests/ui/sprite_shelf.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

using ScreenBasesTest = UiTest;

// With a delay and a length of 1 each, 0.5 is still waiting, 1.5 is halfway in time but already
// past -170, half of -340, and 2.1 is beyond the end, where y must be exactly -340. The x of 5 and
// the z of 7 have to come through untouched.
TEST_F(ScreenBasesTest, ASlideWaitsOutItsDelayAndEndsOnItsStop) {
    auto& mover = GameObject::New("mover").AddComponent<VerticalSlideMover>();
    mover.transform->SetLocalPosition({5, 0, 7});
    mover.MoveToFirst(1, 1);
    mover.Tick(0.5f);
    EXPECT_EQ(mover.transform->LocalPosition().y, 0);
    mover.Tick(1);
    EXPECT_LT(mover.transform->LocalPosition().y, -170);
    mover.Tick(0.6f);
    EXPECT_EQ(mover.transform->LocalPosition(), Vector3(5, -340, 7));
    EXPECT_FALSE(mover.IsMoving());

    // The second call takes over from the slide just begun, and with a length of 0 it is at its
    // stop, -620, after a single tick.
    mover.MoveToFirst(1, 0);
    mover.MoveToSecond(0, 0);
    mover.Tick(0.5f);
    EXPECT_EQ(mover.transform->LocalPosition().y, -620);
}

TEST_F(ScreenBasesTest, TheSpinnerTellsWhenItsFadesAreOver) {
    // Made asleep so that target is set before the object enters the scene.
    GameObject& object = GameObject::NewAsleep("spinner");
    auto& spinner = object.AddComponent<SpinnerIndicator>();
    spinner.target = &object.AddComponent<ViewComponent>();
    object.EnterScene();
    const auto turn = [&](int frames) {
        for (int i = 0; i < frames; ++i, Step()) spinner.Step(0);
    };
    spinner.Show(0);
    turn(5);
    EXPECT_FALSE(spinner.IsShown());
    turn(10);
    EXPECT_TRUE(spinner.IsShown());
    spinner.Hide(0);
    turn(15);
    EXPECT_FALSE(spinner.IsVisible() || spinner.IsHiding());
    EXPECT_EQ(spinner.target->alphaFactor, 0);
    // The angle reached after 5 + 10 + 15 = 30 turns, those during the fades included.
    EXPECT_NEAR(spinner.transform->LocalAngles().z, 30, 0.01);
}

TEST_F(ScreenBasesTest, AnArrowCountsOnceForAClickAndNotAtAllAfterADrag) {
    using enum UiEventKind;
    SpriteShelf picture;
    GameObject& object =
        GameObject::New("arrows", &manager->mainRoot->GetTransform(), GameObject::Kind::Rect);
    object.AddComponent<Image>().sprite = picture("arrow");
    object.AddComponent<UiThemedButton>().index = 3;
    auto& group = object.AddComponent<DialogueViewGroup>();
    group.views = {object.GetComponent<UiThemedButton>()};
    // The first gesture has a Drag between down and up and must count for nothing although a Click
    // follows; only the second may log the index 3.
    for (const auto& frame :
         {std::vector{PointerDown, Drag, PointerUp, Click}, {PointerDown, PointerUp, Click}}) {
        for (const UiEventKind kind : frame) group.OnItemEvent({kind, &object, {}});
        Step();
    }
    EXPECT_THAT(log, testing::Contains(testing::HasSubstr("pressed 3")).Times(1));
}

TEST_F(ScreenBasesTest, AButtonTakesItsSecondLayoutOnlyIfThatIsEnabled) {
    SpriteShelf picture;
    // Both rounds fill in the second layout's sprite, so the enabled flag alone decides which one
    // the image ends up with.
    for (const bool enabled : {false, true}) {
        GameObject& object =
            GameObject::New("button", &manager->mainRoot->GetTransform(), GameObject::Kind::Rect);
        auto& image = object.AddComponent<Image>();
        image.sprite = picture("first");
        auto& button = object.AddComponent<UiThemedButton>();
        object.AddComponent<ViewComponent>();
        auto& layoutSwitch = object.AddComponent<ItemLayoutSwitch>();
        layoutSwitch.item = &button;
        layoutSwitch.layouts.resize(2);
        layoutSwitch.layouts[1].enabled = enabled;
        layoutSwitch.layouts[1].sprites.normal = picture("second");
        Step(2);
        EXPECT_EQ(image.sprite->name, enabled ? "second" : "first");
    }
}

TEST_F(ScreenBasesTest, AScreenThatLacksAReferenceNeverStarts) {
    auto& prefab = Prefab<ControllerGroup<ListScreen>>();
    prefab.gameObject->AddComponent<ListScreen>();
    const auto page = WindowRegistry::OpenWindow(Showing(prefab), 11);
    Step(12);
    // ElementsAre with one matcher also fails if a second error turns up within the twelve steps.
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("has nothing for entries")));
    EXPECT_FALSE(UiPageManager::IsPageOpen(page));
}

TEST_F(ScreenBasesTest, WhatTheEventsOfABackButtonComeTo) {
    using enum UiEventKind;
    GameObject& shown = GameObject::New("prompt");
    // Takes the prompt by value, so each sequence starts from a fresh one. Every answer picks its
    // letter by number, '-' for 0, 'A' for 1, 'D' for 2 and 'C' for 3, and the letters are strung
    // together in the order of the events.
    const auto answers = [&](ExitPrompt prompt, std::initializer_list<UiEventKind> codes) {
        prompt.Bind(&shown);
        std::string heard;
        for (const UiEventKind code : codes) {
            heard += "-ADC"[static_cast<int>(prompt.Hear(code))];
            // Once a 'C' was heard the object has to stay shown, whether or not the prompt is
            // still armed.
            const bool closes = heard.find('C') != std::string::npos;
            EXPECT_EQ(shown.IsActive(), prompt.IsArmed() || closes) << heard;
        }
        return heard;
    };
    ExitPrompt patient;
    patient.impatient = patient.takesClicks = false;
    EXPECT_EQ(answers({}, {PointerEnter, PointerDown, Drag, Select, PointerExit, Click}), "-A-C--");
    EXPECT_EQ(answers({}, {PointerUp, Click, PointerDown, PointerUp}), "--AC")
        << "what went down for something else takes nothing";
    // Here Select gets no answer and the release closes, whereas the default prompt above closes
    // on Select.
    EXPECT_EQ(answers(patient, {Click, PointerDown, Select, PointerUp}), "-A-C");
    for (const ExitPrompt& prompt : {ExitPrompt(), patient})
        EXPECT_EQ(answers(prompt, {PointerDown, Drag, PointerExit, PointerUp}), "A-D-")
            << "it was taken back";
}

TEST(MenuHelpersTest, NoPickComesTwiceInARowUnlessItIsTheOnlyOne) {
    NoRepeatPicker picker;
    const int first = picker.Pick(2);
    // With two choices the picks must alternate: after a first pick of 1 come 0, 1, 0 and so on.
    for (int i = 1; i < 50; ++i) EXPECT_EQ(picker.Pick(2), (first + i) % 2);
    EXPECT_EQ(picker.Pick(1), 0);
    EXPECT_EQ(picker.Pick(1), 0);
}

TEST(UiWindowIdTest, NamesStandForTheNumbersOfSystemVariables) {
    EXPECT_EQ(static_cast<int>(UiWindowIdText::Parse("LanguageChosen")), 62);
    EXPECT_EQ(UiWindowIdText::Name(UiWindowId{63}), "ThemeName");
    EXPECT_EQ(UiWindowIdText::Name(UiWindowId{200}), "");
    // Parse minds the case and throws on a name it does not know, while Name answers an unknown
    // number with an empty text.
    EXPECT_THROW(UiWindowIdText::Parse("languageChosen"), ArgumentError);
}

}  // namespace
}  // namespace mirelane
