#pragma once

#include <memory>

#include "game/ui/ui_item_event.h"

namespace mirelane {

class ParameterStore;

/// The behaviour of the system screen, the one that a story is played on. It stands beside the screen's
/// group, a UiScreenD; `SystemApi::GetScreenComponent` finds it.
struct IUiMenuHook {
    virtual ~IUiMenuHook() = default;

    /// Its start, with what `SystemApi::OpenWindowAsync` was given. (`Start` is the engine's message.)
    virtual void Begin(const std::string& startName, const std::string& argument) = 0;
    /// Options that were being changed when the language did: the screen leads the player back to them.
    virtual void TakeSettings(std::shared_ptr<ParameterStore> settings) = 0;

    virtual bool IsOpen() const = 0;
    virtual void RequestClose() = 0;
    /// Whoever closes the screen says with this that he goes on by himself: the screen that it was opened
    /// from reads it in its closed callback, and stays closed.
    virtual bool GetStayClosed() const = 0;
    virtual void SetStayClosed(bool stays) = 0;
    virtual Ref<GameObject> GetRoot() = 0;

    virtual void Step(float deltaTime) = 0;
    virtual void Reset() = 0;
    /// A swipe or a hold that the page's cursor has seen.
    virtual bool OnGesture(const UiItemEventRecord& event) = 0;
};

}  // namespace mirelane
