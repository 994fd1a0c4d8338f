#pragma once

#include "game/foundation/byte_stream.h"

namespace mirelane {

/// What the running story asks of the saves.
struct IStorySaves {
    virtual ~IStorySaves() = default;
    virtual void RequestThumbnailCapture(bool fromCamera) = 0;
    /// Forgets a save or load that has been dealt with.
    virtual void ResetPending() = 0;
    /// The state of a save that waits to be restored, or null.
    virtual const Bytes* PendingLoadData() = 0;
};

}  // namespace mirelane
