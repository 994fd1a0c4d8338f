/*
 * Tests the board of ties from the outside, by keys, pad, pointer and finger. BoardReader opens
 * the window and keeps its screen, its DragPanel with the nodes, and the RingSelector, which moves
 * between three views: the map, the ring of one node's links, and the jump view of a single link.
 * Many tests send input, let the slides end with LetAllArrive or Settle, and then compare places,
 * cursor and phase. Some later ones set nodes, bars or markers by hand to check the arithmetic of
 * placing, zooming and turning.
 */
#include <cmath>
#include <set>
#include <string>
#include <vector>

#include "engine/assets/bundle.h"
#include "engine/prefab/prefab.h"
#include "game/screens/ties/drag_panel.h"
#include "game/screens/ties/item_list_collector.h"
#include "game/screens/ties/ring/ring_item_outline.h"
#include "game/screens/ties/ring/ring_selector.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

MATCHER_P(IsAbout, place, "") { return Length(arg - place) < 0.5f; }

/// Somebody who stands before the board of ties.
class BoardReader : public Walker {
public:
    explicit BoardReader(WalkerOptions options = {}) : Walker(std::move(options)) { Enter(); }

    // Also called again after the window has been closed, since the old references belong to the
    // former window and must all be fetched anew.
    void Enter() {
        screen = Open("ties")->GetComponent<OptionPreviewScreen>();
        Choose("board-tab");
        Settle();
        panel = screen->FindBelow<DragPanel>();
        ring = panel->ring;
    }
    MapNode& Node(int index) const { return *At(panel->nodes, index); }
    Vector2 PlaceOf(int node) const { return Node(node).rect->AnchoredPosition(); }
    /// The one node that pulses.
    int Cursor() const {
        // None or several pulsing nodes both give -1, so a cursor left behind on an old node fails
        // a comparison with a real index.
        std::vector<int> pulsing;
        for (const auto& node : panel->nodes)
            if (node->IsPulsing()) pulsing.push_back(node->nodeIndex);
        return pulsing.size() == 1 ? pulsing[0] : -1;
    }
    float Zoom() {
        Step(40);
        return panel->content->LocalScale().x;
    }
    Vector2 Pan() {
        Step(60);
        return panel->content->AnchoredPosition();
    }
    /// In long frames, until every slide has ended.
    void LetAllArrive() {
        for (int i = 0; i < 12; ++i) RunFrame(0.25f);
    }
    void ExpectAllAtHome() const {
        EXPECT_TRUE(panel->IsIn(DragPanel::Stage::Map));
        EXPECT_EQ(ring->boardRoot->ChildCount(), 20u);
        for (const auto& node : panel->nodes)
            EXPECT_THAT(node->rect->AnchoredPosition(),
                        IsAbout(At(BoardTables::NodePositions, node->nodeIndex)));
        EXPECT_TRUE(ring->FindAllBelow<RingItemView>().empty());
        EXPECT_TRUE(ring->FindAllBelow<LinkMarker>().empty());
    }

    Ref<OptionPreviewScreen> screen;
    Ref<DragPanel> panel;
    Ref<RingSelector> ring;
};

/// Each stands at its first node, points to its second, and has its sign the right way up.
void ExpectReadableMarkers(const BoardReader& reader, const Transform& root, std::multiset<int> links) {
    std::multiset<int> shown;
    for (const auto& marker : root.FindAllBelow<LinkMarker>()) {
        shown.insert(marker->linkId);
        const Vector2 from = reader.PlaceOf(marker->firstNode), to = reader.PlaceOf(marker->secondNode);
        EXPECT_THAT(RectangleOf(*marker).AnchoredPosition(), IsAbout(from));
        const auto tag = marker->FindBelow<Image>();
        // The arrow sprite points along +x if it is named tag-right and along -x otherwise. Turned
        // by the tag's rotation, it must agree with the direction from node to node: a dot product
        // above 0.99 allows about 8 degrees.
        const Vector3 point{tag->sprite->Name() == "tag-right" ? 1.0f : -1.0f, 0};
        EXPECT_GT(Dot((tag->transform->Rotation() * point).XY(), Normalised(to - from)), 0.99f);
        EXPECT_GT((marker->textLayer->transform->Rotation() * Vector3{0, 1}).y, 0) << marker->linkId;
    }
    EXPECT_EQ(shown, links);
}

