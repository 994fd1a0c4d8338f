#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/game_object.h"

namespace engine {

/// One field and its values over time.
class ClipTrack {
public:
    std::string path;                     // of the object, from the one that plays the clip
    const ComponentType* type = nullptr;  // of the component with the field
    float end = 0;                        // when the last value is reached

    virtual ~ClipTrack() = default;
    /// `part` from 0 to 1 says how far the field goes there from the value it has.
    virtual void Show(Component& component, float time, float part) const = 0;
};

/// Fields that change over time: places, colours, pictures. It is a `.clip` file; content/README.md shows how
/// they are written.
class AnimationClip final : public Asset {
public:
    float length = 0;  // seconds
    bool loop = false;
    std::vector<std::unique_ptr<const ClipTrack>> tracks;
};

/// A clip at work on an object and those below it.
class PlayingClip {
public:
    PlayingClip(Ref<AnimationClip> clip, const GameObject& object);

    Ref<AnimationClip> clip;
    float time = 0;  // seconds since it began
    /// How much of it is seen where several clips play together.
    float weight = 1;

    void Show(float part) const;

private:
    std::vector<Ref<Component>> targets;  // one for each track, null where the object lacks it
};

}  // namespace engine
