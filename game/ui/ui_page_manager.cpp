/*
 * Keeps new pages in pendingPages until they can be shown, then in pageStack, whose first page is
 * the topmost, and from their closing also in closingPages until they are destroyed. OnUpdate
 * drives this in a fixed order: input and events, broadcasts and item notices, then the fade, the
 * transitions and the two waiting lists, and the layering if a page came or went. OnLateUpdate
 * resets the items and plays the sound that was asked for. The fade, the menu input flag and the
 * count of input holds are shared by the pages.
 */
#include "game/ui/ui_page_manager.h"

#include "engine/app/screen.h"
#include "engine/interface/canvas.h"
#include "engine/interface/event_system.h"
#include "engine/interface/rectangle.h"
#include "game/debug/debug_overlay.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

static const Registered<UiPageManager> registeredUiPageManager;

void UiPageManager::Awake() {
    CheckInstance();
    // Objects without a raycaster are passed over, so an index for GetRaycaster need not match the
    // place in canvasObjects.
    for (const auto& object : canvasObjects)
        if (const auto raycaster = Require(object, *this, "canvasObjects")->GetComponent<Raycaster>())
            raycasters.push_back(raycaster);
    defaultPressHandler = RequireComponent<IUiPressHandler>(*this);
    windowRegistry = RequireComponent<WindowRegistry>(*this);
    soundPlayer = GetComponent<IUiSoundPlayer>();
    Require(altRoot, *this, "altRoot");
    RectangleOf(Require(mainRoot, *this, "mainRoot")->GetTransform()).SetSizeDelta(Screen::Size());
}

void UiPageManager::Start() {
    CreatePage(13, {});  // an empty one, between the story's pages and those of the menus
    UpdateDispatcher::AddUpdateHandler(0, this);
    UpdateDispatcher::AddLateUpdateHandler(0, this);
}

void UiPageManager::OnDestroy() {
    pageStack.DestroyAll();
    // A closing page may be in the stack as well and be gone already; the state test keeps it from
    // being destroyed twice. The base call comes last, after the pages have given back their
    // holds.
    for (const auto* pages : {&pendingPages, &closingPages})
        for (const auto& page : *pages)
            if (page && page->State() != UiPageState::Destroyed) page->Destroy();
    UpdateDispatcher::RemoveUpdateHandler(0, this);
    UpdateDispatcher::RemoveLateUpdateHandler(0, this);
    SingletonBehaviour::OnDestroy();
}

void UiPageManager::OnUpdate(int) {
    if (DebugOverlay::HasInstance()) {
        const Ref<GameObject> selected = EventSystem::Selected();
        DebugOverlay::AppendLog("selected: " + (selected ? selected->ToText() : ""));
    }
    RouteInput();
    // These two set what IsUnmeant reads, so they must come before the events are dispatched.
    FollowClicks();
    FollowConfirms();
    DispatchEvents();
    windowRegistry->CloseFinished();  // after them, as a page that closes keeps the pointers away
    for (const auto& [first, second] : std::exchange(broadcasts, {}))
        pageStack.ForEachOpen([&](UiPage& page) { page.content->OnBroadcast(first, second); });
    pageStack.ForEachOpen([](UiPage& page) {
        if (page.IsContentShown()) page.ApplyPendingSelections();
    });
    captureDispatched = false;
    pageStack.ForEachOpen([](UiPage& page) { page.content->NotifyAllItems(); });

    StepFade();
    // Before the lists, so that a page that reaches Closed here can be removed in this same
    // update.
    pageStack.ForEach(&UiPage::AdvanceTransition);
    const bool shown = ProcessPendingPages(), removed = ProcessClosingPages();
    if (shown || removed) UpdateLayering();
    // The wish waits until the last closing page is gone, so that the cover does not lift on a
    // page that is still leaving.
    if (closingPages.empty() && std::exchange(fadeInWanted, false)) FadeInDefault();
}

void UiPageManager::OnLateUpdate(int) {
    pageStack.ForEachOpen([](UiPage& page) { page.content->ResetAllItemStates(); });
    PlaySound();
}

Ref<UiPage> UiPageManager::OpenPage(int sortOrder, const UiPageOptions& options) {
    return With<UiPageManager>(Ref<UiPage>(), &UiPageManager::CreatePage, sortOrder, options);
}

Ref<UiPage> UiPageManager::CreatePage(int sortOrder, const UiPageOptions& options) {
    auto* page = new UiPage(options);
    page->sortOrder = sortOrder;
    // Stays off until a page whose content has opensDuringFade is shown or SetMenuInputEnabled
    // turns it on.
    menuInputEnabled = false;
    pendingPages.emplace_back(page);
    page->BuildAsync();
    return page;
}