using TiesTest = FolderTest;

TEST_F(TiesTest, EveryNodeOpensItsRingAndEveryLinkLeadsToItsTwinAndBack) {
    BoardReader reader({.hand = Hand::Pointer});
    for (int node = 0; node < BoardTables::nodeCount; ++node) {
        SCOPED_TRACE(node);
        reader.Click(reader.Node(node).gameObject->name);
        reader.LetAllArrive();
        ASSERT_EQ(reader.ring->phase, RingSelector::Phase::Ring);
        ASSERT_EQ(reader.ring->currentNode, node);
        // The ring's markers show the links that lead back to the open node, hence the reverse
        // ids; the jump view shows both.
        std::multiset<int> twins;
        for (const MapLink& link : BoardTables::Links(node)) twins.insert(link.reverseId);

        for (const MapLink& link : BoardTables::Links(node)) {
            ASSERT_EQ(reader.Cursor(), link.target);
            ExpectReadableMarkers(reader, *reader.ring->ringMarkerRoot, twins);
            const Vector2 inRing = reader.PlaceOf(link.target);
            // A lone link has a place of its own; with two or more, the selected node is brought
            // to one fixed place, whichever it is.
            EXPECT_THAT(inRing,
                        IsAbout(twins.size() == 1 ? Vector2{1127.6f, -273.6f} : Vector2{945.6f, 492.5f}));

            reader.Tap(Key::Enter);
            reader.LetAllArrive();
            ASSERT_EQ(reader.ring->phase, RingSelector::Phase::Jump);
            // The two places of a direction are shared out by side: with side 0 the node takes
            // entry 0 and its target entry 1, with side 1 the reverse.
            const auto& places = At(BoardTables::TravelOffsets, link.direction);
            EXPECT_THAT(reader.PlaceOf(node), IsAbout(At(places, link.side).XY()));
            EXPECT_THAT(reader.PlaceOf(link.target), IsAbout(At(places, 1 - link.side).XY()));
            ExpectReadableMarkers(reader, *reader.ring->jumpMarkerRoot, {link.id, link.reverseId});

            reader.Tap(Key::Escape);
            reader.LetAllArrive();
            EXPECT_THAT(reader.PlaceOf(link.target), IsAbout(inRing));
            // Moves on to the next link in the order of the table, which the next pass asserts
            // through the cursor. After the last link it does no harm, as Escape closes the ring
            // from any selection.
            reader.Tap(Key::RightArrow);
            reader.LetAllArrive();
        }
        reader.Tap(Key::Escape);
        reader.LetAllArrive();
        reader.ExpectAllAtHome();
    }
}

TEST_F(TiesTest, TheArrowsReachEveryNode) {
    BoardReader reader({.hand = Hand::Pad});
    for (const auto& node : reader.panel->nodes) {
        reader.GoTo(node->gameObject->name);
        EXPECT_EQ(reader.Cursor(), node->nodeIndex);
        EXPECT_EQ(reader.panel->currentNodeId, node->nodeIndex);
    }
    EXPECT_EQ(reader.screen->currentIndex, 1);
}

