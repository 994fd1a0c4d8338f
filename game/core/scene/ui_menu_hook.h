#pragma once

#include "game/ui/ui_item_event.h"

namespace mirelane {

class ScreenBase;

/// The behaviour of the system screen, the one that all others come back to. It stands beside the screen's
/// group; `SystemApi::GetScreenComponent` finds it.
struct IUiMenuHook {
    virtual ~IUiMenuHook() = default;

    /// What `SystemApi::OpenWindowAsync` was given, once the screen is there.
    virtual void Begin(const std::string& startName, const std::string& argument) = 0;
    virtual bool IsOpen() const = 0;
    virtual void RequestClose() = 0;
    virtual Ref<GameObject> GetRoot() = 0;

    virtual void Step(float deltaTime) = 0;
    virtual void Reset() = 0;
    virtual bool OnGesture(const UiItemEventRecord& event) = 0;
};

}  // namespace mirelane
