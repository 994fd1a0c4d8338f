/*
 * Checks forces, triggers, resting contact and rays on boxes that hang on a common shelf. Places
 * are therefore local to the shelf, and moving it moves the whole scene. Forces are added before a
 * Step of one fixed length, in which the physics use them up.
 */
#include "engine/base/clock.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/rigidbody.h"
#include "engine/scene/transform.h"
#include "tests/support/engine_test.h"

namespace engine {
namespace {

// Counts the calls made while something is inside the trigger, not the entries into it.
class TouchCounter final : public Component, public ITriggerHandler {
public:
    int touches = 0;
    void OnTriggerStay(BoxCollider&) override { ++touches; }
};

class PhysicsTest : public EngineTest {
protected:
    BoxCollider& NewBox(Vector3 position, Vector3 size) {
        GameObject& object = GameObject::New("box");
        object.GetTransform().SetParent(&shelf);
        object.GetTransform().SetLocalPosition(position);
        BoxCollider& box = object.AddComponent<BoxCollider>();
        box.size = size;
        return box;
    }
    Rigidbody& NewBody(Vector3 position) {
        Rigidbody& body = NewBox(position, {100, 100, 1}).gameObject->AddComponent<Rigidbody>();
        // The tests add their own downward pull, so ordinary gravity must stay out.
        body.useGravity = false;
        return body;
    }
    void Fall(Rigidbody& body, int steps) {
        while (steps-- > 0) {
            // A force lasts for a single step and has to be given again before the next.
            body.AddForce({0, -2000, 0}, ForceMode::Acceleration);
            Step(1, Clock::fixedDelta);
        }
    }

    Transform& shelf = GameObject::New("shelf").GetTransform();
};

TEST_F(PhysicsTest, OnlyAForceGoesByTheMass) {
    float x = 0;
    for (const auto& [mode, speed] : {std::pair{ForceMode::Force, 0.5f},
                                      {ForceMode::Acceleration, 2.0f},
                                      {ForceMode::VelocityChange, 100.0f}}) {
        // Bodies 100 wide stand 500 apart, so they cannot touch.
        Rigidbody& body = NewBody({x += 500, 0, 0});
        body.mass = 4;
        body.AddForce({0, 100, 0}, mode);
        // With steps of 0.02, 100 / 4 * 0.02 = 0.5 for a force and 100 * 0.02 = 2 for an
        // acceleration. Two more steps show that neither acts again.
        Step(3, Clock::fixedDelta);
        EXPECT_NEAR(body.Velocity().y, speed, 0.001f);
    }
}

TEST_F(PhysicsTest, ABodyFallsThroughATriggerComesToRestAndGoesWithItsShelf) {
    // The floor's upper edge lies at 0.
    NewBox({0, -10, 0}, {1000, 20, 1});
    BoxCollider& zone = NewBox({0, 300, 0}, {1000, 50, 1});
    zone.isTrigger = true;
    const TouchCounter& counter = zone.gameObject->AddComponent<TouchCounter>();
    Rigidbody& body = NewBody({0, 500, 0});
    body.transform->SetLocalAngles({0, 0, 20});
    Fall(body, 200);
    EXPECT_GT(counter.touches, 2);
    // The body passes through: had it stuck in the zone, most of the 200 steps would count.
    EXPECT_LT(counter.touches, 30);
    const Vector3 rest = body.transform->LocalPosition();
    // Half its height, so it lies flat. Still tilted by 20 degrees, its centre would be at about
    // 64.
    EXPECT_NEAR(rest.y, 50, 2);

    shelf.SetLocalPosition({0, 740, 0});
    Fall(body, 10);
    // Floor and body move together, so the local place must stay exactly the same.
    EXPECT_EQ(body.transform->LocalPosition(), rest);

    // Against the pull this lifts the body by almost 80 in 10 steps, if it answers at once after
    // its rest.
    body.AddForce({0, 600, 0}, ForceMode::VelocityChange);
    Fall(body, 10);
    EXPECT_GT(body.transform->LocalPosition().y, 100);
}

TEST_F(PhysicsTest, ARayMeetsATurnedAndStretchedBoxWhereItEnters) {
    const BoxCollider& box = NewBox({10, 0, 0}, {1, 1, 2});
    box.transform->SetLocalScale({8, 2, 1});
    // After the quarter turn the stretched side of 8 runs along y and the side of 2 along x: the
    // box covers 9 to 11 and -4 to 4.
    box.transform->SetLocalAngles({0, 0, 90});
    const auto hit = [&](Vector3 from, float reach = 1000) { return box.Raycast({from, {0, 0, 1}}, reach); };
    ASSERT_TRUE(hit({10.5f, 3.5f, -20}));
    EXPECT_NEAR(hit({10.5f, 3.5f, -20})->z, -1, 0.01f);
    // This would hit if the turn were ignored.
    EXPECT_FALSE(hit({13.5f, 0, -20}));
    // The near face is 19 away, beyond the reach of 15.
    EXPECT_FALSE(hit({10, 0, -20}, 15));
    // The ray starts behind the box and leads away from it.
    EXPECT_FALSE(hit({10, 0, 5}));
}

}  // namespace
}  // namespace engine
