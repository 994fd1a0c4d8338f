#pragma once

#include <string_view>

namespace mirelane {

class SceneObject;

/// Lets a developer adjust the actors while the game runs: left and right choose one, up and down what to
/// change, and the wheel changes it while one of the keys below is held; with the right button, in larger
/// steps. It tells of all that in the overlay's message.
class DebugTransformController {
public:
    static constexpr std::string_view DebugEditKeyA = "1", DebugEditKeyB = "2", DebugEditKeyC = "3",
                                      DebugEditKeyD = "4", DebugEditKeyE = "5", DebugEditKeyF = "6";
    enum Mode { SelectMode, ScaleMode, RotateMode, ColourMode, TimelineMode };

    int slot = 0;
    Mode mode = SelectMode;
    /// Nothing was changed in this frame.
    bool idle = true;

    /// One frame; false when the developer has had enough.
    bool Step();
    void ApplyMode();
    void ShowStatus() const;

private:
    void EditScale(SceneObject& actor);
    void EditRotation(SceneObject& actor);
    void EditColour(SceneObject& actor);
    void EditTimeline(SceneObject& actor);
    /// While the key is held the wheel turns the value, and the answer is true.
    bool Turn(std::string_view key, float& value, float least, float most);
};

}  // namespace mirelane
