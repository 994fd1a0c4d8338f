/*
 * Counts particles by the red of a pixel: each adds 1, so that rates, bursts, life and movement
 * can be checked as plain numbers. Tests set up a system, let time pass with steps of a chosen
 * length, and then count. Counting draws a frame without a step, so it can be repeated, or follow
 * a changed setting, without the particles growing older.
 */
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/interface/canvas.h"
#include "engine/interface/image.h"
#include "engine/particles/particle_graphic.h"
#include "engine/particles/particle_system.h"
#include "tests/pictures/drawn_test.h"

namespace engine {
namespace {

class ParticlesTest : public DrawnTest {
protected:
    ParticlesTest() { FlatCamera(); }

    /// Its particles are as large as a pixel, and begin in the middle of the screen. Where they lie over each
    /// other, the red tells how many there are.
    static ParticleSystem& New(Transform* parent = nullptr) {
        GameObject& object = GameObject::New("particles", parent);
        // The middle of pixel (8, 6), so a particle at rest fills just that one.
        if (!parent) object.GetTransform().SetPosition({0.5f, 0.5f, 0});
        ParticleSystem& system = object.AddComponent<ParticleSystem>();
        system.SetMaterial(Material::Shared("particle-add"));
        system.colours = {Color32{1, 0, 0}};
        system.life = {1, 1};
        return system;
    }
    static int CountAt(int x, int y) {
        Display::DrawFrame();
        return Display::Read().At(8 + x, 6 + y).r;
    }
    static int Count() { return CountAt(0, 0); }
};

TEST_F(ParticlesTest, TheyComeAtTheirRateAndLiveTheirTime) {
    ParticleSystem& system = New();
    system.rate = 40;
    Step(1, 0.5f);
    EXPECT_EQ(Count(), 20);
    // After 1.5 seconds more the count has settled at 40 a second times a life of one second.
    Step(150, 0.01f);
    EXPECT_NEAR(Count(), 40, 1);
    system.Stop();
    system.pace = 0.5f;
    // At half pace one second counts as 0.5, so the younger half is left. The system goes on
    // playing until these have died too.
    Step(1, 1);
    EXPECT_NEAR(Count(), 20, 1);
    EXPECT_TRUE(system.IsPlaying());
    Step(1, 1);
    EXPECT_EQ(Count(), 0);
    EXPECT_TRUE(system.IsStopped());
}

TEST_F(ParticlesTest, BurstsComeOnceInEachRound) {
    ParticleSystem& system = New();
    system.duration = 2;
    system.bursts = {{0, 3}, {1.5f, 5}};
    // The burst at 1.5 belongs to the step that begins then, so it is missing at 1.5 and seen at
    // 2. Those born at 0 have lived out their second by 1.
    for (const int count : {3, 0, 0, 5, 3, 0, 0, 5}) {
        Step(1, 0.5f);
        EXPECT_EQ(Count(), count) << Clock::Now();
    }
    system.looping = false;
    system.maxCount = 2;
    // The clock goes from 4 to 5.5. Nothing is alive, but the last round still owes its burst at
    // 1.5. That comes as 2 instead of 5, and the system stops when they die.
    Step(3, 0.5f);
    EXPECT_FALSE(system.IsStopped());
    Step(1, 0.5f);
    EXPECT_EQ(Count(), 2);
    Step(1, 0.5f);
    EXPECT_TRUE(system.IsStopped());
}

TEST_F(ParticlesTest, TheyMoveAndChangeWithTheirAge) {
    ParticleSystem& system = New();
    system.bursts = {{0, 100}};
    system.life = {2, 2};
    system.speed = {2, 2};
    system.direction = {90, 90};
    system.drift = {3, 1};
    system.gravity = {0, -4};
    system.colours = {Color32{1, 0, 0}, Color32{2, 0, 0}, Color32{1, 0, 0}};
    Step(1, 1);
    // After one second x is 3 and y is 2 + 1 - 4 / 2 = 1. At half their life the middle colour
    // holds, so 100 particles give 200.
    EXPECT_EQ(CountAt(3, 1), 200);

    system.drift = system.gravity = {};
    system.speed = {0, 0};
    system.noise = 2;
    system.Restart();
    Step();
    EXPECT_EQ(Count(), 100);
    Step(1, 1);
    EXPECT_LT(Count(), 100);
}

TEST_F(ParticlesTest, LongOnesLieAsTheyAreTiltedAndSpun) {
    ParticleSystem& system = New();
    system.bursts = {{0, 1}};
    system.aspect = 7;
    Step();
    // Seven units long and upright, it reaches three pixels up but only its own to the side.
    EXPECT_EQ(CountAt(0, 3) - CountAt(3, 0), 1);
    system.tilt = 90;
    // No step in between: the tilt also applies to a particle already there.
    EXPECT_EQ(CountAt(3, 0) - CountAt(0, 3), 1);

    system.spin = {180, 180};
    system.Restart(0.25f);
    const auto seen = [] {
        Display::DrawFrame();
        return Display::Read().pixels;
    };
    const auto before = seen();
    // Half a second at 180 is a quarter turn. A half turn would look the same and prove nothing.
    Step(1, 0.5f);
    EXPECT_NE(seen(), before);
}

TEST_F(ParticlesTest, InACanvasTheyLieBetweenTheirNeighbours) {
    const auto rectangle = [](Transform* parent) -> GameObject& {
        return GameObject::New("rectangle", parent, GameObject::Kind::Rect);
    };
    Transform* canvas = rectangle(nullptr).AddComponent<Canvas>().transform;
    Image& behind = rectangle(canvas).AddComponent<Image>();
    behind.color = Color32{10, 0, 0};
    GameObject& object = rectangle(canvas);
    object.GetTransform().SetLocalPosition({0.5f, 0.5f, 800});
    ParticleSystem& system = object.AddComponent<ParticleSystem>();
    system.SetMaterial(Material::Shared("particle-add"));
    system.colours = {Color32{1, 0, 0}};
    system.bursts = {{0, 3}};
    ParticleGraphic& graphic = object.AddComponent<ParticleGraphic>();
    Step();
    EXPECT_EQ(Count(), 13);
    // The image now comes after the particles among the siblings, and covers them.
    behind.transform->SetSiblingIndex(1);
    EXPECT_EQ(Count(), 10);

    behind.SetEnabled(false);
    EXPECT_EQ(Count(), 3);  // and not once more in the scene
    graphic.SetEnabled(false);
    // With the graphic off they don't fall back to being drawn in the scene.
    EXPECT_EQ(Count(), 0);
}

TEST_F(ParticlesTest, TheyBeginAllOverTheirArea) {
    for (const auto shape : {ParticleSystem::Shape::Box, ParticleSystem::Shape::Ellipse}) {
        ParticleSystem& system = New();
        system.shape = shape;
        system.area = {11, 9};
        system.bursts = {{0, 5000}};
        system.maxCount = 5000;
        Step();
        EXPECT_GT(CountAt(5, 0), 0);
        EXPECT_GT(CountAt(0, -4), 0);
        // Centres reach 5.5 to the side, so a particle ends at 6, just short of covering the
        // middle of pixel 6.
        EXPECT_EQ(CountAt(6, 0) + CountAt(0, 5), 0);
        // The corner tells the shapes apart, since an ellipse doesn't reach it.
        EXPECT_EQ(CountAt(5, 4) > 0, shape == ParticleSystem::Shape::Box);
        // Otherwise the box's particles would be counted for the ellipse as well.
        Destroy(system.gameObject);
    }
}

TEST_F(ParticlesTest, ATreeOfThemIsPlayedAsOne) {
    ParticleSystem &system = New(), &below = New(system.transform);
    system.rate = below.rate = 10;
    // A huge time must end with the usual count, 10 from each of the two, and one that is no
    // number counts as no time at all.
    for (const float ahead : {1.0f, 1e30f, std::numeric_limits<float>::quiet_NaN()}) {
        system.Restart(ahead);
        EXPECT_NEAR(Count(), ahead > 0 ? 20 : 0, 2);
    }
    Step(1, 0.5f);
    system.Pause();
    EXPECT_TRUE(below.IsPaused());
    Step(1, 0.3f);
    EXPECT_EQ(Count(), 10);
    below.Stop();
    system.Resume();  // what was stopped doesn't begin again by that
    Step(1, 0.3f);
    // The parent has 8 after 0.8 seconds, and the stopped child keeps its 5.
    EXPECT_EQ(Count(), 13);
    system.Clear();
    EXPECT_TRUE(below.IsStopped());
    EXPECT_FALSE(system.IsStopped());
    system.Play();
    EXPECT_FALSE(below.IsStopped());
}

TEST_F(ParticlesTest, TheGameDrawsTheSameRandomNumbers) {
    SeedRandom(3);
    const std::int32_t number = RandomRange(0, 1 << 30);
    SeedRandom(3);
    New().rate = 1000;
    Step(3);
    // The particles mustn't use up numbers of the game's own sequence.
    EXPECT_EQ(RandomRange(0, 1 << 30), number);
}

}  // namespace
}  // namespace engine
