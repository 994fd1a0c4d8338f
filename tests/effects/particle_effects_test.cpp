/*
 * Follows particle effects through their life in the slots of the object registry. Attach asks for
 * a prefab from a small bundle written by the fixture; the effect loads, waits for Reveal and gets
 * its particle system in the next frame. Show runs these steps in that order and returns the
 * record. Further tests pause, replace, end, save and fast-forward such effects, and watch which
 * slots and numbers are free afterwards.
 */
#include "game/core/system_api.h"
#include "game/effects/particles/effect_controller.h"
#include "game/effects/particles/effect_pause_page.h"
#include "tests/actors/stage_fixture.h"
#include "tests/support/damage.h"

namespace mirelane {
namespace {

using Registry = IndexedObjectRegistry;

class ParticleEffectsTest : public StageTest {
protected:
    ParticleEffectsTest() {
        const auto file = [](const char* name, const char* json) {
            return ZipEntry{std::string(name) + ".json", ToBytes(json)};
        };
        // Two usable prefabs and two that must be refused: flies loops and has a child system,
        // spark ends by itself, unlinked has no EffectLink and empty no ParticleSystem.
        const std::vector files{
            file("flies", R"({"position": [9, 9, 9], "EffectLink": {},
                "ParticleSystem": {"rate": 100, "life": [1, 1]},
                "children": {"glow": {"ParticleSystem": {"rate": 100, "life": [0.5, 0.5]}}}})"),
            file("spark", R"({"EffectLink": {}, "ParticleSystem": {"looping": false, "duration": 0.1,
                "bursts": [{"time": 0, "count": 9}], "life": [0.2, 0.2]}})"),
            file("unlinked", R"({"ParticleSystem": {}})"),
            file("empty", R"({"EffectLink": {}})"),
        };
        AddManager(WriteArchive("stage", {{"lights", WriteZip(files)}}));
    }

    static bool Attach(int slot, const std::string& prefab, float prewarm = 0, int layer = -1) {
        return EffectController::SpawnOnObject(slot, {5, "lights", prefab, prewarm, layer});
    }
    static Ref<EffectRecord> EffectAt(int slot) { return Registry::GetComponentAt(slot).As<EffectRecord>(); }
    // Null until the effect has been revealed, because the prefab is not instantiated before that.
    static Ref<ParticleSystem> SystemOf(const Ref<EffectRecord>& effect) {
        return effect->FindBelow<ParticleSystem>();
    }
    /// Until the next line can appear.
    void WaitForStage() {
        // Frames of length 0 let the loading go on without story time passing, so a prewarmed or
        // short effect doesn't age while it waits.
        StepUntil([&] { return Frame(0), Registry::IsActive(-1); });
    }
    Ref<EffectRecord> Show(int slot, const std::string& prefab, float prewarm = 0, int layer = -1) {
        EXPECT_TRUE(Attach(slot, prefab, prewarm, layer));
        WaitForStage();
        Registry::Reveal(-1);
        Frame();
        return EffectAt(slot);
    }
};

TEST_F(ParticleEffectsTest, TheyAppearWithTheNextLine) {
    EXPECT_TRUE(Attach(2, "flies", 3, 1));
    EXPECT_FALSE(Registry::IsActive(2));
    WaitForStage();
    const auto effect = EffectAt(2);
    EXPECT_FALSE(SystemOf(effect));
    // Set before there is any system to move, so the record must keep it until the effect appears.
    effect->SetProperty(1, 4);
    EXPECT_EQ(effect->GetProperty(1), 4);

    Registry::Reveal(-1);
    Frame();
    const auto system = SystemOf(effect);
    ASSERT_TRUE(system);
    EXPECT_TRUE(system->IsPlaying());
    // The record's position replaces the 9, 9, 9 of the prefab.
    EXPECT_EQ(system->transform->Position(), Vector3(0, 4, 0));
    EXPECT_EQ(system->gameObject->layer, 8);
    EXPECT_EQ(system->GetComponent<EffectLink>()->record, effect);
    EXPECT_EQ(effect->GetUserValue(), 5);
}

TEST_F(ParticleEffectsTest, TheyKeepTheTimeOfTheStory) {
    const auto system = SystemOf(Show(1, "flies"));
    for (const float frame : {1.0f / 144, 1.0f / 60, 0.1f}) {
        Step(1, frame);
        registry->Step(frame);
        // The pace is the story's time divided by that of the frame: equal steps give 1 at any
        // frame rate, and eight times the time gives 8.
        EXPECT_EQ(system->pace, 1) << frame;
        registry->Step(frame * 8);  // while the player skips
        EXPECT_EQ(system->pace, 8) << frame;
    }
}

