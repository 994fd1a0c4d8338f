/*
 * Checks how column and row layouts add up the sizes of their children, place them and share out
 * the room. A list with a ColumnLayout is the common ground, and tests put boxes into it. Sizes
 * can be asked for at once, while places are settled by the next Step or by a call of Arrange.
 */
#include "engine/interface/layout.h"
#include "tests/engine/interface_fixture.h"

using namespace engine;

namespace {

class InterfaceLayout : public InterfaceTest {
protected:
    InterfaceLayout() : list(Box("list", {0, -300, 400, 300})) {
        column = &list.gameObject->AddComponent<ColumnLayout>();
        // Left, right, top and bottom: an empty column is therefore 30 + 40 = 70 high, and 30 is
        // added to the width of its widest child.
        column->padding = {10, 20, 30, 40};
        column->spacing = 5;
    }
    /// Where a child stands, from the upper left corner of its parent.
    static Rect PlaceOf(const Image& child) {
        const Rect own = child.Rectangle().GetRect();
        const auto* parent = static_cast<RectTransform*>(child.transform->Parent());
        const Vector3 at = child.transform->LocalPosition();
        const Rect around = parent->GetRect();
        // Local positions are those of the pivot, so the child's own rectangle is added to find
        // its edges. Heights grow upwards there but are counted downwards here, hence the
        // subtraction from the parent's upper edge.
        return {at.x + own.x - around.x, around.YMax() - (at.y + own.YMax()), own.width, own.height};
    }

    Image& list;
    ColumnLayout* column;
};

}  // namespace

TEST_F(InterfaceLayout, SizesAreRightAsSoonAsTheLastChildIsIn) {
    EXPECT_EQ(column->MinSize(1), 70);
    for (int i = 0; i < 3; ++i) Box("row", {0, 0, 200, 50}, &list);
    // Padding, three rows of 50 and two gaps of 5, without a frame in between.
    EXPECT_EQ(column->MinSize(1), 70 + 150 + 10);
    EXPECT_EQ(column->MinSize(0), 230);
    list.transform->Child(1).gameObject->SetActive(false);
    Destroy(list.transform->Child(0).gameObject);
    // The inactive row and the destroyed one count no more, nor do their gaps: 70 + 50.
    EXPECT_EQ(column->MinSize(1), 120);
}

TEST_F(InterfaceLayout, ColumnPlacesItsChildrenAndFitsThem) {
    column->fitsChildren = true;
    Image& first = Box("first", {0, 0, 100, 50}, &list);
    Image& second = Box("second", {0, 0, 100, 20}, &list);
    // A pivot in the corner must not shift the place, which is 30 + 50 + 5 = 85 from the top.
    second.Rectangle().SetPivot({0, 0});
    Step();
    EXPECT_EQ(PlaceOf(first), Rect(10, 30, 100, 50));
    EXPECT_EQ(PlaceOf(second), Rect(10, 85, 100, 20));
    EXPECT_EQ(list.Rectangle().Size(), Vector2(400, 145));

    column->alignment = {1, 1};
    column->Arrange();
    // Aligned to the right: 400 - 20 - 100 = 280. The height already fits, so 30 stays.
    EXPECT_EQ(PlaceOf(first), Rect(280, 30, 100, 50));
}

TEST_F(InterfaceLayout, ChildrenMayBeMovedOnUntilTheListChanges) {
    Image& first = Box("first", {0, 0, 100, 50}, &list);
    Step();
    // Moving a child does not make the layout old; adding one does.
    first.Rectangle().SetAnchoredPosition({500, 500});
    Step(2);
    EXPECT_EQ(first.Rectangle().AnchoredPosition(), Vector2(500, 500));
    Box("second", {0, 0, 100, 50}, &list);
    Step();
    EXPECT_EQ(PlaceOf(first), Rect(10, 30, 100, 50));
}

TEST_F(InterfaceLayout, FlexibleChildrenShareWhatIsLeftAndAllGiveWayWhenItIsTight) {
    Image& row = Box("row", {0, 0, 100, 50}, &list);
    auto& elements = row.gameObject->AddComponent<LayoutElement>();
    elements.flexibleSize = {1, 0};
    elements.preferredSize = {0, 50};
    auto& layout = row.gameObject->AddComponent<RowLayout>();
    Image& fixed = Box("fixed", {0, 0, 70, 50}, &row);
    std::vector<Image*> flexible;
    for (float share : {1.0f, 3.0f}) {
        flexible.push_back(&Box("flexible", {0, 0, 1, 50}, &row));
        auto& element = flexible.back()->gameObject->AddComponent<LayoutElement>();
        element.minSize = {20, 50};
        element.preferredSize = {50, 50};
        element.flexibleSize = {share, 0};
    }
    // Least widths 70 + 20 + 20, and preferred ones 70 + 50 + 50.
    EXPECT_EQ(layout.MinSize(0), 110);
    EXPECT_EQ(layout.PreferredSize(0), 170);
    Step();
    EXPECT_EQ(PlaceOf(row), Rect(10, 30, 370, 50)) << "the element comes before the row's own wishes";
    EXPECT_EQ(PlaceOf(fixed), Rect(0, 0, 70, 50));
    // The row is 370 wide, 200 more than preferred. Shares of 1 and 3 give 50 + 50 and 50 + 150.
    EXPECT_EQ(PlaceOf(*flexible[0]), Rect(70, 0, 100, 50));
    EXPECT_EQ(PlaceOf(*flexible[1]), Rect(170, 0, 200, 50));

    list.Rectangle().SetSize(0, 30 + 140);
    Step();
    // Now the row has 140, halfway between 110 and 170, so a flexible child stands halfway between
    // 20 and 50, whatever its share.
    EXPECT_EQ(PlaceOf(*flexible[0]), Rect(70, 0, 35, 50));
}
