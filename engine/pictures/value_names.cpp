/*
 * Looks a material value up by its place in materialValues, so that table must keep the order of
 * the enum.
 */
#include "engine/pictures/value_names.h"

namespace engine {

static_assert(materialValues.size() == static_cast<std::size_t>(MaterialValue::OutlineAmount) + 1);

std::optional<MaterialValue> FindMaterialValue(std::string_view name) {
    for (std::size_t i = 0; i < materialValues.size(); ++i)
        if (materialValues[i].name == name) return static_cast<MaterialValue>(i);
    return {};
}

}  // namespace engine
