/*
 * Walks a reader through the sketchbook in the sea chest: opening leaves, stepping back to the
 * contents, switching tabs and finishing the book. SketchbookReader keeps a reference to the book,
 * which Enter fills, so Enter has to come before LookAt or any check on the book. Both helpers
 * settle the screen before they return, and the tests can then compare final states without
 * counting frames themselves.
 */
#include "game/screens/sea_chest/scatter_gallery_screen.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

/// Somebody who has Teo's sketchbook before them.
class SketchbookReader : public Walker {
public:
    explicit SketchbookReader(WalkerOptions options = {}) : Walker(std::move(options)) {}
    void Enter() {
        book = Open("sea-chest")->FindBelow<ScatterGalleryScreen>();
        Settle();
    }
    // Selects by row without going through the input: SelectEntry takes no argument, so
    // selectedRow must be set first.
    void LookAt(int row) {
        book->selectedRow = row;
        book->SelectEntry();
        Settle();
    }

    Ref<ScatterGalleryScreen> book;
};

using SeaChestTest = FolderTest;

TEST_F(SeaChestTest, EveryLeafHasItsPicturesAndLeadsBackToItsCard) {
    SketchbookReader reader({.locale = "zh_CN"});
    reader.Enter();
    ASSERT_EQ(reader.book->entries.size(), 28u);
    for (int row = 27; row >= 0; --row) {
        const std::string name = reader.book->entries[static_cast<std::size_t>(row)].mainPicture;
        reader.LookAt(row);
        EXPECT_EQ(reader.book->mainImage->image->sprite->name, name);
        // Row 0 is the exception among the leaves: no overlay, no moving background, and the rows
        // stay at x = 0 instead of 133.
        EXPECT_EQ(reader.book->overlayObject->IsActive(), row != 0);
        EXPECT_EQ(reader.book->panners[0]->showing || reader.book->panners[1]->showing, row != 0);
        EXPECT_EQ(RectangleOf(Walker::Find("rows")->GetTransform()).AnchoredPosition().x, row ? 133 : 0);
        reader.Back();
        reader.Settle();
        EXPECT_TRUE(Walker::Find("contents/" + name)->GetComponent<UiMenuItem>()->IsCurrent()) << name;
    }
}

TEST_F(SeaChestTest, TheNextBackgroundIsAnotherAndComesAsTheLastFades) {
    SketchbookReader reader;
    reader.Enter();
    reader.LookAt(7);
    const auto [first, second] = reader.book->panners;
    reader.Step(12 * 60);
    EXPECT_FALSE(second->showing);
    // After 720 frames the first background is still alone; within the next 90 the second must
    // have joined it.
    reader.Step(90);
    EXPECT_TRUE(second->showing);
    EXPECT_NE(first->GetComponent<Image>()->sprite, second->GetComponent<Image>()->sprite);
    EXPECT_GT(RectangleOf(*second).AnchoredPosition().x, 170);
}

TEST_F(SeaChestTest, ALeafThatIsLeftByATabGivesBackTheContentsAndTheWayOut) {
    SketchbookReader reader;
    reader.Enter();
    reader.Choose("contents/ilse");
    reader.Click("sheet");
    reader.Hold(Key::E);
    // Away by one tab key and back by the other, with the leaf still open when it is left.
    reader.Hold(Key::Q);
    reader.Settle();
    EXPECT_EQ(Walker::Find("contents/ilse")->GetComponent<Image>()->sprite->name, "sketch-card") << "unlit";
    reader.Choose("contents/pim");
    reader.Settle();
    EXPECT_EQ(reader.TextOf("paper/title"), "Pim");
    reader.Hold(Key::E);
    // A single step back has to close the chest here, since changing the tab has already put the
    // leaf away.
    reader.Back();
    reader.WaitUntilClosed("sea-chest");
}

TEST_F(SeaChestTest, AFinishedBookLetsGoOfItsPicturesAndTheChestStillCloses) {
    SketchbookReader reader;
    reader.Enter();
    reader.book->GoTo(ScatterGalleryScreen::Stage::Finish);
    reader.Settle();
    EXPECT_TRUE(reader.book->IsIn(ScatterGalleryScreen::Stage::Finished));
    EXPECT_EQ(ResourceManager::FindHandle("leaves")->refCount, 0);
    reader.Back();
    reader.WaitUntilClosed("sea-chest");
}

TEST_F(SeaChestTest, WithoutItsArchiveALeafHasOnlyItsWords) {
    SketchbookReader reader;
    reader.Settle();
    // The archive is removed before the chest is opened, so the book never gets to find its
    // pictures there.
    std::erase_if(ResourceManager::Instance()->archives,
                  [](const PackedArchive& archive) { return archive.tableFileName == "sketchbook.table"; });
    reader.Enter();
    reader.LookAt(1);
    EXPECT_EQ(reader.TextOf("paper/title"), "Mira");
    EXPECT_FALSE(reader.book->mainImage->image->IsEnabled());
    // The first step back leaves the leaf, the second the chest.
    reader.Back();
    reader.Back();
    reader.WaitUntilClosed("sea-chest");
    EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("no picture mira")));
}

}  // namespace
}  // namespace mirelane
