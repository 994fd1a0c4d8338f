#include "game/message/window/object_display_manager.h"

#include "game/core/scene/movie_task.h"
#include "game/message/window/indexed_item_container.h"
#include "game/ui/open_page.h"

namespace mirelane {
namespace {

const Registered<ObjectDisplayManager> registeredObjectDisplayManager;

constexpr int messageLayer = 2;
constexpr float plateFade = 1.0f / 12, markFade = 0.25f;

Ref<IndexedItemContainer> Container() {
    return With<ObjectDisplayManager>(Ref<IndexedItemContainer>(), &ObjectDisplayManager::container);
}
template <class Call, class... Arguments>
void Tell(int index, Call call, const Arguments&... arguments) {
    if (const auto container = Container())
        for (const auto& item : container->GetItems(index)) std::invoke(call, *item, arguments...);
}
template <class Call>
bool IsAny(int index, Call call) {
    const auto container = Container();
    return container && std::ranges::any_of(container->GetItems(index),
                                            [&](const auto& item) { return std::invoke(call, *item); });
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
    if (itemPrefabs.empty()) throw StateError(ToText() + " needs the name of a message window's prefab");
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
    container->ownerA = AssetLookup::InstantiateNamed<IIndexedItemOwner>(ownerAPrefab, *container->transform);
    container->RebuildItemMaps();
}

void ObjectDisplayManager::CreateOwnerB() {
    container->ClearOwnerB();
    container->ownerB = AssetLookup::InstantiateNamed<IIndexedItemOwner>(ownerBPrefab, *container->transform);
    container->RebuildItemMaps();
}

void ObjectDisplayManager::RemoveItem(int index) {
    if (container) container->RemoveItem(index);
}

void ObjectDisplayManager::ClosePage() {
    mirelane::ClosePage(page);
    page = {};
    container = {};
    isOpen = false;
}

// Static entries.

Ref<IIndexedItem> ObjectDisplayManager::GetItem(int index) {
    const auto container = Container();
    return container ? container->GetItem(index) : nullptr;
}
Ref<IIndexedItem> ObjectDisplayManager::GetCurrentItem() { return GetItem(-1); }
int ObjectDisplayManager::GetCurrentIndex() {
    const auto container = Container();
    return container ? container->GetCurrentIndex() : -1;
}
void ObjectDisplayManager::SetCurrentIndex(int index) {
    if (const auto container = Container()) container->SetCurrentIndex(index);
}

void ObjectDisplayManager::ShowItem(int index, float duration) { Tell(index, &IIndexedItem::Show, duration); }
void ObjectDisplayManager::HideItem(int index, float duration) { Tell(index, &IIndexedItem::Hide, duration); }
void ObjectDisplayManager::SlideInItem(int index, float duration) {
    Tell(index, &IIndexedItem::SlideIn, duration);
}
void ObjectDisplayManager::SlideOutItem(int index, float duration) {
    Tell(index, &IIndexedItem::SlideOut, duration);
}
bool ObjectDisplayManager::IsItemFading(int index) { return IsAny(index, &IIndexedItem::IsFading); }
void ObjectDisplayManager::SetItemOpacity(int index, float value) {
    if (const auto container = Container()) container->SetItemOpacity(index, value);
}
Vector3 ObjectDisplayManager::GetItemLocalPosition(int index) {
    const auto item = GetItem(index);
    return item ? item->GetGameObject()->GetTransform().LocalPosition() : Vector3();
}
void ObjectDisplayManager::SetItemLocalPosition(int index, Vector3 position) {
    if (const auto item = GetItem(index)) item->GetGameObject()->GetTransform().SetLocalPosition(position);
}

void ObjectDisplayManager::SetItemName(int index, const std::string& name) {
    if (const auto item = GetItem(index)) item->SetName(name, plateFade);
}
void ObjectDisplayManager::ClearItemName(int index) { Tell(index, &IIndexedItem::SetName, "", plateFade); }
std::int32_t ObjectDisplayManager::GetItemSpeakerId(int index) {
    const auto item = GetItem(index);
    return item ? item->GetSpeakerId() : -1;
}
void ObjectDisplayManager::SetItemSpeakerId(int index, std::int32_t id) {
    if (const auto item = GetItem(index)) item->SetSpeakerId(id);
}
void ObjectDisplayManager::SetItemText(int index, const std::string& text, float revealDuration) {
    if (const auto item = GetItem(index)) item->SetText(text, revealDuration);
}
void ObjectDisplayManager::SetItemTextById(int index, std::int32_t textId, float revealDuration) {
    if (const auto item = GetItem(index)) item->SetTextById(textId, revealDuration);
}
void ObjectDisplayManager::ClearItem(int index, bool now, bool withName) {
    Tell(index, &IIndexedItem::Clear, now, withName);
}
bool ObjectDisplayManager::IsItemRevealing(int index) { return IsAny(index, &IIndexedItem::IsRevealing); }
void ObjectDisplayManager::ShowItemWaitMark(int index) { Tell(index, &IIndexedItem::ShowWaitMark); }
void ObjectDisplayManager::NotifyAdvance(int index) { Tell(index, &IIndexedItem::HideWaitMark); }
void ObjectDisplayManager::SendPageState(UiPageState state) {
    if (Container() && Instance()->page) Instance()->page->SetState(state);
}

// As the story's messages.

IStoryLine* ObjectDisplayManager::CurrentLine() { return GetCurrentItem().Get(); }
void ObjectDisplayManager::SelectFirstLine() { SetCurrentIndex(0); }

void ObjectDisplayManager::ShowAdvanceMode(bool autoRunning, bool skipping, float skipSpeed) {
    if (!container) return;
    const auto show = [](const Ref<IIndexedItemOwner>& mark, bool on) {
        if (mark) on ? mark->Show(markFade) : mark->Hide(markFade);
    };
    show(container->ownerA, autoRunning && !skipping);
    show(container->ownerB, skipping);
    if (container->ownerB) container->ownerB->SetRate(skipSpeed);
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
