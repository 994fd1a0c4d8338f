#pragma once

#include "engine/interface/image.h"
#include "game/foundation/prelude.h"
#include "game/screens/common/text_by_key.h"

namespace mirelane {

/// Beside a button of the album: the cover that lies over a scene which hasn't been seen. The button goes by
/// that scene's name, as in "leaf-teo_dawn".
class ListItemMarker final : public Component {
public:
    Ref<Image> markerPart;
    /// Gone while the cover is there, which doesn't hide it as both fade.
    Ref<GameObject> title;
    /// Optional: the label that says when the scene can be found, and what else that says as long as it
    /// hasn't been seen.
    Ref<TextByKey> when;
    std::string untilSeen;
    /// The same for a scene that another one comes before: that one, and what is said until then.
    Ref<ListItemMarker> previous;
    std::string afterPrevious;

    /// Its scene's position in the ScheduleNameTable, which becomes the button's index.
    int index = -1;
    bool state = false;

    /// On, the button itself shows the cover's picture too.
    void SetState(bool on);

    void Awake() override;
    static void Describe(auto& v) {
        v.Field("markerPart", &ListItemMarker::markerPart);
        v.Field("title", &ListItemMarker::title);
        v.Field("when", &ListItemMarker::when);
        v.Field("untilSeen", &ListItemMarker::untilSeen);
        v.Field("previous", &ListItemMarker::previous);
        v.Field("afterPrevious", &ListItemMarker::afterPrevious);
    }
};

}  // namespace mirelane
