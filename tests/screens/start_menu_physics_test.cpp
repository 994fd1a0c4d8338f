/*
 * Runs the physics engine on small box bodies to check two components of the start menu: one that
 * replaces ordinary gravity, and one that drives bodies inside a trigger towards a set velocity.
 * Each test compares two bodies after a fixed number of steps.
 */
#include "engine/scene/game_object.h"
#include "game/screens/start_menu/custom_gravity_body.h"
#include "game/screens/start_menu/velocity_zone.h"
#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

struct StartMenuPhysicsTest : EngineTest {
    static Rigidbody& MakeBody(float mass, Vector3 position) {
        GameObject& object = GameObject::New("body");
        object.GetTransform().SetLocalPosition(position);
        object.AddComponent<BoxCollider>().size = {50, 50, 1};
        auto& body = object.AddComponent<Rigidbody>();
        body.mass = mass;
        body.useGravity = false;
        return body;
    }
};

TEST_F(StartMenuPhysicsTest, BodiesFallAlikeWhateverTheirMass) {
    // Set 500 apart, so that boxes 50 wide cannot touch and affect each other's fall.
    Rigidbody &light = MakeBody(1, {0, 0, 0}), &heavy = MakeBody(40, {500, 0, 0});
    for (Rigidbody* body : {&light, &heavy}) {
        body->useGravity = true;  // which it takes away
        body->gameObject->AddComponent<CustomGravityBody>();
    }
    Step(60);
    EXPECT_NEAR(light.Velocity().y, -98.1f, 3);
    // Much tighter than the check before it, since equal fall is what matters here.
    EXPECT_NEAR(heavy.Velocity().y, light.Velocity().y, 0.01f);
}

TEST_F(StartMenuPhysicsTest, ADraughtBringsWhatIsInItToItsOwnSpeed) {
    GameObject& air = GameObject::New("air");
    auto& box = air.AddComponent<BoxCollider>();
    box.size = {1000, 200, 1};
    box.isTrigger = true;
    auto& zone = air.AddComponent<VelocityZone>();
    zone.gain = 8;
    zone.targetVelocity = {60, 0, 0};
    // The zone is 200 high, so a body at y = 400 lies well outside it and must not be moved at
    // all.
    const Rigidbody &inside = MakeBody(1, {0, 0, 0}), &outside = MakeBody(1, {0, 400, 0});
    Step(90);
    EXPECT_NEAR(inside.Velocity().x, 60, 1);
    EXPECT_EQ(outside.Velocity().x, 0);
}

}  // namespace
}  // namespace mirelane