TEST_F(ParticleEffectsTest, WhatCantBeHadHoldsNobodyUp) {
    for (const char* prefab : {"nothing", "unlinked", "empty"}) {
        // The request itself succeeds, as the fault shows only while loading. The slot must then
        // empty itself, or the next line would wait for it.
        EXPECT_TRUE(Attach(1, prefab));
        StepUntil([&] { return Frame(0), !Registry::GetComponentAt(1); });
        EXPECT_TRUE(Registry::IsActive(-1));
    }
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("no effect nothing in lights"),
                                                   testing::HasSubstr("needs a EffectLink"),
                                                   testing::HasSubstr("needs a ParticleSystem")));
    EXPECT_FALSE(Scene::Find<ParticleSystem>());
    // Slots run from 0 to 31.
    EXPECT_FALSE(Attach(32, "flies"));
    EXPECT_FALSE(Attach(-1, "flies"));
}

TEST_F(ParticleEffectsTest, WhoEndsFreesItsNumber) {
    // Effects without a slot take the lowest numbers first, 0 to 31; the next request gets -1, and
    // attaching to a slot fails as well.
    for (int id = 0; id < 32; ++id) EXPECT_EQ(EffectController::Spawn({5, "lights", "flies", 0, -1}), id);
    EXPECT_EQ(EffectController::Spawn({5, "lights", "flies", 0, -1}), -1);
    EXPECT_FALSE(Attach(0, "flies"));
    EffectController::GetEffect(9)->Dismiss(0);
    Frame();
    // A dismissed effect keeps its number through the first frame, and the second one frees it.
    // ClearAll frees them all at once.
    EXPECT_FALSE(Attach(0, "flies"));
    Frame();
    EXPECT_TRUE(Attach(0, "flies"));
    EXPECT_EQ(EffectController::GetEffect(9), EffectAt(0));
    Registry::ClearAll();
    EXPECT_EQ(EffectController::Spawn({5, "lights", "flies", 0, -1}), 0);
}

TEST_F(ParticleEffectsTest, TheyPlayOut) {
    const auto flies = Show(1, "flies", 1);
    EffectController::SetLooping(1, false);
    EffectController::SetPaused(1, false);
    Frame(1.0f / 60);
    EXPECT_TRUE(SystemOf(flies)->IsPlaying());
    // The flies live for one second. Together with the frame above, 67 frames of 1/60 make about
    // 1.12 seconds, so the last of them is gone and the effect with it.
    for (int i = 0; i < 66; ++i) Frame(1.0f / 60);
    EXPECT_FALSE(flies);

    // A spark that is over stays until it is ended.
    const auto spark = Show(1, "spark");
    for (int i = 0; i < 20; ++i) Frame();
    EXPECT_TRUE(spark->IsSystemStopped() && spark->IsAlive());
}

TEST_F(ParticleEffectsTest, OneThatIsReplacedRunsOnAndLeavesTheSlotToTheNext) {
    // The second Show takes over slot 1 while the first effect keeps running. From then on it is
    // found by its own number, not by the slot.
    const auto first = Show(1, "flies", 1), next = Show(1, "flies", 1);
    for (int i = 0; i < 20; ++i) Frame();
    EXPECT_TRUE(first->IsSystemPlaying());
    EXPECT_EQ(EffectController::GetEffect(first->Id()), first);

    first->SetEndMode(0);
    Frame();
    // The end takes two frames: in the first the effect is still alive, in the second it goes,
    // without touching its successor in the slot.
    EXPECT_TRUE(first->IsAlive());
    Frame();
    EXPECT_FALSE(first);
    EXPECT_EQ(EffectAt(1), next);
}

TEST_F(ParticleEffectsTest, APauseOfTheirOwnOutlivesThatOfTheGame) {
    const auto one = SystemOf(Show(1, "flies")), other = SystemOf(Show(2, "flies"));
    EffectController::SetPaused(1, true);
    EffectController::PauseAll(true);
    EXPECT_TRUE(one->IsPaused() && other->IsPaused());
    EffectController::PauseAll(false);
    // The pause of effect 1 is kept apart from that of the game, so lifting the latter frees just
    // the other one. Slot -1 then reaches it too.
    EXPECT_TRUE(one->IsPaused() && other->IsPlaying());
    EffectController::SetPaused(-1, false);
    EXPECT_TRUE(one->IsPlaying());
}

TEST_F(ParticleEffectsTest, TransitionsLeaveThemBehind) {
    const auto effect = Show(1, "flies", 0, 0);
    const auto system = SystemOf(effect);
    // Each refresh moves the effect one layer further back: present, past, then hidden.
    // DetachHidden can end it once it is there.
    for (const int layer : {presentLayer, pastLayer}) {
        Registry::RefreshAllVisibility();
        EXPECT_EQ(system->gameObject->layer, layer);
    }
    EffectController::SetLooping(1, true);
    Registry::RefreshAllVisibility();
    EXPECT_EQ(system->gameObject->layer, hiddenLayer);
    Registry::DetachHidden();
    Frame();
    Frame();
    EXPECT_FALSE(effect);
}

