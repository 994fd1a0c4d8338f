/*
 * Tests the scrolling of a list whose parts are put together by hand: a viewport, a row, a press
 * area and a scroll bar. Events go straight to the scroller by way of Tell, and time passes in
 * Step or in direct calls of UpdateAnimated, so a test can choose the length of a frame, even 0.
 * The outcome is read from the content's position, 0 at the top and growing as the list scrolls
 * down, and from the states of the bar and the press area.
 */
#include "game/ui/items/list_scroller.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

/// A list in a viewport of 400 units, with one row of any height.
class ListScrollerTest : public UiTest {
protected:
    ListScrollerTest() {
        GameObject& list = GameObject::NewAsleep("list", GameObject::Kind::Rect);
        const auto child = [](GameObject& parent) -> GameObject& {
            return GameObject::New("part", &parent.GetTransform(), GameObject::Kind::Rect);
        };
        scroller = &list.AddComponent<ListScroller>();
        scroller->viewport = &child(list);
        RectangleOf(scroller->viewport->GetTransform()).SetSizeDelta({100, 400});
        scroller->content = &child(*scroller->viewport);
        scroller->content->AddComponent<ColumnLayout>();
        scroller->content->AddComponent<LayoutElementProxy>();
        row = &child(*scroller->content).AddComponent<UiButtonItem>();
        row->gameObject->AddComponent<LayoutElement>();
        scroller->AddItem(row);
        scroller->pressArea = &child(list).AddComponent<UiButtonItem>();
        for (auto& indicator : scroller->indicators) indicator = &child(list).AddComponent<ViewComponent>();
        bar = scroller->scrollView = &child(list).AddComponent<UiScrollView>();
        bar->trackItem = &child(*bar->gameObject).AddComponent<UiButtonItem>();
        bar->handleItem = &child(*bar->gameObject).AddComponent<UiButtonItem>();
        // Comes last, so that the scroller has its viewport, content, bar and items in place when
        // the list enters the scene.
        list.EnterScene();
    }

    void Fill(float height) {
        row->GetComponent<LayoutElement>()->minSize = {0, height};
        scroller->Refresh();
    }
    void Tell(UiButtonItem& item, UiEventKind kind, float y, const PointerEvent& pointer = {}) {
        // The y is handed over in the item and not in the record, so it must be set before
        // OnEvent.
        item.pointerPosition = {0, y};
        scroller->OnEvent({kind, item.gameObject, pointer});
    }
    float ContentY() const { return RectangleOf(scroller->content->GetTransform()).AnchoredPosition().y; }

    Ref<ListScroller> scroller;
    Ref<UiScrollView> bar;
    Ref<UiButtonItem> row;
};

TEST_F(ListScrollerTest, OnlyAListThatIsClearlyTooTallScrolls) {
    // In a viewport of 400, 1000 leaves 600 to scroll, 300 fits, and 430 counts as fitting
    // although it is 30 too tall. The content stands at -400 until frames have run.
    for (const auto& [height, range] : {std::pair{300.0f, 0.0f}, {1000, 600}, {430, 0}}) {
        Fill(2000);  // its bar is still fading in
        Fill(height);
        EXPECT_EQ(ContentY(), -400);
        Step(30);
        const float shown = range > 0 ? 1 : 0;
        EXPECT_EQ(bar->MaxScroll().y, range);
        EXPECT_EQ(bar->GetComponent<ViewComponent>()->alphaFactor, shown) << height;
        EXPECT_EQ(scroller->indicators[0]->alphaFactor, shown);
        EXPECT_EQ(scroller->indicators[1]->alphaFactor, 1 - shown);
    }
}

