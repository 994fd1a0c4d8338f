#pragma once

#include <functional>

#include "engine/tasks/task.h"
#include "game/foundation/keyed_table.h"
#include "game/foundation/utilities/saved_object_states.h"
#include "game/ui/gestures/ui_pointer_owner.h"
#include "game/ui/ui_button_item.h"

namespace mirelane {

/// What can happen to the page that shows a group.
enum class UiPageChange {
    Opened,
    Shown,         // it lay hidden under others before
    Reachable,     // it lay out of the pointers' reach before
    AboveChanged,  // the names of its neighbours' contents stand on the page
    BelowChanged,
};

/// At the root of everything that a page shows: knows the items below it, hands events on to them, and tells
/// the page how it wants to be shown. Screens derive their own group from it, or take a ControllerGroup.
class UiItemGroup : public UiButtonItem {
public:
    UiItemGroup() { repeats = true; }  // a click beside the items opens nothing

    std::string groupName;
    /// The sort order of its page, once that is being built.
    int sortOrder = -1;

    // How its page gets along with others.
    bool showsPagesBelow = false;
    /// The pages below can still be used. The story stands still under a page without it.
    bool letsInputThrough = false;
    /// Has a layer behind it that follows the pointers. It takes them, too, unless they go through the page.
    bool hasBackground = false;
    /// Pages below hear nothing of the pointers.
    bool isModal = false;
    /// Is built, and shown, while the screen is still being covered. The second one also opens menu input
    /// when it is shown.
    bool buildsDuringFade = false;
    bool opensDuringFade = false;
    /// Consists of renderers, not of graphics: it lies under the pages' other root.
    bool hasRenderers = false;

    // What a covered screen does about it.
    bool fadeInWhenBuilt = true;
    bool fadeInAfterClose = false;
    /// Whether what was loaded for it goes with it at once.
    bool releasesAssets = false;

    /// Hears the keys that nobody else wanted.
    Ref<UiMenuItem> defaultItem;
    /// Called when the window that it is gets closed.
    std::function<void(GameObject&)> closedCallback;
    /// Makes the call only once, whoever closes the window again.
    void InvokeCloseHook();

    /// Looks for the items below it once more. Inactive ones don't count. With `skipScan` it knows none.
    void BuildItemMap(bool skipScan = false);
    /// Null when none lies on that object.
    Ref<UiButtonItem> FindItem(const Ref<GameObject>& object) const {
        return object ? items.TryGetOrNull(object) : nullptr;
    }

    /// The layers of the page that hear the pointers beside the items, and the one that does so now.
    std::vector<Ref<UiPointerOwner>> cursors;
    void AddCursor(const Ref<UiPointerOwner>& cursor);
    /// Makes this layer the only one of them.
    void SetCursor(const Ref<UiPointerOwner>& cursor);
    Ref<UiPointerOwner> GetFirstActiveItem() const;
    bool IsCursor(const Ref<GameObject>& object) const;

    /// Null while no page shows it.
    Ref<UiPage> GetOwnerPage() const;
    /// It has a page, and nothing shields that.
    bool OwnerPageAcceptsInput() const;
    /// False only while the page that it has found is not built.
    bool IsOwnerPageReady() const;
    /// False shields its page, whatever lies above.
    void SetPageInputAllowed(bool allowed) const;
    /// Its items can be seen: no page above hides them.
    bool IsIdle() const { return !stateTables.empty() && stateTables.front()->IsEmpty(); }
    /// What hides it without putting it to sleep. Empty before its first frame; then it is put to sleep.
    std::vector<std::unique_ptr<SavedObjectStates>> stateTables;
    template <std::derived_from<SavedObjectStates> T>
    void AddStateTable() {
        stateTables.push_back(std::make_unique<T>());
    }
    /// For a group of graphics that has renderers too: they are hidden with it.
    void AddRendererStateTable();

    /// Hands the event on to the item that it happened to.
    bool HandleEvent(const UiItemEventRecord& event) override;

    /// A window that isn't open any more is closed with its page.
    virtual bool IsOpen() const { return initialised; }
    virtual void RequestClose() { initialised = false; }
    /// For contents that come and go with an animation.
    virtual bool HasOpened() const { return true; }
    virtual bool HasClosed() const { return true; }
    /// The page waits for it before it opens.
    virtual Task<> WaitReadyAsync();
    virtual void OnPageChange(UiPageChange) {}
    virtual void OnBroadcast(const Ref<Object>& /*first*/, const Ref<Object>& /*second*/) {}

    /// The group's frame, and its end. Subclasses do their own work after it, while `IsIdle`.
    virtual void NotifyAllItems();
    virtual void ResetAllItemStates();
    void ApplyPendingState() final { NotifyAllItems(); }
    void ResetState() final { ResetAllItemStates(); }

    void Initialise() override;
    void BindCanvas() override;

    static void Describe(Description& d);

protected:
    bool initialised = false;

private:
    KeyedTable<Ref<GameObject>, Ref<UiButtonItem>> items;
    mutable Ref<UiPage> ownerPage;
};

}  // namespace mirelane
