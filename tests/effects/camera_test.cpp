/*
 * Checks the camera rig by itself and then as it is driven by the targets of
 * CameraPropertyAnimator. What is set on a target waits for MarkChanged, while animations move
 * with the time given to Tell. The selected target decides what the rig shows. Snapshots and Clear
 * have to cover set values, running animations and the selection alike.
 */
#include "engine/prefab/prefab.h"
#include "game/effects/camera_property_animator.h"
#include "game/foundation/game_time.h"
#include "tests/support/content_bundle.h"
#include "tests/support/engine_test.h"

namespace mirelane {

// GoogleTest looks for PrintTo beside the printed type, so this stands outside the unnamed
// namespace.
void PrintTo(const Vector3& v, std::ostream* out) { *out << v.x << ", " << v.y << ", " << v.z; }

namespace {

class StoryCameraTest : public EngineTest {
protected:
    StoryCameraTest() {
        Instantiate(OpenContentBundle("system")->Load<GameObject>("stage-camera"));
        rig = Scene::Find<CameraRig>();
        animator = CameraPropertyAnimator::Instance();
        // The prefab brings target 0; this second one becomes index 1. Its rig list has an empty
        // first place, so its rig is also number 1.
        animator->targets.push_back(&GameObject::New("state").AddComponent<CameraPropertyTarget>());
        animator->targets[1]->rigs = {nullptr, rig};
    }
    /// A frame of the story.
    void Tell(float deltaTime = 0) {
        Story::camera->Step(deltaTime);
        Story::camera->LateStep();
    }
    Vector3 Up() const { return rig->transform->Rotation() * Vector3{0, 1, 0}; }
    void ExpectUp(Vector3 up) const { EXPECT_LT(Length(Up() - up), 1e-4f) << testing::PrintToString(Up()); }

