#pragma once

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

    /// One of its own children. It takes the place of the window that had the index.
    void AddItem(int index, const Ref<IIndexedItem>& item);
    void RemoveItem(int index);
    /// Below 0: the current one. Null for an index that isn't there.
    Ref<IIndexedItem> GetItem(int index) const;
    /// The one at the index; below 0, all.
    std::vector<Ref<IIndexedItem>> GetItems(int index) const;
    int GetCurrentIndex() const { return currentIndex; }
    /// What scripts write goes to this window from now on. An index that isn't there is 0.
    void SetCurrentIndex(int index);
    /// Also for windows that come later.
    void SetItemOpacity(int index, float value);

    /// The marks that tell how the story goes on.
    Ref<IIndexedItemOwner> ownerA, ownerB;
    void ClearOwnerA() { ClearOwner(ownerA); }
    void ClearOwnerB() { ClearOwner(ownerB); }
    /// Its own and its page's, after a window or a mark has come or gone.
    void RebuildItemMaps();

    // Each makes its request, and answers true, for a button of its list.
    bool OnAdvanceButton(InputButton button);
    bool OnHideButton(InputButton button);

    /// The story's frame.
    void Update(float deltaTime);
    bool HandleEvent(const UiItemEventRecord& event) override;

    void WriteState(ByteStreamWriter& writer);
    void ReadState(ByteStreamReader& reader);

    void Initialise() override;
    static void Describe(Description& d);

private:
    void ClearOwner(Ref<IIndexedItemOwner>& owner);
    Ref<IIndexedItem> FindItemByObject(const Ref<GameObject>& object) const;
    void TakeRequest(const UiItemEventRecord& event);

    KeyedTable<int, Ref<IIndexedItem>> windows;
    int currentIndex = 0;
    float defaultOpacity = 1;
};

}  // namespace mirelane