TEST_F(ParticleEffectsTest, SnapshotsBringThemBack) {
    const auto effect = Show(3, "flies", 2, 0);
    effect->SetProperty(0, 7);
    effect->SetProperty(5, -10);
    effect->SetProperty(8, 2);
    Show(4, "flies")->SetLooping(false);
    Show(5, "flies")->Dismiss(1);
    Show(6, "flies")->Dismiss(2);
    Show(7, "flies")->SetActive(false);
    // Effects that are ending drop out in this first round. What is saved after it must come
    // through another round byte for byte.
    Restore(Save());
    const Bytes saved = Save();
    Restore(saved);
    EXPECT_EQ(Save(), saved);

    // Slot 4 no longer loops, and 5 and 6 were dismissed, so none of them is brought back.
    for (const int slot : {4, 5, 6}) EXPECT_FALSE(Registry::GetComponentAt(slot)) << slot;
    WaitForStage();
    const auto restored = SystemOf(EffectAt(3));  // in the very frame that it is there
    ASSERT_TRUE(restored);
    EXPECT_TRUE(restored->IsPlaying());
    EXPECT_EQ(restored->transform->Position(), Vector3(7, 0, 0));
    EXPECT_EQ(EffectAt(3)->Rotation(), Vector3(0, 0, -10));
    // An angle of -10 reads back as 350. It sits on the parent of the system, not on the system
    // itself.
    EXPECT_NEAR(restored->transform->Parent()->LocalAngles().z, 350, 0.01f);
    EXPECT_EQ(EffectAt(3)->GetProperty(8), 2);
    EXPECT_FALSE(SystemOf(EffectAt(7)));

    // A damaged snapshot may report errors but must not bring the game down. The frame afterwards
    // puts whatever was read to use, and ClearAll keeps one round out of the next.
    ForEachDamage(saved, [&](const Bytes& damaged) {
        Registry::ClearAll();
        ByteStreamReader reader(damaged);
        registry->ReadState(reader);
        Frame();
    });
    TakeErrors();
}

TEST_F(ParticleEffectsTest, UnseenTheyLoadLater) {
    AddCore();
    SystemApi::SetFastForward(true);
    EXPECT_TRUE(Attach(0, "flies"));
    Frame();
    EXPECT_TRUE(Registry::IsActive(0));
    Registry::Reveal(-1);
    for (int i = 0; i < 5; ++i) Frame();
    // During fast-forward the effect counts as ready without its bundle being loaded. Loading
    // begins once fast-forward is off.
    EXPECT_FALSE(ResourceManager::FindHandle("lights")->IsBusy());
    SystemApi::SetFastForward(false);
    StepUntil([&] { return Frame(), SystemOf(EffectAt(0)) != nullptr; });
}

TEST_F(ParticleEffectsTest, WhatPlayedOutUnseenNeverComesAndHoldsNoNumber) {
    AddCore();
    SystemApi::SetFastForward(true);
    // Forty rounds are more than the 32 numbers, so Attach would fail if an effect that had played
    // out kept its own. SetLooping ends the effect of the round before, and the long step plays it
    // out.
    for (int i = 0; i < 40; ++i) {
        EffectController::SetLooping(0, false);
        ASSERT_TRUE(Attach(0, "flies", 1)) << i;
        Registry::Reveal(-1);
        registry->Step(1000);  // all within one frame
    }
    SystemApi::SetFastForward(false);
    StepUntil([&] { return Frame(0), SystemOf(EffectAt(0)) != nullptr; });
    Frame(0);
    // One child is the last effect, which still loops; the 39 before it were never instantiated.
    EXPECT_EQ(GameMain::GetObjectRoot()->GetTransform().ChildCount(), 1u);
}

TEST_F(ParticleEffectsTest, OneThatIsStoppedStaysAndPlaysAgain) {
    const auto flies = Show(1, "flies", 1);
    flies->SetPlaying(false);
    for (int i = 0; i < 20; ++i) Frame();
    // Stopping by SetPlaying leaves the record in its slot, so it can start again. An effect whose
    // looping is switched off goes away instead.
    EXPECT_TRUE(flies->IsSystemStopped());
    flies->SetPlaying(true);
    Frame();
    EXPECT_TRUE(EffectAt(1)->IsSystemPlaying());
}

// Does nothing but count as open, which is all the page under test needs of a target.
struct TestTarget final : Component, IEffectTarget {
    bool IsOpen() const override { return true; }
    void Step(float) override {}
    void Reset() override {}
    bool OnItemEvent(const UiItemEventRecord&) override { return false; }
};

TEST_F(ParticleEffectsTest, TheStageStandsStillUnderItsPage) {
    const auto system = SystemOf(Show(1, "flies"));
    // Made asleep so that both components are in place before the page enters the scene and the
    // pause begins.
    GameObject& page = GameObject::NewAsleep("page", GameObject::Kind::Rect);
    page.AddComponent<TestTarget>();
    const Ref<EffectPausePage> group = &page.AddComponent<EffectPausePage>();
    page.EnterScene();
    EXPECT_TRUE(GameMain::IsPaused() && system->IsPaused());
    EXPECT_TRUE(group->IsOpen());
    Destroy(&page);
    // The pause is checked after a further frame, once the destroyed page has gone.
    Step();
    EXPECT_FALSE(GameMain::IsPaused() || system->IsPaused());
}

}  // namespace
}  // namespace mirelane
