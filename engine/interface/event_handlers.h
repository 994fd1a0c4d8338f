#pragma once

#include "engine/interface/pointer_event.h"

/// What a component implements to take events of the interface. Whoever took the first half of a pair gets
/// the second one, even if it was switched off in between.
namespace engine {

/// The object under the pointer and all above it. A pointer enters by coming there or by pressing; what
/// appears under one that rests has to wait until it stirs.
class IPointerOverHandler {
public:
    virtual ~IPointerOverHandler() = default;
    virtual void OnPointerEnter(const PointerEvent& event) = 0;
    virtual void OnPointerExit(const PointerEvent& event) = 0;
};

class IPointerPressHandler {
public:
    virtual ~IPointerPressHandler() = default;
    virtual void OnPointerDown(const PointerEvent& event) = 0;
    /// Wherever the pointer is by then.
    virtual void OnPointerUp(const PointerEvent& event) = 0;
};

/// Pressed and released over the same object.
class IPointerClickHandler {
public:
    virtual ~IPointerClickHandler() = default;
    virtual void OnPointerClick(const PointerEvent& event) = 0;
};

class IDragHandler {
public:
    virtual ~IDragHandler() = default;
    /// The button went down; a drag may follow.
    virtual void OnBeforeDrag(const PointerEvent&) {}
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual void OnEndDrag(const PointerEvent&) {}
};

class ISelectHandler {
public:
    virtual ~ISelectHandler() = default;
    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;
};

}  // namespace engine
