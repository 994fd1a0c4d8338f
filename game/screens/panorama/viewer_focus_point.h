#pragma once

#include <array>

#include "engine/base/math.h"

namespace mirelane {

/// Where on the screen the picture lies, and how large, when one detail of it fills its thumbnail.
struct ViewerFocusPoint {
    engine::Vector2 position;
    float scale;
};

/// By the thumbnails' indexes. Their cuts in the bundle `panorama` follow from these and from their places.
inline constexpr std::array<ViewerFocusPoint, 25> focusPoints{{
    {{-576, -26}, 0.318f},    // pike
    {{-314, -119}, 0.205f},   // boathouse
    {{-727, 459}, 0.2925f},   // nets
    {{-545, -356}, 0.385f},   // hives
    {{-434, 414}, 0.34f},     // choir
    {{-610, -392}, 0.425f},   // alder
    {{-1484, -477}, 0.625f},  // plums
    {{644, -106}, 0.45f},     // sheep
    {{-616, -424}, 1.2f},     // moth
    {{409, -701}, 0.62f},     // falling-star
    {{133, -219}, 0.5f},      // ducks
    {{-74, 59}, 0.35f},       // table
    {{-980, 173}, 0.76f},     // plank
    {{261, -732}, 1},         // coast
    {{625, -479}, 0.5f},      // teo
    {{-935, -115}, 1},        // cat
    {{413, 171}, 0.425f},     // mira
    {{-219, -240}, 0.49f},    // ferry
    {{1187, -686}, 1},        // signpost
    {{155, -467}, 0.485f},    // ladle
    {{519, -474}, 0.24f},     // geese
    {{284, -171}, 0.24f},     // lanterns
    {{1027, 234}, 1},         // paper-boat
    {{558, -109}, 0.415f},    // heron
    {{-321, -615}, 0.3925f},  // bell
}};

}  // namespace mirelane
