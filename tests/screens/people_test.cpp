/*
 * Walks along the row of eleven cards and through the boards they open, by pointer, keys and pad,
 * and checks what a visitor would see: order, scales, sprites and the number of things that fall.
 * A CardVisitor opens the row as it is built and keeps it in list; Visit turns the row to a card,
 * opens it and fills board, which has to happen before Falling is called. Row reads the cards once
 * they are at rest, while Passing follows them frame by frame as they turn.
 */
#include <set>

#include "engine/assets/bundle.h"
#include "engine/base/text.h"
#include "engine/interface/layout.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/people/scatter_board_screen.h"
#include "game/screens/people/scatter_element.h"
#include "game/screens/people/scatter_panels.h"
#include "game/screens/people/wrap_list_screen.h"
#include "game/ui/windows/window_registry.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

/// Somebody who has the row of cards open.
class CardVisitor : public Walker {
public:
    explicit CardVisitor(WalkerOptions options = {}) : Walker(std::move(options)) {
        list = Open("people")->GetComponent<WrapListScreen>();
        Settle();
    }
    // Right alone reaches every card, as the row goes round. The number has to be from 0 to 10, or
    // the loop never ends.
    void Visit(int card) {
        while (list->currentIndex != card) Press(InputButton::Right);
        Press(InputButton::South);
        board = WaitForWindow(Format("person-{0}", card))->GetComponent<ScatterBoardScreen>();
        Settle();
    }
    /// The cards from left to right, once they are at rest.
    std::vector<int> Row() {
        Step(90);
        // A place where no card is found keeps its -1, so a gap in the row fails the comparison.
        std::vector<int> row(7, -1);
        for (const auto& card : list->FindAllBelow<WrapListEntry>()) {
            // Cards lie 620 apart with the current one at x = 0, so x = -1240 gives 3 - 2 = place
            // 1. The division cuts towards zero: a card still on its way at -1239 would count as
            // place 2, which is why the row must be at rest.
            At(row, 3 + static_cast<int>(card->rect->AnchoredPosition().x) / 620) = card->Index();
            const bool isCurrent = card->Index() == list->currentIndex;
            EXPECT_EQ(card->slidePart->gameObject->IsActive(), isCurrent) << card->Index();
            EXPECT_EQ(card->slidePart->node->alphaFactor, isCurrent ? 1 : 0) << card->Index();
        }
        return row;
    }
    /// The cards that come to the middle in that time. None overtakes another.
    std::vector<int> Passing(int frames) {
        // The card already in the middle is the first entry, so a size of 1 means that the row
        // hasn't turned.
        std::vector<int> passed{list->currentIndex};
        bool isInOrder = true;
        for (; frames > 0; --frames, Step()) {
            if (list->currentIndex != passed.back()) passed.push_back(list->currentIndex);
            // Compares each of the seven places with its right neighbour. One wrong frame is
            // enough, since &= never turns the result back to true.
            for (int place = -3; place < 3; ++place) isInOrder &= XAt(place) < XAt(place + 1);
        }
        EXPECT_TRUE(isInOrder);
        return passed;
    }
    float XAt(int place) const {
        // Places run past the ends of the list: with card 0 in the middle, place -1 is card 10.
        return At(list->entries, list->WrapIndex(list->currentIndex + place))->rect->AnchoredPosition().x;
    }
    std::vector<Ref<ScatterElement>> Falling() const { return board->FindAllBelow<ScatterElement>(); }

    Ref<WrapListScreen> list;
    Ref<ScatterBoardScreen> board;
};

using PeopleTest = FolderTest;
using testing::ElementsAre;

TEST_F(PeopleTest, TheRowGoesRoundBothWaysStepByStep) {
    for (const Hand hand : {Hand::Pointer, Hand::Keys, Hand::Pad}) {
        CardVisitor visitor({.hand = hand});
        const auto step = [&](const char* arrow, InputButton key) {
            hand == Hand::Pointer ? visitor.Click(arrow) : visitor.Press(key);
        };
        step("previous", InputButton::Left);
        // One step left of card 0 is card 10, with three neighbours on either side of it.
        EXPECT_THAT(visitor.Row(), ElementsAre(7, 8, 9, 10, 0, 1, 2));
        for (int card = 0; card <= 11; ++card) {
            step("next", InputButton::Right);
            // The first step goes from 10 to 0, and the twelfth closes the round, as 11 % 11 is 0
            // again.
            EXPECT_EQ(visitor.list->currentIndex, card % 11);
        }
        EXPECT_THAT(visitor.Row(), ElementsAre(8, 9, 10, 0, 1, 2, 3));
    }
}

