#pragma once

#include "engine/interface/image.h"
#include "game/foundation/prelude.h"
#include "game/screens/common/text_by_key.h"

namespace mirelane {

/// Beside a button of the album: the cover that lies over a scene which hasn't been seen.
class ListItemMarker final : public Component {
public:
    Ref<Image> markerPart;
    /// Optional: the index of a scene that has to be seen first, and the label that says so until then.
    int previous = -1;
    Ref<TextByKey> when;
    std::string afterPrevious;

    /// The index of its button.
    int index = -1;
    bool state = false;

    /// On, the button itself shows the cover's picture too.
    void SetState(bool on);

    void Awake() override;
    static void Describe(auto& v) {
        v.Field("markerPart", &ListItemMarker::markerPart);
        v.Field("previous", &ListItemMarker::previous);
        v.Field("when", &ListItemMarker::when);
        v.Field("afterPrevious", &ListItemMarker::afterPrevious);
    }
};

}  // namespace mirelane