void UiPageManager::ClosePage(const Ref<UiItemGroup>& owner) {
    if (const auto page = FindPageByOwner(owner)) Instance()->Close(*page);
}

void UiPageManager::Close(UiPage& page) {
    // A page closed before is refused here, so it is not entered twice. An open one stays in the
    // stack for its transition, and one still in the making waits in closingPages until its build
    // has ended.
    if (!page.Close()) return;
    std::erase(pendingPages, Ref(&page));
    closingPages.emplace_back(&page);
}

bool UiPageManager::IsPageOpen(const Ref<UiPage>& page) {
    return page && page->content && With<UiPageManager>(false, [&](UiPageManager& manager) {
               return static_cast<bool>(manager.pageStack.FindPage(page));
           });
}

bool UiPageManager::HasPendingPages() {
    return With<UiPageManager>(false, [](UiPageManager& manager) { return !manager.pendingPages.empty(); });
}

Ref<UiPage> UiPageManager::FindPageByOwner(const Ref<const UiItemGroup>& owner) {
    return With<UiPageManager>(Ref<UiPage>(),
                               [&](UiPageManager& manager) { return manager.pageStack.FindByOwner(owner); });
}

std::string UiPageManager::GetTopContentName(int sortOrder) {
    return With<UiPageManager>(std::string(), [&](UiPageManager& manager) {
        const auto page = manager.pageStack.FindBySortOrder(sortOrder);
        return std::string(page && page->content ? page->content->ClassName() : "");
    });
}

std::vector<Ref<UiPage>> UiPageManager::GetPagesWithSortOrder(int sortOrder) {
    return With<UiPageManager>(std::vector<Ref<UiPage>>(), [&](UiPageManager& manager) {
        return manager.pageStack.GetPagesWithSortOrder(sortOrder);
    });
}

void UiPageManager::SetPageFocus(const Ref<UiItemGroup>& owner, const Ref<UiMenuItem>& item) {
    const auto page = FindPageByOwner(owner);
    if (!page) return;
    page->focusedItem = item;
    EventSystem::Select(item ? item->gameObject : nullptr);
}

Ref<UiMenuItem> UiPageManager::GetPageFocus(const Ref<UiItemGroup>& owner) {
    const auto page = FindPageByOwner(owner);
    return page ? page->focusedItem : nullptr;
}

void UiPageManager::SetPageFallbackItem(const Ref<UiItemGroup>& owner, const Ref<UiMenuItem>& item) {
    if (const auto page = FindPageByOwner(owner)) page->fallbackItem = item;
}

void UiPageManager::SetPageInputEnabled(const Ref<UiPage>& page, bool enabled) {
    With<UiPageManager>([&](UiPageManager& manager) {
        // Giving back a hold that was not taken is ignored, which keeps the shared count from
        // falling below 0. With two pages holding, the count is 2; one release makes it 1 and the
        // raycasters stay off until the second brings it to 0.
        if (!page || (enabled && page->inputHolds == 0)) return;
        const int change = enabled ? -1 : 1;
        page->inputHolds += change;
        manager.raycasterDisableCount += change;
        for (const auto& raycaster : manager.raycasters)
            if (raycaster) raycaster->SetEnabled(manager.raycasterDisableCount == 0);
    });
}

void UiPageManager::SetPageInputEnabled(const Ref<UiItemGroup>& owner, bool enabled) {
    SetPageInputEnabled(FindPageByOwner(owner), enabled);
}

bool UiPageManager::AreRaycastersEnabled() {
    return With<UiPageManager>(false, [](UiPageManager& manager) {
        return !manager.raycasters.empty() && manager.raycasters.front()->IsEnabled();
    });
}

Ref<Raycaster> UiPageManager::GetRaycaster(int index) {
    return With<UiPageManager>(Ref<Raycaster>(),
                               [&](UiPageManager& manager) { return At(manager.raycasters, index); });
}

Ref<GameObject> UiPageManager::GetRootFor(const Ref<UiItemGroup>& content) {
    return With<UiPageManager>(Ref<GameObject>(), content && content->hasRenderers
                                                      ? &UiPageManager::altRoot
                                                      : &UiPageManager::mainRoot);
}

