#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

const Rows boathouse{
    {"almanac", "boathouse", {"page2/almanac"}},
    {"postcard", "boathouse", {"page2/postcard"}},
};

}  // namespace
}  // namespace mirelane::tour
