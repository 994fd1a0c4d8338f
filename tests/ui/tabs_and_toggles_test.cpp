/*
 * Tests two kinds of buttons that keep a state: tabs, of which one stays chosen, and a toggle with
 * a second set of looks for being on. It also covers frame animations and a waiting window that
 * closes itself. The fixture fills a prefab, opens it and keeps Refs to the items of the copy.
 * Events go straight into HandleEvent, a frame follows, and the name of the shown sprite tells
 * which look the item has.
 */
#include "game/animation/looks/view_component.h"
#include "game/ui/groups/frame_cycle_group.h"
#include "game/ui/items/ui_item_subclass_c.h"
#include "game/ui/items/ui_layout_menu_item.h"
#include "tests/ui/sprite_shelf.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

class TabsAndTogglesTest : public UiTest {
protected:
    using enum UiEventKind;

    TabsAndTogglesTest() {
        TestGroup& prefab = Prefab();
        GameObject& row = GameObject::New("row", prefab.transform, GameObject::Kind::Rect);
        // The group in the row makes the two tabs exclude each other; the toggle lies outside it,
        // directly under the prefab.
        row.AddComponent<UiMenuItemGroup>();
        for (int i = 0; i < 2; ++i) {
            auto& tab = Item<UiItemSubclassC>(row, "plain");
            tab.spriteSet = {
                .highlighted = picture("lit"), .pressed = picture("pressed"), .selected = picture("chosen")};
            tab.colourSet.disabled = {0, 0, 1, 1};
        }
        auto& original = Item<UiLayoutMenuItem>(*prefab.gameObject, "off");
        // These are the looks for being on. Pressing the toggle while it is off already shows
        // "going on", the pressed look of the state it is heading for.
        original.onAltLayout.sprites = {.normal = picture("on"), .pressed = picture("going on")};

        const auto content = Opened(6, prefab)->content;
        tabs = content->FindAllBelow<UiItemSubclassC>();
        toggle = content->FindBelow<UiLayoutMenuItem>();
    }

    template <class T>
    T& Item(GameObject& parent, const char* sprite) {
        // The image's own sprite is the look at rest: "plain" for a tab and "off" for the toggle.
        GameObject& object = GameObject::New("item", &parent.GetTransform(), GameObject::Kind::Rect);
        object.AddComponent<Image>().sprite = picture(sprite);
        return object.AddComponent<T>();
    }
    /// All in one frame.
    void Happen(const Ref<UiButtonItem>& item, std::initializer_list<UiEventKind> kinds) {
        for (const UiEventKind kind : kinds)
            item->HandleEvent({kind, item->gameObject, {.type = PointerType::Mouse}});
        Step();
    }
    static std::string Shown(const Ref<UiButtonItem>& item) {
        return item->GetComponent<Image>()->sprite->name;
    }

    SpriteShelf picture;
    std::vector<Ref<UiItemSubclassC>> tabs;
    Ref<UiLayoutMenuItem> toggle;
};

TEST_F(TabsAndTogglesTest, ATabStaysChosenUntilAnotherIs) {
    Happen(tabs[0], {PointerEnter});
    EXPECT_EQ(Shown(tabs[0]), "lit");
    Happen(tabs[0], {PointerDown});
    EXPECT_EQ(Shown(tabs[0]), "pressed");
    Happen(tabs[0], {PointerUp, Click});
    Happen(tabs[1], {PointerEnter});
    // The pointer never left the first tab, so being chosen outweighs being lit.
    EXPECT_EQ(Shown(tabs[0]), "chosen");
    EXPECT_EQ(Shown(tabs[1]), "lit");

    // Submit chooses the second tab and takes the choice from the first in the same frame. The
    // second flashes its pressed look before it settles on the chosen one, and no animator may
    // remain after that.
    Happen(tabs[1], {Submit});
    EXPECT_EQ(Shown(tabs[0]), "plain");
    EXPECT_FALSE(tabs[0]->IsChosen() || tabs[0]->menuItem->IsChosen());
    EXPECT_EQ(Shown(tabs[1]), "pressed");
    Step(12);
    EXPECT_EQ(Shown(tabs[1]), "chosen");
    EXPECT_THAT(FrameAnimator::GetAll(), testing::IsEmpty());
}

