/*
 * Drives the page manager's screen fades and checks what a cover is asked to do and when the
 * manager counts as busy or covered. FadeTest uses a cover that notes requests as text and stays
 * busy until the test clears its flag, so the test decides when a fade ends. ScreenFadeTest uses
 * ScreenFadeGroup and reads its image's colour after frames of a set length. A request made before
 * the cover is up waits for the frames that Step runs.
 */
#include "engine/app/screen.h"
#include "engine/prefab/prefab.h"
#include "game/animation/looks/view_component.h"
#include "game/ui/groups/screen_fade_group.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

using testing::ElementsAre;

/// Fades for as many frames as the test says, and writes down what it is told.
class TestCover final : public UiItemGroup, public IUiModalHandler {
public:
    TestCover() {
        showsPagesBelow = letsInputThrough = buildsDuringFade = opensDuringFade = true;
        fadeInWhenBuilt = false;
    }
    // Static, so a test can reach them although the manager makes the cover itself from a prefab.
    // They outlive a test, hence the reset in FadeTest's constructor.
    static inline bool fading;
    static inline std::vector<std::string> told;

    void SetActive(bool) override {}
    bool IsActive() override { return true; }
    bool IsBusy() override { return fading; }
    void Cover(Color color, float duration) override { Tell("cover", color, duration); }
    void Uncover(Color color, float duration) override { Tell("uncover", color, duration); }
    void FadeColour(Color, Color to, float duration) override { Tell("change", to, duration); }
    void SetLevel(float) override {}
    void CaptureCover(const Ref<Texture>&, float) override {}
    void CaptureUncover(const Ref<Texture>&, float) override {}
    void Stop() override {}
    void WriteState(ByteStreamWriter&) override {}
    void ReadState(ByteStreamReader&) override {}

    bool HasOpened() const override { return !fading; }
    bool HasClosed() const override { return !fading; }

private:
    // A duration above zero starts a fade that lasts until a test clears the flag; at zero the
    // fade is over at once.
    static void Tell(std::string what, Color color, float duration) {
        fading = duration > 0;
        told.push_back(what + " red " + std::to_string(std::lround(color.r)) + " in " +
                       std::to_string(std::lround(duration)));
    }
};

class FadeTest : public UiTest {
protected:
    FadeTest() {
        TestCover::fading = false;
        TestCover::told.clear();
        manager->fadeSettings.overlay = Showing(Prefab<TestCover>("cover"));
        manager->fadeSettings.overlaySortOrder = 90;
        // FadeOut(-1) is told to the cover as "in 2": a negative duration stands for this default.
        manager->fadeSettings.defaultDuration = 2;
    }
    static constexpr Color red{1, 0, 0, 1};
};

TEST_F(FadeTest, CoversAndUncoversTheScreen) {
    UiPageManager::FadeOut(-1);
    UiPageManager::FadeOut(0);  // one is on its way
    EXPECT_TRUE(UiPageManager::IsBusy());
    Step(4);
    EXPECT_THAT(TestCover::told, ElementsAre("cover red 0 in 2"));
    EXPECT_FALSE(UiPageManager::IsScreenCovered());
    TestCover::fading = false;
    Step();
    EXPECT_TRUE(UiPageManager::IsScreenCovered());
    EXPECT_FALSE(UiPageManager::IsBusy());

    // The cover is up, so a new colour is a change and not a second cover. FadeIn does not wait
    // for that change, and it uncovers from red, the colour asked for last.
    UiPageManager::FadeOutToColour(red, 3);
    UiPageManager::FadeIn(1);
    EXPECT_THAT(TestCover::told, ElementsAre("cover red 0 in 2", "change red 1 in 3", "uncover red 1 in 1"));
    Step(3);
    EXPECT_FALSE(UiPageManager::IsScreenCovered());
    EXPECT_TRUE(UiPageManager::IsBusy());
    TestCover::fading = false;
    Step(2);
    EXPECT_FALSE(UiPageManager::IsBusy());
}

