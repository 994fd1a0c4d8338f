#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

const Rows boathouse{
    {"lore", "boathouse", {"page2/lore"}},
    {"chapter", "lore", {"dial-pages/page8"}},
    {"almanac", "boathouse", {"page2/almanac"}},
    {"postcard", "boathouse", {"page2/postcard"}},
};

}  // namespace
}  // namespace mirelane::tour
