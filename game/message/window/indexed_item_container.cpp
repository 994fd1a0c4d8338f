/*
 * Passes what scripts ask on to the windows of an index, ticks the windows each frame, and turns
 * the player's input into requests to the story. `HandleEvent` finds the window by the object that
 * sent the event and picks a handler, and the handlers end in `RequestStep`. Windows and marks are
 * children of this object. Taking one away builds the item maps anew, but adding one doesn't, so
 * whoever adds has to call `RebuildItemMaps` after.
 */
#include "game/message/window/indexed_item_container.h"

#include "engine/tasks/waits.h"
#include "game/core/advance_api.h"
#include "game/core/game_api.h"
#include "game/core/story/scene_geometry_helper.h"
#include "game/core/story/thread_state_api.h"
#include "game/foundation/game_time.h"
#include "game/input/ui_item_event_relay.h"
#include "game/message/window/message_panel.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

static const Registered<IndexedItemContainer> registeredIndexedItemContainer;

static constexpr float plateFade = 1.0f / 12;

/// Asks the story to go on, or else to put the windows aside. One that is put aside comes back first.
static void RequestStep(bool goOn) {
    IStoryLine* const line = Story::CurrentLine();
    // Just one of the two requests gets true. If the player wants to go on but the current line is
    // slid out, `advance` is false, and the toggle brings the window back instead.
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

Task<> IndexedItemContainer::InitAsync() {
    // `Update` does nothing while this is set. The maps are built last because they go to the
    // page, too.
    awaitsPage = !GetOwnerPage();
    if (awaitsPage) co_await Until([this] { return bool(GetOwnerPage()); });
    awaitsPage = false;
    RebuildItemMaps();
}

// Windows and marks come and go.

void IndexedItemContainer::AddItem(int index, const Ref<IIndexedItem>& item) {
    item->GetGameObject()->GetTransform().SetParent(transform);
    item->SetOpacity(defaultOpacity);
    // Putting the same window at its index again must not destroy it, hence the second test.
    if (const auto before = windows.TryGetOrNull(index); before && before != item)
        Destroy(before->GetGameObject());
    windows.Set(index, item);
}

void IndexedItemContainer::RemoveItem(int index) {
    // Looks in the table directly, so an index below 0 doesn't stand for the current window here.
    // `currentIndex` stays: after the current window is removed, `GetCurrentItem` gives null until
    // that index is filled or another is chosen.
    const auto item = windows.TryGetOrNull(index);
    if (!item) return;
    Destroy(item->GetGameObject());
    windows.RemoveIfPresent(index);
    RebuildItemMaps();
}

void IndexedItemContainer::SetOwner(Ref<IIndexedItemOwner>& slot, const Ref<IIndexedItemOwner>& owner) {
    owner->GetGameObject()->GetTransform().SetParent(transform);
    slot = owner;
}

void IndexedItemContainer::ClearOwner(Ref<IIndexedItemOwner>& owner) {
    if (!owner) return;
    // The slot is emptied first, so `Update` no longer finds the mark there.
    Destroy(std::exchange(owner, nullptr)->GetGameObject());
    RebuildItemMaps();
}

void IndexedItemContainer::RebuildItemMaps() {
    BuildItemMap();
    if (const auto page = GetOwnerPage()) page->BuildItemMap();
}

// By index.

Ref<IIndexedItem> IndexedItemContainer::GetItem(int index) const {
    return windows.TryGetOrNull(index < 0 ? currentIndex : index);
}

std::vector<Ref<IIndexedItem>> IndexedItemContainer::GetItems(int index) const {
    if (index < 0) return windows.ValuesToArray();
    const auto item = GetItem(index);
    // An index that isn't there gives an empty list. `Tell` then does nothing, and `IsAny` answers
    // false.
    return item ? std::vector{item} : std::vector<Ref<IIndexedItem>>();
}

bool IndexedItemContainer::IsAny(int index, bool (IIndexedItem::*test)()) const {
    return std::ranges::any_of(GetItems(index), [&](const auto& item) { return std::invoke(test, *item); });
}

Ref<IIndexedItem> IndexedItemContainer::SetCurrentIndex(int index) {
    // Window 0 may be missing as well. Then the answer is null, and the scripts' text sink stays
    // what it was.
    currentIndex = windows.ContainsKey(index) ? index : 0;
    const auto item = GetCurrentItem();
    if (ScriptRuntime* const scripts = GameApi::GetRuntime(); scripts && item)
        scripts->textSink = item->GetMessagePanel().Get();
    return item;
}

void IndexedItemContainer::SetItemOpacity(int index, float value) {
    // The default changes even when the call is for a single index.
    defaultOpacity = value;
    Tell(index, &IIndexedItem::SetOpacity, value);
}

Vector3 IndexedItemContainer::GetItemLocalPosition(int index) const {
    const auto item = GetItem(index);
    return item ? item->GetGameObject()->GetTransform().LocalPosition() : Vector3();
}

void IndexedItemContainer::SetItemLocalPosition(int index, Vector3 position) {
    if (const auto item = GetItem(index)) item->GetGameObject()->GetTransform().SetLocalPosition(position);
}

void IndexedItemContainer::SetItemName(int index, const std::string& name) {
    if (const auto item = GetItem(index)) item->SetName(name, plateFade);
}

void IndexedItemContainer::ClearItemName(int index) { Tell(index, &IIndexedItem::SetName, "", plateFade); }

std::int32_t IndexedItemContainer::GetItemSpeakerId(int index) const {
    const auto item = GetItem(index);
    return item ? item->GetSpeakerId() : -1;
}

void IndexedItemContainer::SetItemSpeakerId(int index, std::int32_t id) {
    if (const auto item = GetItem(index)) item->SetSpeakerId(id);
}

void IndexedItemContainer::SetItemText(int index, const std::string& text, float revealDuration) {
    if (const auto item = GetItem(index)) item->SetText(text, revealDuration);
}

void IndexedItemContainer::SetItemTextById(int index, std::int32_t textId, float revealDuration) {
    if (const auto item = GetItem(index)) item->SetTextById(textId, revealDuration);
}

// Each frame, and what the player does.

void IndexedItemContainer::Update(float deltaTime) {
    if (!IsIdle() || awaitsPage) return;
    const auto current = GetCurrentItem();
    if (surroundings) surroundings->raycastTarget = current && current->IsShown();
    bool revealing = false;
    for (const auto& [index, item] : windows) {
        item->Tick(deltaTime);
        revealing |= item->IsRevealing();
    }
    // Comes after all windows have ticked, so a reveal that is still running in any of them, not
    // just in the current one, keeps the flag as it is.
    if (!revealing) ThreadStateApi::SetWaitFlag(-1, ThreadStateApi::WaitFlag::DisplayWait, false);
    // The marks take the frame time of `GameTime`, not the step that the windows are given.
    for (const auto& owner : {ownerA, ownerB})
        if (owner) owner->Tick(GameTime::DeltaTime());
}

Ref<IIndexedItem> IndexedItemContainer::FindItemByObject(const Ref<GameObject>& object) const {
    // The surroundings belong to no window of their own, so they are asked about first and stand
    // for the current one.
    if (surroundings && object == Ref(surroundings->gameObject)) return GetCurrentItem();
    // Without an object nothing may match, not even a window that has no content object.
    for (const auto& [index, item] : windows)
        if (object && item->GetContentObject() == object) return item;
    return {};
}

bool IndexedItemContainer::HandleEvent(const UiItemEventRecord& event) {
    // Windows that aren't shown ignore the player. The group below still gets the event in any
    // case.
    if (const auto item = FindItemByObject(event.sender); item && item->IsShown()) {
        if (event.kind == UiEventKind::Submit) OnItemSubmit(*event.sender);
        if (event.kind == UiEventKind::Swipe) OnItemRelayA(*event.sender, *item);
        if (event.kind == UiEventKind::Tap) OnItemRelayC(*event.sender);
    }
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

void IndexedItemContainer::OnItemSubmit(GameObject& sender) {
    if (SceneGeometryHelper::HasWheel()) return;  // the right button was not meant for the window
    const InputButton button = sender.GetComponent<UiPageOwner>()->lastBindingButton;
    if (button == InputButton::South) UiPageManager::KeepConfirmForReading();
    // The advance list is asked first, so a button that is in both lists only goes on.
    if (!OnAdvanceButton(button)) OnHideButton(button);
}

void IndexedItemContainer::OnItemRelayA(GameObject& sender, IIndexedItem& item) {
    // A window that is already put aside ignores swipes, since the same request would toggle it
    // back; a tap does that. A threshold of 0 switches swipes off.
    if (!item.IsSlidIn() || relayThreshold == 0) return;
    const auto swipe = sender.GetComponent<UiItemEventRelayA>();
    const float way = swipe->delta.y;
    // The threshold's sign gives the direction. At -80, a way of -100 is long enough and -60
    // isn't; at 80, a way of 100 is. A swipe of 120 across and -100 down is long enough, but still
    // fails as sideways.
    const bool isLongEnough = relayThreshold < 0 ? way < relayThreshold : way > relayThreshold;
    const bool isSideways = std::abs(swipe->delta.x) > std::abs(way);  // which hurries, or goes back
    // A thing that was pushed has come along.
    if (isLongEnough && !isSideways && !SceneGeometryHelper::IsMovableAt(swipe->currentPosition))
        RequestStep(false);
}

void IndexedItemContainer::OnItemRelayC(GameObject& sender) {
    const auto tap = sender.GetComponent<UiItemEventRelayC>();
    // A tap on a movable thing is left to that thing, as with swipes.
    if (!SceneGeometryHelper::IsMovableAt(tap->currentPosition)) RequestStep(true);
}

// Snapshots.

void IndexedItemContainer::WriteState(ByteStreamWriter& writer) {
    // The order is the count, then index and state of each window, then the current index.
    // `ReadState` has to read in just this order.
    writer.Value(windows.Count());
    for (auto& [index, item] : windows) {
        writer.Value(index);
        item->WriteState(writer);
    }
    writer.Value(currentIndex);
}

Ref<IIndexedItem> IndexedItemContainer::ReadState(ByteStreamReader& reader) {
    std::int32_t count;
    reader.ReadCount(count, sizeof(std::int32_t));
    while (count-- > 0) windows.Get(reader.Read<std::int32_t>())->ReadState(reader);
    // Goes through `SetCurrentIndex` rather than setting the field, so that scripts write into the
    // restored window's panel. The windows with the saved indexes have to be in place before the
    // loop above reads their states.
    return SetCurrentIndex(reader.Read<std::int32_t>());
}

}  // namespace mirelane
