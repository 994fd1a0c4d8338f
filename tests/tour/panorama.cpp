/*
 * Adds the panorama behind after-dark, and the viewer that opens from it.
 */
#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

const Rows panorama{
    {"panorama", "after-dark", {"page3/panorama"}},
    {.name = "viewer", .from = "panorama", .there = {"to-mira"}, .frames = 150},
};

}  // namespace
}  // namespace mirelane::tour