TEST_F(TiesTest, TheBoardIsZoomedAndDraggedAndFollowsTheCursor) {
    BoardReader reader({.takesPictures = true});
    EXPECT_THAT(reader.Pan(), IsAbout(Vector2{0, -540}));
    reader.TurnWheel(1);
    EXPECT_FLOAT_EQ(reader.Zoom(), 0.62f);
    // The stick stays deflected until the empty move is posted, so the zoom runs on for 300 frames
    // and ends at 1.
    Input::Post(Input::StickMove{PadStick::RightStick, {0, 1}});
    reader.Step(300);
    Input::Post(Input::StickMove{PadStick::RightStick, {}});
    EXPECT_FLOAT_EQ(reader.Zoom(), 1);

    reader.SteerTo("moth");
    EXPECT_THAT(reader.Pan(), IsAbout(Vector2{-587, -1042.5f}));
    reader.TakePicture("ties-zoomed");
    reader.Drag("ground", {300, 0}, 60);
    EXPECT_GT(reader.Pan().x, -587 + 300);

    // The ring has a zoom of its own, and gives the player's back.
    reader.Tap(Key::Enter);
    EXPECT_THAT(reader.Pan(), IsAbout(Vector2{0, -540}));
    EXPECT_FLOAT_EQ(reader.Zoom(), 0.5f);
    reader.Tap(Key::Escape);
    reader.Step(60);
    EXPECT_FLOAT_EQ(reader.Zoom(), 1);

    // Of two zooms the later one counts, even if it is over sooner.
    reader.Tap(Key::End);
    EXPECT_FLOAT_EQ(reader.Zoom(), 0.5f);
    reader.Tap(Key::End);
    Input::Post(Input::WheelTurn{{0, 1}});
    EXPECT_NEAR(reader.Zoom(), 0.62f, 0.01f);
}

TEST_F(TiesTest, TheWheelTurnsTheRingAndAVisitedNodeComesBackAsItWas) {
    BoardReader reader({.hand = Hand::Pointer, .takesPictures = true});
    reader.Click("harbour");
    reader.LetAllArrive();
    reader.Hover("noll");  // the others pass under the pointer
    reader.TurnWheel(3);
    reader.LetAllArrive();
    EXPECT_EQ(reader.ring->selection, 3);
    EXPECT_TRUE(reader.Node(0).VisibleItem().GetComponent<Image>()->sprite) << "the pointer has left it";

    const Vector2 place = reader.PlaceOf(15);
    for (int visit = 0; visit < 2; ++visit) {
        reader.Click("noll");
        EXPECT_EQ(reader.ring->phase, RingSelector::Phase::Jump);
        EXPECT_FALSE(reader.panel->scrollView->horizontal);
        reader.LetAllArrive();
        if (visit == 0) reader.TakePicture("ties-jump-upright");
        reader.Click("back");
        reader.LetAllArrive();
        EXPECT_THAT(reader.PlaceOf(15), IsAbout(place));
    }
    reader.Click("harbour");
    EXPECT_EQ(reader.ring->phase, RingSelector::Phase::Ring);
}

TEST_F(TiesTest, AClickOpensTheRingOfANodeThatHasGlidedUnderThePointer) {
    BoardReader reader({.hand = Hand::Pointer});
    reader.Hover("teo");
    reader.LetAllArrive();
    const Vector2 underPointer = reader.PlaceOf(3);
    // Nodes 2 and 3 swap places under a pointer that rests, so the cursor stays on 3 while 2 lies
    // beneath it. The press must then go by what lies there and not by the cursor.
    reader.Node(3).rect->SetAnchoredPosition(reader.PlaceOf(2));
    reader.Node(2).rect->SetAnchoredPosition(underPointer);
    reader.LetAllArrive();
    ASSERT_EQ(reader.Cursor(), 3);
    reader.Hold(MouseButton::Left);
    EXPECT_TRUE(reader.ring->isOpen);
    EXPECT_EQ(reader.ring->currentNode, 2);
}

