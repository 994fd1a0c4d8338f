#pragma once

#include "game/ui/controller_group.h"

namespace mirelane {

/// Has the stage stand still, with its effects, or go on.
void PauseStage(bool pause);

/// On the object of an EffectPausePage: runs it.
struct IEffectTarget : IMenuItemHandler {
    virtual bool IsOpen() const = 0;
    /// The frame's work, while the page can be seen, and the end of the frame.
    virtual void Step(float deltaTime) = 0;
    virtual void Reset() = 0;
};

/// The group of a page that has the stage stand still, with its effects, for as long as it is there.
class EffectPausePage final : public ControllerGroup<IEffectTarget> {
public:
    bool IsContentDone() const { return IsOpen(); }

    void Initialise() override;
    void Release() override;
};

}  // namespace mirelane
