#include "tests/tour/tour.h"

#include <algorithm>
#include <ostream>
#include <string>
#include <vector>

#include "tests/support/folder_test.h"

namespace mirelane::tour {
namespace {

const Row& RowNamed(const std::string& name) {
    const auto row = std::ranges::find(Rows::All(), name, &Row::name);
    if (row == Rows::All().end()) throw Error("the tour has no row " + name);
    return *row;
}

const std::string& WindowOf(const Row& row) { return row.window.empty() ? row.name : row.window; }

void WalkTo(const Row& row, Walker& walker) {
    if (!row.from.empty()) WalkTo(RowNamed(row.from), walker);
    Follow(row.there, walker);
    walker.WaitForWindow(WindowOf(row));
}

void WalkBackFrom(const Row& row, Walker& walker) {
    if (row.back.empty()) return;
    Follow(row.back, walker);
    const Row& next = RowNamed(row.backTo.empty() ? row.from : row.backTo);
    if (WindowOf(next) != WindowOf(row)) walker.WaitUntilClosed(WindowOf(row));
    walker.WaitForWindow(WindowOf(next));
    WalkBackFrom(next, walker);
}

struct Walk {
    std::string row, hand;
    WalkerOptions options;

    friend std::ostream& operator<<(std::ostream& out, const Walk& walk) { return out << walk.row; }
};

/// Each hand in another language, which spares walks.
std::vector<Walk> AllWalks() {
    std::vector<Walk> walks;
    for (const Row& row : Rows::All()) {
        walks.push_back({row.name, "pointer", {.hand = Hand::Pointer, .takesPictures = true}});
        walks.push_back({row.name, "keys", {.hand = Hand::Keys, .locale = "ja", .takesPictures = true}});
        walks.push_back({row.name, "pad", {.hand = Hand::Pad, .locale = "zh_TW"}});
    }
    return walks;
}

std::string NameOf(const testing::TestParamInfo<Walk>& walk) {
    std::string name = walk.param.row + "_by_" + walk.param.hand;
    std::ranges::replace(name, '-', '_');
    return name;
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
