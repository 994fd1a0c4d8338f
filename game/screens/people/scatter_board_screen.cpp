/*
 * Takes the window from fading in to closing on top of `ListScreen`, and shares the keys out
 * between tabs, page and button. `Tick` replaces the portrait once it stops playing, then tells
 * the spawner which picture is there, so that what falls can follow it. Choosing the button clears
 * the page's current item; a current item on the page, or an approach to a tab, takes the keys
 * from the button again. While `screenFading` is set, the window counts as in transition.
 */
#include "game/screens/people/scatter_board_screen.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/interface/event_system.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/common/fade_view.h"
#include "game/screens/people/people_helpers.h"
#include "game/screens/people/wrap_list_screen.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {
namespace {

const Registered<ScatterBoardScreen> registeredScatterBoardScreen;
const Registered<ScatterBoardScreenInput> registeredScatterBoardScreenInput;

constexpr float boardFadeSeconds = 0.5f;

}  // namespace

void ScatterBoardScreen::Describe(Description& d) {
    ListScreen::Describe(d);
    d.Field("placeholder", &ScatterBoardScreen::placeholder);
    d.Field("picturePrefab", &ScatterBoardScreen::picturePrefab);
    d.Field("pictureParent", &ScatterBoardScreen::pictureParent);
    d.Field("spawner", &ScatterBoardScreen::spawner);
    d.Field("pictureItem", &ScatterBoardScreen::pictureItem);
    d.Field("pictureItemEntries", &ScatterBoardScreen::pictureItemEntries);
    d.Field("returnItem", &ScatterBoardScreen::returnItem);
    d.Field("focusItem", &ScatterBoardScreen::focusItem);
    d.Field("logNumber", &ScatterBoardScreen::logNumber);
}

// Its life.

void ScatterBoardScreen::Awake() {
    ListScreen::Awake();
    screenView = RequireComponent<ViewComponent>(*this);
    // Keeps the window unseen until `OpenStep` fades it in.
    screenView->SetAlphaFactor(0);
}

void ScatterBoardScreen::Start() {
    ListScreen::Start();
    EffectManager::StopEffect();
}

void ScatterBoardScreen::OpenStep() {
    ShowOnlyCurrentPage();
    FadeBoardIn(boardFadeSeconds);
    slidePanel->Play(false);
    GoTo(Stage::Opening);
    StartPictures();
}

void ScatterBoardScreen::Tick(float deltaTime) {
    ListScreen::Tick(deltaTime);
    // Comes before the spawner is told, so that a portrait begun in this tick already counts.
    // Until there is one, the variant is 0.
    RefreshPicture();
    spawner->SetVariant(currentPicture ? currentPicture->CurrentIndex() : 0);
}

void ScatterBoardScreen::CloseBoard() {
    FadeBoardOut(boardFadeSeconds);
    UiPageManager::SetMenuInputEnabled(false);
    // The row of cards may not be open; then there is no highlight to replay.
    if (const auto list = WindowRegistry::FindOpenWindow("WrapListScreenInput").As<WrapListScreenInput>())
        list->controller->ReplayHighlight();
    GoTo(Stage::Closing);
}

void ScatterBoardScreen::Finish() {
    if (const auto home = WindowRegistry::FindOpenWindow("UiScreenE"))
        EffectManager::ApplyTo(home->transform);
    ListScreen::Finish();
}

void ScatterBoardScreen::FadeBoard(float from, float to, float seconds) {
    // Set before the tween begins and cleared only when it completes, so `IsInTransition` holds
    // for the whole fade.
    screenFading = true;
    FadeView(*screenView, to, seconds).From(from).OnComplete(Bind(this, [this] { screenFading = false; }));
}

// The portrait.

void ScatterBoardScreen::StartPictures() {
    if (!picturePrefab) return;
    // With 0 as the picture before, a first portrait that happens to draw picture 0 is there at
    // once, while any other fades in.
    SpawnPicture(0);
    placeholder->image->SetEnabled(false);
}