TEST_F(PeopleTest, NoCardOpensOnceTheWayBackIsTaken) {
    CardVisitor visitor({.hand = Hand::Keys});
    visitor.Back();
    // The limit ends the loop even if the window stays open; the expectation below then fails.
    for (int i = 0; i < 300 && Walker::FindWindow("people"); ++i) {
        UiPageManager::SetMenuInputEnabled(true);  // as any window does that comes or goes
        visitor.Tap(Key::Enter);
    }
    EXPECT_FALSE(Walker::FindWindow("people"));
}

TEST_F(PeopleTest, ACardThatIsClickedWhileTheKeyBackIsDownStaysClosed) {
    CardVisitor visitor({.hand = Hand::Pointer});
    visitor.Hover("middle");
    // The two presses overlap: Escape goes down first and comes up first, so the click is only
    // completed after the whole stroke of the key. The row has to close all the same.
    visitor.PutDown(Key::Escape);
    visitor.PutDown(MouseButton::Left);
    visitor.LetGo(Key::Escape);
    visitor.LetGo(MouseButton::Left);
    visitor.WaitUntilClosed("people");
}

TEST_F(PeopleTest, AHeldKeyTurnsTheRowAndNeverBack) {
    CardVisitor visitor;
    for (const auto& [key, step] : {std::pair(Key::LeftArrow, -1), std::pair(Key::RightArrow, 1)}) {
        // Posted by hand, so that the key stays down through all 400 frames until its release is
        // posted below.
        Input::Post(Input::Press{key});
        const std::vector<int> passed = visitor.Passing(400);
        Input::Post(Input::Release{key});
        // With the starting card left out these are at least twelve turns, more than a full round
        // of eleven, so the seam between 10 and 0 is crossed as well.
        EXPECT_GT(passed.size(), 12u);
        for (std::size_t i = 1; i < passed.size(); ++i)
            EXPECT_EQ(passed[i], WrapIndex(passed[i - 1] + step, 11));
        EXPECT_EQ(visitor.Row()[3], visitor.list->currentIndex);
    }

    // In one frame after the other.
    const int before = visitor.list->currentIndex;
    // S turns the row the same way as the right arrow. The second press comes one frame after the
    // first, and both have to count: from card 9 the row ends at 0, as 9 + 2 wraps at 11.
    for (const Key key : {Key::RightArrow, Key::S}) {
        Input::Post(Input::Press{key});
        visitor.Step();
        Input::Post(Input::Release{key});
    }
    visitor.Step(10);
    EXPECT_EQ(visitor.list->currentIndex, WrapIndex(before + 2, 11));
}

TEST_F(PeopleTest, APointerAtTheEdgeTurnsItTwiceASecondAndOneOnACardLeavesIt) {
    CardVisitor visitor({.hand = Hand::Pointer});
    visitor.Hover("left-edge");
    // The first turn has already happened when Hover returns, so the list starts with 10. Two more
    // follow in 60 frames, one for every 30.
    EXPECT_THAT(visitor.Passing(60), ElementsAre(10, 9, 8));
    visitor.Hover("right-edge");
    // The starting card and four turns, as 125 frames hold four times 30.
    EXPECT_THAT(visitor.Passing(125), testing::SizeIs(5));
    visitor.Hover("middle");

    const int right = visitor.Row()[4];
    visitor.Hover(Format("card{0}", right));
    // At the edge, 90 frames would be enough for three turns.
    EXPECT_THAT(visitor.Passing(90), testing::SizeIs(1));
    visitor.Hold(MouseButton::Left);
    visitor.WaitForWindow(Format("person-{0}", right));
}

TEST_F(PeopleTest, TheRowStopsOnceThePointerIsNoLongerAtItsEdge) {
    CardVisitor visitor({.hand = Hand::Pointer});
    const auto expectRest = [&] { EXPECT_THAT(visitor.Passing(90), testing::SizeIs(1)); };
    visitor.Hover("right-edge");
    visitor.LeaveWindow();
    expectRest();

    visitor.Drag("right-edge", {-600, 0});  // off the arrow before it is let go
    expectRest();

    visitor.Hover("right-edge");
    // The notice comes up while the pointer still lies at the right edge, so the row has to rest
    // beneath it without the pointer having left.
    application.Quit();
    visitor.WaitForWindow("notice");
    visitor.Step(60);
    expectRest();
    visitor.Hold(Key::Escape);
    visitor.WaitUntilClosed("notice");
    visitor.Settle();
    expectRest();  // it lies there again, but hasn't stirred
}

