/*
 * Follows a themed button through its looks and checks the codes it hands to the press handler
 * beside it. The fixture opens a page with one such button and keeps Refs to the copy's image,
 * button and PressLog. Input comes as real mouse events, as events passed to HandleEvent, or as
 * calls by an owner, and the sprite's name shows the result. Codes are logged for each event,
 * while the look of events and flashes is checked after frames have run.
 */
#include "engine/app/screen.h"
#include "engine/input/input.h"
#include "game/ui/items/ui_themed_button.h"
#include "tests/ui/sprite_shelf.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

/// Writes down the presses of the item beside it.
class PressLog final : public Component, public IUiPressHandler {
public:
    std::string GetCueName(int) override { return {}; }
    // Accepts everything, so a missing code means that the button did not send it.
    bool AcceptsPress() override { return true; }
    void HandlePress(int code) override { codes.push_back(code); }

    std::vector<int> codes;
};

class ThemedButtonTest : public UiTest {
protected:
    ThemedButtonTest() {
        TestGroup& prefab = Prefab();
        GameObject& object = GameObject::New("themed", prefab.transform, GameObject::Kind::Rect);
        object.AddComponent<Image>().sprite = picture("normal");
        object.AddComponent<PressLog>();
        // Clones take over what prefabs can say.
        auto& original = object.AddComponent<UiThemedButton>();
        original.defaultTheme.sprites = {.highlighted = picture("lit"),
                                         .pressed = picture("pressed"),
                                         .selected = picture("selected"),
                                         .disabled = picture("grey")};
        original.defaultTheme.colours.selected = {1, 0, 0, 1};
        original.customTheme.sprites.normal = picture("custom");
        // The custom theme replaces only the normal sprite; for the other states, where it has
        // none, the pictures of the default theme show.
        original.customTheme.enabled = true;
        page = Opened(6, prefab);
        button = page->content->FindBelow<UiThemedButton>();
        image = button->GetComponent<Image>();
        log = button->GetComponent<PressLog>();
    }

    std::string Shown() const { return image->sprite->name; }
    // Runs no frame, so a test can put several events into one.
    void Happens(UiEventKind kind) {
        button->HandleEvent({kind, button->gameObject, {.type = PointerType::Mouse}});
    }

    SpriteShelf picture;
    Ref<UiPage> page;
    Ref<UiThemedButton> button;
    Ref<Image> image;
    Ref<PressLog> log;
};

TEST_F(ThemedButtonTest, AClickGoesThroughItsLooks) {
    EXPECT_EQ(Shown(), "custom");
    Input::Post(Input::MouseMove{Screen::Size() / 2});
    Step(2);
    EXPECT_EQ(Shown(), "lit");
    Input::Post(Input::Press{MouseButton::Left});
    Step(2);
    EXPECT_EQ(Shown(), "pressed");
    Input::Post(Input::Release{MouseButton::Left});
    Step(2);
    EXPECT_EQ(Shown(), "selected");
    EXPECT_THAT(log->codes, ElementsAre(0, 3, 5, 4, 7));  // each of them once
    // The red of the selected state gets ten more frames to arrive; the sprite has changed before
    // that.
    Step(10);
    EXPECT_EQ(image->color, Color(1, 0, 0, 1));
}

TEST_F(ThemedButtonTest, TheLastStateOfAFrameIsTheOneThatShows) {
    Happens(UiEventKind::PointerEnter);
    // Both codes are logged, but the lit look never shows, because entering and leaving fall into
    // the same frame.
    Happens(UiEventKind::PointerExit);
    Step();
    EXPECT_EQ(Shown(), "custom");
    EXPECT_THAT(log->codes, ElementsAre(0, 1));
}

TEST_F(ThemedButtonTest, ASubmitFlashes) {
    Happens(UiEventKind::Select);
    Step();
    Happens(UiEventKind::Submit);
    // The flash is still on after 5 frames and over after 15, when the look of the selection
    // returns.
    Step(5);
    EXPECT_EQ(Shown(), "pressed");
    Step(10);
    EXPECT_EQ(Shown(), "selected");
}

TEST_F(ThemedButtonTest, OneThatIsDisabledDuringItsFlashStaysGrey) {
    Happens(UiEventKind::Submit);
    Step(2);
    button->SetInteractable(false);
    // By now the flash would have ended, and its end must not bring back an enabled look.
    Step(15);
    EXPECT_EQ(Shown(), "grey");
}

TEST_F(ThemedButtonTest, ADisabledOneTakesNothing) {
    button->SetInteractable(false);
    // Disabling shows without a frame, and so does enabling below.
    EXPECT_EQ(Shown(), "grey");
    EXPECT_FALSE(button->HandleEvent({UiEventKind::Submit, button->gameObject, {}}));
    Step();
    EXPECT_THAT(log->codes, testing::IsEmpty());
    button->SetInteractable(true);
    EXPECT_EQ(Shown(), "custom");
}

TEST_F(ThemedButtonTest, TheStyleChoosesTheTheme) {
    // The first argument is all that differs between the first two calls: true gives the default
    // theme, false the custom one. When the custom theme is not enabled, false falls back to the
    // default.
    button->SetStyle(true, true, false);
    EXPECT_EQ(Shown(), "normal");
    button->SetStyle(false, true, false);
    EXPECT_EQ(Shown(), "custom");
    button->customTheme.enabled = false;
    button->SetStyle(false, true, true);
    EXPECT_EQ(Shown(), "normal");
}

TEST_F(ThemedButtonTest, AnAnimationKeepsItsRhythm) {
    UiSpriteAnimator animation;
    animation.image = image;
    // One loop means one repeat, so the three pictures run through twice.
    animation.loops = 1;
    for (const char* name : {"one", "two", "three"}) animation.frames.push_back({picture(name), 0.1f});
    animation.Play();
    std::vector<std::string> shown;
    while (animation.IsPlaying()) {
        Step(1, 0.07f);
        animation.Update();
        shown.push_back(Shown());
    }
    // Nine updates of 0.07 make 0.63, just past the 0.6 that six pictures of 0.1 need. Rounding
    // every picture up to two updates would take twelve, so a picture stays for one update or two
    // and none is skipped.
    EXPECT_THAT(shown, ElementsAre("one", "one", "two", "three", "one", "one", "two", "two", "three"));
}

TEST_F(ThemedButtonTest, ItsOwnerSelectsAndSubmitsIt) {
    button->Select(true, false);
    button->Select(true, true);
    EXPECT_EQ(Shown(), "selected");

    MenuLinkRecord theme;
    theme.sprites.normal = picture("other");
    // This theme is not enabled yet, so the button keeps its earlier custom look. Once enabled,
    // the same theme gives "other".
    button->SetCustomTheme(theme);
    button->Deselect(false, false);
    EXPECT_EQ(Shown(), "custom");
    theme.enabled = true;
    button->SetCustomTheme(theme);
    button->Deselect(false, true);
    EXPECT_EQ(Shown(), "other");

    button->SimulateSubmit();
    button->SetInteractable(false);
    button->SimulateSubmit();
    // The two selects log one 3 between them and the two deselects one 2. The submit on the
    // disabled button adds no second 8.
    EXPECT_THAT(log->codes, ElementsAre(3, 2, 8));
}

}  // namespace
}  // namespace mirelane
