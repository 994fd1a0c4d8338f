/*
 * Opens the gallery of details, picks one and looks at the large picture in the viewer, where it
 * is moved and zoomed by pointer, keys, pad and fingers. Picture points are counted from its
 * middle, 6400 units wide and 3600 high, and the screen is 1920 by 1080. A Sightseer has the
 * gallery from the start, but the viewer only after Pick, so scale and position may be asked for
 * from then on. Other tests open panels, leave at awkward moments and check that nothing remains.
 */
#include <string>

#include "engine/prefab/prefab.h"
#include "game/resources/asset_handle.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/panorama/thumbnail_gallery_screen.h"
#include "game/screens/panorama/viewer_focus_point.h"
#include "game/screens/panorama/viewer_list_view.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

using ViewerStage = PictureViewerScreen::Stage;

/// Somebody who has the gallery open.
class Sightseer : public Walker {
public:
    explicit Sightseer(WalkerOptions options = {}) : Walker(std::move(options)) {
        gallery = Open("panorama")->GetComponent<ThumbnailGalleryScreen>();
        Settle();
    }
    /// Until the viewer begins to open.
    void Pick(const std::string& detail) {
        Choose("to-" + detail);
        viewer = WaitForWindow("viewer")->GetComponent<PictureViewerScreen>();
    }

    float Scale() const { return viewer->panZoom->GetScale(); }
    // Which point of the picture lies under a point of the screen; much of what follows compares
    // it before and after a move.
    Vector2 Under(Vector2 screenPoint) const { return *viewer->panZoom->ScreenToContentPoint(screenPoint); }
    bool SeesOnlyPicture() const {
        // Two opposite corners are enough, as the picture is not turned. It reaches 3200 and 1800
        // units from its middle, and the 0.1 allows for rounding.
        const Vector2 low = Under({0, 0}), high = Under({1920, 1080});
        return low.x > -3200.1f && low.y > -1800.1f && high.x < 3200.1f && high.y < 1800.1f;
    }
    void Post(Input::Event event, int frames = 1) {
        Input::Post(std::move(event));
        Step(frames);
    }

    Ref<ThumbnailGalleryScreen> gallery;
    Ref<PictureViewerScreen> viewer;
};

constexpr Vector2 screenMiddle{960, 540};

using PanoramaTest = FolderTest;

TEST_F(PanoramaTest, EachThumbnailShowsWhatTheViewerPutsUnderIt) {
    Sightseer player;
    ASSERT_EQ(player.gallery->thumbnails.size(), focusPoints.size());
    for (const auto& thumbnail : player.gallery->thumbnails) {
        SCOPED_TRACE(thumbnail->gameObject->name);
        const auto [position, scale] = At(focusPoints, thumbnail->index);
        // How far the focus point lies from the thumbnail's own place. The figures are moved by
        // just this much and scaled like the viewer, so that the picture does not jump when the
        // viewer takes over.
        const Vector2 offset = position - thumbnail->ownRect->AnchoredPosition();
        const Transform& figures = *thumbnail->transform->Find("cut/figures");
        EXPECT_EQ(figures.LocalPosition().XY(), offset);
        EXPECT_FLOAT_EQ(figures.LocalScale().x, scale);

        const Rect cut = thumbnail->GetComponent<Image>()->sprite->TextureRect();
        const Vector2 units{6400, 3600};
        // The cut is given in fractions of the picture. A centre of 0.5 becomes 3200 - 3200 = 0
        // units from the middle, and would call for an offset of 0 across.
        EXPECT_LT(Length(cut.Centre() * units - units / 2 + offset / scale), 1);
        // For example, a cut a tenth wide at a scale of 0.3 is 6400 * 0.1 * 0.3 = 192 units, which
        // has to be the thumbnail's width.
        EXPECT_LT(Length(cut.Size() * units * scale - thumbnail->ownRect->SizeDelta()), 1);
    }
}

TEST_F(PanoramaTest, TheCursorGoesRoundAndBringsItsCaption) {
    Sightseer player;
    EXPECT_TRUE(Walker::Find("about-plank"));
    for (int i = 0; i < 3; ++i) player.Press(InputButton::Right);
    // The old caption needs time to go before it can be asserted that it is no longer there.
    player.Step(60);
    EXPECT_TRUE(Walker::Find("to-ferry/lit-rim"));
    EXPECT_TRUE(Walker::Find("about-ferry"));
    EXPECT_FALSE(Walker::Find("about-plank"));

    // The pulses have come and gone.
    player.Step(7 * 60);
    // The alpha has to be exactly 1 again, not wherever a pulse left it.
    for (const auto& thumbnail : std::span(player.gallery->thumbnails).first(2))
        EXPECT_EQ(thumbnail->GetAlpha(), 1);
}

