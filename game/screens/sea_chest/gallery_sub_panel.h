#pragma once

#include "game/ui/menus/ui_menu_item_group.h"

namespace mirelane {

/// The sketchbook's contents: a group of items within that of its page, which lies beside this.
class GallerySubPanel final : public Component {
public:
    /// Null: none of its items has the keys.
    void SetCurrentItem(const Ref<UiMenuItem>& item);

    void Awake() override;

private:
    Ref<UiMenuItemGroup> menuGroup;
};

}  // namespace mirelane
