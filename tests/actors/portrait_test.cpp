/*
 * Draws actors and sprites on an open display and checks what comes of it. The first two tests
 * bring their own pictures: one settles a portrait's pivot before its picture has loaded, the
 * other reads back a texture that was copied into. The others build on a fixture with a small
 * screen and a camera, which puts people into slot 0 and can read the screen after a frame. Time
 * moves by what is handed to Draw or Frame, so the order of the draws matters to each comparison.
 */
#include "engine/app/screen.h"
#include "engine/pictures/display.h"
#include "game/actors/kinds/portrait_actor.h"
#include "game/actors/views/sprite_view.h"
#include "tests/actors/stage_fixture.h"

namespace mirelane {
namespace {

class DrawnStageTest : public StageTest {
protected:
    static void SetUpTestSuite() { Display::Open(); }
    static void TearDownTestSuite() { Display::Close(); }
};

TEST_F(DrawnStageTest, APortraitStandsOnItsFeetThoughItWasSavedBeforeItsPictureCame) {
    // The pivot's x is expected at 0.25, which is 10 / 40; 10 / 39 would be about 0.256.
    const auto definition =
        PortraitDefinition{.pivotX = 10, .picture{.width = 39}, .eyes{}, .mouth{}}.Write();
    const std::vector<ZipEntry> files{
        {"leaning.png", EncodePng(Picture::Filled(40, 80, {9, 9, 9, 255}))},
        {"leaning-portrait.bytes", Bytes(definition.begin(), definition.end())}};
    AddManager(WriteArchive("stage", {{"leaning", WriteZip(files)}}));

    // Property -1 stands for a script that sets nothing. Each coordinate counts by itself: setting
    // y to 1 leaves x at the 0.25 of the definition.
    const struct {
        int property;  // that a script sets meanwhile
        float value;
        Vector3 pivot;
    } cases[]{{-1, 0, {0.25f, 0, 0}},
              {ObjectProperty::PivotX, 0, {0, 0, 0}},
              {ObjectProperty::PivotY, 1, {0.25f, 1, 0}}};
    for (const auto& [property, value, pivot] : cases) {
        for (const bool isRestored : {false, true}) {
            ASSERT_TRUE(IndexedObjectRegistry::ReplaceAt(0, DisplayKind::Portrait, "leaning", false));
            // No frame has run since ReplaceAt, so the value must outlast the later arrival of the
            // picture.
            IndexedObjectRegistry::GetActorAt(0)->SetProperty(property, value);
            if (isRestored) Restore(Save());
            // Restoring puts a new actor into the slot, which is why the actor is looked up again
            // afterwards.
            StepUntil([&] { return Frame(0), IndexedObjectRegistry::IsActive(0); });
            EXPECT_EQ(IndexedObjectRegistry::GetActorAt(0)->GetPivot(), pivot)
                << property << " " << isRestored;
        }
    }
}

TEST_F(DrawnStageTest, ASpriteIsDrawnIntoThroughACopyOfItsMaterialsPicture) {
    const Ref<Texture> red = new Texture(Picture::Filled(2, 1, {255, 0, 0, 255}));
    const Ref<Texture> blue = new Texture(Picture::Filled(1, 1, {0, 0, 255, 255}));
    GameObject& object = GameObject::New("sprite");
    object.AddComponent<Animator>();
    object.AddComponent<SpriteRenderer>().GetMaterial()->SetTexture(MaterialValue::MainTexture, red);
    auto& view = object.AddComponent<SpriteView>();
    // Pixel 0 stays red and pixel 1 turns blue.
    view.CopyTexture(blue, 1, 0);
    Frame();
    const auto shown = view.GetMaterial()->GetTexture(MaterialValue::MainTexture).As<RenderTexture>();
    ASSERT_TRUE(shown);
    EXPECT_EQ(Graphics::Read(shown).pixels, (std::vector<Color32>{{255, 0, 0, 255}, {0, 0, 255, 255}}));
}

/// Our own people.
class PortraitTest : public DrawnStageTest {
protected:
    PortraitTest() {
        PackedArchive archive;
        archive.tableFileName = "stage.table";
        archive.dataFileName = "stage.data";
        AddManager(std::move(archive));
        // A quarter of 1920 x 1080 each way, so that a unit is 2.5 pixels here.
        Screen::SetSize({480, 270});
        Camera& camera = GameObject::New("camera").AddComponent<Camera>();
        camera.background = {0.2f, 0.2f, 0.4f, 1};
        camera.transform->SetLocalPosition({0, 0, -93.53f});  // from here a unit is ten pixels of 1080
    }
    // The size is set statically and would otherwise stay for the tests that follow.
    ~PortraitTest() override { Screen::SetSize({1920, 1080}); }