TEST_F(PanoramaTest, ItZoomsAboutThePointerTheMiddleOrTheFingers) {
    Sightseer player({.takesPictures = true});
    player.Pick("teo");
    player.Step(70);
    player.TakePicture("viewer-opening");
    player.Settle();
    // The whole picture fits exactly: 6400 * 0.3 = 1920 and 3600 * 0.3 = 1080.
    EXPECT_FLOAT_EQ(player.Scale(), 0.3f);
    // Runs one way of zooming and checks that the scale grew by more than a tenth, while the point
    // of the picture under the pivot moved by less than one unit.
    const auto expectZoom = [&](Vector2 pivot, const auto& zoom) {
        const Vector2 spot = player.Under(pivot);
        const float scale = player.Scale();
        zoom();
        EXPECT_GT(player.Scale(), scale * 1.1f);
        EXPECT_LT(Length(player.Under(pivot) - spot), 1) << "from the scale " << scale;
    };
    // Moved and stepped first, so the wheel finds the pointer there. It stays there for the key
    // and the stick, which must use the middle all the same.
    player.Post(Input::MouseMove{{1500, 700}});
    expectZoom({1500, 700}, [&] { player.Post(Input::WheelTurn{{0, 2}}, 2); });
    expectZoom(screenMiddle, [&] { player.Hold(Key::Z, 10); });
    expectZoom(screenMiddle, [&] {
        player.Post(Input::StickMove{PadStick::RightStick, {0, 1}}, 10);
        // A stick keeps its last position until told otherwise, and would go on zooming during the
        // fingers' turn.
        player.Post(Input::StickMove{PadStick::RightStick, {}});
    });
    // Posted without a step between them, so both fingers land in one frame and the first does not
    // push the picture alone.
    Input::Post(Input::TouchChange{1, TouchPhase::Began, {1300, 600}});
    player.Post(Input::TouchChange{2, TouchPhase::Began, {1500, 600}}, 2);
    expectZoom({1400, 600}, [&] {
        // Each finger moves 100 pixels outwards: the distance grows from 200 to 400, and the
        // middle stays at 1400.
        Input::Post(Input::TouchChange{1, TouchPhase::Moved, {1200, 600}});
        player.Post(Input::TouchChange{2, TouchPhase::Moved, {1600, 600}}, 2);
    });
    player.TakePicture("viewer-near");
}

TEST_F(PanoramaTest, NothingBeyondThePictureIsEverSeen) {
    Sightseer player({.hand = Hand::Pointer});
    player.Pick("cat");
    player.Hold(Key::End);
    EXPECT_FLOAT_EQ(player.Scale(), 1);
    // Home centres the picture and keeps the scale of 1, so a drag of 300 pixels is 300 units. The
    // point now under the middle lies the opposite way from the drag.
    player.Hold(Key::Home);
    player.Drag("picture", {300, -200});
    EXPECT_LT(Length(player.Under(screenMiddle) - Vector2{-300, 200}), 1);

    player.Hold(Key::Z, 100);
    // Held for longer than needed, the key stops at the largest scale.
    EXPECT_FLOAT_EQ(player.Scale(), 3);
    player.Post(Input::Press{Key::S});
    // Key and pad push together, for long enough to reach the corner of the picture, which must
    // then lie exactly in the corner of the screen.
    player.Hold(PadButton::Right, 500);
    player.Post(Input::Release{Key::S});
    EXPECT_LT(Length(player.Under({0, 1080}) - Vector2{-3200, 1800}), 1);
    player.Post(Input::Press{Key::X});
    // Zooming out from a corner is the hard case: the picture shrinks away from the edge and has
    // to be moved back in the same frame, so each frame is checked.
    for (int i = 0; i < 200; ++i, player.Step()) ASSERT_TRUE(player.SeesOnlyPicture());
    EXPECT_FLOAT_EQ(player.Scale(), 0.3f);

    // Without the clamp a smaller picture may move, but only within the window.
    PanZoomView& view = *player.viewer->panZoom;
    // At 0.25 the picture is 1600 by 900, smaller than the screen. With the clamp on, it can only
    // be centred.
    view.SetScale(0.25f);
    EXPECT_EQ(view.ClampPosition({500, -500}), Vector2());
    view.SetClamp(false);
    // The free space is 320 by 180, half of it on each side, so 500 is cut to 160 and -500 to -90.
    EXPECT_EQ(view.ClampPosition({500, -500}), Vector2(160, -90));
}

