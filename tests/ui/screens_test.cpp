/*
 * Tests screens that live inside a page: when they step, which taps they hear, when they accept
 * input, and how a caller waits for what a page shows. The fixture opens a window from a
 * TestScreenGroup prefab and takes the TestScreen from the group's controller. The tests then
 * compare the screen's step count and recorded events around a few frames. An event given to
 * Report is looked for after the next Step.
 */
#include "game/ui/controller_group.h"
#include "game/ui/open_page.h"
#include "game/ui/screen_base.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

class TestScreen final : public ScreenBase, public IMenuItemHandler {
public:
    void Step(float deltaTime) override {
        frameTime = deltaTime;
        ++steps[0];
    }
    bool OnItemEvent(const UiItemEventRecord& event) override {
        events.push_back(event.kind);
        return true;
    }
    std::vector<UiEventKind> events;
};
class TestScreenGroup final : public ControllerGroup<TestScreen> {};

class ScreenTest : public UiTest {
protected:
    ScreenTest() {
        TestScreenGroup& prefab = Prefab<TestScreenGroup>();
        // The screen sits on the group's own object; after opening, the group of the copy hands
        // out its screen as controller.
        prefab.gameObject->AddComponent<TestScreen>();
        page = WindowRegistry::OpenWindow(Showing(prefab), 6);
        Step(5);
        // Opening a page switches menu input off, so it is turned on here before a test begins.
        UiPageManager::SetMenuInputEnabled(true);
        screen = Content<TestScreenGroup>(page).controller;
    }

    Ref<UiPage> page;
    Ref<TestScreen> screen;
};

TEST_F(ScreenTest, WorksWhileItIsSeenAndClosesItsWindow) {
    const int before = screen->steps[0];
    Step(1, 0.5f);
    EXPECT_EQ(screen->steps[0], before + 1);
    EXPECT_EQ(screen->frameTime, 0.5f);

    const auto menu = Opened(11, Prefab());
    const int covered = screen->steps[0];
    // A page that covers the screen halts it: three frames add no step.
    Step(3);
    EXPECT_EQ(screen->steps[0], covered);
    UiPageManager::ClosePage(menu->content);
    Step(3);
    EXPECT_GT(screen->steps[0], covered);

    // Clearing busy is enough to end the window; the test makes no ClosePage call for it.
    screen->busy = false;
    Step(3);
    EXPECT_FALSE(page);
}

TEST_F(ScreenTest, HearsOfTapsBesideItsItems) {
    page->SetInputAllowed(false);  // the screen wants all of them: its items lie behind the shield
    screen->GetFirstActiveItem()->Report(UiEventKind::Tap);
    Step();
    EXPECT_THAT(screen->events, ElementsAre(UiEventKind::Tap));
}

TEST_F(ScreenTest, AcceptsInputOnlyWhenNobodyElseHasIt) {
    EXPECT_TRUE(screen->CanAcceptInput());
    const auto item = page->content->FindBelow<TestItem>();
    UiPageManager::SetPageFocus(page->content, item->menuItem);
    EXPECT_FALSE(screen->CanAcceptInput());
    UiPageManager::SetPageFocus(page->content, nullptr);
    EXPECT_TRUE(screen->CanAcceptInput());

    // The press blocks the screen at once, before a frame has run. Taking the focus away later
    // frees it again, although no release was reported.
    item->pageOwner->Report(UiEventKind::PointerDown);
    EXPECT_FALSE(screen->CanAcceptInput());
    Step();
    EXPECT_EQ(UiPageManager::GetPageFocus(page->content), item->menuItem);  // a pressed item has the keys
    UiPageManager::SetPageFocus(page->content, nullptr);
    EXPECT_TRUE(screen->CanAcceptInput());

    TestGroup& prefab = Prefab();
    // The screen stays visible this time, but the page above does not let input through, and that
    // alone makes it refuse.
    prefab.showsPagesBelow = true;
    Opened(11, prefab);
    EXPECT_FALSE(screen->CanAcceptInput());
}

TEST_F(ScreenTest, ItemsThatComeLaterAreFoundAfterARebuild) {
    GameObject& late = GameObject::New("late", page->content->transform, GameObject::Kind::Rect);
    auto& item = late.AddComponent<TestItem>();
    // The item map is not updated when an object is added, so the new item stays unknown until the
    // rebuild.
    EXPECT_FALSE(page->content->FindItem(&late));
    screen->RebuildItemMaps();
    EXPECT_EQ(page->content->FindItem(&late), Ref(&item));
    item.pageOwner->Report(UiEventKind::Click);
    Step();
    EXPECT_THAT(item.events, ElementsAre(UiEventKind::Click));
}

/// Somebody who opens a page and works with what it shows.
class Opener final : public Component {
public:
    Task<> Open(UiPageOptions options) {
        // The wait ends with the page's content as a TestGroup; a null result is written down as
        // closed.
        const auto screen = co_await OpenedContent<TestGroup>(UiPageManager::OpenPage(6, options));
        found = screen ? "open" : "closed";
    }
    std::string found;
};

TEST_F(ScreenTest, APageIsAwaitedForWhatItShows) {
    auto& opener = GameObject::New("opener").AddComponent<Opener>();
    opener.Open(Showing(Prefab()));
    // Open has returned at its wait, so nothing is written down yet.
    EXPECT_EQ(opener.found, "");
    Step(5);
    EXPECT_EQ(opener.found, "open");

    // This page's group is a plain UiItemGroup, so the wait for a TestGroup ends in an error.
    // found still holds "open" from the first round and would prove nothing here.
    opener.Open(Showing(Prefab<UiItemGroup>("plain")));
    Step(5);
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("shows no TestGroup")));
}

}  // namespace
}  // namespace mirelane
