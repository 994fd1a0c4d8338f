#pragma once

#include "engine/base/math.h"
#include "engine/pictures/texture.h"
#include "game/foundation/byte_stream.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// On what lies over the whole screen: covers it with a colour and takes that away again. Durations are
/// seconds; 0 is at once.
struct IUiModalHandler {
    virtual ~IUiModalHandler() = default;

    virtual void SetActive(bool on) = 0;
    virtual bool IsActive() = 0;
    /// Still fading.
    virtual bool IsBusy() = 0;
    /// How much is seen of the cover, on top of what its fades make of it.
    virtual void SetLevel(float level) = 0;

    virtual void Cover(Color color, float duration) = 0;
    virtual void Uncover(Color color, float duration) = 0;
    // The same with a picture, as it is at this moment.
    virtual void CaptureCover(const Ref<Texture>& picture, float duration) = 0;
    virtual void CaptureUncover(const Ref<Texture>& picture, float duration) = 0;
    /// While the screen is covered.
    virtual void FadeColour(Color from, Color to, float duration) = 0;
    virtual void Stop() = 0;

    virtual void WriteState(ByteStreamWriter& writer) = 0;
    virtual void ReadState(ByteStreamReader& reader) = 0;
};

}  // namespace mirelane