void ScatterBoardScreen::RefreshPicture() {
    if (!picturePrefab) return;
    // `noPicture` is 99, which matches no index in a shorter list, so this portrait fades in.
    if (!currentPicture)
        SpawnPicture(BlinkingPicture::noPicture);
    else if (!currentPicture->IsPlaying())
        SpawnPicture(currentPicture->CurrentIndex());
}

void ScatterBoardScreen::SpawnPicture(int previousIndex) {
    const bool isMoth = boardKind == mothKind;
    // The portrait before is still active while it fades out, so the pool can't hand it out again
    // here. For a second or so there are two, and the old one switches itself off.
    Transform& picture = TakeFromPool(picturePrefab, *pictureParent).GetTransform();
    currentPicture = RequireComponent<BlinkingPicture>(picture);
    currentPicture->Play(previousIndex, BlinkingPicture::anyPicture, false, isMoth);
    // Moves it behind its siblings in order, so that it is drawn over the one that fades out.
    picture.SetSiblingIndex(static_cast<int>(picture.Parent()->ChildCount()));
    if (!isMoth) return;

    // Must follow `Play`, which draws the index. `pictureItemEntries` needs an entry for each
    // picture of the moth.
    pictureItem->SetDefaultTheme(At(pictureItemEntries, currentPicture->CurrentIndex()));
    pictureItem->SetStyle(true, true, true);
    RequireComponent<Image>(*pictureItem)->SetNativeSize();
}

// The keys: with the tabs, with the page, or with the button.

void ScatterBoardScreen::OnPress(const UiItemEventRecord& event) {
    if (!IsIn(Stage::Interactive)) return ListScreen::OnPress(event);
    if (IsFrom(event, pictureItem)) {
        OnPictureItemConfirm(event.kind);
        spawner->OnPress(event);
    } else if (IsFrom(event, returnItem)) {
        OnReturnPress(event);
    } else if (IsFrom(event, focusItem)) {
        // The kind of event isn't looked at: whatever reaches this item leads to the button.
        SelectPictureItem();
    } else {
        ListScreen::OnPress(event);
    }
}

void ScatterBoardScreen::FollowKeys() {
    // A current item on the page means that the keys are there, so the button lets go before the
    // tabs are stepped.
    if (currentPage->menuGroup->currentItem) LeavePictureItem();
    NavigateTabs();
}

void ScatterBoardScreen::EntryPress(UiItemSubclassC& entry, UiEventKind code) {
    if (IsApproach(code) || code == UiEventKind::Submit) LeavePictureItem();
    ListScreen::EntryPress(entry, code);
}

void ScatterBoardScreen::OnPictureItemConfirm(UiEventKind code) {
    // Other kinds, such as `Submit`, change nothing here, but `OnPress` still hands them to the
    // spawner.
    if (code != UiEventKind::PointerEnter && code != UiEventKind::Select) return;
    SelectPictureItem();
    SetEntriesLocked(false);
    // If the page kept its item, `FollowKeys` would take the keys from the button again.
    currentPage->SetCurrentItem(nullptr);
}

void ScatterBoardScreen::LeavePictureItem() {
    DropHighlight(pictureItem->menuItem);
    // Dropping the highlight isn't enough: the group would still hold the button as its current
    // item.
    if (const auto& group = pictureItem->menuItem->ownerGroup) group->currentItem = nullptr;
}

void ScatterBoardScreen::OnReturnPress(const UiItemEventRecord& event) {
    if (event.kind != UiEventKind::Select) return;
    const auto item = event.sender->GetComponent<UiMenuItem>();
    // For an item in no group, the event system's selection is cleared here, but only if the
    // sender still has it, so a selection that has moved on stays.
    if (item && !item->ownerGroup && EventSystem::Selected() == event.sender) EventSystem::Select(nullptr);
    DropHighlight(item);
    LeavePictureItem();
    // Treats the confirmed tab as if the pointer had entered it, which takes the usual way through
    // `EntryPress`. In edit mode no tab is approached.
    if (!IsEditMode()) EntryPress(*confirmedEntry, UiEventKind::PointerEnter);
    Log::Info(Format("gives the keys back to the tabs of board {0}", logNumber), this);
}

}  // namespace mirelane
