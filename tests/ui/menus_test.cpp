/*
 * Drives menus of UiMenuItem and UiMenuItemGroup with posted keys, mouse input and direct calls,
 * and checks which item is current and what its button was told. The MenuTest fixture sets up a
 * player with an input manager, then opens a page whose three entries are linked in a ring; the
 * tests rewire the links they need. Posted input takes effect in the frames that Step runs, while
 * the effect of a Select call can be read without a frame. TestEntry gathers its calls in one
 * string, which a test empties by reading it.
 */
#include "engine/app/screen.h"
#include "engine/base/json.h"
#include "engine/interface/event_system.h"
#include "game/input/input_manager.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

/// An item that writes down what its menu item tells it.
class TestEntry final : public TestItem {
public:
    void OnMenuSelect() override { told += "select "; }
    void OnMenuDeselect() override { told += "deselect "; }
    void ClearState(bool) override { told += "clear "; }
    void OnMenuChoose(bool chosen) override { told += chosen ? "choose " : "unchoose "; }

    std::string told;
    // Each reading empties the string, so an expectation covers only the calls made since the last
    // reading.
    std::string Told() { return std::exchange(told, {}); }
};

/// A page with a column of three entries that hears the keys of one player.
class MenuTest : public UiTest {
protected:
    // The player is put together asleep and hung under the input object before that one enters the
    // scene, so PlayerInput has its actions by then.
    MenuTest() {
        GameObject& player = GameObject::NewAsleep("player");
        for (const char* name : {"South", "Up", "Down", "PageUp"}) {
            auto& button = GameObject::New(name, &player.GetTransform()).AddComponent<InputButtonState>();
            // Up and Down get the Cross mode because the actions have no entries under their own
            // names; South and PageUp have theirs and keep the default mode.
            if (name[0] == 'U' || name[0] == 'D') button.stickMode = InputButtonState::StickMode::Cross;
        }
        player.AddComponent<PlayerInput>().actions = actions;
        player.AddComponent<PlayerInputState>();
        GameObject& object = GameObject::NewAsleep("input");
        object.AddComponent<PlayerInputManager>();
        object.AddComponent<InputManager>();
        player.GetTransform().SetParent(&object.GetTransform());
        object.EnterScene();

        TestGroup& prefab = Prefab();
        GameObject& column = GameObject::New("column", prefab.transform, GameObject::Kind::Rect);
        column.AddComponent<UiMenuItemGroup>().isInputRoot = true;
        for (const char* name : {"first", "second", "third"}) {
            GameObject& entry = GameObject::New(name, &column.GetTransform(), GameObject::Kind::Rect);
            entry.AddComponent<Image>();
            entry.AddComponent<TestEntry>();
            entry.AddComponent<UiMenuItem>();
        }
        page = Opened(16, prefab);
        group = page->content->FindBelow<UiMenuItemGroup>();
        // Down leads round the ring: item 0 to 1, 1 to 2, and 2 to (2 + 1) % 3 = 0. South points
        // each item at itself, so confirming does not move the selection.
        for (std::size_t i = 0; i < 3; ++i) {
            Item(i).Binding(InputButton::Down).press.target = &Item((i + 1) % 3);
            UiNavLink& confirm = Item(i).Binding(InputButton::South);
            confirm.press.target = &Item(i);
            confirm.routed = false;
        }
    }

    // These are the items of the opened page, not those of the prefab. An index past the end
    // throws out of at().
    UiMenuItem& Item(std::size_t i) { return *group->items.at(i); }
    TestEntry& Entry(std::size_t i) { return dynamic_cast<TestEntry&>(*Item(i).buttonItem); }
    // Press and release get a frame each, so the key is down for one Step and up again when this
    // returns.
    void Hit(Key key) {
        Input::Post(Input::Press{key});
        Step();
        Input::Post(Input::Release{key});
        Step();
    }

    // Member initialisers run before the constructor's body, so the actions exist when PlayerInput
    // takes them.
    Owned<InputActions> actions = MakeOwned<InputActions>(
        Json::Parse(R"({"Cross": [{"up": "UpArrow", "down": "DownArrow", "left": "A", "right": "D"}],
            "LeftStick": [], "RightStick": [], "Pointer": [], "Wheel": [], "South": ["Enter"],
            "PageUp": ["PageUp"]})",
                    "actions.json"));
    Ref<UiPage> page;
    Ref<UiMenuItemGroup> group;
};