TEST_F(PeopleTest, TheCardsOfTheReedsTakeTheirSecondLook) {
    CardVisitor visitor;
    EXPECT_EQ(Walker::Find("card0")->GetComponent<Image>()->sprite->name, "card-dusk");
    EXPECT_EQ(Walker::Find("card10")->GetComponent<Image>()->sprite->name, "card-reeds");
}

TEST_F(PeopleTest, TheRowIsSharedOutWithinItsPadding) {
    CardVisitor visitor;
    Walker::Find("people/row")->AddComponent<RowLayout>().padding = {.left = 110, .right = 110};
    visitor.list->MeasureLayout();
    // Eleven cells of 600 and twice 110 of padding make 6820. Cell 2 begins after the left padding
    // and two cells, at 1310 / 6820, while y is its plain share of the eleven.
    EXPECT_FLOAT_EQ(visitor.list->GetCellPosition(2).x, (110 + 2 * 600) / 6820.0f);
    EXPECT_FLOAT_EQ(visitor.list->GetCellPosition(2).y, 2 / 11.0f);
}

TEST_F(PeopleTest, ABoardIsToldItsCardWhoseFigureStepsOutAndBack) {
    CardVisitor visitor;
    visitor.Visit(2);
    EXPECT_EQ(visitor.board->boardKind, 2);
    EXPECT_EQ(visitor.board->currentPicture->mainView->node->GetEffectiveScale(), 1);
    // The figure belongs to the card in the row and not to the board, so the reference can still
    // be read after the board has closed.
    const Transform& figure = *visitor.list->entries[2]->slidePart->transform;
    EXPECT_FLOAT_EQ(figure.LocalScale().x, 1.4f);
    visitor.Press(InputButton::Right);
    // Right was meant for the board on top; the row beneath must not turn with it.
    EXPECT_EQ(visitor.list->currentIndex, 2);

    visitor.Hold(Key::Escape, 90);  // the row doesn't take it for its own
    visitor.WaitUntilClosed("person-2");
    visitor.Press(InputButton::Right);
    EXPECT_EQ(figure.LocalScale().x, 1);
    EXPECT_EQ(visitor.list->currentIndex, 3);
}

TEST_F(PeopleTest, AWindowThatIsNoBoardIsShownAndOneThatIsMissingLeavesTheRowInUse) {
    CardVisitor visitor;
    // The names are kept by card, so card 0 now leads to a window without a board.
    visitor.list->windowRecords[0] = "places";
    visitor.Press(InputButton::South);
    visitor.WaitForWindow("places");
    visitor.Back();
    visitor.WaitUntilClosed("places");

    WindowRecord& lost = WindowRegistry::Instance()->records.emplace_back();
    // The record can be found by its name, but the prefab it asks for is not one of the people
    // window's.
    visitor.list->windowRecords[0] = lost.name = lost.prefabName = "lost";
    lost.assetName = "people";
    visitor.Press(InputButton::South);
    visitor.ReadNotice();
    visitor.Press(InputButton::Right);
    EXPECT_EQ(visitor.list->currentIndex, 1);
    EXPECT_THAT(log, testing::Contains(testing::HasSubstr("lost")));
    TakeErrors();
}

TEST_F(PeopleTest, TheWayBackFirstShrinksWhatIsLookedAt) {
    for (const Hand hand : {Hand::Pointer, Hand::Keys, Hand::Pad}) {
        CardVisitor visitor({.hand = hand, .takesPictures = hand == Hand::Keys});
        hand == Hand::Pointer ? visitor.Click("middle") : visitor.Press(InputButton::South);
        visitor.WaitForWindow("person-0");
        visitor.Choose("plate");
        visitor.Press(InputButton::South);
        visitor.Press(InputButton::South);
        visitor.Settle();
        const Transform& plate = Walker::Find("plate")->GetTransform();
        EXPECT_EQ(plate.LocalScale().x, 1.5f);
        if (visitor.options.takesPictures) visitor.TakePicture("person-closer");

        hand == Hand::Pointer ? visitor.Click("back") : visitor.Back();
        visitor.Step(60);
        // An assertion and not an expectation: if the window were gone, the test must stop here,
        // because plate refers to an object inside it.
        ASSERT_TRUE(Walker::FindWindow("person-0"));
        EXPECT_EQ(plate.LocalScale().x, 1);

        // However long the key is held.
        visitor.Choose("plate");
        visitor.Hold(Key::Escape, 60);
        visitor.Step(60);
        ASSERT_TRUE(Walker::FindWindow("person-0"));
        EXPECT_EQ(plate.LocalScale().x, 1);

        // So does another page.
        visitor.Choose("plate");
        // The page is changed while the plate is enlarged. A single way back then has to close the
        // window; if the plate were still large, it would only shrink and the wait would fail.
        visitor.Hold(Key::E);
        visitor.Back();
        visitor.WaitUntilClosed("person-0");
    }
}

