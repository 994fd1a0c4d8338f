/*
 * Checks single actors: how pivot, colours, looks and motions reach the picture, and how an actor
 * passes from waiting through running to its end. Most tests take an actor from the registry and
 * let frames carry its values to the view. The phase test builds an actor by hand and steps it
 * alone, so that it can count the calls. The last test leaves actors aside and feeds plain entries
 * to the list that hands out the drawing orders.
 */
#include "game/core/system_api.h"
#include "tests/actors/stage_fixture.h"

namespace mirelane {
namespace {

class SceneObjectTest : public StageTest {
protected:
    SceneObjectTest() { AddManager(PlainPictures()); }
};

TEST_F(SceneObjectTest, ThePivotStandsInItsPlace) {
    // Both kinds show the picture at a tenth of its pixels; their pivots fit for different sizes.
    for (const auto& [kind, size] :
         {std::pair{DisplayKind::Image, 1.0f}, std::pair{DisplayKind::Texture, 10.0f}}) {
        const auto object = Show(0, "wide", kind);
        const Transform& picture = *object->view->transform;
        EXPECT_EQ(picture.LocalPosition(), Vector3());
        // 40 x 20 pixels at a tenth give 4 x 2 units.
        EXPECT_EQ(picture.LocalScale(), Vector3(4, 2, 1));
        // The pivot lies within this size, which is 1 for an image and 10 for a texture.
        object->SetProperty(13, size);
        object->SetProperty(14, size);
        object->SetProperty(11, 0);
        object->SetProperty(12, 0);
        // Moving the pivot from the middle to the corner shifts the picture by half its size: 4 /
        // 2 and 2 / 2.
        EXPECT_TRUE(Same(picture.LocalPosition(), {2, 1, 0}));
        EXPECT_FLOAT_EQ(object->GetProperty(9), 4 * size);
        EXPECT_FLOAT_EQ(object->GetProperty(10), 2 * size);
        // The shown width can be read but not set this way.
        object->SetProperty(9, 1);
        EXPECT_FLOAT_EQ(object->GetProperty(9), 4 * size);
    }
}

TEST_F(SceneObjectTest, FadesOnce) {
    const auto object = Show(0, "wide");
    object->colours.colour = {1, 0.5f, 2, 0.5f};
    object->colours.opacity = 0.5f;
    object->shade.colour = {0.5f, 1, 1, 0.5f};
    Frame();
    const Color shown = object->view->GetMaterial()->GetColor(MaterialValue::Colour);
    // Colour, shade and opacity are multiplied, each taken once: alpha is 0.5 * 0.5 * 0.5 = 0.125.
    // Blue would be 2 and is cut to 1.
    EXPECT_EQ(shown, Color(0.5f, 0.5f, 1, 0.125f));
}

TEST_F(SceneObjectTest, MotionsGoByTheirTypes) {
    const auto object = Show(0, "wide");
    const auto animation = [] {
        return ValueAnimation::Create(EaseValue::firstId, EaseMode::In, 0, 1).Play(1);
    };
    // Types 15 to 18 are the channels of the actor's own colours, and those of the shade begin at
    // 19, so channel 2 of the shade is 21.
    const std::vector<std::pair<int, std::function<void()>>> starts{
        {8, [&] { object->motions->Play(8, animation()); }},
        {15, [&] { object->colours.Apply(0, animation()); }},
        {21, [&] { object->shade.Apply(2, animation()); }},
        {22, [&] { object->shade.Apply(4, animation()); }},
        {25, [&] { object->displayState.SetAnimation(2, animation()); }},
        {27, [&] { object->tint->Set(1, 1, 1, 1, true); }},
    };
    // A start may answer to its own type alone among 0 to 27; -1 asks for any of them.
    for (const auto& [type, start] : starts) {
        start();
        for (int other = 0; other < 28; ++other)
            EXPECT_EQ(object->IsMotionPlaying(other), other == type) << other;
        EXPECT_TRUE(object->IsMotionPlaying(-1));
        object->SetMotionParam(type, true);
        // The opacity that is asked about is not the one that is paused and stopped.
        EXPECT_EQ(object->IsMotionPaused(-1), type != 22);
        object->StopMotion(-1);
        EXPECT_EQ(object->IsMotionPlaying(-1), type == 22);
        // Type 22 is still playing after StopMotion(-1) and would disturb the next round.
        object->shade.Clear(4);
    }
}

TEST_F(SceneObjectTest, LooksFollowTheDisplayState) {
    const auto object = Show(0, "wide");
    const auto look = [&] { return object->view->GetMaterial()->shader->name; };
    object->SetShaderIndex(10);
    EXPECT_EQ(look(), "sprite-grey");
    // There is no look 25, so the one before stays.
    object->SetShaderIndex(25);
    EXPECT_EQ(look(), "sprite-grey");
    object->SetDisplayAnimating(true);
    EXPECT_EQ(look(), "state");
    object->displayState.values[0] = 0.5f;
    Frame();
    // The values get into the material with the frame, not when they are set.
    EXPECT_EQ(object->view->GetMaterial()->GetVector(MaterialValue::DisplayState), Vector4(0.5f, 0, 1, 0));
    object->SetShaderIndex(11);
    EXPECT_EQ(look(), "sprite-sepia");  // what is chosen shows at once
    object->SetDisplayAnimating(true);
    // Switching the display state off brings back the look that was chosen last, not the first
    // one.
    object->SetDisplayAnimating(false);
    EXPECT_EQ(look(), "sprite-sepia");
}

TEST_F(SceneObjectTest, EveryLookHasItsShader) {
    const auto object = Show(0, "wide");
    const std::pair<int, const char*> looks[]{{1, "sprite-add"},      {2, "sprite"},
                                              {3, "sprite-multiply"}, {12, "sprite-negative"},
                                              {17, "sprite-blur"},    {24, "sprite"}};
    for (const auto& [index, shader] : looks) {
        object->SetShaderIndex(index);
        EXPECT_EQ(object->view->GetMaterial()->shader->name, shader);
    }
}

TEST_F(SceneObjectTest, OfItsColoursOnlyItsOwnFollowARecordedWay) {
    const auto object = Show(0, "wide");
    // 16 is the green and 23 the opacity of its own colours, both at 0.75 after a quarter of the
    // way to 0. 19 and 22 belong to the shade, which stays white.
    for (const int type : {16, 19, 22, 23}) object->RecordMotionKey(type, 0, true);
    object->BuildRecordedMotion(0, 0, ValueCurve(1, 0));
    Frame(0.25f);
    EXPECT_EQ(object->colours.colour, Color(1, 0.75f, 1, 1));
    EXPECT_EQ(object->colours.opacity, 0.75f);
    EXPECT_EQ(object->shade.colour, Color::White());
}

TEST_F(SceneObjectTest, ItsPivotAndItsMarkComeBackFromASnapshot) {
    const auto object = Show(0, "wide");
    object->SetPivot({});
    object->Mark(true);
    // A mark isn't taken back by this: the actor is still marked after the restore.
    object->Mark(false);
    Restore(Save());
    // The restored actor is a new one, so it is looked up by the id that its slot holds now.
    const auto restored = IndexedObjectRegistry::GetById(IndexedObjectRegistry::GetAt(0)->spawnId);
    StepUntil([&] { return Frame(0), restored->activated; });
    EXPECT_EQ(restored->GetPivot(), Vector3());
    EXPECT_TRUE(restored->IsMarked());
}

TEST_F(SceneObjectTest, RefreshingTellsThePastFromThePresent) {
    const auto object = Show(0, "wide");
    // The first refresh finds the actor in the present, the second moves it to the past, and the
    // third leaves it there.
    const std::vector layers{presentLayer, pastLayer, pastLayer};
    for (const StageLayer layer : layers) {
        IndexedObjectRegistry::RefreshAllVisibility();
        EXPECT_EQ(object->GetLayer(), layer);
    }
    // Dismiss(3) ends an actor that is already hidden. This one is still visible, so nothing is
    // requested until Dismiss(2) and a refresh have hidden it.
    object->Dismiss(3);
    EXPECT_FALSE(object->endRequested);
    object->Dismiss(2);
    IndexedObjectRegistry::RefreshAllVisibility();
    EXPECT_EQ(object->GetLayer(), hiddenLayer);
    object->Dismiss(3);
    EXPECT_TRUE(object->endRequested);
}

/// Gets ready and runs for as long as it is told to.
struct ObedientActor final : SceneObject {
    ObedientActor() : SceneObject(DisplayKind::Image) {}
    bool agrees = false, runs = true;
    int runCount = 0, lateCount = 0;
    bool CanActivate() override { return agrees; }
    // Counts the call before it answers; the answer false lets the actor end.
    bool Run() override { return ++runCount, runs; }
    void AfterLateUpdate() override { ++lateCount; }
};

TEST_F(SceneObjectTest, GoesThroughItsPhasesAsItsKindAllows) {
    AddCore();
    SystemApi::SetFastForward(true);  // spares it the picture, but not its own consent
    // Asleep until EnterScene, so that the view is in place before the actor wakes.
    GameObject& object = GameObject::NewAsleep("actor");
    auto& actor = object.AddComponent<ObedientActor>();
    actor.view = Instantiate(OpenContentBundle("stage")->Load<GameObject>("picture"), actor.transform)
                     .GetComponent<RendererView>();
    object.EnterScene();
    actor.DeactivateView();
    const auto step = [&](int frames) {
        while (frames-- > 0) actor.Step(0), actor.LateStep();
    };
    // Asked for too early, the reveal is remembered and happens in the very step in which the
    // actor activates.
    actor.RequestReveal();
    step(2);
    EXPECT_FALSE(actor.activated || actor.view->gameObject->IsActive());
    actor.agrees = true;
    step(1);
    EXPECT_TRUE(actor.activated && actor.view->gameObject->IsActive());

    step(2);
    actor.runs = false;
    step(1);
    // The answer false came in this step, but the actor needs further steps to finish.
    EXPECT_TRUE(actor.IsInProgress());
    actor.shade.colour = Color::Black();
    step(2);
    EXPECT_FALSE(actor.IsInProgress());
    // Two steps and the one that answered false; the step that activates doesn't run the actor
    // yet.
    EXPECT_EQ(actor.runCount, 3);
    // The late updates while it was waiting count too: 2 + 1 + 2 + 1.
    EXPECT_EQ(actor.lateCount, 6);                       // not in the last two frames
    EXPECT_EQ(actor.view->GetColour(), Color::White());  // its last one
}

// An entry with settable distance and depth that remembers the order it was given.
struct Entry final : Component, ISortedEntry {
    float distance = 0;
    int depth = 0, order = 0;
    float CameraDistance() const override { return distance; }
    int Depth() const override { return depth; }
    int SortingOrder() const override { return order; }
    void SetSortingOrder(int newOrder) override { order = newOrder; }
};

TEST_F(SceneObjectTest, TheFarthestIsDrawnFirst) {
    auto& sorter = *SortedEntryList::Instance();
    std::vector<Entry*> entries;
    // NaN compares false with everything, which would break a plain sort; here it has to come
    // last.
    for (const float distance : {5.0f, 1.0f, std::nanf(""), 3.0f}) {
        entries.push_back(&GameObject::New("entry").AddComponent<Entry>());
        entries.back()->distance = distance;
        entries.back()->depth = static_cast<int>(entries.size());
        SortedEntryList::AddEntry(0, entries.back());
    }
    Entry& single = GameObject::New("single").AddComponent<Entry>();
    SortedEntryList::AddEntry(0, &single);
    SortedEntryList::AddEntry(4, &single);
    const auto orders = [&] {
        std::vector<int> all;
        for (const Entry* entry : entries) all.push_back(entry->order);
        return all;
    };
    sorter.sortByDepth = false;
    sorter.LateStep();
    // Counting starts at -100 for the farthest: 5, 3, 1, then NaN. List 4 goes on from there,
    // which gives -96 to the single one.
    EXPECT_EQ(orders(), (std::vector{-100, -98, -97, -99}));
    EXPECT_EQ(single.order, -96);
    sorter.sortByDepth = true;
    sorter.LateStep();
    // By depth the greatest comes first, so the last entry, with depth 4, gets -100.
    EXPECT_EQ(orders(), (std::vector{-97, -98, -99, -100}));
    // This takes the entry out of list 0, but 25 gives it no new order: it keeps -100 while the
    // others move up.
    SortedEntryList::AddEntry(25, entries[3]);
    sorter.LateStep();
    EXPECT_EQ(orders(), (std::vector{-98, -99, -100, -100}));
    SortedEntryList::RemoveEntry(4, entries[0]);  // it isn't in that one
    SortedEntryList::RemoveEntry(0, entries[2]);
    sorter.LateStep();
    // The entry that was removed keeps its old -100 as well; the two left in the list are counted
    // anew.
    EXPECT_EQ(orders(), (std::vector{-99, -100, -100, -100}));
}

}  // namespace
}  // namespace mirelane