TEST_F(ListScrollerTest, ItFollowsDragsOnItsEntriesAlone) {
    Fill(1000);
    for (const auto& item : {row, scroller->pressArea}) {
        Tell(*item, UiEventKind::PointerDown, 100);
        bar->ScrollTo({0, 500}, 1);  // by the wheel, say
        // The row's drag from 100 to 170 moves the content by 70 and overrules the bar's scroll to
        // 500. The same drag on the press area leaves it there.
        for (const float y : {110.0f, 140.0f, 170.0f}) {
            Tell(*item, UiEventKind::Drag, y);
            if (item == row) scroller->UpdateAnimated(0);
        }
        EXPECT_EQ(ContentY(), 70);
    }
}

TEST_F(ListScrollerTest, AFingerThatRestsOnItLeavesItToTheOneThatDrags) {
    Fill(1000);
    const PointerEvent dragging{.movement = {0, 10}, .pointerId = 1}, resting{.pointerId = 2};
    Tell(*row, UiEventKind::PointerDown, 100, dragging);
    // A press by the second finger at 300 must not become the start of the first one's drag, which
    // goes from 100 to 130 and so moves 30.
    Tell(*row, UiEventKind::PointerDown, 300, resting);
    for (const float y : {110.0f, 120.0f, 130.0f}) Tell(*row, UiEventKind::Drag, y, dragging);
    scroller->UpdateAnimated(0);
    EXPECT_EQ(ContentY(), 30);
}

TEST_F(ListScrollerTest, FilledAnewItBeginsAtItsTopWhateverMovedIt) {
    Fill(1000);
    bar->ScrollTo({0, 500}, 1);
    // The new filling drops the scroll to 500, which the full second that follows would otherwise
    // have completed.
    Fill(1000);
    scroller->UpdateAnimated(1);
    EXPECT_EQ(ContentY(), 0);

    bar->band = {0, -100, 0, 200};  // the pointer is at its middle
    bar->trackItem->pressed = true;
    scroller->UpdateAnimated(0);
    bar->trackItem->pressed = false;  // while the list is away
    Fill(1000);
    for (int frame = 0; frame < 20; ++frame) scroller->UpdateAnimated(0.02f);
    EXPECT_EQ(ContentY(), 0);
}

TEST_F(ListScrollerTest, AHeldTrackScrollsOnWhileThePointerMoves) {
    Fill(1000);
    bar->band = {0, -100, 0, 200};  // the pointer is at its middle
    bar->trackItem->pressed = true;
    for (int frame = 0; frame < 20; ++frame) {
        Tell(*bar->trackItem, UiEventKind::Drag, 0);
        scroller->UpdateAnimated(0.02f);
    }
    EXPECT_GT(ContentY(), 100);
    // A quick hand has left the bar by its lower end, and lets go there.
    bar->band.y = 50;
    // The band now runs from 50 to 250 and the pointer at 0 is beyond it, so the content goes on
    // to its end, 1000 - 400 = 600.
    bar->trackItem->pressed = false;
    for (int frame = 0; frame < 20; ++frame) scroller->UpdateAnimated(0.02f);
    EXPECT_EQ(ContentY(), 600);
}

TEST_F(ListScrollerTest, ABarThatNeverTellsOfItsReleaseIsLetGoAllTheSame) {
    using enum ListScroller::State;
    Tell(*bar->handleItem, UiEventKind::Drag, 0);
    bar->handleItem->pressed = scroller->pressArea->pressed = true;
    scroller->UpdateAnimated(0);
    EXPECT_EQ(scroller->barState, Dragged);
    // No PointerUp is sent; the scroller finds out from the pressed flags. The bar is released at
    // the next update, the press area after ten, counted in updates, since the time passed is 0.
    bar->handleItem->pressed = scroller->pressArea->pressed = false;
    for (int frame = 1; frame <= 10; ++frame) {
        EXPECT_EQ(scroller->pressAreaState, Pressed);
        scroller->UpdateAnimated(0);
        EXPECT_EQ(scroller->barState, Released);
    }
    EXPECT_EQ(scroller->pressAreaState, Released);
}

}  // namespace
}  // namespace mirelane
