#pragma once

#include <array>

#include "game/foundation/utilities/button_hold_state.h"
#include "game/screens/options/widgets/option_item.h"

namespace mirelane {

/// A control between two arrows, which go on stepping while a pointer holds them.
class OptionArrowsItem : public OptionItem {
public:
    /// What a part is, by its index.
    enum Role { BackArrow, Middle, Thumb, ForwardArrow };

    /// In the order of their roles; one that it has no use for stays empty.
    std::array<Ref<UiButtonItem>, 4> parts;

    /// Once a frame, from its page. (`Update` is the engine's message.)
    void UpdateHold();

    void Highlight() override;
    void Unhighlight() override;
    void Awake() override;
    static void Describe(auto& v) { v.Field("parts", &OptionArrowsItem::parts); }

protected:
    /// One step back (-1) or forward (1). A fresh one is no repetition.
    virtual void Move(int direction, bool fresh) = 0;

    /// The part that the event happened to; null for none. That, or a release, ends a hold.
    Ref<UiButtonItem> TakePart(const UiItemEventRecord& event);
    /// A submit steps at once; a pointer that goes down begins a hold. False for all else.
    bool PressArrow(UiButtonItem& arrow, int direction, UiEventKind code);

    Ref<UiButtonItem> heldPart;

private:
    void MoveByHeldPart();

    ButtonHoldState holdState;
};

}  // namespace mirelane