TEST_F(TiesTest, TheEnlargedBoardStaysInTheHandWhateverFacesItPasses) {
    BoardReader reader({.hand = Hand::Pointer});
    reader.TurnWheel(5);
    reader.SteerTo("cat");
    reader.LetAllArrive();
    const Vector2 before = reader.panel->content->AnchoredPosition();
    reader.MovePointer(CanvasToScreen(reader.Node(4).transform->Position().XY()) + Vector2{135, 0});
    reader.PutDown(MouseButton::Left);
    reader.MovePointer(Input::Now().mouse->position - Vector2{300, 0}, 6);
    reader.Step(20);
    EXPECT_EQ(reader.Cursor(), 4);
    // The pointer goes 300 pixels in six steps of 50. Without the first, 250 remain, and they are
    // divided by the board's scale because the content's position is measured inside the scaled
    // view.
    const float boardScale = reader.panel->scrollView->transform->LocalScale().x;
    // The first step only tells that it is a drag.
    EXPECT_THAT(reader.panel->content->AnchoredPosition(), IsAbout(before - Vector2{250 / boardScale, 0}));
}

TEST_F(TiesTest, AFaceOfTheEnlargedBoardStaysUnderAFingerThatTapsIt) {
    BoardReader reader({.hand = Hand::Finger});
    reader.TurnWheel(5);
    reader.SteerTo("cat");
    reader.LetAllArrive();
    // Were the board to slide towards the tapped face between touch and release, the tap could end
    // on something else and not open node 6.
    reader.Click("plank");
    EXPECT_TRUE(reader.ring->isOpen);
    EXPECT_EQ(reader.ring->currentNode, 6);
}

TEST_F(TiesTest, ARingThatClosesAtOnceGoesBackFromWhereItIs) {
    BoardReader reader;
    reader.Tap(Key::Enter);
    reader.Step(10);
    std::vector<Vector2> places;
    for (int node = 0; node < BoardTables::nodeCount; ++node) places.push_back(reader.PlaceOf(node));
    // Replaces what the walker runs for a frame, so that the checks are made in each frame it
    // steps from here on: no node may jump 150 units or more in one, and no marker may start to
    // show.
    reader.runFrame = [&] {
        RunFrame(1.0f / 60);
        for (int node = 0; node < BoardTables::nodeCount; ++node)
            EXPECT_LT(Length(reader.PlaceOf(node) - std::exchange(places[node], reader.PlaceOf(node))), 150);
        for (const auto& tag : reader.ring->FindAllBelow<LinkMarker>()) EXPECT_EQ(tag->progress, 0);
    };
    reader.Tap(Key::Escape);
    // Taken now, because the ring has no items left below it by the end; the references still give
    // their last progress.
    const auto items = reader.ring->FindAllBelow<RingItemView>();
    ASSERT_EQ(items.size(), 9u);
    reader.LetAllArrive();
    for (const auto& item : items) EXPECT_EQ(item->headProgress + item->tailProgress, 0);
    reader.ExpectAllAtHome();
}

TEST_F(TiesTest, NoHasteLocksItOrLeavesAnythingBehind) {
    constexpr Key keys[] = {Key::Enter, Key::Escape, Key::RightArrow, Key::Enter, Key::UpArrow};
    BoardReader reader;
    std::set<std::pair<int, std::size_t>> leftovers;
    for (int visit = 0; visit < 10; ++visit) {
        for (int press = 0; press < 40 && Walker::FindWindow("ties"); ++press) {
            // Integer arithmetic gives a mixed but repeatable order: on visit 0 the first five
            // presses take keys 0, 0, 1, 3 and 0, with pauses of 0, 7, 14, 21 and 5 frames.
            reader.Tap(keys[(press * press / 3 + visit) % 5]);
            reader.Step((press * 7 + visit * 3) % 23);
        }
        // Four presses are the longest way out: from the jump view to the ring, to the board, to
        // the signs and out of the window.
        for (int press = 0; press < 4 && Walker::FindWindow("ties"); ++press) {
            reader.LetAllArrive();
            if (Walker::FindWindow("ties")) reader.Tap(Key::Escape);
        }
        reader.WaitUntilClosed("ties");
        reader.Settle();
        EXPECT_FALSE(Bundle::FindOpen("ties"));
        std::size_t objects = 0;
        for (const Transform* root : Scene::Roots()) objects += root->FindAllBelow<Transform>(true).size();
        // Ten visits must leave one and the same pair; if a tween or an object stayed behind each
        // time, the set would grow.
        leftovers.emplace(Tweens::Count(), objects);
        reader.Enter();
    }
    EXPECT_EQ(leftovers.size(), 1u);
}

