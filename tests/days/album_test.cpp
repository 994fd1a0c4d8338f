/*
 * Walks through the album as a player would and checks which scenes are uncovered, how its pages
 * turn, and where it opens again after a scene. Each test drives a LaneWalker, whose calls wait
 * until the screen takes presses. What counts as seen is set in the system variables before the
 * album is opened.
 */
#include <set>
#include <string>

#include "game/core/system_api.h"
#include "game/screens/days/album/cursor_list_screen.h"
#include "game/screens/days/album/list_item_marker.h"
#include "game/screens/days/album/selection_panel_screen.h"
#include "game/screens/days/schedule_name_table.h"
#include "tests/days/lane_walker.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

using AlbumTest = FolderTest;

TEST_F(AlbumTest, EachSceneHasItsLeafWhichOnlyItsOwnVariableUncovers) {
    LaneWalker walker({.takesPictures = true});
    walker.Settle();
    for (const int seen : {0, 1, 5, 6, 8, 11, 13, 14, 18, 21, 23, 26, 27, 33, 40, 41})
        SystemVariables().SetInt(seen, 1);
    SystemVariables().SetInt(25, 2);
    const auto album = walker.OpenAlbum();

    // Gathers the leaves of all pages by name, though only one page is shown, so the table can be
    // checked against the whole album.
    std::set<std::string> leaves;
    for (const auto& leaf : album->FindAllBelow<ListItemMarker>(true)) leaves.insert(leaf->gameObject->name);
    for (const auto& [name, variable] : ScheduleNameTable)
        EXPECT_TRUE(leaves.contains("leaf-" + std::string(name))) << name;

    EXPECT_EQ(walker.TextOf("leaf-mira_letter2/when"), SystemApi::GetTextByKey("album.at-forenoon"));
    EXPECT_EQ(walker.TextOf("leaf-mira_letter3/when"), "16:00 – 18:00, after Teo");
    EXPECT_EQ(walker.TextOf("leaf-mira_letter4/when"), "After letter three");

    EXPECT_FALSE(walker.IsCovered("heron"));
    EXPECT_TRUE(walker.IsCovered("teo_dusk"));
    EXPECT_TRUE(Walker::Find("leaf-heron/title"));
    EXPECT_FALSE(Walker::Find("leaf-teo_dusk/title")) << "its cover lets it through while the page turns";
    // Choosing a covered leaf must do nothing, so the album is still interactive.
    walker.Choose("leaf-teo_dusk");
    EXPECT_TRUE(album->IsIn(ListScreen::Stage::Interactive));
    walker.GoTo("leaf-heron");
    walker.Step(20);
    walker.TakePicture("album-days");

    walker.Choose("tab1");
    walker.GoTo("leaf-lantern_night");
    EXPECT_FALSE(walker.IsCovered("lantern_night"));
    EXPECT_TRUE(walker.IsCovered("mira_birthday"));
    walker.Step(20);
    walker.TakePicture("album-feasts");
}

TEST_F(AlbumTest, APageWithoutButtonsKeepsNobodyWaiting) {
    LaneWalker walker;
    const auto album = walker.OpenAlbum();
    // Leaves the second page with nothing to select. Album waits until the screen is interactive,
    // so a page turn that needed a button would never get past the check below.
    for (const auto& leaf : album->pages[1].As<SelectionPanelScreen>()->items)
        leaf->gameObject->SetActive(false);
    walker.Hold(Key::E);
    EXPECT_EQ(walker.Album()->currentPage, album->pages[1]);
}

TEST_F(AlbumTest, ItOpensAgainAtTheSceneThatWasRead) {
    for (const Hand hand : {Hand::Pointer, Hand::Pad}) {
        LaneWalker walker({.hand = hand});
        walker.Settle();
        SystemVariables().SetInt(41, 1);
        walker.OpenAlbum();
        walker.Choose("tab1");
        walker.Choose("leaf-evening");
        walker.WaitForLine();
        // Puts the pointer in a corner, so that the cursor's place after the return can't come
        // from hovering over the leaf.
        Input::Post(Input::MouseMove{{5, 5}});
        walker.ReadToTheEnd();

        const auto page = walker.Album()->currentPage.As<SelectionPanelScreen>();
        // Gives the cursor time to grow, since its scale is checked below.
        walker.Step(25);
        const auto leaf = Walker::Find("leaf-evening")->GetComponent<UiButtonItem>();
        EXPECT_TRUE(leaf->menuItem->IsCurrent());
        EXPECT_EQ(page->cursor->transform->LocalPosition(), leaf->transform->LocalPosition());
        EXPECT_GT(page->cursor->GetEffectiveScale(), 0.9f);
        EXPECT_FALSE(UiPageManager::IsScreenCovered());
        walker.Back();
        walker.Hub();
    }
}

}  // namespace
}  // namespace mirelane
