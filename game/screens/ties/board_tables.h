#pragma once

#include <array>
#include <span>

#include "engine/base/math.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Half of a tie: the way from one node to another. Its twin leads back.
struct MapLink {
    int id;
    int target;
    int reverseId;
    /// In the jump view: the pair of `TravelOffsets`, and the place in it that is not the target's.
    int direction, side;
    /// A label that is taller than wide stands on its head.
    int inverted;
};

/// Who stands where on the board of ties, and who is tied to whom. Places are in the board's units.
namespace BoardTables {

inline constexpr int nodeCount = 20, linkCount = 84;

/// Which glow a node has: that of the village, or that of the coast.
extern const std::array<int, nodeCount> NodeSpriteIndex;
extern const std::array<Vector2, nodeCount> NodePositions;
extern const std::array<std::array<Vector3, 2>, 4> TravelOffsets;
/// By the links' ids: where the sign on a marker lies while it is turned. The second one is for English.
extern const std::array<Vector2, linkCount> FlipOffsets, FlipOffsetsLanguage1;

/// The ties that leave a node, in the order of its ring. Every node has one at least.
std::span<const MapLink> Links(int node);

}  // namespace BoardTables

}  // namespace mirelane
