#include "tests/tour/tour.h"

#include <ostream>
#include <string>
#include <vector>

#include "tests/support/folder_test.h"

namespace mirelane::tour {
namespace {

struct Walk {
    std::string row, hand;
    WalkerOptions options;

    friend std::ostream& operator<<(std::ostream& out, const Walk& walk) { return out << walk.row; }
};

/// Each hand in another language, which spares walks.
std::vector<Walk> AllWalks() {
    std::vector<Walk> walks;
    for (const Row& row : Rows::All()) {
        // These two reach for the same things and take turns: the way to one window leads through others.
        const bool byFinger = walks.size() % 2 == 1;
        walks.push_back({row.name,
                         byFinger ? "finger" : "pointer",
                         {.hand = byFinger ? Hand::Finger : Hand::Pointer, .takesPictures = true}});
        walks.push_back({row.name, "keys", {.hand = Hand::Keys, .locale = "ja", .takesPictures = true}});
        walks.push_back({row.name, "pad", {.hand = Hand::Pad, .locale = "zh_TW"}});
    }
    return walks;
}

std::string NameOf(const testing::TestParamInfo<Walk>& walk) {
    return NameForTest(walk.param.row + "_by_" + walk.param.hand);
}

/// The fixture fails for whatever is logged as an error.
class Tour : public FolderTest, public testing::WithParamInterface<Walk> {};

TEST_P(Tour, ThereAndBack) {
    const Row& row = RowNamed(GetParam().row);
    Walker walker(GetParam().options);
    WalkTo(row, walker);
    walker.Step(row.frames);
    ASSERT_TRUE(Walker::FindWindow(WindowOf(row))) << "it has closed by itself";
    if (walker.options.takesPictures) walker.TakePicture(row.name);
    WalkBackFrom(row, walker);
}

INSTANTIATE_TEST_SUITE_P(Windows, Tour, testing::ValuesIn(AllWalks()), NameOf);

}  // namespace
}  // namespace mirelane::tour