    // Made before the constructor body runs, and so before the camera prefab enters the scene.
    UpdateDispatcher& dispatcher = GameObject::New("dispatcher").AddComponent<UpdateDispatcher>();
    Ref<CameraPropertyAnimator> animator;
    Ref<CameraRig> rig;
};

TEST_F(StoryCameraTest, ARigLooksAtItsPointFromWhereItStands) {
    EXPECT_EQ(rig->transform->Position(), Vector3(0, 0, -90));
    rig->SetPosition({10, 0, 0});
    rig->SetLookAt({0, 0, 0});
    EXPECT_LT(Length(rig->transform->Rotation() * Vector3{0, 0, 1} - Vector3{-1, 0, 0}), 1e-4f);
}

TEST_F(StoryCameraTest, ARollShowsWhenTheCameraNextTurns) {
    // Setting the roll stores it without turning the camera. Looking at the same point again is
    // enough to bring it out.
    rig->SetRoll(90);
    ExpectUp({0, 1, 0});
    rig->SetLookAt({0, 0, 0});
    ExpectUp({-1, 0, 0});

    rig->Animate(Roll, 0, {.duration = 1});
    const auto pass = [this](float seconds) {
        Step(1, seconds);
        dispatcher.RunUpdate();
    };
    // Halfway through, the animation runs but the picture still has the old roll; after 1.1
    // seconds it has ended and the new roll shows.
    pass(0.5f);
    ExpectUp({-1, 0, 0});
    EXPECT_TRUE(rig->animations.IsAnimating(Roll));
    pass(0.6f);
    ExpectUp({0, 1, 0});
    EXPECT_FALSE(rig->animations.IsAnimating(-1));
    EXPECT_EQ(rig->transform->Position(), Vector3(0, 0, -90));
}

TEST_F(StoryCameraTest, ARigComesBackAsItWasSetAxisByAxis) {
    rig->SetPositionX(3);
    rig->SetPositionY(4);
    rig->SetLookAtX(3);
    rig->SetLookAtY(4);
    rig->SetRoll(90);
    rig->AnimateFieldOfView(20, {.duration = 1});
    ByteStreamWriter writer(1000);
    rig->WriteState(writer);

    // Overwrites position and animations, so that what is found afterwards can come from the saved
    // state alone.
    rig->Apply({.position = {0, 0, -1}});
    rig->animations = {};
    ByteStreamReader reader(writer.Written());
    rig->ReadState(reader);
    EXPECT_EQ(rig->transform->Position(), Vector3(3, 4, -90));
    EXPECT_TRUE(rig->IsAnimating(FieldOfView));
    // One axis is set, and the other two must have come back as 3 and 4. The call also turns the
    // camera, which brings out the restored roll.
    rig->SetLookAtZ(5);
    EXPECT_EQ(rig->GetLookAt(), Vector3(3, 4, 5));
    ExpectUp({-1, 0, 0});
}

TEST_F(StoryCameraTest, WhatIsSetWaitsForItsCommit) {
    const auto target = CameraPropertyAnimator::SelectTarget(1);
    target->SetPosition({1, 2, -30});
    target->Set(FieldOfView, 45);
    Tell();
    // The rig already follows target 1, whose committed position is still the origin.
    EXPECT_EQ(rig->transform->Position(), Vector3());
    target->MarkChanged();
    Tell();
    EXPECT_EQ(rig->transform->Position(), Vector3(1, 2, -30));
    EXPECT_EQ(rig->camera->fieldOfView, 45);
    EXPECT_THROW(target->Set(cameraPropertyCount, 0), IndexError);
}

TEST_F(StoryCameraTest, AnAnimationWinsOverWhatIsSet) {
    const auto target = CameraPropertyAnimator::GetTarget(0);
    for (const int property : {CameraX, Roll}) target->Animate(property, 8, {.duration = 1});
    target->Set(CameraX, 100);
    target->MarkChanged();
    Tell(0.25f);
    // A quarter of the way from 0 to 8 is 2; the 100 that was set and committed loses to the
    // animation.
    EXPECT_EQ(target->State().position.x, 2);
    EXPECT_TRUE(target->IsAnimating(CameraX));
    EXPECT_FALSE(target->IsAnimating(CameraY));
    target->Animate(Roll, 3, {.duration = 1, .easing = 99});  // no such easing: it stays
    Tell(1);
    EXPECT_EQ(target->State().position.x, 8);
    // The unknown easing replaced the running roll animation but moves nothing, so the roll stays
    // at the 2 it had reached.
    EXPECT_EQ(target->State().roll, 2);
    EXPECT_FALSE(target->IsAnimating());
}

TEST_F(StoryCameraTest, EachAxisMovesByItsOwnCurve) {
    const auto target = CameraPropertyAnimator::GetTarget(0);
    target->AnimateLookAt({1, 2, 3}, CameraMove::Curved(TweenValueKind::Linear, CurveMode::Motion, 0, 1),
                          Vector3(2, 4, 6));
    target->AnimatePosition({10, 20, -50}, CameraMove::Eased(EaseType::Quadratic, EaseMode::In, 2));
    EXPECT_THROW(CameraMove::Eased(static_cast<EaseType>(13), EaseMode::In, 1), KeyError);
    EXPECT_THROW(target->AnimatePositionAxis(3, 0, {}), IndexError);
    Tell(1);
    EXPECT_EQ(target->GetLookAt(), Vector3(2, 4, 6));
    // Half the time with a quadratic start is a quarter of the way: 10 gives 2.5, 20 gives 5, and
    // from -90 to -50 gives -80.
    EXPECT_EQ(target->GetPosition(), Vector3(2.5f, 5, -80));
}

TEST_F(StoryCameraTest, SelectsOnlyWhatIsThere) {
    EXPECT_EQ(CameraPropertyAnimator::SelectTarget(1), animator->targets[1]);
    EXPECT_FALSE(CameraPropertyAnimator::SelectTarget(2));
    // -1 asks for the selected target. The failed selection of 2 has left target 1 selected.
    EXPECT_EQ(CameraPropertyAnimator::GetTarget(-1), animator->targets[1]);
    EXPECT_EQ(animator->targets[1]->GetRig(1), rig);
    EXPECT_FALSE(animator->targets[1]->GetRig(2));

    GameObject::New("second").AddComponent<CameraPropertyAnimator>();
    Step();
    EXPECT_EQ(Story::camera, animator);
}

TEST_F(StoryCameraTest, TheNextStoryBeginsWithAPlainCamera) {
    const auto target = CameraPropertyAnimator::SelectTarget(1);
    target->Set(FieldOfView, 20);
    target->MarkChanged();
    target->Animate(CameraX, 50, {.duration = 1});
    Tell(0.5f);
    // Set but not committed: this roll must not come out after Clear, nor may the animation
    // towards 50 run on.
    target->Set(Roll, 45);
    Story::camera->Clear();
    EXPECT_EQ(CameraPropertyAnimator::GetTarget(0)->GetPosition(), Vector3(0, 0, -90));
    target->Reset();
    target->MarkChanged();
    Tell(1);
    EXPECT_EQ(rig->transform->Position(), Vector3(0, 0, -90));
    EXPECT_EQ(rig->camera->fieldOfView, 60);
    ExpectUp({0, 1, 0});
    EXPECT_EQ(CameraPropertyAnimator::GetTarget(-1), animator->targets[0]);
}

TEST_F(StoryCameraTest, ASnapshotHoldsWhatIsSetAndWhatMoves) {
    const auto first = CameraPropertyAnimator::SelectTarget(0), second = CameraPropertyAnimator::GetTarget(1);
    first->Set(LookAtX, 5);
    second->Reset();
    second->Animate(CameraZ, -10, {.duration = 1});
    Tell(0.5f);
    ByteStreamWriter writer(10000);
    Story::camera->WriteState(writer);

    first->Set(LookAtX, 7);
    Tell(0.5f);
    ByteStreamReader reader(writer.Written());
    Story::camera->ReadState(reader);
    EXPECT_EQ(reader.Remaining(), 0);
    // Half of the way from -90 to -10 is -50. The later half second had brought it to -10, so this
    // value comes from the snapshot.
    EXPECT_EQ(second->State().position.z, -50);
    first->MarkChanged();
    Tell(0.25f);
    // The uncommitted 5 was saved as well and replaces the 7. The animation goes on from its saved
    // time: three quarters of the way is -30.
    EXPECT_EQ(first->State().lookAt.x, 5);
    EXPECT_EQ(second->State().position.z, -30);
}

}  // namespace
}  // namespace mirelane
