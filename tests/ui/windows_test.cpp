/*
 * Opens windows by name, by number and out of a bundle on the fixture's page manager, then steps
 * frames and checks what has become of the page. An open call returns its page at once, but the
 * content can only be found some frames later, so the tests step before they look. The menu input
 * switch is shared by all of them, and whichever way a window or guard ends, the input must come
 * back on.
 */
#include <filesystem>
#include <thread>

#include "engine/assets/files.h"
#include "engine/assets/zip.h"
#include "game/ui/screen_base.h"
#include "game/ui/windows/window_manager.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

class WindowTest : public UiTest {
protected:
    WindowTest() {
        // Both records bear the name "options", so a lookup has two matches; the notes below
        // expect the earlier record, whose prefab is "first".
        for (const char* name : {"first", "second"}) {
            WindowRecord record;
            record.prefab = Prefab(name).gameObject;
            record.name = "options";
            registry->records.push_back(record);
        }
    }
    // Joins the text and the object's name: "built" for a window named first gives "built first".
    // The callback keeps this fixture's address, so it must not run after the test.
    WindowRegistry::Callback Note(std::string what) {
        return [this, what](GameObject& window) { notes.push_back(what + " " + window.name); };
    }
    std::vector<std::string> notes;
};

TEST_F(WindowTest, OpensByNameAndClosesOnce) {
    // Case counts in the lookup: no record is called "Options".
    EXPECT_FALSE(WindowRegistry::Open("Options", 6));
    const auto page = WindowRegistry::Open("options", 6, Note("built"), Note("closed"));
    // The search goes by the type of the content, not by the record's name, and finds nothing
    // before a frame has passed.
    EXPECT_FALSE(WindowRegistry::FindOpenWindow("TestGroup"));
    Step(6);
    const auto window = WindowRegistry::FindOpenWindow("TestGroup");
    ASSERT_TRUE(window);
    EXPECT_EQ(window, page->content);

    // Switched off by hand, so the input can only be on below if closing the window switched it
    // on.
    UiPageManager::SetMenuInputEnabled(false);
    WindowRegistry::CloseWindow(window);
    // The repeated close must do nothing more, or "closed first" would be noted twice.
    WindowRegistry::CloseWindow(window);
    EXPECT_TRUE(UiPageManager::IsMenuInputEnabled());
    Step(3);
    EXPECT_FALSE(page);
    EXPECT_THAT(notes, ElementsAre("built first", "closed first"));
}

TEST_F(WindowTest, AWindowThatIsNotOpenAnyMoreIsClosed) {
    const auto page = WindowRegistry::Open("options", 6, {}, Note("closed"));
    Step(6);
    // The window asks to be closed itself, without CloseWindow, and its callback must still run
    // exactly once.
    page->content->RequestClose();
    Step(3);
    EXPECT_FALSE(page);
    EXPECT_FALSE(WindowRegistry::FindOpenWindow("TestGroup"));
    EXPECT_THAT(notes, ElementsAre("closed first"));
}

TEST_F(WindowTest, AWindowComesOutOfItsBundle) {
    const std::string path = testing::TempDir() + "menus";
    // Items refer to each other by name here: "second" is both the default item and the target of
    // the Down button.
    const std::string_view menu = R"({
        "fill": true, "Image": {}, "UiItemGroup": {"defaultItem": "second"}, "UiMenuItemGroup": {"isInputRoot": true},
        "children": {
            "first": {"Image": {}, "UiMenuItem": {"bindings": [
                {"button": "Down", "press": {"target": "second"}}, {"button": "South", "routed": false}]}},
            "second": {"Image": {}, "UiMenuItem": {}}
        }
    })";
    const std::string file = path + ".bundle";
    // The path given to OpenWindow lacks ".bundle", and the prefab name "menu" stands for the
    // entry menu.json.
    Files::Write(file, WriteZip(std::vector<ZipEntry>{{"menu.json", {menu.begin(), menu.end()}}}));
    const auto open = [&](std::string prefabName) {
        const auto page = WindowRegistry::OpenWindow({path, std::move(prefabName), {}, ""}, 6);
        // Waits for at most 5000 frames with a millisecond's sleep in each; a page that goes away,
        // as for a missing prefab, ends the wait early.
        for (int i = 0; i < 5000 && page && page->State() < UiPageState::Open; ++i) {
            Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return page;
    };
    const auto page = open("menu");
    ASSERT_TRUE(page);
    const auto& items = page->content->FindBelow<UiMenuItemGroup>()->items;
    ASSERT_EQ(items.size(), 2u);
    // The names from the text must have become pointers to the items of this very page.
    EXPECT_EQ(items[0]->Binding(InputButton::Down).press.target, items[1]);
    EXPECT_EQ(page->fallbackItem, items[1]);
    UiPageManager::ClosePage(page->content);
    Step(3);
    EXPECT_FALSE(page);

    // The bundle is there but has no such prefab: no window may stay behind, the input must be on
    // and the log must name the prefab.
    open("gone");
    Step(3);
    EXPECT_FALSE(WindowRegistry::FindOpen("UiItemGroup"));
    EXPECT_TRUE(UiPageManager::IsMenuInputEnabled());
    EXPECT_THAT(log, testing::Contains(testing::HasSubstr("the prefab gone of")));
    std::filesystem::remove(file);
}

