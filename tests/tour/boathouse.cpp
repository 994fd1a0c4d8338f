#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

const Rows boathouse{
    {"almanac", "boathouse", {"page2/almanac"}},
};

}  // namespace
}  // namespace mirelane::tour
