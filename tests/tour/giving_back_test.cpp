#include <gmock/gmock.h>

#include <algorithm>
#include <iterator>
#include <set>
#include <string>
#include <vector>

#include "engine/assets/bundle.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/departures.h"
#include "tests/support/folder_test.h"
#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

/// Every bundle, texture and other asset, and the objects of the scene. Those go by the one above them, as
/// the channels of the sound change their names.
std::multiset<std::string> TakeStock() {
    std::multiset<std::string> stock;
    for (const Asset* asset : Departures::assets) stock.insert(asset->ToText());
    for (Transform* root : Scene::Roots())
        root->gameObject->Walk(true, [&](GameObject& object) {
            stock.insert(object.Parent() ? "a child of " + object.Parent()->name : object.name);
            return false;
        });
    return stock;
}

/// What lies in the bundles that are open stays once it is made, whoever has asked first.
void MakeAllThatStays() {
    for (Asset* asset : std::vector(Departures::assets.begin(), Departures::assets.end()))
        if (auto* bundle = dynamic_cast<Bundle*>(asset)) {
            bundle->LoadAll();
            bundle->LoadAll<Sprite>();
        }
}

class GivingBack : public FolderTest, public testing::WithParamInterface<const char*> {
protected:
    void RestInMenu(const Row* from) {
        WalkTo(RowNamed("start-menu"), walker, from);
        walker.Step(180);  // a backdrop may still be opening
    }
    void Visit(const Row& row) {
        WalkTo(row, walker, &RowNamed("start-menu"));
        RestInMenu(&WalkBackFrom(row, walker));
    }

    Walker walker{{.hand = Hand::Pointer}};
};

TEST_P(GivingBack, ARoomLeavesNothingBehind) {
    const Row& row = RowNamed(GetParam());
    RestInMenu(nullptr);
    if (LiesBehind(row, "story")) Visit(RowNamed("story"));  // it keeps its windows for the next scene
    MakeAllThatStays();
    const auto before = TakeStock();
    Visit(row);
    std::vector<std::string> left;
    std::ranges::set_difference(TakeStock(), before, std::back_inserter(left));
    EXPECT_THAT(left, testing::IsEmpty());
}

// The farthest window of each room.
INSTANTIATE_TEST_SUITE_P(Rooms, GivingBack,
                         testing::Values("album", "almanac", "chapter", "handbook", "history",
                                         "options-reset", "person-0", "places", "postcard", "saves",
                                         "sea-chest-leaf", "shadows-1", "songs", "ties-ring", "viewer",
                                         "workshop-paper"),
                         [](const auto& room) { return NameForTest(room.param); });

}  // namespace
}  // namespace mirelane::tour
