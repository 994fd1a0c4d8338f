/*
 * Registers the boathouse cards and what opens within them while static objects are built. Rows of
 * one window, such as the four of the sea chest, differ only in their way there and back.
 */
#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

/// The card has no button.
void TouchAnywhere(Walker& walker) { walker.Hold(MouseButton::Left); }

// WalkBackFrom sees the window sea-chest on both sides of {"tab0"}, so it does not wait for a
// closing there.
const Rows boathouse{
    {"lore", "boathouse", {"page2/lore"}},
    {"chapter", "lore", {"dial-pages/page8"}},
    {"almanac", "boathouse", {"page2/almanac"}},

    {"sea-chest", "boathouse", {"page2/sea-chest"}},
    {.name = "sea-chest-cover", .from = "sea-chest", .there = {"contents/cover"}, .window = "sea-chest"},
    {.name = "sea-chest-leaf", .from = "sea-chest", .there = {"contents/runa"}, .window = "sea-chest"},
    {"sea-chest-route", "sea-chest", {"tab1"}, {"tab0"}, {}, "sea-chest"},
    {"sea-chest-things", "sea-chest", {"tab2"}, {"tab0"}, {}, "sea-chest"},

    {"workshop", "boathouse", {"page2/workshop"}},
    {.name = "workshop-glass", .from = "workshop", .there = {"tab1"}, .window = "workshop"},
    {.name = "workshop-paper", .from = "workshop", .there = {"tab2", "option1"}, .window = "workshop"},
    {"postcard", "boathouse", {"page2/postcard"}, {ByHand({TouchAnywhere}, {InputButton::East})}},
};

}  // namespace
}  // namespace mirelane::tour