TEST_F(WindowTest, NumberedWindowsOpenOnce) {
    auto& windows = GameObject::New("windows").AddComponent<WindowManager>();
    windows.windows = {Showing(Prefab<UiWindow>("history")), Showing(Prefab("no window"))};
    const auto page = WindowManager::Open(0, Note("closed"));
    EXPECT_FALSE(WindowManager::Open(0));
    EXPECT_FALSE(WindowManager::Open(1));  // nothing else opens meanwhile
    Step(6);
    EXPECT_EQ(WindowManager::Find(0), page->content);
    // Number 0 is refused while it is coming and also once it is open.
    EXPECT_FALSE(WindowManager::Open(0));

    WindowManager::Close(0);
    // The number counts as closed right after the call, before any frame has run.
    EXPECT_FALSE(WindowManager::IsOpen(0));
    Step(6);
    EXPECT_THAT(notes, ElementsAre("closed history"));
    EXPECT_TRUE(WindowManager::Open(0));
    Step(6);

    // Counts the windows that closed without the manager: none while window 0 is open, one as soon
    // as it has asked to close.
    EXPECT_EQ(windows.PruneClosed(), 0);
    WindowManager::Find(0)->RequestClose();
    EXPECT_EQ(windows.PruneClosed(), 1);
    Step(6);

    // The same call was refused above while window 0 was coming. Now it gets through, and the
    // error comes because the prefab holds a TestGroup.
    WindowManager::Open(1);
    Step(6);
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("shows no UiWindow")));
}

TEST_F(WindowTest, TheMenusHearNothingWhileAWindowIsComing) {
    const auto page = WindowRegistry::Open("options", 6);
    page->hold = true;
    UiPageManager::SetMenuInputEnabled(true);  // as a cover does
    Step(10);
    // The page is still held back, so the input that was switched on from elsewhere must have been
    // switched off again.
    EXPECT_FALSE(UiPageManager::IsMenuInputEnabled());
    page->hold = false;
    Step(3);
    EXPECT_TRUE(UiPageManager::IsMenuInputEnabled());
}

TEST_F(WindowTest, AWindowThatNeverComesGivesTheInputBack) {
    // Closed before its first frame, so the window never gets any content.
    WindowRegistry::ClosePageWindow(WindowRegistry::Open("options", 6));
    Step(6);
    EXPECT_TRUE(UiPageManager::IsMenuInputEnabled());

    UiPageOptions broken;
    broken.prefab = &GameObject::New("no group");
    WindowRegistry::OpenWindow(broken, 6, {}, Note("closed"));
    Step(6);
    EXPECT_TRUE(UiPageManager::IsMenuInputEnabled());
    EXPECT_EQ(TakeErrors().size(), 1u);
    // No window was ever built, so there is none to report as closed.
    EXPECT_TRUE(notes.empty());
}

TEST_F(WindowTest, TheLastGuardOfAScreenGivesTheInputBack) {
    TestGroup& prefab = Prefab();
    prefab.gameObject->AddComponent<ScreenBase>();
    auto& screen = *Opened(6, prefab)->content->GetComponent<ScreenBase>();
    {
        const ScreenBase::InputGuard outer(screen);
        { const ScreenBase::InputGuard inner(screen); }
        EXPECT_FALSE(UiPageManager::IsMenuInputEnabled());
        UiPageManager::SetMenuInputEnabled(true);  // for a question
        // The screen goes by its guards as well: with the switch on, it still refuses input while
        // one is alive.
        EXPECT_FALSE(screen.CanAcceptInput());
        // Off again, so that the check after the block shows the outer guard switching it on.
        UiPageManager::SetMenuInputEnabled(false);
    }
    EXPECT_TRUE(UiPageManager::IsMenuInputEnabled() && screen.CanAcceptInput());
}

}  // namespace
}  // namespace mirelane