TEST_F(MenuTest, KeysMoveFromItemToItemAndPressThem) {
    Item(0).Select();
    EXPECT_EQ(Entry(0).Told(), "select ");
    Hit(Key::DownArrow);
    EXPECT_EQ(Entry(1).Told(), "select ");
    EXPECT_EQ(Entry(0).Told(), "deselect ");
    EXPECT_TRUE(Item(1).IsCurrent() && !Item(0).IsCurrent());

    Hit(Key::Enter);
    EXPECT_THAT(Entry(1).events, ElementsAre(UiEventKind::Submit));
    EXPECT_FALSE(UiPageManager::IsPointerHeld());

    // With menu input off, the same key that led from the first item to the second now leaves the
    // second current.
    UiPageManager::SetMenuInputEnabled(false);
    Hit(Key::DownArrow);
    EXPECT_TRUE(Item(1).IsCurrent());
}

TEST_F(MenuTest, AHeldButtonGoesOnWhereItsPressWasTaken) {
    UiNavLink& down = Item(0).Binding(InputButton::Down);
    // On the first item a fresh press only tells the listener; it is the holding that moves on, to
    // the third item.
    down.press.target = nullptr;
    down.hold.target = &Item(2);
    std::vector<UiBindingPressType> heard;
    down.press.event.AddListener([&](auto, auto type, auto) { heard.push_back(type); });
    Item(1).Binding(InputButton::Down).hold.target = &Item(0);
    Item(1).Binding(InputButton::Down).press.target = nullptr;

    Item(0).Select();
    Step();
    Input::Post(Input::Press{Key::DownArrow});
    Step(3);  // the second item never took the press, so it has nothing to hold
    EXPECT_TRUE(Item(2).IsCurrent());
    // Three frames with the key down make a single Press event. The third item's own Down link,
    // which leads back to the first on a press, is not followed either, since nothing was pressed
    // anew there.
    EXPECT_THAT(heard, ElementsAre(UiBindingPressType::Press));
    Item(1).Select();
    Step(3);
    EXPECT_TRUE(Item(1).IsCurrent());
}

TEST_F(MenuTest, AnItemIsSelectedOnceUntilItsGroupIsRefreshed) {
    Item(0).Select();
    Step();
    Entry(0).Told();
    Item(0).Select();
    EXPECT_EQ(Entry(0).Told(), "");
    // Passing true selects the current item once more, but no more than once in a frame: two calls
    // leave one "select ".
    Item(0).Select(true);
    Item(0).Select(true);  // in the same frame
    EXPECT_EQ(Entry(0).Told(), "select ");
    Step();
    // The refresh makes the group forget its selection, so even a plain Select works again, and
    // the entry is cleared before it.
    group->RefreshAll();
    Item(0).Select();
    EXPECT_EQ(Entry(0).Told(), "clear select ");

    Step();
    // This way of selecting also chooses the item, and its entry hears "choose " in place of
    // "select ".
    Item(1).SelectWithNotify();
    Step();
    EXPECT_TRUE(Item(1).IsChosen() && Item(1).IsCurrent() && !Item(0).IsCurrent());
    EXPECT_EQ(Entry(1).Told(), "choose ");
    EXPECT_EQ(Entry(0).Told(), "deselect ");
}

TEST_F(MenuTest, GroupsWithinGroupsGoTogether) {
    GameObject& inner = *Item(1).gameObject;
    GameObject& leaf = GameObject::New("leaf", &inner.GetTransform(), GameObject::Kind::Rect);
    auto& entry = leaf.AddComponent<TestEntry>();
    auto& innerGroup = inner.AddComponent<UiMenuItemGroup>();
    // The second item holds the inner group as its subGroup and so stands for it in the outer
    // group: selecting the leaf makes that item current one level up.
    Item(1).subGroup = &innerGroup;
    ASSERT_THAT(innerGroup.items, ElementsAre(entry.menuItem));

    entry.menuItem->Select();
    EXPECT_EQ(group->currentItem, innerGroup.ownItem);
    Step();
    Item(0).Select();
    Step();
    // Leaving the inner group clears its leaf instead of deselecting it.
    EXPECT_EQ(entry.Told(), "select clear ");
    Item(1).Select();  // with the item that was current in it
    EXPECT_EQ(entry.Told(), "select ");

    innerGroup.SetInteractable(false);  // up to the group that hears the keys by itself
    EXPECT_FALSE(entry.menuItem->interactable || Item(1).interactable);
    EXPECT_TRUE(Item(0).interactable);
}

