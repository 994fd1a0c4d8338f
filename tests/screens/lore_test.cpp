/*
 * Tests the lore screen, where two needles choose one of ten chapters, and the lists and cards
 * that these open. LoreReader is a Walker that enters the screen when it is built and keeps
 * references to the dials and to the chapter opened last. Control runs from a page button to its
 * needle, from a confirmed page to the chapter window, and from a selected row to the card with
 * its text; going back takes the same way in reverse. Buttons and pages count from 1, with 1 to 5
 * on the first dial and 6 to 10 on the second, while chapters, rows and groups count from 0.
 * Several helpers step many frames before they read anything, so they also serve as waits.
 */
#include <gmock/gmock.h>

#include <cmath>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/utf8.h"
#include "game/core/system_api.h"
#include "game/screens/common/ui_window_id.h"
#include "game/screens/lore/paged_panel.h"
#include "game/screens/lore/paged_panel_b.h"
#include "game/screens/lore/pointer_screen_controller.h"
#include "tests/support/folder_test.h"
#include "tests/support/walker.h"

namespace mirelane {
namespace {

using DialStage = PointerScreenController::Stage;

/// Somebody who stands before the dials.
class LoreReader : public Walker {
public:
    explicit LoreReader(WalkerOptions options = {}) : Walker(std::move(options)) { Enter(); }

    void Enter() {
        dials = Open("lore")->GetComponent<PointerScreenController>();
        Settle();
    }
    // Settling between the two waits lets the "saving" window come up; waiting for its end
    // straight away could be over before it has appeared.
    void Leave() {
        Back();
        WaitUntilClosed("lore");
        Settle();
        WaitUntilClosed("saving");
        Settle();
    }
    // The returned list belongs to the chapter window, so it must not be used once that has
    // closed.
    EntryRows& OpenChapter(int page) {
        Choose("page" + std::to_string(page));
        chapter = WaitForWindow("chapter")->GetComponent<PagedPanelB>();
        Settle();
        return chapter->list;
    }
    void CloseChapter() {
        Back();
        WaitUntilClosed("chapter");
    }

    /// The page whose button a needle points at, once it is at rest.
    int PointedAt(int dial) {
        // Compares directions instead of angles: the needle's own upward axis in world space
        // against the line from its pivot to each button, both of length 1. A difference below
        // 0.01 is a little more than half a degree. While the needle is between two buttons
        // nothing fits and the answer is -1.
        Step(100);
        const Transform& needle = *At(dials->dials, dial).needle;
        const Vector3 direction = Normalised(needle.ToWorld({0, 1, 0}) - needle.Position());
        for (const auto& button : dials->pageButtons)
            if (Length(Normalised(button->transform->Position() - needle.Position()) - direction) < 0.01f)
                return button->index;
        return -1;
    }
    // Tells the lit buttons by the ending of their sprite's name. The result is a list, so
    // comparing it with a single index also proves that no other is lit.
    static std::vector<int> Lit(const std::vector<Ref<UiThemedButton>>& buttons) {
        std::vector<int> lit;
        for (const auto& button : buttons)
            if (button->GetComponent<Image>()->sprite->name.ends_with("-lit")) lit.push_back(button->index);
        return lit;
    }
    /// How many rows the selected one is below the top of the list, which shows five.
    float RowsFromTop() {
        // Every call also checks that the lit row, its text and the entry of the card agree with
        // the selection, after 60 steps for the list to come to rest. With row 10 selected and the
        // list scrolled by 6 rows the answer is 10 - 6 = 4, the lowest row in sight; rounding
        // takes up small remainders.
        Step(60);
        const EntryRows& list = chapter->list;
        EXPECT_EQ(Lit(list.rowItems), std::vector{list.selectedIndex});
        EXPECT_TRUE(At(list.rows, list.selectedIndex)->text->gameObject->IsActive());
        EXPECT_EQ(list.detailPopup->entryIndex, list.selectedIndex);
        const float scrolled = list.listPanel->scrollView->Position().y;
        return std::round(static_cast<float>(list.selectedIndex) - scrolled / list.CellSize().y);
    }

