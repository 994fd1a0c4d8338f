#pragma once

#include "game/foundation/singleton.h"

namespace mirelane {

/// Shows how much time is left for a choice: a line that gets shorter.
class ScriptWindowValue final : public Component {
public:
    Ref<RectTransform> line;  // its full length is the one it has in the prefab

    float value = 1;  // of the whole time
    void SetValue(float newValue);

    void Awake() override;
    static void Describe(auto& v) { v.Field("line", &ScriptWindowValue::line); }

private:
    float fullLength = 0;
};

}  // namespace mirelane