TEST_F(PanoramaTest, AFingerAndTheStickPushThePicture) {
    Sightseer player;
    player.Pick("cat");
    // Zoomed in far enough that the push does not run into an edge.
    player.Hold(Key::Z, 200);
    const Vector2 spot = player.Under({900, 600});
    player.Post(Input::TouchChange{1, TouchPhase::Began, {900, 600}}, 2);
    player.Post(Input::TouchChange{1, TouchPhase::Moved, {1000, 550}}, 5);
    player.Post(Input::TouchChange{1, TouchPhase::Ended, {1000, 550}}, 2);
    // The point that was under the finger at first is under it at its new place.
    EXPECT_LT(Length(player.Under({1000, 550}) - spot), 1);

    player.Hold(Key::End);
    // Centres the picture, pushes for ten frames and lets go. The point under the middle must have
    // moved by the push, the opposite way.
    const auto expectPush = [&](Vector2 stick, Vector2 push) {
        player.Hold(Key::Home);
        player.Post(Input::StickMove{PadStick::LeftStick, stick}, 10);
        player.Post(Input::StickMove{PadStick::LeftStick, {}}, 2);
        EXPECT_LT(Length(player.Under(screenMiddle) + push), 7) << "by " << push.x << ", " << push.y;
    };
    expectPush({1, 0}, {60, 0});
    // The answer to the stick is not in proportion. By the full push of 60, 0.6 and 0.4 would give
    // 36 and 24, which is about 11 away from what is expected and so outside the 7 allowed.
    expectPush({0.6f, 0.4f}, {30, 15});
}

TEST_F(PanoramaTest, AnItemOfTheViewerNamesItsDetailOnlyWhenItIsTaken) {
    Sightseer player;
    player.Pick("plank");
    player.Settle();
    PictureViewerScreen& viewer = *player.viewer;
    UiThemedButton& item = *viewer.secondPanelButton;
    const int picked = viewer.currentIndex;
    // The buttons below the viewer are counted from 0, so the last index is one less than their
    // number.
    const auto last = std::ssize(viewer.FindAllBelow<UiThemedButton>()) - 1;
    item.index = -1;
    // Pointing and selecting make the item current, and the picked detail stays.
    viewer.OnItemPress(item, UiEventKind::PointerEnter);
    viewer.StepIndex(item, UiEventKind::Select);
    EXPECT_TRUE(item.menuItem->IsCurrent());
    EXPECT_EQ(viewer.currentIndex, picked);
    // A click takes the item's index, and -1 comes out as the last.
    viewer.OnItemPress(item, UiEventKind::Click);
    EXPECT_EQ(viewer.currentIndex, last);
    // Here -1 is a step instead, from the last to the one before.
    viewer.StepIndex(item, UiEventKind::Submit);
    EXPECT_EQ(viewer.currentIndex, last - 1);
}

TEST_F(PanoramaTest, ACaptionThatOpensAgainKeepsNothingOfItsZoom) {
    Sightseer player;
    GalleryThumbnail& thumbnail = *player.gallery->thumbnails[12];
    thumbnail.ZoomIn();
    player.Step(60);
    // Both are started in the same frame, so the opening cuts into the zoom's way back. The scale
    // must still end at 1.
    thumbnail.ZoomOut();
    thumbnail.PlayOpen();
    player.Step(60);
    EXPECT_EQ(thumbnail.caption->transform->LocalScale().XY(), Vector2(1, 1));
}

