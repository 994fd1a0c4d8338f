/*
 * Tests the message windows from single letters up to the page that holds them. The fixture opens
 * the page and keeps one window with its panel; tests either act on that window or go by index
 * through the static calls of ObjectDisplayManager. Text runs from SetText into the panel and its
 * letter states, while input runs from page events into the requests of advance. Time passes only
 * through Step, so fades and reveals are checked after a known number of seconds.
 */
#include "engine/input/input.h"
#include "game/core/advance_api.h"
#include "game/core/system_api.h"
#include "game/message/window/indexed_item_container.h"
#include "tests/message/stage_fixture.h"
#include "tests/support/content_bundle.h"

namespace mirelane {
namespace {

class MessageWindowTest : public StageTest {
protected:
    // Runs once the stage of the base class is built. The panel below is taken from this window,
    // so the order of the two members matters.
    MessageWindowItem& window = OpenWindows();
    MessagePanel& panel = *window.panel;

    /// How much of each letter is there, from 0 to 9; '-' for what nobody sees.
    std::string Letters() {
        std::string shown;
        // The small addition keeps a value just under a whole step, such as 2.9999 for a third of
        // the way, from being cut down to the step below.
        for (const auto& state : panel.view->states)
            shown += state ? std::to_string(ToInt(state->colour.a * 9 + 0.01f)) : "-";
        return shown;
    }
    void Shoot(UiEventKind kind, InputButton button = InputButton::None) {
        UiPageOwner& owner = *window.content->GetComponent<UiPageOwner>();
        owner.lastBindingButton = button;
        // Cleared for each event, so that what a test finds afterwards comes from this one alone.
        advance->requests = {};
        ObjectDisplayManager::Instance()->container->HandleEvent({kind, owner.gameObject, {}});
    }
    Bytes Saved() {
        ByteStreamWriter writer(10'000);
        window.WriteState(writer);
        return {writer.Written().begin(), writer.Written().end()};
    }
    void Restore(const Bytes& saved) {
        ByteStreamReader reader(saved);
        window.ReadState(reader);
        // A read that leaves bytes over would mean that writing and reading disagree about the
        // layout.
        EXPECT_EQ(reader.Remaining(), 0u);
    }
};

// A letter comes 0.8 seconds after the one before and takes 1.2; marks have their own times, and readings
// come with the last letter of their word.
TEST_F(MessageWindowTest, LettersAppearOneByOne) {
    const struct {
        std::string_view text, after1, after2;  // seconds
    } cases[]{
        {"abcd", "7100", "9930"},
        {"a cd", "7-10", "9-93"},
        {"a<wait=0.4>bc</wait>d", "7410", "9993"},
        {"[小径|みち]d", "71110", "99993"},
    };
    // For "abcd" after one second, a has had 1 of its 1.2 seconds, 7.5 of 9, shown as 7; b began
    // at 0.8 and stands at 1.5, shown as 1. A blank takes no time, so in "a cd" the c begins at
    // 0.8. With the mark, b begins at 0.4, c at 0.8 and d at 1.6.
    for (const auto& [text, after1, after2] : cases) {
        window.Clear(true, false);
        window.SetText(std::string(text), 1);
        Step(4, 0.25f);
        EXPECT_EQ(Letters(), after1) << text;
        Step(4, 0.25f);
        EXPECT_EQ(Letters(), after2) << text;
    }
    // Goes on from the last case, whose d has only begun: five letters with the reading, all there
    // at once after CompleteReveal.
    EXPECT_TRUE(window.IsRevealing());
    window.CompleteReveal();
    EXPECT_EQ(Letters(), "99999");
    EXPECT_FALSE(window.IsRevealing());

    window.SetText(" ", 1);  // there is nothing to wait for
    EXPECT_FALSE(window.IsRevealing());
    window.Clear(true, false);
    window.SetText("abc", 1);
    // While the game is paused the same second passes without any letter appearing. An empty text
    // still ends the reveal.
    GameMain::SetPaused(true);
    Step(4, 0.25f);
    EXPECT_EQ(Letters(), "000");
    window.SetText("", 1);
    EXPECT_FALSE(window.IsRevealing());
}

TEST_F(MessageWindowTest, TextsWaitUntilTheOneBeforeIsCleared) {
    const auto shown = [this] { return panel.label->RawText(); };
    window.SetName("Quay", 0);
    window.SetText("one", 0);
    window.SetText("two", 0);
    EXPECT_EQ(shown(), "one");
    // Cleared in this way, text and name stay visible until the next text arrives, and then both
    // go together.
    window.Clear(false, true);
    EXPECT_EQ(shown(), "one");
    EXPECT_EQ(window.nameText->Text(), "Quay");
    window.SetText("three", 0);
    EXPECT_EQ(shown(), "three");
    EXPECT_EQ(window.nameText->Text(), "");

    // What a script has written piece by piece.
    window.Clear(true, false);
    // Pieces are gathered without being shown. StartReveal puts them on the label as one text and
    // also hands that text to the history, as the entry below proves.
    panel.AppendText("fo");
    panel.AppendText("ur");
    EXPECT_EQ(shown(), "");
    window.StartReveal(0);
    EXPECT_EQ(shown(), "four");
    EXPECT_EQ(EntryStore::GetEntry(([] {
                  EntryStore::PushState(false);
                  return EntryStore::WriteAll();
              })())
                  .text,
              "four");
}

TEST_F(MessageWindowTest, ANewNameAloneLeavesTheLine) {
    window.SetName("???", 0);
    window.SetText("It is I.", 0);
    // Once the mark is off, a new name replaces the old one without clearing the text below it.
    window.SetWaitMarkVisible(false);  // the story goes on
    window.SetName("Ilse", 0);
    EXPECT_EQ(panel.label->RawText(), "It is I.");
}

TEST_F(MessageWindowTest, ItComesAndGoes) {
    const auto height = [this] { return window.transform->LocalPosition().y; };
    const auto opacity = [this] { return window.GetComponent<ViewComponent>()->GetEffectiveScale(); };
    // Kept for later, as sliding moves the window down and has to bring it back to exactly this
    // height.
    const float home = height();
    EXPECT_EQ(opacity(), 0);
    window.Show(0.2f);
    EXPECT_TRUE(window.IsFading());
    // Four frames of 0.1 seconds are twice the length of the fade.
    Step(4, 0.1f);
    EXPECT_FALSE(window.IsFading());
    EXPECT_EQ(opacity(), 1);

    window.SlideOut(0.2f);
    Step(4, 0.1f);
    // A window put aside still counts as shown; only IsSlidIn tells the difference. That is why
    // both are checked along with height and opacity.
    EXPECT_TRUE(window.IsShown());
    EXPECT_FALSE(window.IsSlidIn());
    EXPECT_EQ(height(), -790);
    EXPECT_EQ(opacity(), 0);
    window.SlideIn(0.2f);
    Step(4, 0.1f);
    EXPECT_EQ(height(), home);
    EXPECT_EQ(opacity(), 1);

    // Only a window that can be seen is put aside. One that is hidden meanwhile comes back as usual.
    window.SlideOut(0);
    window.Hide(0);
    EXPECT_EQ(opacity(), 0);
    EXPECT_TRUE(window.IsSlidIn());
    // The window is hidden by now, so this has no effect, and Show brings it back at its usual
    // place.
    window.SlideOut(0.2f);
    EXPECT_EQ(opacity(), 0);
    window.Show(0);
    EXPECT_TRUE(window.IsSlidIn());
    EXPECT_EQ(height(), home);
    EXPECT_EQ(opacity(), 1);
}

TEST_F(MessageWindowTest, ThePlayersButtonsReachTheStory) {
    using enum UiEventKind;
    Shoot(Submit, InputButton::South);
    EXPECT_FALSE(advance->requests.advance);  // nobody sees the window
    window.Show(0);
    Shoot(Submit, InputButton::South);
    EXPECT_TRUE(advance->requests.advance);
    Shoot(Submit, InputButton::East);
    EXPECT_TRUE(advance->requests.windowToggle);
    // A button without a meaning here must raise neither request.
    Shoot(Submit, InputButton::West);
    EXPECT_FALSE(advance->requests.advance || advance->requests.windowToggle);
    Shoot(Tap);
    EXPECT_TRUE(advance->requests.advance);

    auto& swipe = *window.content->GetComponent<UiItemEventRelayA>();
    // The first way is just too short, as 80 is not yet enough. The second is long enough and more
    // down than sideways. The third is as long but mostly sideways.
    const std::pair<Vector2, bool> ways[]{{{0, -80}, false}, {{70, -81}, true}, {{-300, -81}, false}};
    for (const auto& [way, hides] : ways) {
        swipe.delta = way;
        Shoot(Swipe);
        EXPECT_EQ(advance->requests.windowToggle, hides) << way.x << ", " << way.y;
    }
    // A window put aside takes no taps that would move the story on unseen, but the toggle still
    // works, or the player could not bring it back.
    window.SlideOut(0);
    Shoot(Tap);
    EXPECT_FALSE(advance->requests.advance);
    Shoot(Submit, InputButton::East);
    EXPECT_TRUE(advance->requests.windowToggle);
}

// Of several windows, the one that the player sees.
TEST_F(MessageWindowTest, KeysReachTheWindowThatIsShown) {
    const auto system = OpenContentBundle("system");
    // The keys come in through the input object of this bundle, which gets two frames to start
    // before the first key is pressed.
    Instantiate(system->Load<GameObject>("input"));
    Step(2);
    // Press and release each get a frame of their own, so the key is up again before the next
    // call.
    const auto press = [this](Key key) {
        advance->requests = {};
        Input::Post(Input::Press{key});
        Step();
        Input::Post(Input::Release{key});
        Step();
        return advance->requests.advance ? "advance" : advance->requests.windowToggle ? "toggle" : "";
    };
    EXPECT_EQ(press(Key::Enter), "");
    ObjectDisplayManager::ShowItem(2, 0);
    EXPECT_EQ(press(Key::Enter), "advance");
    EXPECT_EQ(press(Key::Escape), "toggle");
    // Putting the window aside must not cut it off from the key that brings it back.
    ObjectDisplayManager::SlideOutItem(2, 0);
    EXPECT_EQ(press(Key::Escape), "toggle");
}

TEST_F(MessageWindowTest, TheMarkWaitsForTheLineAndItsVoice) {
    const auto isMarked = [this] {
        // The mark is updated in this step, so it has to run before each look.
        Story::messages->Step(0.1f);
        return window.waitMark->IsActiveSelf();
    };
    // Two things hold the mark back, the unfinished reveal and the playing voice. They are removed
    // one after the other to show that either one is enough.
    window.waitMarkWaitsForVoice = voices->playing = true;
    window.SetText("line", 0.1f);
    EXPECT_FALSE(isMarked());
    window.CompleteReveal();
    EXPECT_FALSE(isMarked());
    voices->playing = false;
    EXPECT_TRUE(isMarked());
    Story::messages->HideWaitMarks();
    // Hiding lasts beyond the next step, although line and voice are still done.
    EXPECT_FALSE(isMarked());
}

TEST_F(MessageWindowTest, SnapshotsBringItBack) {
    const Bytes hidden = Saved();
    window.Show(0);
    window.SetName("Quay", 0);
    window.SetSpeakerId(3);
    window.SetLineIndex(2, 12);
    // While the story runs unseen, texts are only noted.
    SystemApi::SetFastForward(true);
    // The label stays empty, but the text goes into the snapshot taken below and appears when that
    // is restored.
    window.SetText("unseen", 0);
    EXPECT_EQ(panel.label->RawText(), "");
    SystemApi::SetFastForward(false);
    const Bytes saved = Saved();

    Restore(hidden);
    EXPECT_EQ(window.GetComponent<ViewComponent>()->GetEffectiveScale(), 0);
    EXPECT_FALSE(window.IsShown());
    EntryStore::SetCurrentText("known");
    Restore(saved);
    EXPECT_EQ(window.GetComponent<ViewComponent>()->GetEffectiveScale(), 1);
    EXPECT_EQ(panel.label->RawText(), "unseen");
    // A restored text is complete at once, here the six letters of "unseen", and has its mark;
    // nothing is revealed a second time.
    EXPECT_EQ(Letters(), "999999");
    EXPECT_EQ(window.nameText->view->label->RawText(), "Quay");
    EXPECT_EQ(window.GetLineIndex(), 12);
    EXPECT_TRUE(window.waitMark->IsActiveSelf());
    EXPECT_EQ(Saved(), saved);
    EntryStore::PushState(false);
    EXPECT_EQ(EntryStore::GetEntry(EntryStore::WriteAll()).text, "known");  // the history is left alone
}

TEST_F(MessageWindowTest, TheManagerLeadsToAllWindows) {
    using Windows = ObjectDisplayManager;
    Windows::SetCurrentIndex(2);
    EXPECT_EQ(Windows::GetCurrentItem(), Windows::GetItem(2));
    // There are four windows, 0 to 3. An index beyond them makes the first one current, whereas
    // GetItem answers with nothing.
    Windows::SetCurrentIndex(7);
    EXPECT_EQ(Windows::GetCurrentIndex(), 0);
    EXPECT_FALSE(Windows::GetItem(4));
    // Here -1 stands for each window. Window 1 is hidden afterwards, and the speaker set for -1
    // does not reach it.
    Windows::ShowItem(-1, 0);
    Windows::HideItem(1, 0);
    for (int i = 0; i < 4; ++i) EXPECT_EQ(Windows::GetItem(i)->IsShown(), i != 1);
    Windows::SetItemSpeakerId(-1, 5);
    EXPECT_EQ(Windows::GetItemSpeakerId(0), 5);
    EXPECT_EQ(Windows::GetItemSpeakerId(1), -1);

    ByteStreamWriter writer(10'000);
    Story::messages->WriteState(writer);
    // Closes the page, so there is no current window and its index becomes -1. The state was
    // written before, while the windows still existed.
    Story::messages->Clear();
    EXPECT_FALSE(Story::messages->IsPageOpen());
    EXPECT_FALSE(Windows::GetCurrentItem());
    EXPECT_EQ(Windows::GetCurrentIndex(), -1);

    // A snapshot waits for the page.
    const Bytes saved(writer.Written().begin(), writer.Written().end());
    // Started while no page is open. The bytes in saved and the task itself are kept until the
    // frames below have let it finish.
    const Task<> restore = Story::messages->ReadStateAsync(ReaderOf(saved));
    Story::messages->OpenPage();
    Step(10);
    EXPECT_TRUE(restore.IsDone());
    EXPECT_TRUE(Windows::GetItem(2)->IsShown());
    EXPECT_FALSE(Windows::GetItem(1)->IsShown());
}

TEST_F(MessageWindowTest, AWindowIsSlidAndFadedByItsIndex) {
    using Windows = ObjectDisplayManager;
    Windows::ShowItem(-1, 0);
    Windows::SlideOutItem(-1, 0);
    // Long enough to be still under way at the checks: the window counts as slid in from the start
    // of the movement, and one fading window is enough for -1 to answer true.
    Windows::SlideInItem(2, 5);
    for (int i = 0; i < 4; ++i) EXPECT_EQ(Windows::GetItem(i)->IsSlidIn(), i == 2);
    EXPECT_TRUE(Windows::IsItemFading(2) && Windows::IsItemFading(-1));
    EXPECT_FALSE(Windows::IsItemFading(4));

    // Without an index a text goes to the current one alone.
    Windows::SetCurrentIndex(1);
    // For texts -1 means the current window, not each of them as with ShowItem.
    Windows::SetItemText(-1, "Mind the plank.", 1);
    for (int i = 0; i < 4; ++i) EXPECT_EQ(Windows::IsItemRevealing(i), i == 1);
    EXPECT_TRUE(Windows::IsItemRevealing(-1));
}

TEST_F(MessageWindowTest, SinglePiecesOfThePageAreReplacedAndRemoved) {
    using Windows = ObjectDisplayManager;
    Windows& windows = *Windows::Instance();
    // These references turn false once their objects are gone, which shows that the old pieces
    // were destroyed and not merely covered. The frame below gives the removal time to happen.
    const auto oldWindow = Windows::GetItem(2);
    const auto oldMark = Windows::GetOwnerA();
    windows.CreateItem(2);
    windows.CreateOwnerA();
    windows.RemoveItem(1);
    windows.ClearOwnerB();
    Step();
    EXPECT_FALSE(oldWindow || oldMark || Windows::GetItem(1) || Windows::GetOwnerB());
    EXPECT_TRUE(Windows::GetItem(2) && Windows::GetOwnerA());
    Story::messages->ShowAdvanceMode(true, true, 2);  // does without the mark
    // Unlike GetItem, making a window for an index outside 0 to 3 throws.
    for (const int none : {-1, 4}) EXPECT_THROW(windows.CreateItem(none), IndexError);

    // What is handed in from elsewhere moves onto the page; nothing takes nobody's place.
    IndexedItemContainer& container = *windows.container;
    const auto stray = Windows::GetItem(2);
    // Taken off the page but still alive, so AddItem has to put it back below the container.
    stray->GetGameObject()->GetTransform().SetParent(nullptr);
    container.AddItem(2, stray);
    // A refused null must leave the window and the mark that are already in place, which the last
    // two checks confirm.
    EXPECT_THROW(container.AddItem(2, nullptr), NullReference);
    EXPECT_THROW(container.SetOwnerA(nullptr), NullReference);
    Step();
    EXPECT_EQ(Windows::GetItem(2)->GetGameObject()->GetTransform().Parent(), container.transform);
    EXPECT_TRUE(Windows::GetOwnerA());
}

}  // namespace
}  // namespace mirelane
