/*
 * Adds the hub, which the start menu opens, and the album reached from it.
 */
#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

const Rows days{
    {.name = "hub", .from = "start-menu", .there = {"page0/hub"}, .frames = 150},
    {"album", "hub", {ByHand({"to-album"}, {Shortcut(Key::A, PadButton::Y)})}},
};

}  // namespace
}  // namespace mirelane::tour
