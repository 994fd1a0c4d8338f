#pragma once

#include "engine/interface/image.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Beside a button of the album: the cover that lies over a scene which hasn't been seen.
class ListItemMarker final : public Component {
public:
    Ref<Image> markerPart;

    /// That of its button.
    int index = -1;
    bool state = false;

    /// On, the button itself shows the cover's picture too.
    void SetState(bool on);

    void Awake() override;
    static void Describe(auto& v) { v.Field("markerPart", &ListItemMarker::markerPart); }
};

}  // namespace mirelane