TEST_F(PeopleTest, TheKeysAreWithOneOfTabsPageAndButton) {
    using enum InputButton;
    CardVisitor visitor;
    visitor.Visit(0);
    // Each button is paired with the item that must be current after it, starting from the open
    // first page. South on tab1 changes the page, so the same Down that led to the plate at first
    // now leads to the list.
    const std::pair<InputButton, const char*> ways[] = {
        {Down, "plate"}, {Left, "shake"}, {Up, "tab0"},   {Right, "tab1"}, {South, "tab1"}, {Down, "list"},
        {Left, "shake"}, {Right, "tab1"}, {Down, "list"}, {Right, "tab1"}, {Down, "list"},  {Left, "shake"},
    };
    for (const auto& [button, thing] : ways) {
        visitor.Press(button);
        visitor.Settle();
        // Collects every current item, so that two at once fail just as none does.
        std::vector<std::string> current;
        for (const auto& item : visitor.board->FindAllBelow<UiMenuItem>())
            if (item->IsCurrent()) current.push_back(item->gameObject->name);
        EXPECT_THAT(current, ElementsAre(thing));
    }
    // The keys have come to the shake button three times by now, and none of that may let a thing
    // fall. Only the press does.
    EXPECT_THAT(visitor.Falling(), testing::IsEmpty());
    visitor.Press(South);
    EXPECT_THAT(visitor.Falling(), testing::SizeIs(1));
}

TEST_F(PeopleTest, ThingsFallForEachPressAndAreUsedAgain) {
    CardVisitor visitor({.takesPictures = true});
    visitor.Visit(5);
    for (int round = 0; round < 2; ++round) {
        for (int i = 0; i < 5; ++i) visitor.Hold(Key::H);
        visitor.Click("shake");
        EXPECT_THAT(visitor.Falling(), testing::SizeIs(6));
        if (round == 0) visitor.TakePicture("person-things");
        visitor.Step(8 * 60);
        EXPECT_THAT(visitor.Falling(), testing::IsEmpty());
    }
    // Two rounds of six let twelve things fall, yet only six objects exist: the second round took
    // those of the first.
    EXPECT_EQ(visitor.board->spawner->elementParent->GetTransform().ChildCount(), 6u);

    visitor.Tap(Key::H);
    visitor.Step(90);
    visitor.Hover("light");
    Input::Post(Input::Press{MouseButton::Left});  // before it has fallen on
    visitor.Step(2);
    EXPECT_THAT(visitor.Falling(), testing::SizeIs(2));
}

TEST_F(PeopleTest, APortraitBlinksAndIsNeverGone) {
    CardVisitor visitor({.takesPictures = true});
    visitor.Visit(7);
    // Holds each change of the eyes once, however many frames it lasts. An empty name stands for
    // an overlay that is switched off.
    std::vector<std::string> eyes{""};
    const auto first = visitor.board->currentPicture;
    for (int frame = 0; first->gameObject->IsActive(); ++frame, visitor.Step()) {
        ASSERT_LT(frame, 50 * 60);
        // Read anew in every frame, so that the full alpha is also checked on the picture that
        // takes over from the first.
        const BlinkingPicture& picture = *visitor.board->currentPicture;
        ASSERT_EQ(picture.mainView->node->alphaFactor, 1);
        const Image& overlay = *picture.overlayView->image;
        const std::string now = overlay.IsEnabled() ? overlay.sprite->name : "";
        if (now == eyes.back()) continue;
        eyes.push_back(now);
        // The third entry is the shut eye, after the empty one and the half-shut one.
        if (eyes.size() == 3) visitor.TakePicture("person-blink");
    }
    // The portrait may blink more than once before it changes. Cutting the list to five keeps the
    // first blink, and a shorter list is filled up with a text that can't match.
    eyes.resize(5, "too few");
    EXPECT_THAT(eyes, ElementsAre("", "cat-half", "cat-shut", "cat-half", ""));
    EXPECT_NE(visitor.board->currentPicture, first);
}

