#pragma once

#include "game/foundation/singleton.h"
#include "game/message/choices/i_script_choice.h"

namespace mirelane {

/// Shows how much time is left for a choice: a line that gets shorter.
class ScriptWindowValue final : public Component, public IScriptWindowAddon {
public:
    Ref<RectTransform> line;  // its full length is the one it has in the prefab

    float value = 1;  // of the whole time
    bool changed = false;
    void SetValue(float newValue) override;
    void ClearChanged() { changed = false; }

    Ref<GameObject> GetGameObject() const override { return gameObject; }
    void WriteState(ByteStreamWriter& writer) override { writer.Value(value); }
    void ReadState(ByteStreamReader& reader) override { SetValue(reader.Read<float>()); }

    void Awake() override;
    static void Describe(auto& v) { v.Field("line", &ScriptWindowValue::line); }

private:
    float fullLength = 0;
};

}  // namespace mirelane