TEST_F(TiesTest, OnlyTheBoardItselfLeadsBackToTheSigns) {
    BoardReader reader;
    reader.screen->ChangeSelection(*reader.screen->entries[0], false);
    EXPECT_EQ(reader.screen->currentIndex, 1);
    reader.SteerTo("teo");
    reader.Back();
    reader.Settle();
    EXPECT_EQ(reader.screen->currentPage->gameObject->name, "key-page");
    EXPECT_TRUE(reader.screen->entries[1]->menuItem->IsCurrent());
    // With 0 the second Escape comes right after the first, with 30 some frames later; either way
    // it must lead to the signs and not close the window.
    for (const int pause : {0, 30}) {
        reader.Press(InputButton::South);
        reader.Press(InputButton::South);
        EXPECT_TRUE(reader.ring->isOpen);
        EXPECT_EQ(reader.ring->currentNode, 3);
        reader.Settle();
        reader.Tap(Key::Escape);
        reader.Step(pause);
        reader.Tap(Key::Escape);
        reader.Settle();
        ASSERT_TRUE(reader.screen);
        EXPECT_EQ(reader.screen->currentPage->gameObject->name, "key-page");
    }
}

TEST_F(TiesTest, BarsGrowFromBothEndsAndAreOutlinedOnce) {
    BoardReader reader;
    reader.Tap(Key::Enter);
    const auto item = reader.ring->FindBelow<RingItemView>();
    reader.Node(1).rect->SetAnchoredPosition({});
    reader.Node(item->Index()).rect->SetAnchoredPosition({100, 0});
    item->headProgress = 0.5f;
    item->tailProgress = 0.25f;
    item->Tick();
    const auto &head = RectangleOf(item->headObject->GetTransform()),
               &tail = RectangleOf(item->tailObject->GetTransform());
    // Of the 100 units between the nodes, the head at 0.5 covers 50. The tail at 0.25 begins at
    // 100 - 25 = 75 and is 25 + 12 = 37 long, 12 being what it has beyond its share.
    EXPECT_THAT(head.AnchoredPosition(), IsAbout(Vector2{50, 0}));
    EXPECT_THAT(head.SizeDelta(), IsAbout(Vector2{50, 18}));
    EXPECT_THAT(tail.AnchoredPosition(), IsAbout(Vector2{75, 0}));
    EXPECT_THAT(tail.SizeDelta(), IsAbout(Vector2{37, 30}));
    EXPECT_NEAR(head.Angles().z, 180, 0.01f);

    RingItemOutline& outline = item->gameObject->Parent()->AddComponent<RingItemOutline>();
    outline.outlineTemplate = &GameObject::New("outline", nullptr, GameObject::Kind::Rect);
    outline.margin = 8;
    outline.Build();
    outline.Rebuild();
    // Rebuild has to replace the outlines of Build; a second set would raise the count.
    EXPECT_EQ(item->transform->ChildCount(), 6u);
    const RectTransform& ofHead = RectangleOf(item->transform->Child(0));
    // The margin of 8 is added once to each side length: 50 + 8 and 18 + 8.
    EXPECT_THAT(ofHead.SizeDelta(), IsAbout(Vector2{58, 26}));
    EXPECT_EQ(ofHead.Pivot(), head.Pivot());

    // After Refresh the progress set above no longer shows: tail and body both begin at the
    // middle, 50, and are 50 + 12 = 62 long.
    item->Refresh();
    for (const auto& bar : {item->tailObject, item->bodyObject}) {
        EXPECT_THAT(RectangleOf(bar->GetTransform()).AnchoredPosition(), IsAbout(Vector2{50, 0}));
        EXPECT_THAT(RectangleOf(bar->GetTransform()).SizeDelta(), IsAbout(Vector2{62, 30}));
    }
}

