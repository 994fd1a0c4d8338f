/*
 * Runs the boxes through Box2D, with a world of its own for each group of siblings that has a
 * Rigidbody among it. Joining only notes a box; the next step gives it a body. Each step first
 * hands over what the game has moved and the forces gathered, then steps each world once, copies
 * the results back to the objects, and tells the triggers last.
 */
#include "engine/physics/physics.h"

#include <algorithm>
#include <list>
#include <memory>
#include <utility>
#include <vector>

#include <box2d/box2d.h>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/rigidbody.h"
#include "engine/scene/transform.h"

namespace engine {
namespace {

// The solver is made for things of about a metre, and ours are some hundred pixels large.
constexpr float unitsPerMetre = 100;

b2Vec2 InMetres(Vector2 units) { return {units.x / unitsPerMetre, units.y / unitsPerMetre}; }
Vector2 InUnits(b2Vec2 metres) { return Vector2{metres.x, metres.y} * unitsPerMetre; }

}  // namespace

// Owns its body and destroys it at its end, so it must not be copied; the list builds each one in
// place. Its share in the world keeps that alive until the body is gone.
struct Physics::Box {
    static std::list<Box> all;

    BoxCollider& collider;
    Ref<Rigidbody> rigidbody{};
    /// Shared by the boxes under one parent; made when the first body is among them.
    std::shared_ptr<b2World> world{};
    b2Body* body = nullptr;
    /// Where the last step left the object; if it is elsewhere, somebody has put it there.
    Vector3 position{};
    Quaternion rotation{};

