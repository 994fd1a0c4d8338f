#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

const Rows boathouse{
    {"almanac", "title", {OpenByName("almanac")}},
};

}  // namespace
}  // namespace mirelane::tour
