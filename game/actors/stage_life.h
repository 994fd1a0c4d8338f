#pragma once

#include "game/actors/script_display_object.h"

namespace mirelane {

/// The life of an actor or an effect. It gets ready unseen, appears when it is told to, and leaves in the way
/// that a script chooses.
class StageLife : public IScriptDisplayObject {
public:
    bool activated = false;  // ready to appear
    bool revealRequested = false;
    bool endRequested = false;
    bool ended = false;  // whoever made it takes it away
    bool dismissed = false;
    bool hidden = false;

    /// Ends what belongs to it: what it was to replace.
    virtual void DetachChildLink() = 0;

    void Dismiss(std::int32_t mode) override {
        if (mode == 1) {
            dismissed = true;
        } else if (mode == 2) {
            hidden = true;
        } else if (mode == 0 || hidden) {
            endRequested = true;
            DetachChildLink();
        }
    }
    bool IsActivated() const override { return activated; }
    void RequestReveal() override { revealRequested = true; }
    bool IsSaved() const override { return !endRequested && !ended && !dismissed && !hidden; }
};

}  // namespace mirelane