// Goes through the screen: world to screen by the camera of the first canvas, then into that
// canvas. Without a camera, or if the point can't be mapped, the result is the zero vector, which
// a caller can't tell from a real position there.
Vector3 UiPageManager::WorldToPageLocal(const Ref<GameObject>& object) {
    return With<UiPageManager>(Vector3(), [&](UiPageManager& manager) {
        const auto canvas = RequireComponent<Canvas>(manager.canvasObjects.at(0)->GetTransform());
        if (!canvas->camera) return Vector3();
        const Vector3 onScreen = canvas->camera->WorldToScreen(object->GetTransform().Position());
        return Vector3(ScreenToLocal(*canvas->transform, onScreen.XY()).value_or(Vector2()));
    });
}

std::string_view UiPageManager::LayerToName(int layer) { return Scene::LayerName(layer); }
int UiPageManager::NameToLayer(std::string_view name) { return Scene::LayerNumber(name); }

Ref<Object> UiPageManager::GetUserObject() {
    return With<UiPageManager>(Ref<Object>(), &UiPageManager::userObject);
}
void UiPageManager::SetUserObject(const Ref<Object>& object) {
    With<UiPageManager>([&](UiPageManager& manager) { manager.userObject = object; });
}

bool UiPageManager::ProcessPendingPages() {
    bool anyShown = false, opensInput = false;
    // The list is taken out and refilled with what has to wait, so a page opened by a handler
    // meanwhile isn't looked at until the next update.
    for (const auto& page : std::exchange(pendingPages, {})) {
        // buildsDuringFade lets a page finish its build while the cover comes up; opensDuringFade
        // is what lets it appear then, so a built page may still wait here.
        const bool mustWait = MustWaitForFade(*page) && page->content && !page->content->opensDuringFade;
        if (page->IsBuilding() || mustWait) {
            pendingPages.push_back(page);
        } else if (page->State() == UiPageState::Finished) {  // its build has failed
            closingPages.push_back(page);
        } else {
            pageStack.Add(page);
            if (!page->Show()) continue;
            anyShown = true;
            opensInput |= page->content->opensDuringFade;
        }
    }
    menuInputEnabled |= opensInput;
    return anyShown;
}

bool UiPageManager::ProcessClosingPages() {
    const bool anyBuilds = std::ranges::any_of(pendingPages, &UiPage::IsBuilding);
    bool anyRemoved = false;
    for (const auto& page : std::exchange(closingPages, {})) {
        // Closed still counts as visible and Finished does not, so holding the step back keeps the
        // old page on the screen until the cover is up.
        if (page->State() == UiPageState::Closed && !IsFadeComingUp()) page->SetState(UiPageState::Finished);
        // Nothing is removed while a pending page builds; a cancelled one stays until its build
        // makes it Finished.
        if (page->State() != UiPageState::Finished || anyBuilds) {
            closingPages.push_back(page);
            continue;
        }
        if (page->content) fadeInWanted |= page->content->fadeInAfterClose;
        pageStack.Remove(page);
        page->Destroy();
        anyRemoved = true;
    }
    return anyRemoved;
}

void UiPageManager::UpdateLayering() {
    // A copy, as contents are told of changes in the loop and may alter the stack.
    std::vector<Ref<UiPage>> pages;
    std::ranges::copy_if(pageStack.pages, std::back_inserter(pages),
                         [](const auto& page) { return page->root && !page->IsBuilding(); });
    // From the top down. If the first page shows those below but lets no input through, the second
    // is shown and shielded, and the shield holds for the pages under it whatever the second
    // permits.
    bool visible = true, reachable = true;
    int place = static_cast<int>(mainRoot->GetTransform().ChildCount());
    for (std::size_t i = 0; i < pages.size(); ++i) {
        UiPage& page = *pages[i];
        const bool wasShown = page.IsContentShown(), wasReachable = page.AcceptsInput();
        page.SetContentShown(visible);
        page.SetShielded(!reachable);
        if (!wasShown && page.IsContentShown()) page.Tell(UiPageChange::Shown);
        if (!wasReachable && page.AcceptsInput()) page.Tell(UiPageChange::Reachable);
        visible = visible && page.content && page.content->showsPagesBelow;
        reachable = reachable && page.content && page.content->letsInputThrough;
        // With 3 children under the main root the top page gets index 2 and the next 1, as later
        // siblings are drawn over earlier ones.
        page.root->GetTransform().SetSiblingIndex(--place);
        page.pageAbove = i > 0 ? pages[i - 1] : nullptr;
        page.pageBelow = i + 1 < pages.size() ? pages[i + 1] : nullptr;
        page.UpdateAboveContentName();
        page.UpdateBelowContentName();
    }
}

}  // namespace mirelane