TEST_F(FadeTest, AColourGivenTooEarlyIsTheOneThatComesUp) {
    UiPageManager::FadeOut(-1);
    // The overlay is not up yet, so this call replaces both colour and duration of the first: one
    // "red 1 in 0" instead of "red 0 in 2".
    UiPageManager::FadeOutToColour(red, 0);
    Step(4);
    EXPECT_THAT(TestCover::told, ElementsAre("cover red 1 in 0"));
    EXPECT_TRUE(UiPageManager::IsScreenCovered());
    EXPECT_EQ(UiPageManager::GetFadeColour(), red);
}

TEST_F(FadeTest, AnOverlayThatIsNotWantedAnyMoreNeverComesUp) {
    UiPageManager::FadeOut(0);
    // Takes the fade out back before its overlay exists, so the manager is idle at once and no
    // cover is left under the root.
    UiPageManager::FadeIn(0);
    EXPECT_FALSE(UiPageManager::IsBusy());
    Step(10);
    EXPECT_THAT(TestCover::told, testing::IsEmpty());
    EXPECT_TRUE(raycaster->IsEnabled());
    EXPECT_EQ(manager->mainRoot->GetTransform().ChildCount(), 1u);  // the manager's own page
}

TEST_F(FadeTest, NothingChangesBeforeTheScreenIsCovered) {
    TestGroup& prefab = Prefab();
    prefab.fadeInWhenBuilt = false;
    prefab.fadeInAfterClose = true;
    const auto old = Opened(6, prefab);
    UiPageManager::FadeOut(-1);
    const auto next = UiPageManager::OpenPage(6, Showing(prefab));
    UiPageManager::ClosePage(old->content);
    // The cover is still busy, so neither the close nor the open may take effect; the change would
    // be seen through a half-drawn cover.
    Step(10);
    EXPECT_TRUE(old->IsContentShown());
    EXPECT_EQ(next->State(), UiPageState::Building);

    TestCover::fading = false;
    Step(5);
    EXPECT_FALSE(old);
    EXPECT_EQ(next->State(), UiPageState::Open);
    EXPECT_THAT(TestCover::told,
                ElementsAre("cover red 0 in 2", "uncover red 0 in 2"));  // the old one's wish
}

TEST_F(FadeTest, AMissingCoverKeepsNobodyFromWorking) {
    manager->fadeSettings.overlay = {};
    UiPageManager::FadeOut(0);
    const auto page = UiPageManager::OpenPage(6, Showing(Prefab()));
    Step(8);
    EXPECT_EQ(page->State(), UiPageState::Open);
    EXPECT_FALSE(UiPageManager::IsBusy());
}

/// The cover that the game has.
class ScreenFadeTest : public UiTest {
protected:
    ScreenFadeTest() {
        GameObject& object = GameObject::NewAsleep("cover", GameObject::Kind::Rect);
        prefab = Owned(&object);
        object.AddComponent<RawImage>();
        object.AddComponent<ScreenFadeGroup>();
        manager->fadeSettings.overlay.prefab = prefab;
        manager->fadeSettings.overlaySortOrder = 90;
    }
    Ref<RawImage> Cover() { return manager->mainRoot->FindBelow<RawImage>(); }

    Owned<GameObject> prefab;
};

TEST_F(ScreenFadeTest, FadesTheWholeScreen) {
    UiPageManager::StartFadeOut({1, 0, 0, 1}, 1);
    // One of the four frames passes before the fade moves; the other three add 0.25 each, which
    // gives 0.75 and not 1.
    Step(4, 0.25f);
    EXPECT_EQ(Cover()->color, Color(1, 0, 0, 0.75f));
    EXPECT_EQ(Cover()->Rectangle().Size(), Screen::Size());
    Step(1, 0.25f);
    EXPECT_EQ(Cover()->color, Color(1, 0, 0, 1));
    EXPECT_TRUE(UiPageManager::IsBusy());
    Step();
    EXPECT_TRUE(UiPageManager::IsScreenCovered());

    UiPageManager::FadeIn(1);
    Step(2, 0.25f);
    EXPECT_EQ(Cover()->color, Color(1, 0, 0, 0.5f));
    Step(5, 0.25f);
    EXPECT_FALSE(Cover());
    EXPECT_FALSE(UiPageManager::IsBusy());
}

