#include <string>
#include <vector>

#include "engine/base/text.h"
#include "game/screens/common/menu_windows.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

/// A window, and what is chosen from there on.
using Way = std::vector<std::string>;

/// Somebody closes the game's window, and is asked whether to quit. What lies below is a window where keys do
/// more than go from item to item.
class BeneathTheQuestion : public FolderTest, public testing::WithParamInterface<Way> {
protected:
    /// Where everything in that window is in the end, and how large.
    std::string LookAfter(bool pressesKeys) {
        std::filesystem::remove_all("save");
        Walker walker({.hand = Hand::Pointer});
        const Way& way = GetParam();
        walker.Open(way.front());
        walker.Step(500);  // until a shadow play has begun
        for (std::size_t i = 1; i < way.size(); ++i) walker.Choose(way[i]);
        walker.Settle();
        const auto window = UiPageManager::GetPagesWithSortOrder(menuSortOrder).front()->content;
        application.Quit();
        walker.WaitForWindow("notice");
        walker.Settle();

        const auto post = [&](const Input::Event& event) {
            if (pressesKeys) Input::Post(event);
            walker.Step(10);
        };
        post(Input::WheelTurn{{0, 1}});
        for (const Key key : {Key::M, Key::Tab, Key::Q, Key::E, Key::H, Key::LeftArrow, Key::Escape}) {
            post(Input::Press{key});
            post(Input::Release{key});
        }
        std::string look;
        if (!window) return look;
        for (const auto& part : window->FindAllBelow<Transform>()) {
            const Vector3 place = part->LocalPosition(), scale = part->LocalScale();
            look += Format("{0}: {1}, {2}; {3}\n", part->gameObject->name, place.x, place.y, scale.x);
        }
        return look;
    }
};

TEST_P(BeneathTheQuestion, KeysAndWheelDoNothing) {
    const std::string untouched = LookAfter(false);
    EXPECT_NE(untouched, "");
    EXPECT_EQ(LookAfter(true), untouched);
}

INSTANTIATE_TEST_SUITE_P(Windows, BeneathTheQuestion,
                         testing::Values(Way{"handbook"}, Way{"person-0", "plate"}, Way{"postcard"},
                                         Way{"shadows-0"}, Way{"panorama", "to-mira", "show-legend"}));

}  // namespace
}  // namespace mirelane
