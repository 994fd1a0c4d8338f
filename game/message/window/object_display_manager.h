#pragma once

#include <string>
#include <vector>

#include "game/foundation/singleton.h"
#include "game/message/window/indexed_item_container.h"
#include "game/ui/ui_page.h"

namespace mirelane {

/// Opens the page with the story's message windows, and is the way to them for the whole game. Without an
/// open page nothing happens, and the answers are the plain defaults.
///
/// What the entries for the windows do, and what their indices mean, is told in IndexedItemContainer.
class ObjectDisplayManager final : public SingletonBehaviour<ObjectDisplayManager>, public IStoryMessages {
public:
    // Set by the scene.

    Ref<IndexedItemContainer> containerPrefab;
    /// Prefabs by name, of the resident assets: the message windows by index, the first one also for all that
    /// the list leaves out, and the marks for going on by itself and for skipping.
    std::vector<std::string> itemPrefabs;
    std::string ownerAPrefab, ownerBPrefab;
    int itemCount = 4;

    /// Null while no page is open.
    Ref<IndexedItemContainer> container;

    static Ref<IIndexedItem> GetItem(int index) { return Ask(Ref<IIndexedItem>(), &Windows::GetItem, index); }
    static Ref<IIndexedItem> GetCurrentItem() { return Ask(Ref<IIndexedItem>(), &Windows::GetCurrentItem); }
    static int GetCurrentIndex() { return Ask(-1, &Windows::GetCurrentIndex); }
    static void SetCurrentIndex(int index) { Tell(&Windows::SetCurrentIndex, index); }

    static void ShowItem(int index, float duration) { Tell(&Windows::ShowItem, index, duration); }
    static void HideItem(int index, float duration) { Tell(&Windows::HideItem, index, duration); }
    static void SlideInItem(int index, float duration) { Tell(&Windows::SlideInItem, index, duration); }
    static void SlideOutItem(int index, float duration) { Tell(&Windows::SlideOutItem, index, duration); }
    static bool IsItemFading(int index) { return Ask(false, &Windows::IsItemFading, index); }
    static void SetItemOpacity(int index, float value) { Tell(&Windows::SetItemOpacity, index, value); }
    static Vector3 GetItemLocalPosition(int index) {
        return Ask(Vector3(), &Windows::GetItemLocalPosition, index);
    }
    static void SetItemLocalPosition(int index, Vector3 position) {
        Tell(&Windows::SetItemLocalPosition, index, position);
    }

    static void SetItemName(int index, const std::string& name) { Tell(&Windows::SetItemName, index, name); }
    static void ClearItemName(int index) { Tell(&Windows::ClearItemName, index); }
    static std::int32_t GetItemSpeakerId(int index) { return Ask(-1, &Windows::GetItemSpeakerId, index); }
    static void SetItemSpeakerId(int index, std::int32_t id) { Tell(&Windows::SetItemSpeakerId, index, id); }
    static void SetItemText(int index, const std::string& text, float revealDuration) {
        Tell(&Windows::SetItemText, index, text, revealDuration);
    }
    static void SetItemTextById(int index, std::int32_t textId, float revealDuration) {
        Tell(&Windows::SetItemTextById, index, textId, revealDuration);
    }
    static void ClearItem(int index, bool now, bool withName) {
        Tell(&Windows::ClearItem, index, now, withName);
    }
    static bool IsItemRevealing(int index) { return Ask(false, &Windows::IsItemRevealing, index); }
    static void ShowItemWaitMark(int index) { Tell(&Windows::ShowItemWaitMark, index); }
    static void NotifyAdvance(int index) { Tell(&Windows::NotifyAdvance, index); }

    static Ref<IIndexedItemOwner> GetOwnerA() { return Ask(Ref<IIndexedItemOwner>(), &Windows::GetOwnerA); }
    static Ref<IIndexedItemOwner> GetOwnerB() { return Ask(Ref<IIndexedItemOwner>(), &Windows::GetOwnerB); }

    // The page.

    /// In place of one that is open. Done when its windows are there.
    Task<> OpenAsync();
    void ClosePage();
    static bool IsOpen() { return With<ObjectDisplayManager>(false, &ObjectDisplayManager::isOpen); }
    static void SendPageState(UiPageState state);
    /// Reads once the page is open.
    Task<> RestoreAsync(SharedReader reader);

    // Each takes the place of the one that the page has. An index that is not below `itemCount` is an error.
    void CreateItem(int index);
    void CreateOwnerA();
    void CreateOwnerB();

    void RemoveItem(int index);
    void ClearOwnerA();
    void ClearOwnerB();

    // As the story's messages.

    void OpenPage() override { OpenAsync(); }
    bool IsPageOpen() override { return isOpen; }
    bool HasPageFailed() override { return !page; }
    IStoryLine* CurrentLine() override;
    void SelectFirstLine() override;
    void HideWaitMarks() override { NotifyAdvance(-1); }
    void ShowAdvanceMode(bool autoRunning, bool skipping, float skipSpeed) override;

    void Step(float deltaTime) override;
    void Clear() override { ClosePage(); }
    void WriteState(ByteStreamWriter& writer) override;
    Task<> ReadStateAsync(SharedReader reader) override { return RestoreAsync(std::move(reader)); }

    void Awake() override;
    void OnDestroy() override;
    static void Describe(Description& d);

private:
    using Windows = IndexedItemContainer;

    // The entries for the windows go on to those of the open page.
    static Ref<Windows> Container() {
        return With<ObjectDisplayManager>(Ref<Windows>(), &ObjectDisplayManager::container);
    }
    template <class Result>
    static Result Ask(Result fallback, auto entry, const auto&... arguments) {
        const auto open = Container();
        return open ? std::invoke(entry, *open, arguments...) : fallback;
    }
    static void Tell(auto entry, const auto&... arguments) {
        if (const auto open = Container()) std::invoke(entry, *open, arguments...);
    }

    Task<> Open(Ref<UiPage> opened);

    Ref<UiPage> page;
    bool isOpen = false;
};

}  // namespace mirelane
