#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/interface/graphic.h"
#include "game/message/window/i_indexed_item.h"
#include "game/ui/ui_item_group.h"

namespace mirelane {

/// What the page of the message windows shows: the windows by index, and two marks. It turns what the player
/// does to a window into the story's next step, and lets scripts go on when a line's text is complete.
class IndexedItemContainer final : public UiItemGroup {
public:
    // Set by the prefab.

    /// A swipe that goes further down, or up for a number above 0, puts the windows aside.
    float relayThreshold = -80;
    std::vector<InputButton> advanceButtons{InputButton::South, InputButton::Down};
    std::vector<InputButton> hideButtons{InputButton::East};
    /// Fills the screen behind the windows, and hears the pointers for the current one while that is shown.
    Ref<Graphic> surroundings;

    // The windows. An index below 0 means all of them for what is done to them, and the current one for what
    // is asked or written.

    /// It becomes a child, in place of the window that had the index.
    void AddItem(int index, const Ref<IIndexedItem>& item);
    void RemoveItem(int index);
    /// Null for an index that isn't there.
    Ref<IIndexedItem> GetItem(int index) const;
    Ref<IIndexedItem> GetCurrentItem() const { return GetItem(currentIndex); }
    /// The window that hears the pointers through that object.
    Ref<IIndexedItem> FindItemByObject(const Ref<GameObject>& object) const;
    int GetCurrentIndex() const { return currentIndex; }
    /// What scripts write goes to this window from now on. An index that isn't there is 0.
    Ref<IIndexedItem> SetCurrentIndex(int index);

    void ShowItem(int index, float duration) { Tell(index, &IIndexedItem::Show, duration); }
    void HideItem(int index, float duration) { Tell(index, &IIndexedItem::Hide, duration); }
    void SlideInItem(int index, float duration) { Tell(index, &IIndexedItem::SlideIn, duration); }
    void SlideOutItem(int index, float duration) { Tell(index, &IIndexedItem::SlideOut, duration); }
    bool IsItemFading(int index) const { return IsAny(index, &IIndexedItem::IsFading); }
    /// Also for windows that come later.
    void SetItemOpacity(int index, float value);
    Vector3 GetItemLocalPosition(int index) const;
    void SetItemLocalPosition(int index, Vector3 position);

    void SetItemName(int index, const std::string& name);
    void ClearItemName(int index);
    std::int32_t GetItemSpeakerId(int index) const;
    void SetItemSpeakerId(int index, std::int32_t id);
    void SetItemText(int index, const std::string& text, float revealDuration);
    void SetItemTextById(int index, std::int32_t textId, float revealDuration);
    void ClearItem(int index, bool now, bool withName) { Tell(index, &IIndexedItem::Clear, now, withName); }
    bool IsItemRevealing(int index) const { return IsAny(index, &IIndexedItem::IsRevealing); }
    void ShowItemWaitMark(int index) { Tell(index, &IIndexedItem::ShowWaitMark); }
    /// The player has gone on: the mark goes.
    void NotifyAdvance(int index) { Tell(index, &IIndexedItem::HideWaitMark); }

    // The marks that tell how the story goes on. They become children, too.

    Ref<IIndexedItemOwner> GetOwnerA() const { return ownerA; }
    Ref<IIndexedItemOwner> GetOwnerB() const { return ownerB; }
    void SetOwnerA(const Ref<IIndexedItemOwner>& owner) { SetOwner(ownerA, owner); }
    void SetOwnerB(const Ref<IIndexedItemOwner>& owner) { SetOwner(ownerB, owner); }
    void ClearOwnerA() { ClearOwner(ownerA); }
    void ClearOwnerB() { ClearOwner(ownerB); }

    /// When it is filled: waits for its page, and makes its items known there. It stands still until then.
    Task<> InitAsync();
    /// Looks for the items anew, also on the page, after a window or a mark has come or gone.
    void RebuildItemMaps();

    // Each makes its request, and answers true, for a button of its list.
    bool OnAdvanceButton(InputButton button);
    bool OnHideButton(InputButton button);

    /// The story's frame.
    void Update(float deltaTime);
    bool HandleEvent(const UiItemEventRecord& event) override;

    void WriteState(ByteStreamWriter& writer);
    /// Answers the current window.
    Ref<IIndexedItem> ReadState(ByteStreamReader& reader);

    void Initialise() override;
    static void Describe(Description& d);

private:
    /// The window at the index, or all of them below 0.
    std::vector<Ref<IIndexedItem>> GetItems(int index) const;
    template <class Call, class... Arguments>
    void Tell(int index, Call call, const Arguments&... arguments) {
        for (const auto& item : GetItems(index)) std::invoke(call, *item, arguments...);
    }
    bool IsAny(int index, bool (IIndexedItem::*test)()) const;

    void SetOwner(Ref<IIndexedItemOwner>& slot, const Ref<IIndexedItemOwner>& owner);
    void ClearOwner(Ref<IIndexedItemOwner>& owner);

    // A button, a swipe and a tap on a window that is shown.
    void OnItemSubmit(GameObject& sender);
    void OnItemRelayA(GameObject& sender, IIndexedItem& item);
    void OnItemRelayC(GameObject& sender);

    KeyedTable<int, Ref<IIndexedItem>> windows;
    Ref<IIndexedItemOwner> ownerA, ownerB;
    bool awaitsPage = false;
    int currentIndex = 0;
    float defaultOpacity = 1;
};

}  // namespace mirelane
