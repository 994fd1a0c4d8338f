/*
 * Checks full-screen transitions by reading colours back from the display. The fixture shows the
 * stage camera's picture on a canvas with the transition's overlay above it. In a typical test a
 * transition starts on a red stage, the stage is painted blue, and the colours left and right tell
 * how much of the old picture still covers it. Starting a transition keeps the old picture, but
 * its fade begins after SetPendingReset. Time moves through Pass, so what is expected follows from
 * counting quarters of a second.
 */
#include "engine/app/screen.h"
#include "engine/interface/canvas.h"
#include "engine/pictures/display.h"
#include "game/effects/post_effect_api.h"
#include "tests/actors/stage_fixture.h"

namespace mirelane {

namespace {

using testing::HasSubstr;

constexpr Color32 red{255, 0, 0}, blue{0, 0, 255}, black{0, 0, 0};

/// The stage is of one colour. What a transition keeps of it lies above.
class PostEffectTest : public StageTest {
protected:
    static void SetUpTestSuite() { Display::Open(); }
    static void TearDownTestSuite() { Display::Close(); }

    PostEffectTest() {
        Screen::SetSize({160, 90});
        Instantiate(OpenContentBundle("system")->Load<GameObject>("stage-camera"));
        GameMain::Instance()->cameraRigs[0] = Scene::Find<CameraRig>();
        camera = GameMain::GetMainCameraRig()->renderCamera;
        canvas = &GameObject::New("canvas", nullptr, GameObject::Kind::Rect).AddComponent<Canvas>();
        canvas->mode = Canvas::Mode::Camera;
        canvas->camera = &Add<Camera>([](Camera& flat) { flat.flat = true; });
        camera->ApplyTarget(AddImage(), true);
        effects = &Add<PostEffectManager>([this](auto& manager) {
            manager.overlay = AddImage();
            manager.overlay->SetEnabled(false);
        });
        Paint(red);
        Pass(2);
    }
    // The screen's size is static and outlives the test, so the small one is taken back for those
    // that follow.
    ~PostEffectTest() override { Screen::SetSize({1920, 1080}); }

    Ref<RawImage> AddImage() const {
        return &GameObject::New("image", canvas->transform, GameObject::Kind::Rect).AddComponent<RawImage>();
    }
    static void Paint(Color32 colour) { GameMain::GetMainCameraRig()->camera->background = colour; }
    /// Frames of the story, each a quarter of a second.
    void Pass(int frames = 1) {
        while (frames-- > 0) {
            effects->Step(0.25f);
            Step();
        }
    }
    /// The stage's colour on the left and on the right: "red", "blue", or "both" at half of a fade.
    static std::string Seen() {
        // Half of a fade leaves red and blue at about 127 each, and a difference below 3 allows
        // for rounding. The two points are the centres of the left and right halves of a 160 by 90
        // screen.
        const Picture picture = Display::Read();
        const auto name = [](Color32 colour) {
            return colour == red                       ? "red"
                   : colour == blue                    ? "blue"
                   : std::abs(colour.r - colour.b) < 3 ? "both"
                                                       : "?";
        };
        return std::string(name(picture.At(40, 45))) + " " + name(picture.At(120, 45));
    }

