#pragma once

namespace mirelane {

/// What the window of a backdrop does for MenuBackdrop, which also keeps its time.
struct IBackdropContent {
    virtual ~IBackdropContent() = default;

    /// Begins to give the screen free, over that many seconds.
    virtual void Hide(float fadeTime) = 0;
    /// Begins to cover it.
    virtual void Show(float fadeTime) = 0;
    /// Closes the window.
    virtual void Close() = 0;
    virtual void Update(float dt) = 0;
    /// It is still coming or going.
    virtual bool IsBusy() const = 0;
};

}  // namespace mirelane