TEST_F(ScreenFadeTest, APictureFadesUntintedAndTheNextColourTakesItsPlace) {
    auto& group = Instantiate(prefab->GetComponent<ScreenFadeGroup>(), &manager->mainRoot->GetTransform());
    Step();
    const auto picture = MakeOwned<Texture>(1, 1);
    group.Cover({1, 0, 0, 1}, 0);
    // The picture is drawn in white, so the red before it does not tint it; a quarter of a second
    // takes 0.25 off its alpha.
    group.CaptureUncover(picture.Get(), 1);
    Step(1, 0.25f);
    EXPECT_TRUE(Cover()->texture);
    EXPECT_NE(Cover()->texture.Get(), &*picture);  // a copy: the picture may change
    EXPECT_EQ(Cover()->color, Color(1, 1, 1, 0.75f));
    group.Cover(Color::Black(), 0);
    EXPECT_FALSE(Cover()->texture);
}

TEST_F(ScreenFadeTest, AFadeUnderWayIsSaved) {
    const auto make = [&] {
        auto& group =
            Instantiate(prefab->GetComponent<ScreenFadeGroup>(), &manager->mainRoot->GetTransform());
        Step();
        return Ref(&group);
    };
    const auto saved = make(), restored = make();
    // Saved a quarter of the way and run for another quarter in the second group, the fade must
    // stand half way: red, green and blue rise from 0 to 0.5 and alpha falls from 1 to 0.5.
    saved->FadeColour({0, 0, 0, 1}, {1, 1, 1, 0}, 1);
    Step(1, 0.25f);
    ByteStreamWriter writer(1000);
    saved->WriteState(writer);
    ByteStreamReader reader(writer.Written());
    restored->ReadState(reader);
    Step(1, 0.25f);
    EXPECT_TRUE(restored->IsBusy());
    const auto image = restored->GetComponent<RawImage>();
    EXPECT_TRUE(image->IsEnabled());
    EXPECT_EQ(image->color, Color(0.5f, 0.5f, 0.5f, 0.5f));

    // What is set at once stays so.
    restored->Cover({0, 0, 0, 1}, 0);
    // By now the restored fade would have reached clear white; black shows that Cover has dropped
    // it.
    Step(2, 0.25f);
    EXPECT_EQ(image->color, Color(0, 0, 0, 1));
}

TEST_F(ScreenFadeTest, ACoverMovesItsAlphaAloneAndAlwaysEnds) {
    auto& group = Instantiate(prefab->GetComponent<ScreenFadeGroup>(), &manager->mainRoot->GetTransform());
    Step();
    group.Cover(Color::Black(), 1);
    ByteStreamWriter writer(1000);
    group.WriteState(writer);
    ByteStreamReader reader(writer.Written());
    // The state begins with four optional animations, of which a cover fills the last, its alpha;
    // reads must keep the order of writes.
    for (const bool moves : {false, false, false, true}) {
        std::optional<ValueAnimation> channel;
        SerialiseAnimation(reader, channel);
        EXPECT_EQ(channel.has_value(), moves);
    }
    // NaN fails every ordered comparison, so a check of elapsed time against it could run for
    // ever. Both durations must end within two frames, with the alpha of 2 held to 1.
    for (const float duration : {-1.0f, std::nanf("")}) {
        group.FadeColour(Color::Clear(), {0, 0, 0, 2}, duration);
        EXPECT_TRUE(group.IsBusy());
        Step(2);
        EXPECT_FALSE(group.IsBusy()) << duration;
        EXPECT_EQ(group.view->colour.a, 1) << duration;
    }
}

}  // namespace
}  // namespace mirelane