    Ref<Canvas> canvas;
    Ref<RenderCamera> camera;
    Ref<PostEffectManager> effects;
};

TEST_F(PostEffectTest, ThePictureThatWasFadesOverTheNewOne) {
    PostEffectApi::StartTransitionKind2(1);
    // Were this second start taken, the fade would last nine seconds and could not be half done
    // after two quarters.
    PostEffectApi::StartTransitionKind2(9);  // too late
    EXPECT_FALSE(PostEffectApi::IsReady());
    // The frame drawn here is the one that is kept, so the stage must not turn blue before it.
    Pass();
    EXPECT_TRUE(PostEffectApi::IsReady());
    Paint(blue);
    Pass();
    EXPECT_EQ(Seen(), "blue blue");  // nothing lies there before it proceeds
    PostEffectApi::SetPendingReset();
    Pass(2);
    EXPECT_EQ(Seen(), "both both");
    // Four quarters make up the whole second, yet the transition still counts as active; the fifth
    // ends it and switches the overlay off.
    Pass(2);
    EXPECT_TRUE(PostEffectApi::IsTransitionActive());
    Pass();
    EXPECT_FALSE(PostEffectApi::IsTransitionActive());
    EXPECT_FALSE(effects->overlay->IsEnabled());
}

TEST_F(PostEffectTest, ThePictureThatWasCoversAStageThatIsBuiltAnew) {
    PostEffectApi::StartTransitionKind2(0);  // leaves nothing that would make the next one invisible
    PostEffectApi::SetPendingReset();
    Pass(2);
    camera->SetMode(false);
    PostEffectApi::StartTransitionKind1(0);
    // No frame has passed since the start, and red is still seen below: this kind keeps what was
    // drawn already and covers the stage before SetPendingReset.
    Paint(blue);
    Pass(3);
    EXPECT_EQ(Seen(), "red red");
    camera->SetMode(true);
    PostEffectApi::SetPendingReset();
    Pass(2);
    EXPECT_EQ(Seen(), "blue blue");
}

TEST_F(PostEffectTest, AMaskTellsWhatGoesFirst) {
    Picture halves = Picture::Filled(2, 1, black);
    // The two pixels differ, so the halves of the screen go at different times. After half a
    // second the left one already shows the new blue and the right one still the old red.
    halves.At(1, 0) = {};
    const auto bundle = [&](const std::string& file) {
        return WriteZip(std::vector<ZipEntry>{{file, EncodePng(halves)}});
    };
    AddManager(WriteArchive("stage", {{"halves", bundle("halves.png")}, {"packed", bundle("packed.bytes")}}));
    const std::pair<const char*, const char*> cases[] = {
        {"halves", "blue red"}, {"packed", "blue red"}, {"missing", "both both"},  // all of it fades
    };
    for (const auto& [mask, expected] : cases) {
        Paint(red);
        Pass(2);
        PostEffectApi::SetupFadeMaterial(mask, 0, 1);
        Step();
        Paint(blue);
        // The mask loads in real time while Pass moves the story's time, so each round also
        // sleeps. The limit turns a mask that never comes into a failure instead of a hang.
        for (int i = 0; i < 1000 && !PostEffectApi::IsReady(); ++i) {
            Pass();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        PostEffectApi::SetPendingReset();
        Pass(2);
        EXPECT_EQ(Seen(), expected) << mask;
        Pass(3);
        EXPECT_EQ(Seen(), "blue blue") << mask;
        EXPECT_FALSE(PostEffectApi::IsTransitionActive());
    }
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(HasSubstr("there is no picture missing")));

    // The next one draws with the overlay's own material again.
    PostEffectApi::StartTransitionKind2(1);
    Pass();
    Paint(red);
    PostEffectApi::SetPendingReset();
    Pass(2);
    EXPECT_EQ(Seen(), "both both");
}

TEST_F(PostEffectTest, ThroughAMaskThePictureThatWasCanAlsoCome) {
    Picture halves = Picture::Filled(2, 1, black);
    halves.At(1, 0) = {};
    AddManager(WriteArchive(
        "stage", {{"halves", WriteZip(std::vector<ZipEntry>{{"halves.png", EncodePng(halves)}})}}));
    // This fade runs the other way: the kept red comes over the blue stage, right half first. At
    // 0.5 s the left is still blue, at 1 s all is red.
    PostEffectApi::SetupFadeMaterialIn("halves", 0, 1);
    Step();
    Paint(blue);
    StepUntil([&] { return Pass(), PostEffectApi::IsReady(); });
    PostEffectApi::SetPendingReset();
    Pass(2);
    EXPECT_EQ(Seen(), "blue red");
    Pass(2);
    EXPECT_EQ(Seen(), "red red");
}

TEST_F(PostEffectTest, EndsEarlyWhenSkippedOrCleared) {
    PostEffectApi::StartTransitionKind2(2);
    PostEffectApi::SetPendingReset();
    Pass();
    // At most three quarters of the two seconds' worth of frames follow, so it is the skip that
    // ends the transition and not the clock.
    PostEffectApi::SkipTransition();
    Pass(2);
    EXPECT_FALSE(PostEffectApi::IsTransitionActive());

    PostEffectApi::StartTransitionKind1(0);
    Pass();
    EXPECT_TRUE(effects->overlay->IsEnabled());
    // Clearing acts at once, without a frame, and blackens the overlay's texture too.
    PostEffectApi::ClearScreen();
    EXPECT_FALSE(effects->overlay->IsEnabled());
    EXPECT_EQ(Graphics::Read(effects->overlay->texture.As<RenderTexture>()).At(5, 5), black);
}

TEST_F(PostEffectTest, MirrorsTheStageForWhoeverAsks) {
    const auto mirror = PostEffectApi::GetScreenTexture();
    EXPECT_EQ(Graphics::Read(mirror).At(5, 5), red);
    Paint(blue);
    Pass(2);
    EXPECT_EQ(Graphics::Read(mirror).At(5, 5), blue);
}

}  // namespace
}  // namespace mirelane
