#include "game/message/window/object_display_manager.h"

#include "game/core/scene/movie_task.h"
#include "game/message/window/indexed_item_container.h"
#include "game/ui/open_page.h"

namespace mirelane {
namespace {

const Registered<ObjectDisplayManager> registeredObjectDisplayManager;

constexpr int messageLayer = 2;
constexpr float markFade = 0.25f;

Ref<IndexedItemContainer> Container() {
    return With<ObjectDisplayManager>(Ref<IndexedItemContainer>(), &ObjectDisplayManager::container);
}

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
    page = UiPageManager::OpenPage(messageLayer, options);
    if (!page) throw StateError("message windows are opened, but there is no page manager");
    return Open(page);
}

Task<> ObjectDisplayManager::Open(Ref<UiPage> opened) {
    const auto content = co_await OpenedContent<IndexedItemContainer>(opened);
    if (!content || page != opened) co_return;  // it was closed meanwhile
    container = content;
    for (int i = 0; i < itemCount; ++i) CreateItem(i);
    CreateOwnerA();
    CreateOwnerB();
    co_await content->InitAsync();
    if (container != content) co_return;
    container->SetCurrentIndex(0);
    isOpen = true;
}

void ObjectDisplayManager::CreateItem(int index) {
    if (index < 0 || index >= itemCount)
        throw IndexError("there is no message window " + std::to_string(index));
    container->RemoveItem(index);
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
    mirelane::ClosePage(page);
    page = {};
    container = {};
    isOpen = false;
}

// Static entries.

Ref<IIndexedItem> ObjectDisplayManager::GetItem(int index) {
    return Container() ? Container()->GetItem(index) : nullptr;
}
Ref<IIndexedItem> ObjectDisplayManager::GetCurrentItem() {
    return Container() ? Container()->GetCurrentItem() : nullptr;
}
int ObjectDisplayManager::GetCurrentIndex() { return Container() ? Container()->GetCurrentIndex() : -1; }
void ObjectDisplayManager::SetCurrentIndex(int index) {
    if (const auto open = Container()) open->SetCurrentIndex(index);
}

void ObjectDisplayManager::ShowItem(int index, float duration) {
    if (const auto open = Container()) open->ShowItem(index, duration);
}
void ObjectDisplayManager::HideItem(int index, float duration) {
    if (const auto open = Container()) open->HideItem(index, duration);
}
void ObjectDisplayManager::SlideInItem(int index, float duration) {
    if (const auto open = Container()) open->SlideInItem(index, duration);
}
void ObjectDisplayManager::SlideOutItem(int index, float duration) {
    if (const auto open = Container()) open->SlideOutItem(index, duration);
}
bool ObjectDisplayManager::IsItemFading(int index) { return Container() && Container()->IsItemFading(index); }
void ObjectDisplayManager::SetItemOpacity(int index, float value) {
    if (const auto open = Container()) open->SetItemOpacity(index, value);
}
Vector3 ObjectDisplayManager::GetItemLocalPosition(int index) {
    return Container() ? Container()->GetItemLocalPosition(index) : Vector3();
}
void ObjectDisplayManager::SetItemLocalPosition(int index, Vector3 position) {
    if (const auto open = Container()) open->SetItemLocalPosition(index, position);
}

void ObjectDisplayManager::SetItemName(int index, const std::string& name) {
    if (const auto open = Container()) open->SetItemName(index, name);
}
void ObjectDisplayManager::ClearItemName(int index) {
    if (const auto open = Container()) open->ClearItemName(index);
}
std::int32_t ObjectDisplayManager::GetItemSpeakerId(int index) {
    return Container() ? Container()->GetItemSpeakerId(index) : -1;
}
void ObjectDisplayManager::SetItemSpeakerId(int index, std::int32_t id) {
    if (const auto open = Container()) open->SetItemSpeakerId(index, id);
}
void ObjectDisplayManager::SetItemText(int index, const std::string& text, float revealDuration) {
    if (const auto open = Container()) open->SetItemText(index, text, revealDuration);
}
void ObjectDisplayManager::SetItemTextById(int index, std::int32_t textId, float revealDuration) {
    if (const auto open = Container()) open->SetItemTextById(index, textId, revealDuration);
}
void ObjectDisplayManager::ClearItem(int index, bool now, bool withName) {
    if (const auto open = Container()) open->ClearItem(index, now, withName);
}
bool ObjectDisplayManager::IsItemRevealing(int index) {
    return Container() && Container()->IsItemRevealing(index);
}
void ObjectDisplayManager::ShowItemWaitMark(int index) {
    if (const auto open = Container()) open->ShowItemWaitMark(index);
}
void ObjectDisplayManager::NotifyAdvance(int index) {
    if (const auto open = Container()) open->NotifyAdvance(index);
}

Ref<IIndexedItemOwner> ObjectDisplayManager::GetOwnerA() {
    return Container() ? Container()->GetOwnerA() : nullptr;
}
Ref<IIndexedItemOwner> ObjectDisplayManager::GetOwnerB() {
    return Container() ? Container()->GetOwnerB() : nullptr;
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
    show(GetOwnerA(), autoRunning && !skipping);
    show(GetOwnerB(), skipping);
    if (const auto mark = GetOwnerB()) mark->SetRate(skipSpeed);
}

void ObjectDisplayManager::Step(float deltaTime) {
    if (container && page->AcceptsInput()) container->Update(deltaTime);
}

void ObjectDisplayManager::WriteState(ByteStreamWriter& writer) { container->WriteState(writer); }

Task<> ObjectDisplayManager::RestoreAsync(SharedReader reader) {
    if (!isOpen) co_await Until([this] { return isOpen; });
    container->ReadState(*reader);
}

}  // namespace mirelane