TEST_F(PanoramaTest, ItReturnsToItsThumbnailAndLeavesNothingBehind) {
    for (const Hand hand : {Hand::Pointer, Hand::Pad}) {
        Sightseer player({.hand = hand});
        const auto visit = [&] {
            player.Pick("heron");
            player.Hold(Key::Z, 30);
            player.Back();
            // Late in the closing, when the viewer is still there but its frame has shrunk to the
            // thumbnail.
            player.Step(70);
            const auto thumbnail = player.gallery->CurrentThumbnail();
            EXPECT_EQ(thumbnail->gameObject->name, "to-heron");
            EXPECT_EQ(player.viewer->frame->Rectangle().SizeDelta(), thumbnail->ownRect->SizeDelta());
            // The picture has gone back to the detail's focus point, in spite of the zoom, so it
            // lies where the thumbnail shows it.
            EXPECT_LT(Length(player.viewer->panZoom->content->Position().XY() - focusPoints[23].position), 1);
            player.WaitUntilClosed("viewer");
            player.Step(60);
            EXPECT_TRUE(Walker::Find("to-heron/lit-rim"));
            EXPECT_FALSE(EffectManager::HasEffect());
            const auto root = UiPageManager::Instance()->mainRoot;
            // The running tweens and the objects below the main root, taken once everything is
            // closed.
            return std::pair(Tweens::Count(), root->FindAllBelow<Transform>(true).size());
        };
        const auto first = visit();
        // The first visit may leave things that are made once and kept, so it gives the numbers to
        // compare with; the second must add nothing.
        EXPECT_EQ(visit(), first);
        // The cursor has to move on from the thumbnail it came back to, as the gallery is in use
        // again.
        player.Hold(Key::UpArrow);
        EXPECT_TRUE(Walker::Find("to-hives/lit-rim"));
    }
}

TEST_F(PanoramaTest, NoKeyIsHeardWhileItOpens) {
    // A plain Walker, since a Sightseer waits until the gallery has settled, and this is about the
    // time before.
    Walker walker;
    walker.Press(InputButton::South);
    walker.Choose("page0/after-dark");
    walker.Choose("page3/panorama");
    walker.WaitForWindow("panorama");
    // Goes down while the gallery opens, when menu input is off and the prompt for going back is
    // not there yet.
    walker.PutDown(Key::Escape);
    EXPECT_FALSE(UiPageManager::IsMenuInputEnabled());
    EXPECT_FALSE(Walker::Find("back/prompt"));
    // Let go first, so that the next Back is a new press.
    walker.LetGo(Key::Escape);
    walker.Back();
    walker.WaitUntilClosed("panorama");
}

TEST_F(PanoramaTest, LeavingWhileItOpensLocksNothing) {
    Sightseer player;
    // Leaves at three moments of the opening, from its first frames to well into it.
    for (const int frames : {2, 60, 100}) {
        player.Pick("plank");
        player.Step(frames);
        player.viewer->Exit();
        player.Step(30);
        // Asked to close when it is already on its way out; the second request must not upset the
        // first.
        player.viewer->Close();
        player.Step(70);
        EXPECT_FALSE(Walker::FindWindow("viewer"));
        // The gallery must not stay faded, as it would if the opening's fade were cut off halfway.
        EXPECT_EQ(player.gallery->GetComponent<ViewComponent>()->alphaFactor, 1);
    }
    player.Back();
    player.WaitUntilClosed("panorama");
}

TEST_F(PanoramaTest, ThePictureGoesWithTheGallery) {
    Sightseer player;
    // These references do not keep the texture alive. They turn false when it is destroyed, which
    // is what the end of the test looks for.
    const Ref<Texture> picture = player.gallery->thumbnails[0]->GetComponent<Image>()->GetTexture();
    player.Pick("plank");
    const Ref<Texture> viewed = player.viewer->panZoom->content->GetComponent<Image>()->GetTexture();
    ASSERT_TRUE(picture);
    EXPECT_EQ(viewed, picture);  // it is too large to be there twice
    player.Back();
    player.WaitUntilClosed("viewer");
    player.Back();
    player.WaitUntilClosed("panorama");
    player.Settle();
    EXPECT_FALSE(picture);
    EXPECT_FALSE(viewed);
}

TEST_F(PanoramaTest, AMissingViewerLeavesTheGalleryInUse) {
    Sightseer player;
    WindowRecord& record = player.gallery->windows[0];
    // Without the prefab at hand the viewer has to be loaded by its names, and there is no prefab
    // of this one.
    record.prefab = nullptr;
    record.assetName = "panorama";
    record.prefabName = "nothing";
    player.Choose("to-plank");
    // The failure is told in a notice, and the gallery goes back to browsing once that is read.
    player.ReadNotice();
    player.Settle();
    EXPECT_TRUE(player.gallery->IsIn(ThumbnailGalleryScreen::Stage::Browse));
    player.Back();
    player.WaitUntilClosed("panorama");
}

