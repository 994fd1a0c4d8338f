/*
 * Drives the registry through its static calls, with actors that show two plain pictures.
 * ReplaceAt fills a slot, frames let the picture load, Reveal lets the new actor take over from
 * the old one, and Dismiss or ClearAll take actors away again. Around this path the tests check
 * colours, depths and the limit on actors. The snapshot tests write the state into bytes, read it
 * into a cleared stage and look the actors up anew, because the old references don't lead to the
 * restored ones.
 */
#include "game/core/system_api.h"
#include "tests/actors/stage_fixture.h"
#include "tests/support/damage.h"

namespace mirelane {
namespace {

using Registry = IndexedObjectRegistry;

class RegistryTest : public StageTest {
protected:
    RegistryTest() { AddManager(PlainPictures()); }
};

TEST_F(RegistryTest, ANewActorTakesOverWhenTheNextLineAppears) {
    const auto old = Show(3, "wide");
    old->transform->SetLocalPosition({5, 6, 7});
    Registry::SetDepth(3, 120);
    Registry::SetColourChannel(3, 2, 0.5f);

    // Place doesn't reveal, so old and new are on the stage together. Depth 120 lies in the band
    // from 101 to 150, whose list is 15.
    const auto made = Place(3, "tall", DisplayKind::Image, true);
    EXPECT_EQ(made->transform->LocalPosition(), Vector3(5, 6, 7));
    EXPECT_EQ(made->GetSortingIndex(), 15);
    EXPECT_EQ(Registry::GetDepth(3), 120);
    EXPECT_EQ(Registry::GetColour(3).b, 0.5f);
    EXPECT_FALSE(made->view->gameObject->IsActive());
    EXPECT_NE(old->GetLayer(), hiddenLayer);

    Registry::Reveal(-1);
    Frame();
    EXPECT_TRUE(made->view->gameObject->IsActive());
    EXPECT_EQ(old->GetLayer(), hiddenLayer);
    EXPECT_TRUE(old);
    // The old actor still exists here but has already let go of its picture.
    EXPECT_EQ(ResourceManager::FindHandle("wide")->refCount, 0);

    Registry::DetachHidden();
    Frame();
    Frame();
    // A Ref doesn't keep its object alive; it turns false once the object is destroyed.
    EXPECT_FALSE(old);
    EXPECT_TRUE(made);
    EXPECT_EQ(Registry::GetComponentAt(3), made);
}

TEST_F(RegistryTest, AShadeChangesChannelByChannel) {
    const auto actor = Show(3, "wide");
    // Channel 3 can be animated but not set directly, so it is among the refused ones here and not
    // in the next line.
    for (const int none : {-1, 3, 4}) Registry::SetColourChannel(3, none, 0);
    for (const int none : {-1, 4}) Registry::AnimateColour(3, none, 0, 1, AnimId::Linear, 0);
    EXPECT_FALSE(actor->shade.IsActive());

    Registry::SetColourChannel(3, 0, 0.25f);
    // The last argument is the target, reached after one second: green goes from 1 to 0.5 and
    // stands at 0.75 halfway.
    Registry::AnimateColour(3, 1, 0, 1, AnimId::Linear, 0.5f);
    Registry::AnimateColour(3, 3, 0, 1, AnimId::Linear, 0);
    Frame(0.5f);
    EXPECT_EQ(actor->shade.colour, (Color{0.25f, 0.75f, 1, 0.5f}));
    EXPECT_EQ(actor->shade.opacity, 1);

    // Red starts from its present 0.25, not from 1: halfway to 0.75 it is 0.5.
    Registry::AnimateColour(3, 0, 0, 1, AnimId::Linear, 0.75f);
    Frame(0.5f);
    EXPECT_EQ(actor->shade.colour.r, 0.5f) << "it goes on from where it is";
    EXPECT_EQ(actor->shade.colour.a, 0);

    Registry::AnimateColour(3, 3, 0, 1, AnimId::Linear, 1);
    Frame(0.5f);
    EXPECT_EQ(actor->shade.colour.a, 0.5f) << "it comes back as slowly as it went";
}

TEST_F(RegistryTest, BelowZeroASlotStandsForAllActors) {
    const auto one = Show(1, "wide"), other = Show(5, "tall");
    Registry::SetColour(-1, {1, 0, 0, 1});
    Registry::SetOffset(5, {3, 4, 0});
    Registry::AnimateColour(-1, 0, 0, 1, AnimId::Linear, 0);
    Frame(0.25f);
    // Both were at 0.75 when slot 1 was stopped. Slot 5 goes on to 0.5.
    Registry::StopColourTrack(1, 0);
    Frame(0.25f);
    EXPECT_EQ(Registry::GetColour(1), Color(0.75f, 0, 0, 1));
    EXPECT_EQ(Registry::GetColour(5), Color(0.5f, 0, 0, 1));
    EXPECT_EQ(one->view->offset, Vector3());
    EXPECT_EQ(other->view->offset, Vector3(3, 4, 0));

    other->SetMotionParam(-1, true);
    // Asked below zero, one paused actor is enough for a yes. Type 19 is the red of the shade.
    EXPECT_TRUE(Registry::IsMotionPaused(-1, 19));
    EXPECT_FALSE(Registry::IsMotionPaused(1, 19));
    Frame(0.25f);
    // Without the pause it would have come down to 0.25.
    EXPECT_EQ(Registry::GetColour(5).r, 0.5f);
}

TEST_F(RegistryTest, AStageThatIsClearedHoldsNoBundle) {
    Show(0, "wide");
    Registry::ClearAll();
    // No frame runs in between, so ClearAll itself has to release the picture.
    ResourceManager::PurgeHandles(false, true);  // as at a story's end
    EXPECT_FALSE(ResourceManager::FindHandle("wide"));
}

TEST_F(RegistryTest, APrefabOfAnotherKindLeavesTheSlotAsItIs) {
    const auto standing = Show(0, "wide");
    registry->prefabs[0] = registry->prefabs[2];
    EXPECT_FALSE(Registry::ReplaceAt(0, DisplayKind::Image, "tall", false));
    Frame();
    EXPECT_EQ(Registry::GetActorAt(0), standing);
    // The actor made from the wrong prefab must not stay behind under the root.
    EXPECT_EQ(GameMain::GetObjectRoot()->GetTransform().ChildCount(), 1u);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("no actor of kind 0")));
}

