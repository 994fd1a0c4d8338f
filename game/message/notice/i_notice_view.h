#pragma once

#include <string_view>

#include "game/foundation/prelude.h"

namespace mirelane {

/// What shows a notice, on the object of its window.
struct INoticeView {
    virtual ~INoticeView() = default;

    /// Any press closes it, with the answer 0.
    virtual void ShowMode0(std::string_view text, float fadeSeconds) = 0;
    /// Only `Close` ends it.
    virtual void ShowMode1(std::string_view text, float fadeSeconds) = 0;
    /// With two buttons. `choice` 2 puts the keys on the second one.
    virtual void ShowMode2(std::string_view text, int choice, float fadeSeconds) = 0;
    /// With one button.
    virtual void ShowMode3(std::string_view text, float fadeSeconds) = 0;
    virtual void Close(float fadeSeconds) = 0;
    /// The answer to the last notice that has faded out.
    virtual int LastResult() const = 0;

    // For the window's group.
    virtual void Step(float deltaTime) = 0;
    virtual void Reset() {}
    virtual bool IsOpen() const = 0;
};

}  // namespace mirelane