TEST_F(PanoramaTest, PanelsAndBarComeAndGo) {
    for (const std::string locale : {"en", "ja"}) {
        Sightseer player({.hand = Hand::Pointer, .locale = locale, .takesPictures = true});
        player.Pick("bell");
        const PictureViewerScreen& viewer = *player.viewer;
        player.Click("show-legend");
        player.Step(30);
        player.TakePicture("viewer-legend");

        // A panel's key changes to it, and puts it away.
        const auto isSeen = [&](const UiItemAddon& panel) {
            // Waits out the slide before looking, as a panel that is leaving still has its image
            // on.
            return player.Step(60), panel.image->IsEnabled();
        };
        // The legend is open, so this key has to exchange it for the other panel rather than close
        // it.
        player.Hold(Key::H);
        EXPECT_TRUE(isSeen(*viewer.secondPanel));
        EXPECT_FALSE(isSeen(*viewer.firstPanel));
        player.Hold(Key::H);
        EXPECT_FALSE(isSeen(*viewer.secondPanel));
        player.Hold(Key::L);
        EXPECT_TRUE(isSeen(*viewer.firstPanel));

        // Escape takes one step back, however long it is held.
        player.Hold(Key::Escape, 60);
        player.Step(30);
        // The panel is already closed, so this hold had nothing to put away, and must not have
        // left the viewer either.
        ASSERT_TRUE(viewer.IsIn(ViewerStage::Browse));
        player.Click("show-legend");
        player.Step(40);

        // The other one is asked for while the first still goes.
        player.Tap(Key::Escape);
        // Asked for while the legend is still sliding out, the second panel must open after it and
        // not be lost.
        player.Tap(Key::H);
        player.Settle();
        EXPECT_TRUE(viewer.IsIn(ViewerStage::PanelOpen));
        // An open panel keeps the viewer's own input off.
        EXPECT_FALSE(viewer.inputReady);
        EXPECT_EQ(viewer.firstPanel->node->alphaFactor, 0);
        player.TakePicture("viewer-keys");
        player.Click("keys");
        player.Step(40);
        EXPECT_TRUE(viewer.IsIn(ViewerStage::Browse));

        // The height is 30 when the bar is in view and -30 when it is below the edge, read after
        // the slide.
        const auto barHeight = [&] { return player.Step(30), viewer.hintBar->AnchoredPosition().y; };
        player.Click("hide-bar");
        EXPECT_EQ(barHeight(), -30);
        player.Click("picture");
        EXPECT_EQ(barHeight(), 30);
        // The pad's button hides the bar that the click on the picture has just brought back.
        player.Hold(PadButton::Back);
        EXPECT_EQ(barHeight(), -30);
        player.Back();
        player.WaitUntilClosed("viewer");
    }
}

TEST_F(PanoramaTest, AClickPutsTheLegendAwayAndItsButtonWorksAgain) {
    Sightseer player({.hand = Hand::Pointer});
    player.Pick("bell");
    const PictureViewerScreen& viewer = *player.viewer;
    // The second round shows that the button was not left pressed or switched off by the first.
    for (int round = 0; round < 2; ++round) {
        player.Click("show-legend");
        player.Hover("legend");
        ASSERT_TRUE(viewer.IsIn(ViewerStage::PanelOpen));
        player.Click("legend");
        player.Step(40);
        EXPECT_TRUE(viewer.IsIn(ViewerStage::Browse));
        EXPECT_FALSE(viewer.firstPanel->image->IsEnabled());
        // A click that went through to the picture would have worked the bar.
        EXPECT_TRUE(viewer.barShown) << "the click is not the picture's";
    }
    player.Click("back");
    player.WaitUntilClosed("viewer");
}

