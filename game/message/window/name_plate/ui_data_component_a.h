#pragma once

#include "engine/scene/game_object.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// A number and two objects that a prefab keeps for whoever looks them up.
class UiDataComponentA final : public Component {
public:
    int value = 0;
    Ref<GameObject> first, second;

    static void Describe(auto& v) {
        v.Field("value", &UiDataComponentA::value);
        v.Field("first", &UiDataComponentA::first);
        v.Field("second", &UiDataComponentA::second);
    }
};

}  // namespace mirelane
