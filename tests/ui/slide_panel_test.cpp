/*
 * Checks that a sliding panel ends up where its latest command sends it, and that it follows
 * presses by the sender of each event. The fixture opens a page with one panel whose hidden place
 * is at x = -300, and its shown place is x = 0. Slides run over frames, so the tests interrupt one
 * after a few frames and then wait long enough for either to finish.
 */
#include "game/ui/items/slide_panel.h"

#include "tests/ui/sprite_shelf.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

class SlidePanelTest : public UiTest {
protected:
    SlidePanelTest() {
        TestGroup& prefab = Prefab();
        GameObject& object = GameObject::New("back", prefab.transform, GameObject::Kind::Rect);
        object.AddComponent<Image>().sprite = picture("back");
        object.AddComponent<UiThemedButton>();
        object.AddComponent<SlidePanel>().hiddenPosition = {-300, 0};
        panel = Opened(6, prefab)->content->FindBelow<SlidePanel>();
    }
    float X() const { return panel->GetComponent<RectTransform>()->AnchoredPosition().x; }
    bool HearsKeys() const { return panel->list->menuItem->IsEnabled(); }

    SpriteShelf picture;
    Ref<SlidePanel> panel;
};

TEST_F(SlidePanelTest, TheLatestSlideCounts) {
    EXPECT_FALSE(HearsKeys());
    panel->Close();
    Step(5);
    panel->Play(false);
    Step(30);
    EXPECT_EQ(X(), 0);
    EXPECT_TRUE(HearsKeys());

    panel->Play(true);
    Step(2);
    // The panel stood at 0, so playing with true has started the slide afresh from the hidden
    // side. The Close that follows must win over it.
    EXPECT_LT(X(), 0);
    panel->Close();
    Step(30);
    EXPECT_EQ(X(), -300);
    EXPECT_FALSE(HearsKeys());

    panel->Play(true);
    Step(2);
    // Hiding has to drop the running slide too, or the panel would be back at 0 after these
    // frames.
    panel->HideAtOnce();
    Step(30);
    EXPECT_EQ(X(), -300);
}

TEST_F(SlidePanelTest, ItIsPressedUntilTheReleaseOrAnotherItemsEvent) {
    using enum UiEventKind;
    const Ref<GameObject> own = panel->gameObject, other = panel->gameObject->Parent();
    // A release on the panel itself is taken and answered with true. An event from another object
    // ends the press as well, but is answered with false, so it is left to others.
    for (const UiItemEventRecord& end : {UiItemEventRecord{PointerUp, own, {}}, {Select, other, {}}}) {
        panel->OnItemEvent({PointerDown, own, {}});
        panel->OnItemEvent({Drag, own, {}});
        EXPECT_TRUE(panel->IsPressed());
        EXPECT_EQ(panel->OnItemEvent(end), end.sender == own);
        EXPECT_FALSE(panel->IsPressed());
    }

    // Two exits are sent but one cue is played: the one from the other object makes no sound.
    for (const auto& sender : {other, own}) {
        panel->OnItemCode({PointerExit, sender, {}});
        Step();
    }
    EXPECT_THAT(sounds->played, testing::ElementsAre("cue 6"));
}

}  // namespace
}  // namespace mirelane
