#pragma once

#include <memory>

#include "engine/scene/ref.h"
#include "game/audio/audio_clip_info.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// An actor whose mouth follows a voice.
struct ISpeaker {
    virtual ~ISpeaker() = default;
    /// Its voice waits until it is on the stage.
    virtual bool IsOnStage() = 0;
    /// Null closes the mouth.
    virtual void SetLipSyncVoice(std::shared_ptr<const AudioClipInfo> voice) = 0;
};

/// Finds them by the keys that scripts and voices give; null for one that neither is there nor may be about
/// to come. Whoever is `Story::objects` has this, too.
struct ISpeakers {
    virtual ~ISpeakers() = default;
    virtual Ref<ISpeaker> FindSpeaker(std::int32_t key) = 0;
};

}  // namespace mirelane