    ~Box() {
        if (body) world->DestroyBody(body);
    }
    void Enter();
    void BeforeStep();
    void AfterStep();
};

std::list<Physics::Box> Physics::Box::all;

void Physics::Join(BoxCollider& collider) { Box::all.emplace_back(collider); }

void Physics::Leave(BoxCollider& collider) {
    Box::all.remove_if([&](const Box& box) { return &box.collider == &collider; });
}

// Without a Rigidbody here and without a world among its siblings, the box stays without a body,
// and each step tries again. Size, scale, friction and mass are read only here.
void Physics::Box::Enter() {
    const Transform& at = *collider.transform;
    const auto neighbour = std::ranges::find_if(all, [&](const Box& other) {
        return other.world && other.collider.transform->Parent() == at.Parent();
    });
    rigidbody = collider.GetComponent<Rigidbody>();
    if (neighbour == all.end() && !rigidbody) return;
    // The world has no gravity, since BeforeStep gives each body its own.
    world = neighbour == all.end() ? std::make_shared<b2World>(b2Vec2_zero) : neighbour->world;

    b2BodyDef bodyForm;
    bodyForm.type = rigidbody ? b2_dynamicBody : b2_staticBody;
    bodyForm.userData.pointer = reinterpret_cast<std::uintptr_t>(&collider);
    body = world->CreateBody(&bodyForm);

    const Vector2 scale = at.LocalScale().XY();
    // A size of 200 at scale 0.5 gives a half of 0.5 metres. Negative scales are made positive,
    // and a flat box keeps a little thickness, without which the density below would divide by
    // zero.
    const b2Vec2 half =
        b2Max(b2Abs(InMetres(collider.size.XY() * scale / 2)), {b2_linearSlop, b2_linearSlop});
    b2PolygonShape shape;
    shape.SetAsBox(half.x, half.y, InMetres(collider.centre.XY() * scale), 0);
    b2FixtureDef form;
    form.shape = &shape;
    form.isSensor = collider.isTrigger;
    form.friction = collider.friction;
    form.restitution = collider.bounciness;
    // Chosen so that the body comes out with the mass of the Rigidbody: 6 on 1 by 2 metres makes
    // 3.
    form.density = rigidbody ? rigidbody->mass / (4 * half.x * half.y) : 0;
    body->CreateFixture(&form);
    if (!rigidbody) return;

    body->SetAngularDamping(rigidbody->angularDrag);
    if (rigidbody->inertiaTensor && rigidbody->inertiaTensor->z > 0) {
        b2MassData mass;
        body->GetMassData(&mass);
        // Box2D wants the inertia about the body's origin, hence the added term for a box off its
        // centre. This has to follow CreateFixture, which works out the mass anew.
        mass.I = rigidbody->inertiaTensor->z / (unitsPerMetre * unitsPerMetre) +
                 mass.mass * mass.center.LengthSquared();
        body->SetMassData(&mass);
    }
}

void Physics::Box::BeforeStep() {
    const Transform& at = *collider.transform;
    if (at.LocalPosition() != position || at.LocalRotation() != rotation) {
        body->SetTransform(InMetres(at.LocalPosition().XY()), at.LocalAngles().z * radiansPerDegree);
        // SetTransform alone doesn't wake a sleeping body.
        body->SetAwake(true);
        position = at.LocalPosition(), rotation = at.LocalRotation();
    }
    if (!rigidbody) return;
    if (rigidbody->useGravity) rigidbody->AddForce({0, Rigidbody::gravity, 0}, ForceMode::Acceleration);
    // Taken after gravity is added, so that it acts in this step, and emptied so that each force
    // acts once.
    const Vector2 push = std::exchange(rigidbody->push, {}), pull = std::exchange(rigidbody->pull, {});
    // Times the mass, the change of velocity becomes an impulse. Only a push wakes the body; a
    // sleeping one ignores the pull of gravity and stays at rest.
    body->ApplyLinearImpulseToCenter(body->GetMass() * InMetres(push + pull), push != Vector2{});
}

void Physics::Box::AfterStep() {
    if (!rigidbody) return;
    // Before the check for sleep, so that a body come to rest reports zero.
    rigidbody->velocity = InUnits(body->GetLinearVelocity());
    if (!body->IsAwake()) return;
    Transform& at = *collider.transform;
    at.SetLocalPosition({InUnits(body->GetPosition()), position.z});
    at.SetLocalAngles({0, 0, body->GetAngle() / radiansPerDegree});
    // Read back from the object, not the body, or rounding could look like a move by somebody
    // else.
    position = at.LocalPosition(), rotation = at.LocalRotation();
}

void Physics::Step() {
    // Twice, for those that came before the first body beside them.
    for (int round = 0; round < 2; ++round)
        for (Box& box : Box::all)
            if (!box.body) box.Enter();

    std::vector<b2World*> worlds;
    for (Box& box : Box::all) {
        if (!box.body) continue;
        box.BeforeStep();
        // Siblings share a world, which must be stepped only once.
        if (std::ranges::count(worlds, box.world.get()) == 0) worlds.push_back(box.world.get());
    }
    constexpr int velocityRounds = 8, positionRounds = 3;
    for (b2World* world : worlds) world->Step(Clock::fixedDelta, velocityRounds, positionRounds);

    // Gathered first: who hears of them may switch boxes on and off.
    std::vector<std::pair<Ref<BoxCollider>, Ref<BoxCollider>>> touches;
    for (Box& box : Box::all) {
        if (!box.body) continue;
        box.AfterStep();
        if (!box.collider.isTrigger) continue;
        // Two boxes without a Rigidbody don't show up here, since Box2D makes no contacts between
        // static bodies.
        for (const b2ContactEdge* edge = box.body->GetContactList(); edge; edge = edge->next)
            if (edge->contact->IsTouching())
                touches.emplace_back(&box.collider,
                                     reinterpret_cast<BoxCollider*>(edge->other->GetUserData().pointer));
    }
    // An earlier handler may have done away with either box, so both are tested again.
    for (const auto& [trigger, other] : touches)
        if (const auto handler = trigger && other ? trigger->GetComponent<ITriggerHandler>() : nullptr)
            Guard(trigger.Get(), [&] { handler->OnTriggerStay(*other); });
}

}  // namespace engine