TEST_F(TiesTest, ATallTagTurnsItsSignByTheLanguage) {
    constexpr int japanese = 0, english = 1;
    constexpr Vector2 upLeft{-100, 100}, downLeft{-100, -100}, downRight{100, -100};
    // In the Japanese cases height decides: with inverted 0 the sign isn't turned for a right node
    // above but is for one below, and inverted 1 reverses that. In the English ones the side
    // decides: the sign is turned if the right node lies to the left, with inverted 0 as with 1.
    const struct {
        int language, inverted;
        Vector2 rightNode;  // from the left one
        bool turned;
    } cases[] = {
        {japanese, 0, upLeft, false}, {japanese, 0, downLeft, true},   {japanese, 0, downRight, true},
        {japanese, 1, upLeft, true},  {japanese, 1, downRight, false}, {english, 0, upLeft, true},
        {english, 1, downLeft, true}, {english, 0, downRight, false},
    };
    BoardReader reader;
    const auto marker = Instantiate(reader.ring->linkMarkerPrefab, reader.ring->jumpMarkerRoot.Get())
                            .GetComponent<LinkMarker>();
    marker->signsAreCentred = false;
    MapLink link = *RingSelector::FindLink(5, 3);
    const auto tall = MakeOwned<Sprite>(marker->labelSprites.front()->texture, Rect{0, 0, 40, 80});
    At(marker->labelSprites, link.id) = tall;
    for (const auto& one : cases) {
        SystemManager::SetLanguageIndex(one.language);
        link.inverted = one.inverted;
        reader.Node(3).rect->SetAnchoredPosition({});
        reader.Node(5).rect->SetAnchoredPosition(one.rightNode);
        // The turn of the case before would otherwise still be in the marker's rotation.
        marker->transform->SetRotation({});
        marker->Setup(*reader.Node(5).gameObject, *reader.Node(3).gameObject, link, 5, 3, true);
        EXPECT_EQ(marker->UpdatePlacement(), one.turned) << &one - cases;
        marker->ApplyTurn();
        const Vector2 offset = one.language == english ? Vector2{-10, -33} : Vector2{-8, -28};
        EXPECT_THAT(RectangleOf(*marker->textLayer).AnchoredPosition(),
                    IsAbout(one.turned ? offset : Vector2()));
    }
}

TEST_F(TiesTest, TheCordOfTheSelectedNodeIsLitHoweverQuickTheKeys) {
    BoardReader reader;
    reader.GoTo("teo");
    for (const Key key :
         {Key::Enter, Key::Enter, Key::Escape}) {  // into the ring, on to the jump view, and back
        reader.Tap(key);
        reader.LetAllArrive();
    }
    for (const Key key : {Key::RightArrow, Key::LeftArrow}) {
        // One frame lies between press and release, so the second key arrives while the change
        // that the first began may still be running.
        Input::Post(Input::Press{key});
        reader.Step();
        Input::Post(Input::Release{key});
    }
    reader.LetAllArrive();
    for (const auto& cord : reader.ring->FindAllBelow<RingItemView>())
        EXPECT_NEAR(cord->headObject->GetComponent<ViewComponent>()->alphaFactor,
                    cord->Index() == reader.Cursor() ? 1 : 0.3f, 0.01f)
            << cord->Index();
}