TEST_F(RegistryTest, WhoEndsFreesItsPlace) {
    for (int slot = 0; slot < 32; ++slot)
        EXPECT_TRUE(Registry::ReplaceAt(slot, DisplayKind::Image, "wide", false));
    // Replacing needs a free place too, since the old actor stays until the new one is revealed.
    // With 32 actors there is none, though the slot itself is valid.
    EXPECT_FALSE(Registry::ReplaceAt(0, DisplayKind::Image, "tall", false));
    Registry::GetComponentAt(7)->Dismiss(0);
    Frame();
    EXPECT_FALSE(Registry::GetComponentAt(7));
    // The slot is already empty, but the place is given back one frame later.
    EXPECT_FALSE(Registry::ReplaceAt(7, DisplayKind::Image, "tall", false));
    Frame();
    EXPECT_TRUE(Registry::ReplaceAt(7, DisplayKind::Image, "tall", false));
    EXPECT_FALSE(Registry::ReplaceAt(8, DisplayKind::Movie, "", false));  // there is no prefab for it
    EXPECT_FALSE(Registry::ReplaceAt(32, DisplayKind::Image, "tall", false));
}

TEST_F(RegistryTest, ThoseWhoWereReplacedMakeWayOnAFullStage) {
    // More rounds than there are places, and no call to DetachHidden: ReplaceAt has to reclaim the
    // hidden ones itself. The last round has i = 39, which is odd, so "wide" with its 40 pixels
    // remains.
    for (int i = 0; i < 40; ++i) Show(0, i % 2 ? "wide" : "tall");
    Frame();
    EXPECT_EQ(Registry::GetAt(0)->object->view->GetTexture()->Width(), 40);
}

TEST_F(RegistryTest, AMissingPictureHoldsNobodyUp) {
    // With nobody on the stage there is nothing to wait for, so -1 answers yes, while an empty
    // slot asked by its number answers no.
    EXPECT_TRUE(Registry::IsActive(-1));
    EXPECT_FALSE(Registry::IsActive(1));
    Show(1, "nobody");
    EXPECT_TRUE(Registry::IsActive(-1));
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("there is no picture nobody")));
}

