#pragma once

#include <string>

#include "engine/interface/pointer_event.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// What can happen to an item. Within a frame the highest one is the one that shows.
enum class UiEventKind {
    None,
    PointerEnter,
    PointerExit,
    Select,
    Deselect,
    Clear,  // nothing that happens: code brings an item to rest with it
    PointerDown,
    PointerUp,
    Submit,
    Click,
    Drag,
    Hold,
    Pinch,
    Tap,
    Swipe,
};

/// How a button that acts in place of a pointer was used.
enum class UiBindingPressType { None, Hold, Release, Press, Repeat };

struct UiItemEventRecord {
    UiEventKind kind = UiEventKind::None;
    Ref<GameObject> sender;  // whom it happened to
    PointerEvent pointer;    // tells nothing when no pointer was involved

    /// For the developer's overlay; empty when the sender is gone.
    std::string ToString() const;
    /// By a key or by a pointer.
    bool IsPress() const { return kind == UiEventKind::Submit || kind == UiEventKind::Click; }
    /// The pointer slid off the sender before it let go.
    bool IsTakenBack() const;
};

/// Whom items tell what happened to them: the screen that they belong to.
struct IMenuItemHandler {
    virtual ~IMenuItemHandler() = default;
    /// True when it was taken.
    virtual bool OnItemEvent(const UiItemEventRecord& event) = 0;
};

/// Beside an item: takes its presses in place of the pages. The pages have one of their own that knows the
/// sound of each press.
struct IUiPressHandler {
    virtual ~IUiPressHandler() = default;
    /// The sound of a press; empty for none.
    virtual std::string GetCueName(int code) = 0;
    virtual bool AcceptsPress() { return false; }
    virtual void HandlePress(int /*code*/) {}
    /// The code whose sound its presses have.
    virtual int GetPressCode() { return 0; }
    virtual void AfterPress() {}
};

}  // namespace mirelane
