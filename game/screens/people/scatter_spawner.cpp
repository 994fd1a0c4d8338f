/*
 * Takes an element from the pool under `elementParent` and sets it up with the board's kind and
 * the picture last handed to SetVariant. A press reaches it through OnPress, the west button
 * through SetVariant, and both end in Spawn.
 */
#include "game/screens/people/scatter_spawner.h"

#include "game/input/input_manager.h"
#include "game/screens/people/people_helpers.h"
#include "game/screens/people/scatter_board_screen.h"
#include "game/screens/people/scatter_element.h"

namespace mirelane {

static const Registered<ScatterSpawner> registeredScatterSpawner;

void ScatterSpawner::Describe(Description& d) {
    d.Field("board", &ScatterSpawner::board);
    d.Field("elementPrefab", &ScatterSpawner::elementPrefab);
    d.Field("elementParent", &ScatterSpawner::elementParent);
}

void ScatterSpawner::Spawn() {
    if (!elementPrefab) return;
    const GameObject& element = TakeFromPool(elementPrefab, *elementParent);
    RequireComponent<ScatterElement>(element.GetTransform())->Setup(board->boardKind, *this, variant);
    board->RebuildItemMaps();  // it can be pressed
}

void ScatterSpawner::SetVariant(int newVariant) {
    // Stored before the key is read, so that what falls in this frame already has the new picture.
    variant = newVariant;
    if (!board->IsOwnerPageHidden()) return;  // a question above it has the keys
    if (InputManager::IsPressedButton(0, InputButton::West)) Spawn();
}

bool ScatterSpawner::OnPress(const UiItemEventRecord& event) {
    if (event.kind == UiEventKind::PointerDown || event.kind == UiEventKind::Submit) Spawn();
    return false;
}

}  // namespace mirelane