TEST_F(RegistryTest, PicturesSkippedUnseenComeAfterwards) {
    // Fast forward is a state of the core, which the fixture doesn't create by itself.
    AddCore();
    SystemApi::SetFastForward(true);
    Registry::ReplaceAt(0, DisplayKind::Image, "wide", false);
    Frame();
    // One frame is enough, because during fast forward an actor counts as ready without its
    // picture.
    EXPECT_TRUE(Registry::IsActive(-1));
    Registry::Reveal(-1);
    Frame();
    const auto object = Registry::GetAt(0)->object;
    EXPECT_FALSE(object->view->GetTexture());

    SystemApi::SetFastForward(false);
    // IsActive now waits for the picture again; no second Reveal is needed to show it.
    StepUntil([&] { return Frame(), Registry::IsActive(-1); });
    ASSERT_TRUE(object->view->GetTexture());
    EXPECT_EQ(object->view->GetTexture()->Width(), 40);
    EXPECT_TRUE(object->view->gameObject->IsActive());
}

TEST_F(RegistryTest, DepthChoosesTheList) {
    const auto object = Show(0, "wide");
    // The bands are 50 wide and include their upper end: 50 is still in list 19, 51 in 18. Outside
    // 0 to 500 there is no list, yet the depth is kept as it was set.
    const std::vector<std::pair<int, int>> cases{{-5, -1},  {0, 19},   {50, 19},  {51, 18}, {150, 15},
                                                 {200, 14}, {250, 11}, {300, 10}, {350, 7}, {400, 6},
                                                 {450, 3},  {451, 2},  {500, 2},  {501, -1}};
    for (const auto& [depth, list] : cases) {
        Registry::SetDepth(0, depth);
        EXPECT_EQ(object->GetSortingIndex(), list) << depth;
        EXPECT_EQ(Registry::GetDepth(0), depth);
        EXPECT_EQ(object->view->renderer->sortingLayer,
                  list < 16 ? SortingLayer::Scene : SortingLayer::Front);
    }
}

TEST_F(RegistryTest, SnapshotsBringTheStageBack) {
    const auto object = Show(2, "wide");
    object->SetPivot({0, 0, 0});
    object->SetShaderIndex(3);
    object->SetDisplayAnimating(true);
    object->displayState.values = {1, 0, 0.5f};
    object->userValue = 77;
    object->motions->SetValue(4, 45);
    // Channel 3 of these colours is motion type 18, which is asked about below.
    object->colours.Apply(3, ValueAnimation::CreateRegistered(3, 0, 1, 0, 0)->Play(1));
    Registry::SetDepth(2, 40);
    Show(4, "tall");
    // Whoever has been dismissed isn't saved, so slot 5 is empty after the restore.
    Show(5, "tall")->Dismiss(1);

    // Restored twice without a frame in between: an actor still waiting for its picture must pass
    // on all that it was given.
    Restore(Save());
    Restore(Save());
    const Bytes saved = Save();
    Restore(saved);
    // Saving what was just restored must give the same bytes.
    EXPECT_EQ(Save(), saved);
    EXPECT_FALSE(Registry::GetComponentAt(5));
    const auto restored = Registry::GetAt(2)->object;
    EXPECT_NE(restored, object);
    EXPECT_FALSE(restored->activated);
    StepUntil([&] { return Frame(0), Registry::IsActive(-1); });
    EXPECT_EQ(restored->GetPivot(), Vector3());
    EXPECT_EQ(Registry::GetAt(4)->object->GetPivot(), Vector3(0.5f, 0.5f, 0));
    EXPECT_EQ(restored->GetUserValue(), 77);
    EXPECT_NEAR(restored->GetProperty(4), 45, 0.01f);
    EXPECT_TRUE(restored->IsMotionPlaying(18));
    EXPECT_EQ(restored->view->GetMaterial()->shader->name, "state-multiply");
}