TEST_F(MenuTest, TheFocusFollowsSelectionAndPointer) {
    const auto& content = page->content;
    // The page's focus and the selection of the EventSystem go together: setting the one moves the
    // other.
    UiPageManager::SetPageFocus(content, &Item(2));
    EXPECT_EQ(EventSystem::Selected(), Ref(Item(2).gameObject));
    Step();
    EXPECT_EQ(UiPageManager::GetPageFocus(content), Ref(&Item(2)));

    // The entries lie on top of each other in the middle; beside them lies nothing that could be selected.
    Input::Post(Input::MouseMove{Screen::Size() / 2});
    // With the pointer over the entries, neither Enter nor a right click takes the focus from the
    // third item. The left press at (5, 5), beside them, drops it.
    Hit(Key::Enter);
    Input::Post(Input::Press{MouseButton::Right});
    Step();
    Input::Post(Input::Release{MouseButton::Right});
    Step();
    EXPECT_EQ(UiPageManager::GetPageFocus(content), Ref(&Item(2)));
    Input::Post(Input::MouseMove{{5, 5}});
    Input::Post(Input::Press{MouseButton::Left});
    Step();
    EXPECT_FALSE(UiPageManager::GetPageFocus(content));
}

TEST_F(MenuTest, TheFallbackHearsWhatNobodyWanted) {
    auto& fallback = *page->content->FindBelow<TestItem>()->menuItem;
    fallback.ownerGroup = group;  // else it would hear the key directly
    page->BuildItemMap();
    int heard = 0;
    fallback.Binding(InputButton::PageUp).press.event.AddListener([&](auto, auto, auto) { ++heard; });
    fallback.Binding(InputButton::PageUp).press.target = &Item(1);
    // The fallback is the one item with a PageUp link, but it has not been named as the fallback
    // yet, so the key goes unheard.
    Hit(Key::PageUp);
    EXPECT_EQ(heard, 0);
    UiPageManager::SetPageFallbackItem(page->content, &fallback);
    Hit(Key::PageUp);
    EXPECT_EQ(heard, 1);
    EXPECT_TRUE(Item(1).IsCurrent());
}

TEST_F(MenuTest, AResetOfItsButtonLetsAnItemBeSelectedAgainInTheSameFrame) {
    auto& entry = *Item(0).GetComponent<TestEntry>();
    Item(0).Select();
    Item(0).Select(true);
    EXPECT_EQ(entry.Told(), "select ");
    // Without the reset a second select in the same frame is dropped, as the lines above show.
    entry.ResetState();
    Item(0).Select(true);
    EXPECT_EQ(entry.Told(), "select ");
}

TEST_F(MenuTest, APrefabNamesTheFirstCurrentItem) {
    TestGroup& prefab = Prefab();
    GameObject& column = GameObject::New("column", prefab.transform, GameObject::Kind::Rect);
    GameObject& entry = GameObject::New("entry", &column.GetTransform(), GameObject::Kind::Rect);
    entry.AddComponent<TestEntry>();
    auto& named = column.AddComponent<UiMenuItemGroup>();
    named.isInputRoot = true;
    // The prefab names its own item, yet after opening it is the copy's item that is current, and
    // it is told so once without a Select from the test.
    named.currentItem = &entry.AddComponent<UiMenuItem>();
    auto& shown = *Opened(17, prefab)->content->FindBelow<TestEntry>();
    EXPECT_TRUE(shown.menuItem->IsCurrent());
    EXPECT_EQ(shown.Told(), "select ");
}

}  // namespace
}  // namespace mirelane
