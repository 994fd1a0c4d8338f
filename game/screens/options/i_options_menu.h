#pragma once

#include <memory>

namespace mirelane {

class ParameterStore;

/// The controller of a `UiScreenC`, as the menus that open it know it.
struct IOptionsMenu {
    virtual ~IOptionsMenu() = default;
    /// It was opened from a menu, not from the story.
    virtual void SetDefaultMode() = 0;
    /// Goes on with the settings that were being changed when the language did.
    virtual void SetPendingData(std::shared_ptr<ParameterStore> settings) = 0;
    /// Asked when it has closed: the language changes, and its opener has to go too.
    virtual bool IsChangingLanguage() const = 0;
};

}  // namespace mirelane