TEST_F(TabsAndTogglesTest, ATabThatIsSwitchedOffTakesNothing) {
    tabs[0]->SetInteractable(false);
    Happen(tabs[0], {PointerEnter, Submit});
    Step(10);
    EXPECT_FALSE(tabs[0]->IsChosen());
    // The sprite set has no picture for a disabled tab, so the colour is what marks it.
    EXPECT_EQ(tabs[0]->view->colour, Color(0, 0, 1, 1));
}

TEST_F(TabsAndTogglesTest, AToggleTurnsOnceForEachPress) {
    Happen(toggle, {PointerDown});
    EXPECT_EQ(Shown(toggle), "going on");
    // A release and a click belong to one press and must turn the toggle once; turning for both
    // would leave it off.
    Happen(toggle, {PointerUp, Click});
    EXPECT_TRUE(toggle->IsOn());
    EXPECT_EQ(Shown(toggle), "on");

    // No click comes this time, and the toggle still turns: the release is enough.
    Happen(toggle, {PointerDown, PointerUp});
    EXPECT_EQ(Shown(toggle), "off");
    Happen(toggle, {Submit});
    EXPECT_EQ(Shown(toggle), "going on");
    // Setting the state directly must end the flash of the submit, or the toggle would show "on"
    // when the flash is over.
    toggle->SetOnImmediate(false);
    Step(12);
    EXPECT_EQ(Shown(toggle), "off");
}

TEST_F(TabsAndTogglesTest, AToggleIsTurnedAndSwitchedOffByItsScreen) {
    toggle->onAltLayout.sprites.disabled = picture("grey");
    toggle->Toggle();
    EXPECT_EQ(Shown(toggle), "going on");
    // The turn already under way is finished although the toggle is disabled meanwhile, while the
    // submit that comes after is ignored. Had it counted, the toggle would be off again.
    toggle->SetInteractable(false);
    toggle->OnMenuSubmit();
    Step(12);
    EXPECT_TRUE(toggle->IsOn());
    EXPECT_EQ(Shown(toggle), "grey");

    toggle->SetInteractable(true);
    EXPECT_EQ(Shown(toggle), "on");
    toggle->OnMenuSubmit();
    Step(12);
    EXPECT_EQ(Shown(toggle), "off");
}

TEST_F(TabsAndTogglesTest, ALoopOfFramesLeavesOutTheLast) {
    const auto image = toggle->GetComponent<Image>();
    const auto animator =
        FrameAnimator::Attach(*image, {{picture("a"), picture("b"), picture("c")}, 60, true});
    std::string seen;
    // The sprite is read before each step, so the first letter is the frame shown on attaching.
    // After "b" the loop returns to "a" and "c" never appears.
    for (int i = 0; i < 4; ++i, animator->StepFrame()) seen += image->sprite->name;
    EXPECT_EQ(seen, "abab");
    // A stopped animator is not checked at once; the test gives it two frames to go away.
    animator->Stop();
    Step(2);
    EXPECT_FALSE(FrameAnimator::IsLive(animator));
}

TEST_F(TabsAndTogglesTest, TheWaitingWindowFlickersUntilItsSuccessorIsOpen) {
    auto& prefab = Prefab<FrameCycleGroup>();
    prefab.image = prefab.GetComponent<Image>();
    prefab.frames = {picture("a"), picture("b"), picture("c"), picture("d")};
    // This is the name of the group in the default prefab, by which the waiting window knows whom
    // it waits for.
    prefab.successor = "TestGroup";
    const auto page = WindowRegistry::OpenWindow(Showing(prefab), 14);
    Step(6);
    std::string seen;
    // Each quarter of a second brings the next frame, starting from "a". The sequence "bcab" wraps
    // after the third of the four, so "d" is left out.
    for (int i = 0; i < 4; ++i) {
        Step(1, 0.25f);
        seen += Content<FrameCycleGroup>(page).image->sprite->name;
    }
    EXPECT_EQ(seen, "bcab");
    // The successor opens below, at order 11 against 14, and its being open is enough for the
    // waiting window to close.
    WindowRegistry::OpenWindow(Showing(Prefab()), 11);
    Step(12);
    EXPECT_FALSE(UiPageManager::IsPageOpen(page));
}

}  // namespace
}  // namespace mirelane
