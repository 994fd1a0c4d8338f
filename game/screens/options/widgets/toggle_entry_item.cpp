/*
 * Decides at Awake whether a toggle counts as unlocked, and gives it pictures to match. SetState
 * needs that result and the layout item found there, so it has to come after Awake. Being locked
 * changes only the pictures.
 */
#include "game/screens/options/widgets/toggle_entry_item.h"

#include <algorithm>

#include "game/platform/system_manager.h"
#include "game/screens/common/ui_window_id.h"
#include "game/screens/days/schedule_name_table.h"

namespace mirelane {

static const Registered<ToggleEntryItem> registeredToggleEntryItem;

static int VariableNamed(std::string_view name) {
    // Scenes are searched first, so a name found in both places means the scene.
    const auto scene = std::ranges::find(ScheduleNameTable, name, &ScheduleNameIndex::name);
    return scene != ScheduleNameTable.end() ? scene->index : static_cast<int>(UiWindowIdText::Parse(name));
}

void ToggleEntryItem::Describe(Description& d) {
    d.Field("key", &ToggleEntryItem::key);
    d.Field("unlockNames", &ToggleEntryItem::unlockNames);
    d.Field("sprites", &ToggleEntryItem::sprites);
}

void ToggleEntryItem::Awake() {
    layoutItem = RequireComponent<UiLayoutMenuItem>(*this);
    index = layoutItem->index;
    try {
        const VariableTable* variables = SystemManager::GetVariableTable();
        // Without a variable table the entry counts as unlocked; with one, an empty list of names
        // leaves it locked.
        unlocked = !variables;
        for (const std::string& name : unlockNames) {
            const int variable = VariableNamed(name);
            // One variable that isn't 0 is enough. Names are looked up even without a table, so an
            // error in one still surfaces.
            unlocked |= variables && variables->GetInt(variable) != 0;
        }
    } catch (const Error& error) {
        throw StateError(std::string(error.what()) + ": nothing can unlock " + ToText());
    }
}

void ToggleEntryItem::SetState(bool on) {
    const auto layout = [this](bool state) {
        MenuLinkRecord record;
        record.enabled = true;
        // The order of the sprites matters: locked and on is 2 * 0 + 1 = 1, unlocked and off is 2
        // * 1 + 0 = 2.
        record.sprites.normal = At(sprites, 2 * unlocked + state);
        return record;
    };
    layoutItem->SetOnAltLayout(layout(true));
    layoutItem->SetOffAltLayout(layout(false));
    layoutItem->BuildLayouts();
    layoutItem->SetOnImmediate(on);
}

}  // namespace mirelane
