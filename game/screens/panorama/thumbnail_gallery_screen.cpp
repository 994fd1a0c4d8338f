/*
 * Shows a grid of thumbnails and opens a viewer for the chosen one. Start links the thumbnails for
 * the arrow keys, and Tick brings them in and then waits in Browse. A confirming press stores the
 * index and opens the viewer's window, which is held back until HandOverToViewer has passed it the
 * thumbnail's place, size and sprite through Setup. When that window closes, BackFromViewer
 * returns to Browse. currentIndex ties these steps together: it chooses the window, the detail and
 * the thumbnail to come back to.
 */
#include "game/screens/panorama/thumbnail_gallery_screen.h"

#include <algorithm>
#include <utility>

#include "engine/motion/transform_tweens.h"
#include "game/audio/audio_system.h"
#include "game/input/input_manager.h"
#include "game/screens/common/button_grid.h"
#include "game/screens/common/fade_view.h"
#include "game/screens/common/menu_windows.h"
#include "game/screens/panorama/picture_viewer_screen.h"

namespace mirelane {
namespace {

const Registered<ThumbnailGalleryScreen> registeredThumbnailGalleryScreen;
const Registered<ThumbnailGalleryItems> registeredThumbnailGalleryItems;

/// Counted from 1: the middle one of five by five.
constexpr int firstChoice = 13;
constexpr float titleFadeTime = 0.5f;

}  // namespace

void ThumbnailGalleryScreen::Describe(Description& d) {
    d.Field("sidePanel", &ThumbnailGalleryScreen::sidePanel);
    d.Field("closeOnBack", &ThumbnailGalleryScreen::closeOnBack);
    d.Field("exitPrompt", &ThumbnailGalleryScreen::exitPrompt);
    d.Field("content", &ThumbnailGalleryScreen::content);
    d.Field("title", &ThumbnailGalleryScreen::title);
    d.Field("windows", &ThumbnailGalleryScreen::windows);
    d.Field("listenCue", &ThumbnailGalleryScreen::listenCue);
}

void ThumbnailGalleryScreen::Awake() {
    PictureScreen::Awake();
    Require(sidePanel, *this, "sidePanel");
    Require(content, *this, "content");
    Require(title, *this, "title");
    Require(windows, *this, "windows");
}

void ThumbnailGalleryScreen::Start() {
    PictureScreen::Start();
    thumbnails = FindAllBelow<GalleryThumbnail>();
    for (const auto& thumbnail : thumbnails) thumbnail->SetAlpha(0);
    LinkThumbnails();
}

void ThumbnailGalleryScreen::LinkThumbnails() {
    constexpr float offTheLine = 1000, roundTheEnd = 10000;
    for (const auto& from : thumbnails)
        for (const GridArrow& arrow : gridArrows) {
            // The lowest value wins. Moving right on a grid spaced 200, the next one scores 200
            // and the one after it 400, while one a row off scores above 200000 or close to it.
            // Those behind get 10000 added: at the end of a row of five, the first scores -800 +
            // 10000 = 9200 and the nearest behind 9800, so the cursor wraps to the far end. A
            // thumbnail scores 10000 for itself, so one that is alone on its line leads to itself.
            const auto distance = [&](const Ref<GalleryThumbnail>& to) {
                const Vector2 way = to->ownRect->AnchoredPosition() - from->ownRect->AnchoredPosition();
                const float ahead = Dot(way, arrow.direction);
                return Length(way - arrow.direction * ahead) * offTheLine + ahead +
                       (ahead > 0 ? 0 : roundTheEnd);
            };
            from->buttonItem->menuItem->Binding(arrow.button).repeat.target =
                std::ranges::min(thumbnails, {}, distance)->buttonItem->menuItem;
        }
}

void ThumbnailGalleryScreen::Tick(float) {
    switch (Current<Stage>()) {
        case Stage::Open:
            Arrive(*sidePanel, *content);
            PopThumbnailsIn();
            StartAttentionLoop();
            GoTo(Stage::Opening);
            break;
        case Stage::Opening:
            if (!HasArrived()) break;
            UiPageManager::SetMenuInputEnabled(true);
            GoTo(Stage::Browse);
            // The stage has to be Browse by now, because OnPress drops events in Opening.
            HighlightFirstChoice();
            break;
        case Stage::Browse:
            // No thumbnail has the keys, as after a click beside them.
            if (CanAcceptInput() && IsDirectionPressed()) HighlightFirstChoice();
            break;
        case Stage::Listen:
            if (InputManager::IsPressed(0, "Confirm")) AudioSystem::PlayCue(1, listenCue);
            break;
        case Stage::Viewer: HandOverToViewer(); break;
        case Stage::Closing:
            if (!UiPageManager::IsBusy()) GoTo(Stage::Finish);
            break;
        case Stage::Finish: EndIn(Stage::Finished); break;
        case Stage::Finished: break;
    }
}

void ThumbnailGalleryScreen::PopThumbnailsIn() {
    // Each starts 0.02 seconds after the one before; of 25, the last starts at 0.48 and is done at
    // 0.98.
    constexpr float seconds = 0.5f, apart = 0.02f, small = 0.8f, overshoot = 1.5f;
    float delay = 0;
    for (const auto& thumbnail : thumbnails) {
        Tweens::Scale(*thumbnail->ownRect, EvenScale(1), seconds)
            .From(EvenScale(small))
            .SetEase(Ease::OutBack, overshoot)
            .SetDelay(delay);
        FadeView(*thumbnail->viewComponent, 1, seconds).From(0).SetDelay(delay);
        delay += apart;
    }
}

void ThumbnailGalleryScreen::StartAttentionLoop() {
    constexpr float firstPause = 7, pause = 3, seconds = 0.25f, large = 1.05f, faint = 0.7f;
    Sequence loop;
    loop.AppendInterval(firstPause);
    for (const auto& thumbnail : thumbnails) {
        // Two runs there and back take the size from 1 to 1.05 and to 1 again in half a second;
        // the fade dips to 0.7 beside it.
        loop.Join(Tweens::Scale(*thumbnail->ownRect, EvenScale(large), seconds)
                      .From(EvenScale(1))
                      .SetLoops(2, Loop::ThereAndBack));
        loop.Join(FadeView(*thumbnail->viewComponent, faint, seconds)
                      .From(1, false)
                      .SetLoops(2, Loop::ThereAndBack));
        loop.AppendInterval(pause);
    }
    // Nothing here keeps the endless loop to kill it later, so it is tied to the object.
    loop.SetLoops(-1).LinkTo(gameObject);
}

Tween ThumbnailGalleryScreen::FadeTitleIn() { return FadeView(*title, 1, titleFadeTime); }
Tween ThumbnailGalleryScreen::FadeTitleOut() { return FadeView(*title, 0, titleFadeTime); }

// The cursor.

Ref<GalleryThumbnail> ThumbnailGalleryScreen::FindThumbnail(int index) const {
    const auto found = std::ranges::find_if(thumbnails, [=](const auto& one) { return one->index == index; });
    return found == thumbnails.end() ? nullptr : *found;
}

void ThumbnailGalleryScreen::HighlightFirstChoice() {
    // Counting from 1 makes 13 the element 12 of the list, but currentIndex keeps the 13.
    At(thumbnails, firstChoice - 1)->buttonItem->OnMenuSelect();
    currentIndex = firstChoice;
}

void ThumbnailGalleryScreen::FocusItem(const UiButtonItem& item, bool setCurrent) {
    UiPageManager::SetPageFocus(itemGroup, item.menuItem);
    if (setCurrent) currentIndex = item.index;
}

void ThumbnailGalleryScreen::FocusMenuItem(const Ref<UiMenuItem>& item) {
    item->Select(true);
    UiPageManager::SetPageFocus(itemGroup, item);
}

void ThumbnailGalleryScreen::OnPress(const UiItemEventRecord& event) {
    if (!IsIn(Stage::Browse) && !IsIn(Stage::Listen)) return;
    // The side panel is asked before the check below, since it has to hear its own key let go
    // while the way out is held; thumbnails stay deaf meanwhile.
    if (IsFrom(event, sidePanel)) return HandleSidePanelCode(event.kind);
    if (IsWayOutHeld()) return;
    if (const auto thumbnail = FindByObject(thumbnails, event.sender))
        HandleThumbnailCode(*thumbnail, event.kind);
}

void ThumbnailGalleryScreen::HandleThumbnailCode(GalleryThumbnail& thumbnail, UiEventKind code) {
    UiThemedButton& item = *thumbnail.buttonItem;
    if (code == UiEventKind::PointerEnter || code == UiEventKind::Select) {
        FocusMenuItem(item.menuItem);
        // Pointer and keys can both name a thumbnail that is already highlighted, and then its
        // opening must not play again.
        if (item.index == highlightedIndex) return;
        if (const auto before = FindThumbnail(std::exchange(highlightedIndex, item.index))) {
            before->buttonItem->Deselect(true, true);
            before->PlayClose(false);
        }
        thumbnail.PlayOpen();
    } else if (IsConfirm(code)) {
        item.SendCode(code);
        FocusMenuItem(item.menuItem);
        previousIndex = std::exchange(currentIndex, WrapIndex(item.index));
        thumbnail.PunchOpenFace();
        thumbnail.ZoomIn();
        OpenViewer();
    }
}

// To the viewer and back.

void ThumbnailGalleryScreen::OpenViewer() {
    // Details past the end of the list share its last window: with 3 records, index 7 takes min(7,
    // 2) = 2.
    const WindowRecord& record = At(windows, std::min(currentIndex, static_cast<int>(windows.size()) - 1));
    const auto closed = Bind(this, [this](GameObject&) { BackFromViewer(); });
    openedViewer = WindowRegistry::OpenWindow(record, menuSortOrder, {}, closed);
    // Up to here the stage and the menu input are unchanged, so a window that won't open leaves
    // the player browsing.
    if (!openedViewer) return;
    UiPageManager::SetMenuInputEnabled(false);
    // Keeps the viewer waiting until Setup has been called, as its Start would otherwise fill in
    // values of its own.
    openedViewer->hold = true;
    GoTo(Stage::Viewer);
}

void ThumbnailGalleryScreen::HandOverToViewer() {
    constexpr int punchFrames = 20;
    // Counts the Ticks in which the page manager is idle, up to 20, to let the thumbnail's punch
    // play. It stays at 20 while the window is pending, and 21 marks the handover as done.
    int& frames = steps[1];
    if (UiPageManager::IsBusy() || frames > punchFrames) return;
    if (frames < punchFrames) {
        ++frames;
        return;
    }
    const Arrival arrival = CheckArrival(openedViewer);
    if (arrival == Arrival::Pending) return;
    const auto viewer = arrival == Arrival::Built ? openedViewer->content.As<PictureViewerItems>() : nullptr;
    const auto thumbnail = CurrentThumbnail();
    if (!viewer || !viewer->IsOpen() || !thumbnail) {
        Log::Warning("the viewer can't be opened", this);
        // Takes back what OpenViewer did: the window, the menu input and the stage.
        WindowRegistry::ClosePageWindow(openedViewer);
        UiPageManager::SetMenuInputEnabled(true);
        return BackFromViewer();
    }
    viewer->controller->Setup(currentIndex, thumbnail->ownRect->AnchoredPosition(),
                              thumbnail->ownRect->SizeDelta(), RequireComponent<Image>(*thumbnail)->sprite);
    openedViewer->hold = false;
    ++frames;
}

void ThumbnailGalleryScreen::BackFromViewer() {
    GoTo(Stage::Browse);
    const auto thumbnail = CurrentThumbnail();
    if (!thumbnail) return;
    thumbnail->ZoomOut();
    thumbnail->SetMarkActive(true);
    FocusItem(*thumbnail->buttonItem, false);
}

// The way out.

void ThumbnailGalleryScreen::HandleSidePanelCode(UiEventKind code) {
    // With closeOnBack off, the exit prompt doesn't hear the event either, as the first test
    // already returns.
    if (!closeOnBack || !WantsToLeave(code)) return;
    Close(true);
    sidePanel->list->Press(PressCode::Cancel);
}

void ThumbnailGalleryScreen::Close(bool fadeInAfterClose) {
    sidePanel->Close();
    UiPageManager::FadeOut(-1);
    UiPageManager::SetMenuInputEnabled(false);
    itemGroup->fadeInAfterClose = fadeInAfterClose;
    GoTo(Stage::Closing);
}

}  // namespace mirelane
