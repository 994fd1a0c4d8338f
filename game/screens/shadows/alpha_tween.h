#pragma once

#include "game/screens/common/fade_view.h"

namespace mirelane {

/// Fades a view from a fixed opacity, whatever it has now. Nothing changes before the tween's first step, so
/// it may wait in a sequence. It ends with its owner's object.
inline Tween AlphaTween(const Component& owner, const Ref<ViewComponent>& view, float from, float to,
                        float seconds) {
    return FadeView(*view, to, seconds).From(from, false).LinkTo(owner.gameObject);
}

}  // namespace mirelane
