/*
 * Runs the sketchbook as a machine of stages, moved on once a frame by RunStep from Tick. Choosing
 * an entry only requests a stage; the next step fills in the leaf from its row and cross-fades
 * from the contents to it, and ShowDefault leads back the same way. The pictures come from an
 * archive loaded in the background, and `pictureArea` being set is the sign that they are there.
 * While a set is chosen, two panners take turns passing its backgrounds behind the leaf.
 */
#include "game/screens/sea_chest/scatter_gallery_screen.h"

#include <algorithm>

#include "engine/interface/rectangle.h"
#include "engine/tasks/waits.h"
#include "game/platform/system_manager.h"
#include "game/resources/asset_lookup.h"
#include "game/screens/common/button_grid.h"
#include "game/ui/menus/menu_column.h"

namespace mirelane {
namespace {

const Registered<ScatterGalleryScreen> registeredScatterGalleryScreen;

constexpr float crossFadeSeconds = 0.5f;

}  // namespace

void ScatterGalleryScreen::Describe(Description& d) {
    SlidePanelScreen::Describe(d);
    d.Field("linkButtons", &ScatterGalleryScreen::linkButtons);
    d.Field("listRoot", &ScatterGalleryScreen::listRoot);
    d.Field("subPanel", &ScatterGalleryScreen::subPanel);
    d.Field("pictureView", &ScatterGalleryScreen::pictureView);
    d.Field("mainImage", &ScatterGalleryScreen::mainImage);
    d.Field("setImage", &ScatterGalleryScreen::setImage);
    d.Field("overlayImage", &ScatterGalleryScreen::overlayImage);
    d.Field("overlayObject", &ScatterGalleryScreen::overlayObject);
    d.Field("title", &ScatterGalleryScreen::title);
    d.Field("note", &ScatterGalleryScreen::note);
    d.Field("hints", &ScatterGalleryScreen::hints);
    d.Field("panners", &ScatterGalleryScreen::panners);
    d.Field("spriteSets", &ScatterGalleryScreen::spriteSets);
    d.Method("SelectEntry", &ScatterGalleryScreen::SelectEntry);
    d.Method("ShowDefault", &ScatterGalleryScreen::ShowDefault);
}

void ScatterGalleryScreen::Awake() {
    SlidePanelScreen::Awake();
    Require(linkButtons, *this, "linkButtons");
    Require(pictureView, *this, "pictureView");
    listAlpha = RequireComponent<ViewComponent>(Require(listRoot, *this, "listRoot")->GetTransform());
    entryButtons = listRoot->FindAllBelow<UiButtonItem>();
    pictureAlpha = RequireComponent<ViewComponent>(*pictureView);
}

void ScatterGalleryScreen::Start() {
    SlidePanelScreen::Start();
    const auto firstTab = host->GetEntry(0);
    // Without a first tab this is null, and both links below are made with null.
    const Ref<UiMenuItem> wayUp = firstTab ? firstTab->menuItem : nullptr;
    LinkByPlace(entryButtons, wayUp);
    Lead(*At(linkButtons, 1)->menuItem, InputButton::Up, wayUp);
    pictureAlpha->SetAlphaFactor(0);
    Load();
}

// The pictures.

Task<> ScatterGalleryScreen::Load() {
    constexpr int kind = 2;
    const std::string language = SystemManager::GetLanguageCode();
    ResourceManager::StartPreload(bundles, "sketchbook", "leaves", language, kind);
    if (!bundles.GetHandle(0)) Log::Error("the archive sketchbook can't be had", this);
    co_await Until([this] { return !bundles.IsLoading(); });
    co_await Frames(2);
    // This must come last: ShowEntry and the ribbon in StartFadeIn wait for this pointer before
    // they look for pictures.
    pictureArea = &RectangleOf(*overlayImage);
}

void ScatterGalleryScreen::ShowPicture(UiItemAddon& holder, const std::string& name) {
    // An empty name leaves the image as it was, so ShowEntry hides the overlay itself when a row
    // has none.
    if (name.empty()) return;
    const auto sprite = AssetLookup::FindInHandles<Sprite>(bundles, name);
    if (!sprite) return Log::Error("the sketchbook has no picture " + name, this);
    holder.image->sprite = sprite;
    holder.image->SetEnabled(true);  // it waits switched off: without a sprite it would be a white box
}

void ScatterGalleryScreen::Refresh() {
    if (pictureView->gameObject->IsActive()) pictureView->Refresh();
}

Task<> ScatterGalleryScreen::RefreshNextFrame() {
    co_await NextFrame();
    Refresh();
}

void ScatterGalleryScreen::PlayNextBackground() {
    const auto isMoving = [](const auto& panner) { return panner->showing; };
    // A new background starts only when neither panner is showing. `pictureArea` is set by then,
    // because `currentSet` leaves 0 only in ShowEntry.
    if (currentSet == 0 || std::ranges::any_of(panners, isMoving)) return;
    // Sets count from 1 and the vector from 0: set 5 takes its sprites from index 4.
    const auto& sprites = At(spriteSets, currentSet - 1).sprites;
    const auto& sprite = At(sprites, picker.Pick(static_cast<int>(sprites.size())));
    At(panners, nextPanner)->Play(sprite, nextPanner, pictureArea->SizeDelta());
    nextPanner = 1 - nextPanner;
}

// The frame.

void ScatterGalleryScreen::Tick(float deltaTime) {
    // The stage is stepped before the check, so it moves on even in frames where the rest of the
    // tick is skipped.
    RunStep();
    if (!IsRunning()) return;
    // Either fade may clear `running`. Started together they last equally long, and when the
    // screen opens the list fades alone, so waiting for both would never end.
    if (UiFadeHelper::Advance(pictureFade, *pictureAlpha, deltaTime)) running = false;
    if (UiFadeHelper::Advance(listFade, *listAlpha, deltaTime)) running = false;
    SlidePanelScreen::Tick(deltaTime);
    if (!IsFading() && pictureView->gameObject->IsActive()) pictureView->UpdateAnimated(deltaTime);
    // In each frame, because the scroller puts its content back to 0.
    RectTransform& leaf = RectangleOf(pictureView->content->GetTransform());
    // Only x is forced; y is read back, so that the reader's scrolling is kept.
    leaf.SetAnchoredPosition({pictureX, leaf.AnchoredPosition().y});
    PlayNextBackground();
}

void ScatterGalleryScreen::RunStep() {
    switch (Current<Stage>()) {
        case Stage::Begin: Restart(); break;
        case Stage::List:
            // Entering is asked last in ComesToRest, so its single true isn't used up while a fade
            // still runs or the host isn't listening.
            if (!ComesToRest()) break;
            pictureView->transform->SetSiblingIndex(0);
            UiPageManager::SetMenuInputEnabled(true);
            break;
        case Stage::ShowEntry:
            // A leaf chosen before the load is over waits in this stage, with menu input still off
            // from SelectEntry.
            if (pictureArea) ShowEntry();
            break;
        case Stage::Picture:
            if (!ComesToRest()) break;
            subPanel->transform->SetSiblingIndex(0);
            host->panelMode = false;
            UiPageManager::SetMenuInputEnabled(true);
            break;
        case Stage::Return: ReturnToList(); break;
        case Stage::Finish:
            bundles.ReleaseHandles();
            RestIn(Stage::Finished);
            break;
        case Stage::Finished: break;
    }
}

// From the contents to a leaf.

void ScatterGalleryScreen::OnPress(const UiItemEventRecord& event) {
    if (!host->IsListening()) return;
    if (const auto button = FindByObject(entryButtons, event.sender)) HandleEntryPress(*button, event.kind);
    pictureView->OnEvent(event);
}

void ScatterGalleryScreen::HandleEntryPress(UiButtonItem& button, UiEventKind code) {
    if (IsApproach(code)) TakeKeys(button);
    if (!IsConfirm(code)) return;
    // If this reaches SelectEntry at once, `selectedRow` is still the old one. That does no harm,
    // because SelectEntry only changes the stage and the row is read in a later step.
    button.SendCode(code);
    selectedRow = button.index;
}

void ScatterGalleryScreen::SelectEntry() {
    // Outside the list a choice is ignored, so a leaf that is already coming isn't started again.
    if (!IsIn(Stage::List)) return;
    UiPageManager::SetMenuInputEnabled(false);
    GoTo(Stage::ShowEntry);
}

void ScatterGalleryScreen::ShowEntry() {
    // Row 1, for example, is "mira": set 5, overlay "weather-5", x 133, title "sea-chest.mira" and
    // note "sea-chest.mira.text".
    const GalleryEntryRecord& row = At(entries, selectedRow);
    ShowPicture(*mainImage, row.mainPicture);
    // It isn't awaited: the layout is redone a frame later, when the texts and pictures set below
    // are in place.
    RefreshNextFrame();
    ShowPicture(*setImage, row.setPicture);
    pictureX = row.pictureX;
    overlayObject->SetActive(!row.overlayPicture.empty());
    overlayImage->gameObject->SetActive(!row.overlayPicture.empty());
    ShowPicture(*overlayImage, row.overlayPicture);
    title->SetKey("sea-chest." + row.mainPicture);
    note->SetKey("sea-chest." + row.mainPicture + ".text");

    currentSet = row.set;
    pictureFade = UiFadeHelper::StartFadeIn(crossFadeSeconds);
    listFade = UiFadeHelper::StartFade(crossFadeSeconds);
    running = true;
    // The panners must stop first, since PlayNextBackground does nothing while one is showing and
    // the last leaf's country would pass on behind this one.
    for (const auto& panner : panners) panner->Stop();
    PlayNextBackground();
    EnableEntryButtons(false);
    GoTo(Stage::Picture);
}

void ScatterGalleryScreen::EnableEntryButtons(bool on) {
    for (const auto& button : entryButtons) button->menuItem->SetEnabled(on);
    hints->SetKey(on ? "sea-chest.hints" : "hints.back");
}

// And back.

void ScatterGalleryScreen::ShowDefault() {
    ShowPicture(*setImage, At(entries, 0).setPicture);
    EnableEntryButtons(true);
    // The keys return to the entry of the leaf that was open, and the others lose their selected
    // look.
    for (const auto& button : entryButtons)
        if (button->index == selectedRow)
            TakeKeys(*button);
        else
            button->OnMenuDeselect();
    GoTo(Stage::Return);
}

void ScatterGalleryScreen::ReturnToList() {
    host->panelMode = true;
    StartFades(crossFadeSeconds, false);
    // The list stage begins while the fades still run; the picture goes behind the contents only
    // when they are over.
    Restart();
}

void ScatterGalleryScreen::StartFades(float seconds, bool skipPicture) {
    // When skipped, an older picture fade stays in place, which is why StartFadeIn drops it
    // itself.
    if (!skipPicture) pictureFade = UiFadeHelper::StartFade(seconds);
    listFade = UiFadeHelper::StartFadeIn(seconds);
    running = true;
}

void ScatterGalleryScreen::StartFadeIn(float seconds) {
    // The given time is for the base class alone; the contents fade in over their own half second.
    SlidePanelScreen::StartFadeIn(seconds);
    Refresh();
    StartFades(crossFadeSeconds, true);
    pictureAlpha->SetAlphaFactor(0);
    // The player may have gone to another tab from an open leaf.
    pictureFade.reset();
    EnableEntryButtons(true);
    // The card of a leaf that was clicked still looks selected.
    for (const auto& button : entryButtons) button->OnMenuDeselect();
    // Before the load is over the ribbon can't be looked up, so it is left as it is.
    if (pictureArea) ShowPicture(*setImage, At(entries, 0).setPicture);
    // Whatever stage the screen was left in gives way to Begin, and the next step turns that into
    // the list.
    GoTo(Stage::Begin);
}

void ScatterGalleryScreen::SetCurrentItem(const Ref<UiMenuItem>& item) {
    // The contents are a group within the page's own, so their item is cleared first; otherwise it
    // would keep the keys beside the new one.
    subPanel->SetCurrentItem(nullptr);
    SlidePanelScreen::SetCurrentItem(item);
}

}  // namespace mirelane
