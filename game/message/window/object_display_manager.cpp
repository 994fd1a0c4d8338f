/*
 * Opens a page, fills its container with message windows and two marks made from named prefabs,
 * and stands for them as the story's messages. OpenAsync sets `page` at once, Open sets
 * `container` when the content arrives, and `isOpen` follows once the windows are initialised. The
 * page may be closed or replaced during each wait, so Open checks afterwards that it still works
 * on the current one. ClosePage resets all three.
 */
#include "game/message/window/object_display_manager.h"

#include "game/core/scene/movie_task.h"
#include "game/ui/open_page.h"

namespace mirelane {
namespace {

const Registered<ObjectDisplayManager> registeredObjectDisplayManager;

constexpr int messageLayer = 2;
constexpr float markFade = 0.25f;

}  // namespace

void ObjectDisplayManager::Describe(Description& d) {
    d.Field("containerPrefab", &ObjectDisplayManager::containerPrefab);
    d.Field("itemPrefabs", &ObjectDisplayManager::itemPrefabs);
    d.Field("ownerAPrefab", &ObjectDisplayManager::ownerAPrefab);
    d.Field("ownerBPrefab", &ObjectDisplayManager::ownerBPrefab);
    d.Field("itemCount", &ObjectDisplayManager::itemCount);
}

void ObjectDisplayManager::Awake() {
    if (CheckInstance()) Story::messages = this;
    Require(containerPrefab, *this, "containerPrefab");
    if (itemPrefabs.empty() || std::ranges::count(itemPrefabs, "") > 0)
        throw StateError(ToText() + " needs the name of a message window's prefab");
}

void ObjectDisplayManager::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    ClosePage();
}

// The page.

Task<> ObjectDisplayManager::OpenAsync() {
    ClosePage();
    UiPageOptions options;
    options.prefab = containerPrefab->gameObject;
    // Set before the first wait, so HasPageFailed doesn't report a failure while the page is still
    // opening.
    page = UiPageManager::OpenPage(messageLayer, options);
    if (!page) throw StateError("message windows are opened, but there is no page manager");
    return Open(page);
}

Task<> ObjectDisplayManager::Open(Ref<UiPage> opened) {
    try {
        const auto content = co_await OpenedContent<IndexedItemContainer>(opened);
        if (!content || page != opened) co_return;  // it was closed meanwhile
        container = content;
        for (int i = 0; i < itemCount; ++i) CreateItem(i);
        CreateOwnerA();
        CreateOwnerB();
        co_await content->InitAsync();
        // ClosePage may have emptied `container` during the wait, or a newer page may have set its
        // own.
        if (container != content) co_return;
        container->SetCurrentIndex(0);
        isOpen = true;
    } catch (...) {
        // A page opened in the meantime is not this one's to close.
        if (page == opened) ClosePage();  // nobody has to wait for it
        throw;
    }
}

// Needs a container, which it doesn't check for, unlike RemoveItem.
void ObjectDisplayManager::CreateItem(int index) {
    if (index < 0 || index >= itemCount)
        throw IndexError("there is no message window " + std::to_string(index));
    container->RemoveItem(index);
    // With two names and four windows, windows 0 and 1 take their own prefab, and 2 and 3 take the
    // first.
    const std::string& prefab = At(itemPrefabs, index < std::ssize(itemPrefabs) ? index : 0);
    container->AddItem(index, AssetLookup::InstantiateNamed<IIndexedItem>(prefab, *container->transform));
    container->RebuildItemMaps();
}

void ObjectDisplayManager::CreateOwnerA() {
    container->ClearOwnerA();
    container->SetOwnerA(
        AssetLookup::InstantiateNamed<IIndexedItemOwner>(ownerAPrefab, *container->transform));
    container->RebuildItemMaps();
}

void ObjectDisplayManager::CreateOwnerB() {
    container->ClearOwnerB();
    container->SetOwnerB(
        AssetLookup::InstantiateNamed<IIndexedItemOwner>(ownerBPrefab, *container->transform));
    container->RebuildItemMaps();
}

void ObjectDisplayManager::RemoveItem(int index) {
    if (container) container->RemoveItem(index);
}

void ObjectDisplayManager::ClearOwnerA() {
    if (container) container->ClearOwnerA();
}

void ObjectDisplayManager::ClearOwnerB() {
    if (container) container->ClearOwnerB();
}

void ObjectDisplayManager::ClosePage() {
    // Qualified to reach the free function; the bare name would find this method.
    mirelane::ClosePage(page);
    page = {};
    container = {};
    isOpen = false;
}

void ObjectDisplayManager::SendPageState(UiPageState state) {
    if (Container() && Instance()->page) Instance()->page->SetState(state);
}

// As the story's messages.

IStoryLine* ObjectDisplayManager::CurrentLine() { return GetCurrentItem().Get(); }
void ObjectDisplayManager::SelectFirstLine() { SetCurrentIndex(0); }

void ObjectDisplayManager::ShowAdvanceMode(bool autoRunning, bool skipping, float skipSpeed) {
    const auto show = [](const Ref<IIndexedItemOwner>& mark, bool on) {
        if (mark) on ? mark->Show(markFade) : mark->Hide(markFade);
    };
    // Skipping goes before running by itself: if both are on, only the second mark is shown.
    show(GetOwnerA(), autoRunning && !skipping);
    show(GetOwnerB(), skipping);
    if (const auto mark = GetOwnerB()) mark->SetRate(skipSpeed);
}

void ObjectDisplayManager::Step(float deltaTime) {
    // A container is set only for the current page and dropped with it, so `page` needs no check
    // of its own.
    if (container && page->AcceptsInput()) container->Update(deltaTime);
}

// Needs an open page, unlike the static entries, which do nothing without one.
void ObjectDisplayManager::WriteState(ByteStreamWriter& writer) { container->WriteState(writer); }

Task<> ObjectDisplayManager::RestoreAsync(SharedReader reader) {
    // Waits for `isOpen` and not just for a container, since the windows must exist and be
    // initialised before they can read their state.
    if (!isOpen) co_await Until([this] { return isOpen; });
    container->ReadState(*reader);
}

}  // namespace mirelane