TEST_F(PanoramaTest, AClickAnywherePutsAnOpenPanelAwayAndTheOtherButtonOpensItsOwn) {
    Sightseer player({.hand = Hand::Pointer});
    player.Pick("bell");
    player.Settle();
    const PictureViewerScreen& viewer = *player.viewer;
    // Clicks by raw events. The pointer first goes two pixels beside the place and then onto it,
    // so it moves even when it was there already.
    const auto click = [&](Vector2 place, int frames = 7) {
        for (const Vector2 way : {Vector2{2, 0}, {}}) player.Post(Input::MouseMove{place + way}, 5);
        player.Post(Input::Press{MouseButton::Left}, frames);
        player.Post(Input::Release{MouseButton::Left}, 60);
    };
    const auto placeOf = [](const char* thing) {
        return CanvasToScreen(Walker::Find(thing)->GetTransform().Position().XY());
    };
    // A hundred pixels to the left of the button's position is still on the button.
    const Vector2 legend = placeOf("show-legend") - Vector2{100, 0},
                  keys = placeOf("show-keys") - Vector2{100, 0};
    // A short press and a long one, as both must close the panel once and do no more.
    for (const int frames : {7, 60}) {
        // The places are the panel's own button, the way back and the bare picture. The click is
        // used up by the closing: the legend does not open again and the viewer is not left.
        for (const Vector2 beside : {legend, placeOf("back"), Vector2{100, 900}}) {
            click(legend);
            ASSERT_TRUE(viewer.firstPanel->image->IsEnabled());
            click(beside, frames);
            EXPECT_FALSE(viewer.firstPanel->image->IsEnabled()) << beside.x;
            EXPECT_TRUE(viewer.IsIn(ViewerStage::Browse)) << beside.x;
        }
    }
    click(legend);
    // The other panel's button is the exception: it closes the first and opens its own with the
    // same click.
    click(keys);
    EXPECT_FALSE(viewer.firstPanel->image->IsEnabled());
    EXPECT_TRUE(viewer.secondPanel->image->IsEnabled());
}

TEST_F(PanoramaTest, AFingerBringsTheBarBack) {
    Sightseer player({.hand = Hand::Pointer});
    player.Pick("bell");
    player.Settle();
    const auto tap = [&](Vector2 place) {
        // The finger stays in one place for six frames, which makes it a tap and not a push.
        player.Post(Input::TouchChange{1, TouchPhase::Began, place}, 6);
        player.Post(Input::TouchChange{1, TouchPhase::Ended, place}, 30);
    };
    tap(CanvasToScreen(Walker::Find("hide-bar")->GetTransform().Position().XY()) - Vector2{100, 0});
    EXPECT_FALSE(player.viewer->barShown);
    // The middle of the screen is bare picture, and a tap there has to do what a click does.
    tap(screenMiddle);
    EXPECT_TRUE(player.viewer->barShown);
}

TEST_F(PanoramaTest, AListInTheViewerFadesInBeforeItScrolls) {
    Sightseer walker({.hand = Hand::Pointer});
    walker.Pick("plank");
    const auto viewer = walker.viewer;
    const auto asset = MakeOwned<AssetHandle>();
    const auto loading = asset->LoadAsync({"panorama", "viewer-list", {}, {}});
    walker.StepUntil([&] { return !loading.IsRunning(); });
    GameObject& page = Instantiate(asset->asset, viewer->transform);
    const auto list = page.GetComponent<ViewerListView>();
    // The list gets its viewer and its panel before it is switched on, so that they are there from
    // its first active frame.
    list->ownerViewer = viewer;
    list->slidePanel = viewer->exitPanel;
    page.SetActive(true);
    viewer->RebuildItemMaps();
    walker.Settle();
    EXPECT_EQ(list->view->alphaFactor, 0);

    // Turns the wheel once, then steps the game and, by hand, the list with a sixtieth of a second
    // per frame. The result is how far the content has moved.
    const auto scrolledAfter = [&](int frames) {
        Input::Post(Input::WheelTurn{{0, -1}});
        for (; frames > 0; --frames) {
            walker.Step();
            list->Step(1.0f / 60);
        }
        return RectangleOf(list->subPanel->content->GetTransform()).AnchoredPosition().y;
    };
    list->RefreshList();
    list->StartFadeIn(0.25f);
    // The fade of 0.25 seconds is fifteen of these steps, so it is over well within the thirty.
    // The turn fell into its beginning and is dropped, not kept for later.
    EXPECT_EQ(scrolledAfter(30), 0);
    EXPECT_EQ(list->view->alphaFactor, 1);
    EXPECT_FALSE(list->running);
    // The same turn scrolls now that the fade is done.
    EXPECT_GT(scrolledAfter(30), 0);

    // Moved away first, so that the pointer enters the list anew.
    walker.Post(Input::MouseMove{{1, 1}});
    walker.Hover("list");
    EXPECT_EQ(list->menuGroup->currentItem, list->buttons[0]->menuItem);
    // Null takes the highlight away without giving it to another item.
    list->SetHighlightedItem(nullptr);
    EXPECT_FALSE(list->buttons[0]->menuItem->IsCurrent());
}

}  // namespace
}  // namespace mirelane
