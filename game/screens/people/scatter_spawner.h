#pragma once

#include "engine/scene/game_object.h"
#include "game/ui/ui_item_event.h"

namespace mirelane {

class ScatterBoardScreen;

/// Lets things fall across a board, one for each press. It is the menu handler of those that fall, too.
class ScatterSpawner final : public Component, public IMenuItemHandler {
public:
    Ref<ScatterBoardScreen> board;
    /// Has a ScatterElement. Without one nothing falls.
    Ref<GameObject> elementPrefab;
    /// Its children are the pool.
    Ref<GameObject> elementParent;
    /// The picture that the board shows.
    int variant = 0;

    void Spawn();
    /// Once a frame; it also listens for the key.
    void SetVariant(int newVariant);
    /// Spawns when something is pressed down or submitted. Never takes the event.
    bool OnPress(const UiItemEventRecord& event);
    bool OnItemEvent(const UiItemEventRecord& event) override { return OnPress(event); }

    static void Describe(Description& d);
};

}  // namespace mirelane
