#pragma once

#include <functional>

#include "engine/scene/game_object.h"
#include "engine/tasks/task.h"
#include "game/resources/localized_asset_ref.h"
#include "game/ui/menus/ui_menu_map.h"

namespace mirelane {

enum class UiPageChange;
class AssetHandle;
class UiItemGroup;

/// Where the content of a page comes from.
using UiPageOptions = LocalizedAssetRef;

/// A page only ever goes forward.
enum class UiPageState {
    Destroyed,
    Created,
    Building,
    Built,
    Opening,
    Open,
    Closing,
    Closed,
    Reserved,
    Cancelled,  // closed while it was being built; the build still has to end
    Finished,
};

struct UiPageStateInfo {
    bool interactive;  // may take the pointers
    bool visible;

    static constexpr UiPageStateInfo Of(UiPageState state) {
        return {state == UiPageState::Open, state >= UiPageState::Opening && state <= UiPageState::Closed};
    }
};

/// One unit of the interface on the screen: a root, under it the content, and around that the layers that
/// catch the pointers. The page manager makes, orders and drives pages; everybody else addresses one by its
/// content.
class UiPage final : public Asset, public UiMenuMap {
public:
    explicit UiPage(UiPageOptions options);
    ~UiPage() override;

    const UiPageOptions options;
    Ref<GameObject> root;
    Ref<UiItemGroup> content;
    int sortOrder = -1;
    /// While it is set the page is not shown: time to hand something over to its content.
    bool hold = false;
    /// Called once with the content's object, before the page is shown.
    std::function<void(GameObject&)> builtCallback;

    /// A component on the content's object; null without content.
    template <class T>
    Ref<T> GetPageComponent() const {
        return content ? ContentObject().GetComponent<T>() : nullptr;
    }

    UiPageState State() const { return state; }
    /// Its content is there, with all layers.
    bool IsBuilt() const { return built; }
    /// It was given no prefab, or none was found: its content is a bare group.
    bool IsEmpty() const { return empty; }
    bool IsBuilding() const { return state <= UiPageState::Building || state == UiPageState::Cancelled; }

    Task<> BuildAsync();
    /// Looks for the items of its content once more, and binds them to the page.
    void BuildItemMap();
    /// False for a state that it has reached or passed.
    bool SetState(UiPageState newState);
    /// False when it isn't built, or was closed meanwhile.
    bool Show();
    /// False when it was closed before.
    bool Close();
    /// It is never shown, or goes without a transition.
    void Cancel();
    /// Goes on to open, or closed, as soon as the content has come or gone.
    void AdvanceTransition();
    /// Takes everything away from the screen.
    void Destroy();

    // What the pages above leave of it.
    bool IsContentShown() const;
    void SetContentShown(bool shown);
    void SetShielded(bool shielded);
    /// False shields the page, whatever lies above.
    void SetInputAllowed(bool allowed);
    bool AcceptsInput() const;
    bool IsVisibleThroughAbove() const;
    bool IsReachableThroughAbove() const;

    /// The pages that are drawn next to this one, and the class names of their contents.
    Ref<UiPage> pageAbove, pageBelow;
    std::string aboveContentName, belowContentName;
    // Its content hears of a name that has changed.
    void UpdateAboveContentName();
    void UpdateBelowContentName();
    void Tell(UiPageChange change);

    /// How often it keeps all pointers away: at most once.
    int inputHolds = 0;

private:
    GameObject& ContentObject() const;
    Task<> Build();
    Task<> LoadPrefab();
    void MakeContent(const Ref<GameObject>& prefab);
    void MakeLayers();
    void UpdateContentName(std::string& known, const Ref<UiPage>& neighbour, UiPageChange change);
    bool AllAboveHave(bool UiItemGroup::*option) const;

    UiPageState state = UiPageState::Created;
    bool built = false, empty = false;
    Owned<AssetHandle> loaded;
    Ref<GameObject> shieldLayer;
    bool shieldRequested = false;
    bool inputAllowed = true;
};

}  // namespace mirelane
