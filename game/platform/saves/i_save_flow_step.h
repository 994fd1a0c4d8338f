#pragma once

namespace mirelane {

/// Shows that a save or a load is under way.
struct ISaveFlowStep {
    virtual ~ISaveFlowStep() = default;
    virtual void Show(float fadeSeconds) = 0;
    virtual void Hide(float fadeSeconds) = 0;
    virtual void Step(float deltaTime) = 0;
    virtual bool IsShown() = 0;
    virtual bool IsHiding() = 0;
};

}  // namespace mirelane
