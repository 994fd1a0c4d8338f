#include "game/message/window/indexed_item_container.h"

#include "game/core/advance_api.h"
#include "game/core/game_api.h"
#include "game/core/story/thread_state_api.h"
#include "game/foundation/game_time.h"
#include "game/input/ui_item_event_relay.h"
#include "game/message/window/message_panel.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

static const Registered<IndexedItemContainer> registeredIndexedItemContainer;

/// Asks the story to go on, or else to put the windows aside. One that is put aside comes back first.
static void RequestStep(bool goOn) {
    IStoryLine* const line = Story::CurrentLine();
    const bool advance = goOn && (!line || line->IsSlidIn());
    AdvanceApi::RequestAdvance(advance);
    AdvanceApi::RequestWindowToggle(!advance);
}

void IndexedItemContainer::Describe(Description& d) {
    UiItemGroup::Describe(d);
    d.Field("relayThreshold", &IndexedItemContainer::relayThreshold);
    d.Field("advanceButtons", &IndexedItemContainer::advanceButtons);
    d.Field("hideButtons", &IndexedItemContainer::hideButtons);
    d.Field("surroundings", &IndexedItemContainer::surroundings);
}

void IndexedItemContainer::Initialise() {
    UiItemGroup::Initialise();
    UiPageManager::SetMenuInputEnabled(true);  // opening the page has switched it off
}

void IndexedItemContainer::AddItem(int index, const Ref<IIndexedItem>& item) {
    if (const auto before = windows.TryGetOrNull(index)) Destroy(before->GetGameObject());
    item->SetOpacity(defaultOpacity);
    windows.Set(index, item);
}

void IndexedItemContainer::RemoveItem(int index) {
    const auto item = windows.TryGetOrNull(index);
    if (!item) return;
    Destroy(item->GetGameObject());
    windows.RemoveIfPresent(index);
    RebuildItemMaps();
}

void IndexedItemContainer::ClearOwner(Ref<IIndexedItemOwner>& owner) {
    if (!owner) return;
    Destroy(std::exchange(owner, nullptr)->GetGameObject());
    RebuildItemMaps();
}

void IndexedItemContainer::RebuildItemMaps() {
    BuildItemMap();
    if (const auto page = GetOwnerPage()) page->BuildItemMap();
}

Ref<IIndexedItem> IndexedItemContainer::GetItem(int index) const {
    return windows.TryGetOrNull(index < 0 ? currentIndex : index);
}

std::vector<Ref<IIndexedItem>> IndexedItemContainer::GetItems(int index) const {
    if (index < 0) return windows.ValuesToArray();
    const auto item = GetItem(index);
    return item ? std::vector{item} : std::vector<Ref<IIndexedItem>>();
}

void IndexedItemContainer::SetCurrentIndex(int index) {
    currentIndex = windows.ContainsKey(index) ? index : 0;
    const auto item = GetItem(currentIndex);
    if (ScriptRuntime* const scripts = GameApi::GetRuntime(); scripts && item)
        scripts->textSink = item->GetMessagePanel().Get();
}

void IndexedItemContainer::SetItemOpacity(int index, float value) {
    defaultOpacity = value;
    for (const auto& item : GetItems(index)) item->SetOpacity(value);
}

void IndexedItemContainer::Update(float deltaTime) {
    if (!IsIdle()) return;
    const auto current = GetItem(-1);
    if (surroundings) surroundings->raycastTarget = current && current->IsShown();
    bool revealing = false;
    for (const auto& [index, item] : windows) {
        item->Tick(deltaTime);
        revealing |= item->IsRevealing();
    }
    if (!revealing) ThreadStateApi::SetWaitFlag(-1, ThreadStateApi::WaitFlag::DisplayWait, false);
    for (const auto& owner : {ownerA, ownerB})
        if (owner) owner->Tick(GameTime::DeltaTime());
}

Ref<IIndexedItem> IndexedItemContainer::FindItemByObject(const Ref<GameObject>& object) const {
    if (surroundings && object == Ref(surroundings->gameObject)) return GetItem(-1);
    for (const auto& [index, item] : windows)
        if (object && item->GetContentObject() == object) return item;
    return {};
}

bool IndexedItemContainer::HandleEvent(const UiItemEventRecord& event) {
    TakeRequest(event);
    return UiItemGroup::HandleEvent(event);
}

bool IndexedItemContainer::OnAdvanceButton(InputButton button) {
    const bool isOne = std::ranges::count(advanceButtons, button) > 0;
    if (isOne) RequestStep(true);
    return isOne;
}

bool IndexedItemContainer::OnHideButton(InputButton button) {
    const bool isOne = std::ranges::count(hideButtons, button) > 0;
    if (isOne) RequestStep(false);
    return isOne;
}

void IndexedItemContainer::TakeRequest(const UiItemEventRecord& event) {
    const auto item = FindItemByObject(event.sender);
    if (!item || !item->IsShown()) return;
    if (event.kind == UiEventKind::Submit) {
        const InputButton button = event.sender->GetComponent<UiPageOwner>()->lastBindingButton;
        if (!OnAdvanceButton(button)) OnHideButton(button);
    } else if (event.kind == UiEventKind::Tap) {
        RequestStep(true);
    } else if (event.kind == UiEventKind::Swipe && item->IsSlidIn()) {
        const float way = event.sender->GetComponent<UiItemEventRelayA>()->delta.y;
        const bool farEnough = relayThreshold < 0 ? way < relayThreshold : way > relayThreshold;
        if (relayThreshold != 0 && farEnough) RequestStep(false);
    }
}

void IndexedItemContainer::WriteState(ByteStreamWriter& writer) {
    writer.Value(windows.Count());
    for (auto& [index, item] : windows) {
        writer.Value(index);
        item->WriteState(writer);
    }
    writer.Value(currentIndex);
}

void IndexedItemContainer::ReadState(ByteStreamReader& reader) {
    std::int32_t count;
    reader.ReadCount(count, sizeof(std::int32_t));
    while (count-- > 0) windows.Get(reader.Read<std::int32_t>())->ReadState(reader);
    SetCurrentIndex(reader.Read<std::int32_t>());
}

}  // namespace mirelane