    Picture Draw(float dt = 0) {
        Frame(dt);
        return Display::Read();
    }
    // Goes by the size of `a`, so `b` must have at least as many pixels.
    static int CountChanges(const Picture& a, const Picture& b) {
        int changes = 0;
        for (std::size_t i = 0; i < a.pixels.size(); ++i) changes += a.pixels[i] != b.pixels[i];
        return changes;
    }
};

TEST_F(PortraitTest, BlinksAndSpeaksWithoutASeam) {
    for (const std::string name : {"mira", "teo"}) {
        const auto actor = Show(0, name, DisplayKind::Portrait).As<PortraitActor>();
        // 54 units are 540 of 1080 pixels: with a pivot y of 0 the feet stand on the lower edge.
        actor->transform->SetLocalPosition({0, -54, 0});
        IndexedObjectRegistry::DetachHidden();
        EXPECT_EQ(IndexedObjectRegistry::FindActorByKey(actor->definition.key), actor);
        EXPECT_EQ(actor->GetPivot(), Vector3(0.5f, 0, 0));
        actor->SetBlinkMode(1);
        Draw(1);
        const Picture open = Draw(1);
        actor->SetBlinkMode(2);
        // Declarators are initialized from left to right, so `half` is drawn 0.06 seconds before
        // `closed`.
        const Picture half = Draw(0.06f), closed = Draw(0.06f);
        EXPECT_GT(CountChanges(open, half), 5);
        EXPECT_GT(CountChanges(half, closed), 5);
        EXPECT_LT(CountChanges(open, closed), 500);
        actor->SetBlinkMode(1);
        // The way back takes two steps as well; the first is thrown away, and after the second no
        // pixel may differ.
        Draw(0.06f);
        EXPECT_EQ(CountChanges(open, Draw(0.06f)), 0);
    }
}

TEST_F(PortraitTest, AVoiceWaitsForWhoeverIsComing) {
    ASSERT_TRUE(IndexedObjectRegistry::ReplaceAt(0, DisplayKind::Portrait, "mira", false));
    constexpr int mira = 1, nobody = 99;
    // The speaker can be found before a single frame has run, but isn't on stage until Reveal.
    ASSERT_TRUE(registry->FindSpeaker(mira));
    EXPECT_FALSE(registry->FindSpeaker(mira)->IsOnStage());
    StepUntil([&] { return Frame(0), IndexedObjectRegistry::IsActive(0); });
    EXPECT_FALSE(registry->FindSpeaker(nobody));
    EXPECT_FALSE(registry->FindSpeaker(mira)->IsOnStage());
    IndexedObjectRegistry::Reveal(0);
    EXPECT_TRUE(registry->FindSpeaker(mira)->IsOnStage());
}

TEST_F(PortraitTest, OnlyThePartsThatItHasBeforeItIsReadyShow) {
    const auto standing = Show(0, "mira", DisplayKind::Portrait);
    Draw(0.01f);
    const Picture before = Draw();
    standing->AddResource("teo");
    EXPECT_TRUE(IndexedObjectRegistry::IsActive(0));

    ASSERT_TRUE(IndexedObjectRegistry::ReplaceAt(0, DisplayKind::Portrait, "mira", true));
    const auto next = IndexedObjectRegistry::GetActorAt(0);
    // Added before the actor is ready, so it belongs to what the actor waits for. The same part,
    // added above to one who already stood there, must not show.
    next->AddResource("teo");
    StepUntil([&] { return Frame(0), next->activated; });
    EXPECT_EQ(CountChanges(before, Draw()), 0);
    IndexedObjectRegistry::Reveal(0);
    // Both actors are "mira", so the difference comes from the part that was added.
    EXPECT_GT(CountChanges(before, Draw()), 500);
}

TEST_F(PortraitTest, AMissingPartIsNamedAndLeftOut) {
    ASSERT_TRUE(IndexedObjectRegistry::ReplaceAt(0, DisplayKind::Portrait, "mira", false));
    const auto actor = IndexedObjectRegistry::GetAt(0)->object;
    actor->AddResource("mira-hat");
    StepUntil([&] { return Frame(0), actor->activated; });
    EXPECT_TRUE(actor->view->GetTexture());
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("there is no picture mira-hat")));
}

}  // namespace
}  // namespace mirelane
