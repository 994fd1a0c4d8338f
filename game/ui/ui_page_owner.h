#pragma once

#include "engine/interface/event_handlers.h"
#include "engine/scene/component.h"
#include "game/input/input_button.h"
#include "game/ui/ui_item_event.h"

namespace mirelane {

class UiPage;

/// Which events an owner passes on: all, to begin with.
struct UiEventFlags {
    std::vector<UiEventKind> ignored;

    bool IsOn(UiEventKind kind) const;
    void Set(UiEventKind kind, bool on);
    void SetAll(bool on);

    static void Describe(auto& v) { v.Field("ignored", &UiEventFlags::ignored); }
};

/// Beside every button item: tells the pages what happens to its object, and knows the page it lies on.
class UiPageOwner : public Component,
                    public IPointerOverHandler,
                    public IPointerPressHandler,
                    public IPointerClickHandler,
                    public IDragHandler,
                    public ISelectHandler {
public:
    UiEventFlags eventFlags;
    /// Who comes after it in the same frame hears of events too, whatever became of its own.
    bool passesThrough = false;
    /// Hears of events even while its page is shielded.
    bool ignoresShield = false;

    /// The nearest page above.
    Ref<UiPage> page;

    /// Its page is there, and nothing lies over that.
    bool IsReachable() const;

    /// The button that acts in place of a pointer in this frame, and how. `None`: a real pointer.
    InputButton lastBindingButton = InputButton::None;
    UiBindingPressType lastBindingPress = UiBindingPressType::None;

    /// Binds it to the page if that lies above, and no other one is nearer.
    void TryBindPage(UiPage& newPage);
    /// Nobody hears of its events until it is bound again.
    void Unbind() { page = nullptr; }

    /// The pointer can hold it down: the button is one that its item accepts. The right one over an item
    /// that has no use for it is left to the links, for which it cancels.
    bool IsHeldBy(const PointerEvent& pointer) const;

    /// For what no device says: submits and gestures.
    void Report(UiEventKind kind, const PointerEvent& event = {});

    void OnPointerEnter(const PointerEvent& event) override { Report(UiEventKind::PointerEnter, event); }
    void OnPointerExit(const PointerEvent& event) override { Report(UiEventKind::PointerExit, event); }
    void OnPointerDown(const PointerEvent& event) override { Report(UiEventKind::PointerDown, event); }
    void OnPointerUp(const PointerEvent& event) override { Report(UiEventKind::PointerUp, event); }
    void OnPointerClick(const PointerEvent& event) override { Report(UiEventKind::Click, event); }
    void OnDrag(const PointerEvent& event) override { Report(UiEventKind::Drag, event); }
    void OnSelect() override { Report(UiEventKind::Select); }
    void OnDeselect() override { Report(UiEventKind::Deselect); }

    static void Describe(auto& v) {
        v.Field("eventFlags", &UiPageOwner::eventFlags);
        v.Field("passesThrough", &UiPageOwner::passesThrough);
        v.Field("ignoresShield", &UiPageOwner::ignoresShield);
    }

private:
    int depth = 0;  // steps up to the page's root
};

}  // namespace mirelane