TEST_F(PeopleTest, TheButtonAndTheThingsOfTheMothFollowItsPicture) {
    CardVisitor visitor;
    visitor.Visit(ScatterBoardScreen::mothKind);
    for (const auto& [picture, kind, button] : {std::tuple(0, 8, "shake"), std::tuple(1, 19, "shake-warm")}) {
        while (visitor.board->currentPicture->CurrentIndex() != picture) visitor.Step(30);
        visitor.Tap(Key::H);
        // Things from the picture before may still be falling, so it is enough that one of them
        // has the new kind.
        EXPECT_TRUE(std::ranges::any_of(visitor.Falling(), [&](const auto& it) { return it->kind == kind; }));
        EXPECT_EQ(visitor.board->pictureItem->GetComponent<Image>()->sprite->name, button);
    }

    ScatterElement& thing = *visitor.Falling().front();
    thing.spriteSets.resize(11);
    EXPECT_THROW(thing.Setup(8, *visitor.board->spawner, 1), ArgumentError);
}

TEST_F(PeopleTest, TheWeatherOfTheStartMenuRestsWhileABoardIsOpen) {
    Walker walker;
    const auto home = walker.Open("start-menu");
    walker.Settle();
    EffectManager::Select(1);
    EffectManager::ApplyTo(home->transform);
    // Makes sure that there is weather at all, or its absence below would prove nothing.
    ASSERT_TRUE(EffectManager::HasEffect());
    walker.Open("people");
    walker.Press(InputButton::South);
    walker.WaitForWindow("person-0");
    walker.Settle();
    EXPECT_FALSE(EffectManager::HasEffect());
    walker.Back();
    walker.WaitUntilClosed("person-0");
    // The row is still open here. The effect returns with the closing of the board, without being
    // selected or applied again.
    EXPECT_TRUE(EffectManager::HasEffect());
}

TEST_F(PeopleTest, TheRailFadesAndACardIsParkedOnlyFromTheLeft) {
    CardVisitor visitor;
    const ViewComponent& rail = *visitor.list->fadeView->node;
    visitor.list->FadeOut();
    visitor.Step(15);
    EXPECT_THAT(rail.alphaFactor, testing::AllOf(testing::Gt(0), testing::Lt(1)));
    visitor.Step(20);
    EXPECT_EQ(rail.alphaFactor, 0);
    visitor.list->FadeIn();
    visitor.Step(90);
    EXPECT_EQ(rail.alphaFactor, 1);

    WrapListEntry& card = *visitor.list->entries[0];
    // This has to come before the call with 0, which moves the card to 1920 and would spoil the
    // check for an unmoved one.
    card.ParkRight(0.5f);
    EXPECT_EQ(card.transform->LocalPosition().x, 0);
    card.ParkRight(0);
    EXPECT_EQ(card.transform->LocalPosition().x, 1920);
}

TEST_F(PeopleTest, NothingIsLeftBehind) {
    Walker walker;
    // Each visit adds its count of objects and tweens, and equal pairs fall together. What the
    // first visit leaves for good is in every pair, but one object more per visit would make ten
    // pairs out of ten.
    std::set<std::pair<std::size_t, int>> leftBehind;
    for (int visit = 0; visit < 10; ++visit) {
        walker.Open("people");
        walker.Press(InputButton::South);
        walker.Tap(Key::Enter);  // a second press
        walker.WaitForWindow("person-0");
        walker.Hold(Key::H);
        walker.Back();
        walker.WaitUntilClosed("person-0");
        walker.Press(InputButton::Left);
        walker.Back();
        walker.WaitUntilClosed("people");
        // Gives what is still closing some frames to go before the count.
        walker.Step(10);
        EXPECT_FALSE(Bundle::FindOpen("people"));
        std::size_t objects = 0;
        // Counts from every root of the scene, so that objects left outside the windows are found
        // too.
        for (const Transform* root : Scene::Roots()) objects += root->FindAllBelow<Transform>(true).size();
        leftBehind.emplace(objects, Tweens::Count());
    }
    EXPECT_THAT(leftBehind, testing::SizeIs(1));
}

}  // namespace
}  // namespace mirelane
