#pragma once

#include "game/input/ui_item_event_relay.h"
#include "game/ui/ui_page_owner.h"

namespace mirelane {

/// The gesture relays beside a page owner, which reports what they recognise. Each of them may be missing.
struct UiGestures {
    Ref<UiItemEventRelayA> swipe;
    Ref<UiItemEventRelayB> hold;
    Ref<UiItemEventRelayC> tap;

    void FindBeside(UiPageOwner& owner);
    void Press(const PointerEvent& event) const;
    void Release(const PointerEvent& event) const;
    /// Nothing comes of the present press.
    void Cancel() const;
};

}  // namespace mirelane
