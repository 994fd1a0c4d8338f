#pragma once

#include <string>

#include "engine/scene/scene.h"
#include "game/audio/cue_group.h"

namespace mirelane {

/// What the interface sounded like last.
inline std::string LastSound() {
    for (const Transform* root : Scene::Roots())
        if (const auto cues = root->FindBelow<CueGroup>(true))
            if (const auto clip = cues->FindBelow<AudioSource>(true)->Clip()) return clip->name;
    return "";
}

}  // namespace mirelane
