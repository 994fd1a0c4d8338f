#include "engine/scene/component.h"
#include "game/foundation/utilities/indexed_object_array.h"
#include "game/ui/ui_item_event.h"

namespace mirelane {

/// Beside the page manager: the sound that each press has unless an item knows a better one.
class UiPressSounds final : public Component, public IUiPressHandler {
public:
    std::vector<std::string> cueNames;  // by the codes of the presses

    std::string GetCueName(int code) override { return IndexedObjectArray::GetAt(cueNames, code); }

    static void Describe(auto& v) { v.Field("cueNames", &UiPressSounds::cueNames); }
};

static const Registered<UiPressSounds> registeredUiPressSounds;

}  // namespace mirelane
