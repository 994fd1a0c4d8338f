#pragma once

#include "engine/base/math.h"
#include "game/foundation/byte_stream.h"

namespace mirelane {

/// On what lies over the whole screen: covers it with a colour and takes that away again. Durations are
/// seconds; 0 is at once.
struct IUiModalHandler {
    virtual ~IUiModalHandler() = default;

    virtual void SetActive(bool on) = 0;
    virtual bool IsActive() = 0;
    /// Still fading.
    virtual bool IsBusy() = 0;

    virtual void Cover(Color color, float duration) = 0;
    virtual void Uncover(Color color, float duration) = 0;
    /// While the screen is covered.
    virtual void FadeColour(Color from, Color to, float duration) = 0;
    virtual void Stop() = 0;

    virtual void WriteState(ByteStreamWriter& writer) = 0;
    virtual void ReadState(ByteStreamReader& reader) = 0;
};

}  // namespace mirelane