    Ref<PointerScreenController> dials;
    Ref<PagedPanelB> chapter;
};

using LoreTest = FolderTest;

TEST_F(LoreTest, EveryEntryHasAMarkOfItsOwnAndTextsThatFit) {
    // The length limit counts code points, not bytes, because a Chinese or Japanese character
    // takes several bytes in UTF-8.
    for (const auto& [locale, longestTitle] :
         {std::pair("en", 36u), {"ja", 18u}, {"zh_CN", 18u}, {"zh_TW", 18u}}) {
        LoreReader reader({.locale = locale});
        // Sets drop duplicates. The groups add up to 187 entries, so 187 ids and 187 texts mean
        // that none occurs twice.
        std::set<int> ids;
        std::set<std::string> bodies;
        std::vector<std::size_t> sizes;
        for (const auto& group : CollectionCatalogue::Groups()) {
            sizes.push_back(group.size());
            for (const CatalogueEntry& entry : group) {
                ids.insert(entry.id);
                bodies.insert(SystemApi::GetTextByKey(entry.bodyKey));
                EXPECT_LE(CodePoints(SystemApi::GetTextByKey(entry.listKey)).size(), longestTitle);
            }
        }
        EXPECT_EQ(sizes, (std::vector<std::size_t>{20, 25, 6, 18, 31, 18, 22, 11, 22, 14}));
        EXPECT_EQ(ids.size(), 187u);
        EXPECT_EQ(bodies.size(), 187u);
        EXPECT_EQ(*ids.begin(), 64);
        // The ids are also numbers in the variable table, where it is kept whether an entry was
        // read, so the highest has to lie within it.
        EXPECT_LT(*ids.rbegin(), SystemManager::GetVariableTable()->Count());
        for (const int id : ids)
            EXPECT_TRUE(id < UiWindowIdText::Limit() || id >= 400) << id << " is kept for a scene";
    }
}

// Each hurry begins where the last one ended, as the reader stays the same. The pointer rests on
// every page for 1, 7 or 31 steps, so a new choice comes right after the start of a turn, in the
// middle of it or late.
TEST_F(LoreTest, TheNeedlesEndOnTheLastChoiceHoweverFastItComes) {
    LoreReader reader({.hand = Hand::Pointer});
    const std::vector<int> hurries[] = {{2, 3, 4}, {2, 5, 2}, {3, 4, 8}, {9, 1, 9}, {5, 7, 10, 6, 1, 4}, {4}};
    for (const int frames : {1, 7, 31}) {
        for (const auto& pages : hurries) {
            for (const int page : pages) {
                const Vector3 place = At(reader.dials->pageButtons, page)->transform->Position();
                Input::Post(Input::MouseMove{CanvasToScreen(place.XY())});
                reader.Step(frames);
            }
            const int last = pages.back();
            // Dividing by 6 gives the dial: pages 1 to 5 yield 0 and pages 6 to 10 yield 1.
            EXPECT_EQ(reader.PointedAt(last / 6), last) << frames;
            EXPECT_EQ(reader.dials->activeDial, last / 6);
            EXPECT_EQ(LoreReader::Lit(reader.dials->pageButtons), std::vector{last});
        }
    }
}

TEST_F(LoreTest, KeysAndArrowsGoRoundEachDialAndFromOneToTheOther) {
    LoreReader reader;
    reader.Press(InputButton::Left);
    // The needle starts on 1, so one step back wraps round to 5. On the other dial the same step
    // leads from 6 to 10.
    EXPECT_EQ(reader.PointedAt(0), 5);
    reader.Hold(Key::E);
    reader.Press(InputButton::Left);
    EXPECT_EQ(reader.PointedAt(1), 10);
    reader.Hold(PadButton::Up);
    reader.Step(5);
    // Back on the first dial its own page is lit again: each dial keeps its place while the other
    // is in use.
    EXPECT_EQ(LoreReader::Lit(reader.dials->pageButtons), std::vector{5});

    reader.Hover("dial0/turn-on");
    reader.Hover("switch0");  // the pointer stayed for two steps
    // Two steps on from 5 lead over 1 to 2.
    EXPECT_EQ(reader.PointedAt(0), 2);
    reader.Click("switch0");
    reader.Press(InputButton::Right);
    // The second dial still stood on 10, from where one step on wraps round to 6.
    EXPECT_EQ(reader.PointedAt(1), 6);
    EXPECT_EQ(LoreReader::Lit(reader.dials->pageButtons), std::vector{6});
}

TEST_F(LoreTest, ANeedleStopsWhenThePointerSlidesOffItsArrow) {
    LoreReader reader({.hand = Hand::Pointer});
    reader.Drag("dial0/turn-on", {0, -200});
    reader.Step(60);
    // Which page it ends on does not matter, only that it no longer changes afterwards.
    const int page = reader.PointedAt(0);
    reader.Step(120);
    EXPECT_EQ(reader.PointedAt(0), page);
}

TEST_F(LoreTest, WhileTheWayOutIsArmedOnlyAHeldArrowTurnsANeedle) {
    LoreReader reader;
    PointerScreenController& dials = *reader.dials;
    // A press on the panel arms the way out. From then on selecting page 3 must be ignored, so the
    // needle stays on 1, while the arrow can still turn it to 2.
    dials.HandlePanelCode(UiEventKind::PointerDown);
    dials.SelectPageButton(*dials.GetEntry(3), UiEventKind::Select);
    EXPECT_EQ(reader.PointedAt(0), 1);

    reader.Brush("dial0/turn-on");
    reader.MovePointer({960, 9});
    EXPECT_EQ(reader.PointedAt(0), 2);

    dials.Close(true);
    EXPECT_FALSE(dials.IsEditMode());
}

TEST_F(LoreTest, NoChapterOpensWhileANeedleSetsOutNorForTheNeutralPage) {
    LoreReader reader;
    // Entry 0 is the neutral page and has no chapter.
    reader.dials->ConfirmPage(*reader.dials->GetEntry(0));
    reader.Press(InputButton::Right);
    // The needle has only just set out for 2, so this is turned down. The screen must stay usable,
    // and the later press opens the chapter of page 2, which has the index 1.
    reader.dials->ConfirmPage(*reader.dials->GetEntry(2));
    EXPECT_TRUE(reader.dials->IsIn(DialStage::Interactive));
    EXPECT_TRUE(UiPageManager::IsMenuInputEnabled());
    reader.Press(InputButton::South);
    EXPECT_EQ(reader.WaitForWindow("chapter")->GetComponent<PagedPanelB>()->pageIndex, 1);
}

TEST_F(LoreTest, AQuickPressTurnsTheNeedleAndOpensTheChapter) {
    for (const Hand hand : {Hand::Pointer, Hand::Finger}) {
        LoreReader reader({.hand = hand});
        // A single step lies between reaching the button and pressing it, so the press comes while
        // the needle is still far from page 8, which is on the other dial. The chapter must be
        // that of page 8, index 7, and not the one the needle is passing.
        reader.MovePointer(CanvasToScreen(reader.dials->GetEntry(8)->transform->Position().XY()), 1);
        reader.PutDown(MouseButton::Left);
        reader.LetGo(MouseButton::Left);
        EXPECT_EQ(reader.WaitForWindow("chapter")->GetComponent<PagedPanelB>()->pageIndex, 7);
    }
}

TEST_F(LoreTest, AChapterThatIsMissingGivesTheDialsBack) {
    LoreReader reader;
    // Names a prefab that does not exist, so opening the chapter fails. After the notice the dials
    // must be interactive and let the reader leave as usual.
    reader.dials->windowRecords[0].prefabName = "torn-out";
    reader.Press(InputButton::South);
    reader.ReadNotice();
    reader.Step(60);
    EXPECT_TRUE(reader.dials->IsIn(DialStage::Interactive));
    reader.Leave();
}

// The chapter has 31 entries, 0 to 30, and shows five at a time, so the top row can be any from 0
// to 26.
TEST_F(LoreTest, TheSelectionStaysInSightHoweverTheListIsScrolled) {
    LoreReader reader;
    const EntryRows& list = reader.OpenChapter(5);
    reader.Press(InputButton::Up);
    EXPECT_EQ(list.selectedIndex, 0);
    for (int i = 0; i < 10; ++i) reader.Press(InputButton::Down);
    EXPECT_EQ(list.selectedIndex, 10);
    // Going down, the list follows only as far as needed: row 10 is the lowest in sight and row 6
    // the top one. Five steps up then reach row 5, which pulls the top along.
    EXPECT_EQ(reader.RowsFromTop(), 4);
    for (int i = 0; i < 5; ++i) reader.Hold(PadButton::Up);
    EXPECT_EQ(reader.RowsFromTop(), 0);

    reader.TurnWheel(-6);
    // Six notches take the top from row 5 to row 11, and the selection, left behind at 5, has to
    // be drawn along into sight.
    EXPECT_GE(list.selectedIndex, 11);
    EXPECT_THAT(reader.RowsFromTop(), testing::AllOf(testing::Ge(0), testing::Le(4)));
    reader.Drag("handle", {0, -700});
    EXPECT_EQ(reader.RowsFromTop(), 0);
    // At the very end the top row is 31 - 5 = 26, and the selection is moved no further than that.
    EXPECT_EQ(list.selectedIndex, 26);
    reader.Hold(Key::DownArrow, 120);
    EXPECT_EQ(reader.RowsFromTop(), 4);
    EXPECT_EQ(list.selectedIndex, 30);

    reader.Drag("entry-row", {0, 40});  // no click
    EXPECT_TRUE(reader.chapter->IsIn(PagedPanelB::Stage::List));

    reader.Hold(Key::DownArrow, 60);
    // With row 30 selected, one notch back puts 25 at the top and 29 at the bottom, so the
    // selection has to give way to 29.
    reader.TurnWheel(1);
    EXPECT_EQ(reader.RowsFromTop(), 4);
    Input::Post(Input::Press{Key::UpArrow});
    for (int frame = 0; frame < 90; ++frame) {
        reader.Step();
        // The lower edge of the selected row must stay below the upper edge of the view in every
        // frame, not only once the list has come to rest.
        EXPECT_GT(static_cast<float>(list.selectedIndex + 1) * list.CellSize().y,
                  list.listPanel->scrollView->Position().y);
    }
    Input::Post(Input::Release{Key::UpArrow});
}

TEST_F(LoreTest, EachNotchOfTheWheelIsARowHoweverQuicklyItIsTurned) {
    LoreReader reader;
    const EntryRows& list = reader.OpenChapter(5);
    // The turns come in four frames in a row, before the list has finished scrolling, and two of
    // them are fractions. Together they make 1 + 1 + 2.5 + 0.5 = 5 rows, none of which may be
    // lost.
    for (const float notches : {-1.0f, -1.0f, -2.5f, -0.5f}) {
        Input::Post(Input::WheelTurn{{0, notches}});
        reader.Step();
    }
    reader.Step(60);
    EXPECT_EQ(list.listPanel->scrollView->Position().y, 5 * list.CellSize().y);
}

TEST_F(LoreTest, AClickBesideTheHandleLeavesTheKeysToTheRows) {
    LoreReader reader;
    const EntryRows& list = reader.OpenChapter(5);
    reader.Hover("list/bar");
    reader.Hold(MouseButton::Left, 5);
    reader.Step(30);
    EXPECT_GT(list.selectedIndex, 10);
    // Ten steps up bring the selection to the top edge. The next one must still move it by exactly
    // one row, which would fail if the bar had kept the keys after the click.
    for (int i = 0; i < 10; ++i) reader.Press(InputButton::Up);
    const int selected = list.selectedIndex;
    EXPECT_EQ(reader.RowsFromTop(), 0);
    reader.Press(InputButton::Up);
    EXPECT_EQ(list.selectedIndex, selected - 1);
    EXPECT_EQ(reader.RowsFromTop(), 0);
}

TEST_F(LoreTest, ADraggedListStaysUnderThePointer) {
    LoreReader reader;
    const EntryRows& list = reader.OpenChapter(5);
    // Named so that Hover can find this one row among its equals.
    list.rows[4]->gameObject->name = "fifth";
    const Transform& row = *list.rows[4]->transform;
    reader.Hover("fifth");
    const float before = row.Position().y;
    Input::Post(Input::Press{MouseButton::Left});
    reader.Step(3);
    for (int i = 1; i <= 25; ++i) {
        // Moves by 20 in each of 25 frames, 500 in all. The row must have come along to within 5
        // and must stay there after the button is let go.
        Input::Post(Input::MouseMove{CanvasToScreen({0, before + 20.0f * static_cast<float>(i)})});
        reader.Step();
    }
    reader.Step(2);
    EXPECT_NEAR(row.Position().y, before + 500, 5);
    Input::Post(Input::Release{MouseButton::Left});
    reader.Step(30);
    EXPECT_NEAR(row.Position().y, before + 500, 5);
}

TEST_F(LoreTest, AChapterThatIsLeftWhileItFadesInNeitherFlashesUpNorOpensACard) {
    LoreReader reader;
    reader.Press(InputButton::South);
    const auto chapter = reader.WaitForWindow("chapter")->GetComponent<PagedPanelB>();
    reader.StepUntil([&] { return chapter->IsIn(PagedPanelB::Stage::List); });
    // Escape starts the way out and Enter follows two steps later, when it must no longer open a
    // card.
    for (const Key key : {Key::Escape, Key::Enter}) {
        Input::Post(Input::Press{key});
        reader.Step(2);
    }
    Input::Post(Input::Release{Key::Escape});
    const auto view = chapter->GetComponent<ViewComponent>();
    float seen = view->alphaFactor;
    reader.StepUntil([&] {
        if (!view) return true;
        // exchange stores the new value and returns the old one, so each frame is compared with
        // the one before. Rises below 0.1 are allowed, as the fade-in may still be under way; a
        // jump to full is not. The loop ends when the view is gone with its chapter.
        const float before = std::exchange(seen, view->alphaFactor);
        EXPECT_LT(seen, before + 0.1f);
        return false;
    });
}

TEST_F(LoreTest, TheCardTurnsToWhatWasSelectedWhileItSank) {
    LoreReader reader;
    const EntryRows& list = reader.OpenChapter(3);
    reader.Press(InputButton::South);
    reader.Settle();
    for (const Key key : {Key::Escape, Key::DownArrow}) {
        Input::Post(Input::Press{key});
        reader.Step(6);
        Input::Post(Input::Release{key});
        reader.Step(2);
    }
    // Proves that the selection moved while the card was still in motion; otherwise the test would
    // not cover the case it is meant for.
    EXPECT_TRUE(list.detailPopup->busy);
    EXPECT_EQ(reader.RowsFromTop(), 1);
    EXPECT_EQ(reader.TextOf("card/title"), SystemApi::GetTextByKey(list.EntryAt(1).titleKey));
}

TEST_F(LoreTest, TheCardIsThatOfTheLitRowAlsoAfterAPressThatBecameADrag) {
    LoreReader reader({.hand = Hand::Pointer});
    const EntryRows& list = reader.OpenChapter(3);
    list.rows[2]->gameObject->name = "third";
    reader.Hover("third");
    // The key moves the selection to row 1 while the pointer stays on row 2. The press that
    // follows becomes a drag of 16, so no click comes of it, yet the lit row and the card must
    // both be those of row 2.
    reader.Hold(Key::UpArrow);
    EXPECT_EQ(reader.RowsFromTop(), 1);
    reader.PutDown(MouseButton::Left);
    reader.MovePointer(CanvasToScreen(list.rows[2]->transform->Position().XY() + Vector2{0, 16}));
    reader.LetGo(MouseButton::Left);
    EXPECT_EQ(reader.RowsFromTop(), 2);
}

TEST_F(LoreTest, ATextThatIsTooLongForItsCardScrolls) {
    LoreReader reader({.takesPictures = true});
    const EntryRows& list = reader.OpenChapter(3);
    reader.Press(InputButton::South);
    reader.Settle();
    const std::string twice = SystemApi::GetTextByKey("viewer.legend.text") + "\n";
    list.detailPopup->SetBodyText(twice + twice);
    list.detailPopup->Show(0, {}, false);  // an entry without words of its own
    const RectTransform& text = RectangleOf(*list.detailPopup->bodyLabel);
    // The comma operator steps 60 frames first and then gives the position, so each call reads the
    // text at rest.
    const auto scrolled = [&] { return reader.Step(60), text.AnchoredPosition().y; };
    EXPECT_EQ(scrolled(), 0);
    reader.TakePicture("chapter-long-text");
    // How far the text can scroll: its height less that of its window. Demanding more than 200
    // makes sure that it really is too long.
    const float rest = text.Size().y - RectangleOf(*list.detailPopup->bodyScroll).Size().y;
    EXPECT_GT(rest, 200);
    reader.Hold(Key::DownArrow, 6);
    EXPECT_NEAR(scrolled(), rest, 1);
    reader.Drag("card/body", {0, -400}, 20);
    EXPECT_NEAR(scrolled(), 0, 1);
}

TEST_F(LoreTest, ARowThatIsTakenAsAPlainMenusOpensNothing) {
    LoreReader reader;
    const EntryRows& list = reader.OpenChapter(1);
    // Calls the handler directly with events the chapter does not take as a confirmation. The
    // first selects row 2, the Submit for row 3 changes nothing, and the Click opens no card, so
    // the entry stays unread.
    reader.chapter->OnItemPress(*list.rowItems[2], UiEventKind::PointerDown);
    EXPECT_EQ(reader.RowsFromTop(), 2);
    reader.chapter->OnItemPress(*list.rowItems[3], UiEventKind::Submit);  // not by South
    EXPECT_EQ(reader.RowsFromTop(), 2);
    reader.chapter->OnItemPress(*list.rowItems[2], UiEventKind::Click);
    EXPECT_TRUE(reader.chapter->IsIn(PagedPanelB::Stage::List));
    EXPECT_FALSE(list.EntryAt(2).IsRead());
}

TEST_F(LoreTest, WhatWasReadIsStillMarkedAfterARestart) {
    {
        LoreReader reader({.takesPictures = true});
        // Opening the first entry's card below must leave this 2 alone, and a 2 does not count as
        // read.
        SystemManager::GetVariableTable()->SetInt(246, 2);  // somebody else's
        const EntryRows& list = reader.OpenChapter(3);
        reader.Press(InputButton::South);
        reader.Back();
        reader.Press(InputButton::Down);
        reader.Press(InputButton::South);
        reader.Press(InputButton::Down);  // the card has the keys
        EXPECT_EQ(list.detailPopup->pictureImage->sprite->name, "emblem-lio");
        EXPECT_EQ(reader.TextOf("card/body"), SystemApi::GetTextByKey("lore.247.text"));
        reader.TakePicture("chapter-picture");
        reader.Back();
        // The Down that was pressed while the card was open did not move the selection.
        EXPECT_EQ(reader.RowsFromTop(), 1);
        EXPECT_FALSE(list.rows[1]->popup->IsActive());
        reader.CloseChapter();
        reader.Leave();
    }
    LoreReader reader;
    for (const auto& row : reader.OpenChapter(3).rows)
        EXPECT_EQ(row->popup->IsActive(), row->item->index != 1);
    EXPECT_EQ(SystemManager::GetVariableTable()->GetInt(246), 2);
}

TEST_F(LoreTest, ThePointerClosesACardWithoutClosingItsChapter) {
    LoreReader reader({.hand = Hand::Pointer, .locale = "ja", .takesPictures = true});
    const EntryRows& list = reader.OpenChapter(9);
    list.rows[2]->gameObject->name = "third";
    // Both buttons must close the card alone and leave the list. Pressed once more with no card
    // open, "back" closes the chapter itself.
    for (const char* way : {"close", "back"}) {
        reader.Click("third");
        reader.Settle();
        EXPECT_EQ(reader.TextOf("card/title"), SystemApi::GetTextByKey("lore.162"));
        EXPECT_EQ(list.detailPopup->digitImages[0]->sprite->name, "digit-3");
        reader.TakePicture("chapter-text");
        reader.Click(way);
        reader.Settle();
        EXPECT_TRUE(reader.chapter->IsIn(PagedPanelB::Stage::List)) << way;
    }
    reader.Click("back");
    reader.WaitUntilClosed("chapter");
    reader.Click("dials-back");
    reader.WaitUntilClosed("lore");
}

TEST_F(LoreTest, MashedKeysNeverLockItAndVisitsLeaveNothingBehind) {
    LoreReader reader;
    const auto countObjects = [] {
        std::size_t count = 0;
        for (const Transform* root : Scene::Roots()) count += root->FindAllBelow<Transform>(true).size();
        return count;
    };
    // Holds the number of objects and of tweens after every visit. As a set keeps equal pairs only
    // once, a size of 1 at the end means that all ten visits left the same state.
    std::set<std::pair<std::size_t, int>> leftovers;
    for (int page = 1; page <= 10; ++page) {
        EXPECT_EQ(reader.OpenChapter(page).Count(), std::ssize(At(CollectionCatalogue::Groups(), page - 1)));
        constexpr Key keys[] = {Key::Enter, Key::DownArrow, Key::Enter, Key::Escape, Key::UpArrow};
        // The page number is also the pause between two keys, so the same sequence meets the fades
        // at ten different rhythms. It stops early once the dials are back.
        for (int i = 0; i < 30 && !reader.dials->IsIn(DialStage::Interactive); ++i) {
            reader.Tap(keys[i % std::size(keys)]);
            reader.Step(page);
        }
        // Settles before each look for the window. Two ways back are enough, one for an open card
        // and one for the chapter.
        for (int i = 0; i < 2 && (reader.Settle(), Walker::FindWindow("chapter")); ++i) reader.Back();
        reader.WaitUntilClosed("chapter");
        reader.Leave();
        leftovers.emplace(countObjects(), Tweens::Count());
        reader.Enter();
    }
    EXPECT_THAT(leftovers, testing::SizeIs(1));
}

TEST_F(LoreTest, APanelThatOnlyWaitsForTheWayBackOpensNoRow) {
    LoreReader reader;
    // Setting the page and the stage by hand brings up the panel inside the dials instead of a
    // chapter window. The index counts from 0, so 1 is the second group, the one with 25 entries.
    reader.dials->chosenPage = 1;
    reader.dials->GoTo(DialStage::ContentLeaving);
    reader.Step(60);
    const auto panel = reader.dials->currentContent.As<PagedPanel>();
    panel->OnItemPress(*panel->list.rowItems[3], UiEventKind::PointerEnter);
    reader.Step(5);
    EXPECT_EQ(panel->list.detailPopup->entryIndex, 3);

    // In this stage the confirming press must do nothing, so entry 3 stays unread, while the way
    // back still works.
    panel->GoTo(PagedPanel::Stage::BackOnly);
    reader.Press(InputButton::South);
    EXPECT_FALSE(panel->list.EntryAt(3).IsRead());
    reader.Back();
    reader.Step(60);
    EXPECT_FALSE(panel->gameObject->IsActive());
}

TEST_F(LoreTest, APanelShowsAGroupWithinTheDialsAndLeadsBackToThem) {
    LoreReader reader;
    // The second round finds what the first left: variable 86 is 0 before the card was ever opened
    // and 1 afterwards.
    for (const int read : {0, 1}) {
        reader.dials->chosenPage = 1;
        reader.dials->GoTo(DialStage::ContentLeaving);
        reader.Step(60);
        const auto panel = reader.dials->currentContent.As<PagedPanel>();
        ASSERT_TRUE(panel);
        EXPECT_EQ(panel->view->alphaFactor, 1);
        EXPECT_EQ(panel->list.Count(), 25);

        for (int i = 0; i < 7; ++i) reader.Press(InputButton::Down);
        for (int i = 0; i < 5; ++i) reader.Press(InputButton::Up);
        reader.Settle();
        EXPECT_EQ(LoreReader::Lit(panel->list.rowItems), std::vector{2});
        // Seven steps down put row 3 at the top, and five up select row 2 and pull the top there.
        // Two rows of 120 make 240.
        EXPECT_EQ(panel->list.listPanel->scrollView->Position().y, 240);
        EXPECT_EQ(SystemManager::GetVariableTable()->GetInt(86), read);
        reader.Press(InputButton::South);
        EXPECT_EQ(reader.TextOf("card/title"), "The hill");
        reader.Back();
        EXPECT_TRUE(panel->IsIn(PagedPanel::Stage::Browsing));

        // The first round leaves by the back input, the second by the button.
        read ? reader.Click("leave") : reader.Back();
        reader.Step(60);
        EXPECT_FALSE(panel->gameObject->IsActive());
        EXPECT_FALSE(Walker::FindWindow("chapter"));
        reader.Press(InputButton::Right);
        // The needle turning shows that the dials have the keys again.
        EXPECT_EQ(reader.PointedAt(0), 2);
    }
    reader.Leave();
}

}  // namespace
}  // namespace mirelane