TEST_F(RegistryTest, WhoStandsInFrontStaysThereAfterARestore) {
    Show(1, "wide");
    Show(2, "tall");
    for (const int slot : {1, 2}) Registry::SetDepth(slot, 200);
    // The newcomer in slot 1 stands in front of slot 2 at equal depth. Restoring simply by slot
    // number would turn that round.
    Show(1, "tall");
    Registry::SetDepth(1, 200);
    const auto isInFront = [](int slot, int other) {
        // The orders are handed out in LateStep, so it has to run before they are compared.
        SortedEntryList::Instance()->LateStep();
        return Registry::GetAt(slot)->object->SortingOrder() > Registry::GetAt(other)->object->SortingOrder();
    };
    EXPECT_TRUE(isInFront(1, 2));
    Restore(Save());
    EXPECT_TRUE(isInFront(1, 2));
    Show(1, "wide", DisplayKind::Image, true);  // takes the place of the one before
    Show(2, "tall", DisplayKind::Image, true);
    EXPECT_TRUE(isInFront(1, 2));
}

TEST_F(RegistryTest, WhatMovesGoesOnAfterARestore) {
    const auto object = Show(1, "wide");
    const auto move = [](float from, float to) {
        return std::move(ValueAnimation::CreateRegistered(29, 2, from, to, 0)->Play(1));
    };
    object->colours.Apply(4, move(0, 1));
    object->motions->Play(0, move(0, 40));
    // Ways through recorded values can't be saved: they come to their end.
    object->RecordMotionKey(15, 0.25f, true);
    // Recorded over one second and saved at half of it. After the restore these values are at
    // their ends, 30 and 0.25, while the registered moves go on from the middle: 0 to 40 from 20.
    for (const int type : {3, 4, 5}) object->RecordMotionKey(type, 30, true);
    object->BuildRecordedMotion(0, 0, ValueCurve(1, 0));
    Frame(0.5f);
    const float opacity = object->colours.opacity;

    Restore(Save());
    const auto restored = Registry::GetAt(1)->object;
    Frame(0);
    EXPECT_FLOAT_EQ(restored->colours.opacity, opacity);
    EXPECT_FLOAT_EQ(restored->GetProperty(0), 20);
    Frame(0.5f);
    EXPECT_FLOAT_EQ(restored->colours.opacity, 1);
    EXPECT_FLOAT_EQ(restored->GetProperty(0), 40);
    EXPECT_FLOAT_EQ(restored->colours.colour.r, 0.25f);
    EXPECT_NEAR(restored->GetProperty(4), 30, 0.01f);
    EXPECT_FALSE(restored->IsMotionPlaying(-1));
}

TEST_F(RegistryTest, ADamagedSnapshotEndsTheRestore) {
    Show(0, "wide")->SetShaderIndex(3);
    Bytes saved = Save();
    // Byte offsets into the snapshot; they shift whenever the fields before them change.
    constexpr std::size_t slot = 8, kind = 12, nameCount = 16;
    const std::vector<std::pair<std::size_t, std::int32_t>> damages{
        {slot, 32}, {kind, 3}, {kind, -1}, {nameCount, 0x7fffffff}};
    for (const auto& [place, value] : damages) {
        Bytes damaged = saved;
        StoreLE(&damaged[place], value);
        EXPECT_THROW(Restore(damaged), Error) << place << " " << value;
    }
    constexpr std::size_t look = 101;
    // Makes sure that the offset still points at the shader index, which was set to 3 above.
    ASSERT_EQ(LoadLE<std::int32_t>(&saved[look]), 3);
    StoreLE(&saved[look], std::int32_t{-7});
    // An unknown look doesn't end the restore as the damages above do; it falls back to 0.
    Restore(saved);
    EXPECT_EQ(Registry::GetAt(0)->object->GetShaderIndex(), 0);
    ForEachDamage(saved, [&](const Bytes& damaged) {
        Registry::ClearAll();
        // Reads without Restore, which expects that no bytes are left over; damaged data needn't
        // fulfil that.
        ByteStreamReader reader(damaged);
        registry->ReadState(reader);
        Frame();
    });
    TakeErrors();  // of pictures that aren't there
}

TEST_F(RegistryTest, WithoutOneTheAnswersArePlain) {
    Destroy(registry->gameObject);
    Step();
    EXPECT_FALSE(Registry::GetAt(0));
    // Unlike an empty stage, a stage without a registry isn't ready.
    EXPECT_FALSE(Registry::IsActive(-1));
    EXPECT_FALSE(Registry::ReplaceAt(0, DisplayKind::Image, "wide", false));
    EXPECT_EQ(Registry::GetDepth(0), -1);
    EXPECT_EQ(Registry::GetColour(0), Color::White());
    Registry::Reveal(-1);
}

}  // namespace
}  // namespace mirelane