TEST_F(TiesTest, ANodeJoinsTheRingWhenItsMoveEnds) {
    BoardReader reader;
    MapNode& node = reader.Node(10);
    reader.ring->currentNode = 4;
    node.ringSlot = 5;  // of four
    node.SetMoveTween(reader.ring->TweenNodeTo(10, {}, 0.5f, 0, true));
    reader.LetAllArrive();
    EXPECT_EQ(node.transform->Parent(), reader.ring->ringNodeRoot.Get());
    EXPECT_THAT(reader.PlaceOf(10), IsAbout(Vector2{738.8f, -630.4f}));
}

TEST_F(TiesTest, TheViewScalesAroundAPointAndMeasuresADrag) {
    BoardReader reader;
    GameObject& thing = GameObject::New("thing");
    thing.GetTransform().SetLocalPosition({30, 10});
    thing.GetTransform().SetLocalScale({2, 2, 1});
    // The offset from the fixed point is (20, -10). Growing from 2 to 3 multiplies it by 1.5,
    // giving (30, -15), and with (10, 20) added that is (40, 5).
    DragPanel::ScaleAround(thing, {10, 20}, {3, 3, 1});
    EXPECT_THAT(thing.GetTransform().LocalPosition().XY(), IsAbout(Vector2{40, 5}));

    const auto deltaAfter = [&](const auto& event) {
        Input::Post(event);
        reader.Step();
        return reader.panel->MouseDragDelta().XY();
    };
    // Without a button held a movement counts for nothing; after the press at (50, 300) the delta
    // is measured from there, so (80, 290) gives (30, -10). Release sets it back to zero.
    EXPECT_THAT(deltaAfter(Input::MouseMove{{50, 300}}), IsAbout(Vector2()));
    EXPECT_THAT(deltaAfter(Input::Press{MouseButton::Left}), IsAbout(Vector2()));
    EXPECT_THAT(deltaAfter(Input::MouseMove{{80, 290}}), IsAbout(Vector2{30, -10}));
    EXPECT_THAT(deltaAfter(Input::Release{MouseButton::Left}), IsAbout(Vector2()));
}

TEST_F(TiesTest, AtItsOffsetAScaledBoardKeepsThePointThatItScalesAbout) {
    BoardReader reader;
    Transform& board = *reader.panel->transform;
    board.SetLocalPosition({40, -25});
    const Vector2 pivot = reader.panel->ScreenCentreLocalPoint();
    // Were the pivot at the board's origin, scaling alone would not move it, and the test would
    // prove little.
    ASSERT_GT(Length(pivot), 1);
    const Vector3 scale{2, 3, 1};
    // Asked for before the scale is set, since the offset leads from the present scale to the new
    // one.
    board.SetLocalPosition(reader.panel->ScreenCentreOffset(scale));
    board.SetLocalScale(scale);
    EXPECT_THAT(reader.panel->ScreenCentreLocalPoint(), IsAbout(pivot));
}

TEST_F(TiesTest, ACollectorKnowsTheActiveItemsOfEachRoot) {
    // Asleep, so that the roots can be set and the second item switched off before the collector
    // wakes in EnterScene.
    GameObject& page = GameObject::NewAsleep("page");
    GameObject &first = GameObject::New("first", &page.GetTransform()),
               &second = GameObject::New("second", &page.GetTransform());
    auto& seen = first.AddComponent<UiGestureButton>();
    second.AddComponent<UiGestureButton>();
    second.SetActive(false);
    auto& collector = page.AddComponent<ItemListCollector>();
    collector.rootA = &page.GetTransform();
    collector.rootB = collector.rootC = &first;
    page.EnterScene();
    // The first object is itself the root of C, so a root's own button counts, while the inactive
    // second one is left out of A.
    EXPECT_THAT(collector.itemsA, testing::ElementsAre(Ref(&seen)));
    EXPECT_THAT(collector.itemsC, testing::ElementsAre(Ref(&seen)));
    EXPECT_TRUE(collector.listScreens.empty());
}

}  // namespace
}  // namespace mirelane
