/*
 * Checks the calls that work on the slots of the stage: objects, their motions, effects and screen
 * transitions. The fixture loads the stage prefab, and the scripts run through Run and RunOn.
 * Where a script has to wait, the test itself calls Step on the registry, on an actor's motions or
 * on the post effects, and a following RunOn shows whether the thread has gone on.
 */
#include "engine/prefab/prefab.h"
#include "game/actors/indexed_object_registry.h"
#include "game/core/game_main.h"
#include "game/effects/post_effect_manager.h"
#include "game/resources/resource_manager.h"
#include "tests/builtins/builtin_test.h"
#include "tests/support/content_bundle.h"

namespace mirelane {
namespace {

class StageBuiltinTest : public BuiltinTest {
protected:
    StageBuiltinTest() {
        Add<GameMain>().objectRoot = &GameObject::New("root");
        Instantiate(bundle->Load<GameObject>("stage"));
    }

    // Initialised before the constructor's body, which already loads the stage from it.
    const Ref<Bundle> bundle = OpenContentBundle("stage");
};

TEST_F(StageBuiltinTest, ScriptsReachWhatStandsInASlot) {
    // The first case reads slot 1 before any case fills it and gets the answers for an empty slot:
    // -1 for kind, order and whole-number property, 1 or 0 for shades, 0 for the float property.
    // In later cases a slot of -1 reaches the object in slot 1 as well. The resulting alpha is a
    // product, 0.5 times 0.5, hence 0.25.
    const std::pair<const char*, const char*> cases[] = {
        {"Note(GetObjectKind(1)) Note(GetObjectSortOrder(1)) NoteFloat(GetObjectShade(1, 0)) "
         "NoteFloat(GetObjectShade(1, 3)) Note(GetObjectIntProperty(1, 0)) NoteFloat(GetObjectProperty(1, "
         "6))",
         "-1 -1 1 0 -1 0"},
        {"ReplaceObject(1, 5, \"\", 0) Note(GetObjectKind(1)) ReplaceObject(2, 1, \"x\", 0) "
         "Note(GetObjectKind(2))",
         "5 -1"},
        {"ReplaceObject(1, 5, \"\", 0) SetObjectProperty(1, 0, 4.5) NoteFloat(GetObjectProperty(1, 0)) "
         "SetObjectShade(-1, 2, 0.5) SetObjectShade(-1, 3, 0.5) NoteFloat(GetObjectShade(1, 2)) "
         "SetObjectUserValue(1, 0, 7) Note(GetObjectIntProperty(1, 0))",
         "4.5 0.5 7"},
        // Numbers that are no colour.
        {"ReplaceObject(1, 5, \"\", 0) SetObjectColourBase(1, 4, 0.25) SetObjectColourBase(1, 5, 0.5) "
         "SetObjectColourBase(1, -1, 0.5) NoteFloat(GetObjectColour(1, 4)) NoteFloat(GetObjectColour(1, 5)) "
         "NoteFloat(GetObjectColour(1, -1)) NoteFloat(GetObjectColour(1, 0))",
         "0.25 0 0 1"},
        // Alpha is what results, at once.
        {"ReplaceObject(1, 5, \"\", 0) SetObjectColourBase(1, 3, 0.5) SetObjectColourBase(1, 4, 0.5) "
         "NoteFloat(GetObjectColour(1, 3))",
         "0.25"},
        {"ReplaceObject(1, 5, \"\", 0) SetDisplayStateValue(1, 1, 0.5) SetDisplayStateValue(1, 3, 0.5) "
         "NoteFloat(GetDisplayStateValue(1, 1)) NoteFloat(GetDisplayStateValue(1, 3)) "
         "SetDisplayStateValue(-1, 0, 0.75) NoteFloat(GetDisplayStateValue(-1, 0))",
         "0.5 0 0.75"},
    };
    for (const auto& [source, noted] : cases) EXPECT_EQ(Run(source), noted) << source;
}

TEST_F(StageBuiltinTest, ALineWaitsForItsActorsAndBringsThem) {
    EXPECT_EQ(Run("ReplaceObject(1, 5, \"\", 0) ShowMessageLine(0) Note(1)"), "");
    EXPECT_EQ(RunOn(), "");
    // No time passes, but the registry gets its round, and after that the line no longer waits for
    // the actor.
    IndexedObjectRegistry::Instance()->Step(0);
    EXPECT_EQ(RunOn(), "1");
    EXPECT_TRUE(IndexedObjectRegistry::GetAt(1)->object->revealRequested);
}

TEST_F(StageBuiltinTest, AnOrderBeyondTheListsIsKept) {
    // The pairs lie at the borders: 50 still belongs to list 19 and 51 to list 18, while 500 is
    // the last order with a list. Both 501 and -5 end up in no list, -1, yet the script reads back
    // the very number it set.
    const std::pair<int, int> listOfOrder[] = {{0, 19}, {50, 19}, {51, 18}, {500, 2}, {501, -1}, {-5, -1}};
    for (const auto& [order, list] : listOfOrder) {
        const std::string number = std::to_string(order);
        EXPECT_EQ(Run("ReplaceObject(1, 5, \"\", 0) SetObjectSortOrder(1, " + number +
                      ") Note(GetObjectSortOrder(1))"),
                  number);
        EXPECT_EQ(IndexedObjectRegistry::GetAt(1)->object->GetSortingIndex(), list) << order;
    }
}

TEST_F(StageBuiltinTest, EffectsTakeASlot) {
    GameMain::Instance()->indexedStrings = {"stage"};
    Add<ResourceManager>().archives.emplace_back().tableFileName = "stage.table";
    // Slot 3 gives kind 7, the 6 passed as second argument and the 5 set afterwards. Slot 4 gets
    // no effect and stays at -1.
    EXPECT_EQ(Run("AttachObjectEffect(3, 6, \"lights\", \"flies\", 1.5, 2) Note(GetObjectKind(3)) "
                  "Note(GetObjectIntProperty(3, 0)) SetObjectProperty(3, 1, 5) "
                  "NoteFloat(GetObjectProperty(3, 1)) AttachObjectEffect(4, 6, \"\", \"flies\", 0, 0) "
                  "Note(GetObjectKind(4)) PauseEffect(-1, 1) LoopEffect(3, 0) LoopEffect(-1, 0)"),
              "7 6 5 -1");
}

TEST_F(StageBuiltinTest, AnimationsAreWaitedFor) {
    // Only the first animation is valid. Property 9 and easing 99 start nothing, so they neither
    // hold up the wait nor move property 1, which stays 0.
    EXPECT_EQ(
        Run("ReplaceObject(1, 5, \"\", 0) AnimateObjectTransform(1, 0, 0, 1, 0, 23, 0, 8, 0) "
            "AnimateObjectTransform(1, 9, 0, 1, 0, 23, 0, 8, 0) AnimateObjectTransform(1, 1, 0, 1, 0, 99, 0, "
            "8, 0) "
            "WaitObjectMotion(1, -1) NoteFloat(GetObjectProperty(1, 0)) NoteFloat(GetObjectProperty(1, 1))"),
        "");
    const auto actor = IndexedObjectRegistry::GetAt(1)->object;
    actor->motions->Step(0.5f);
    EXPECT_EQ(RunOn(), "");
    // Together with the 0.5 before, this makes 1.25, past the length of 1. The motion ends at its
    // target of 8 and does not overshoot.
    actor->motions->Step(0.75f);
    EXPECT_EQ(RunOn(), "8 0");
}

TEST_F(StageBuiltinTest, ATransitionBeginsWhenItIsReady) {
    const std::string script = "StartScreenTransition(0, \"\", 0, 1, 0) Note(1) ";
    EXPECT_EQ(Run(script), "1");  // there is nobody to wait for

    Instantiate(OpenContentBundle("system")->Load<GameObject>("stage-camera"));
    // From here on there is a camera rig for number 0, and starting a transition holds the thread
    // until the effects have been stepped.
    GameMain::Instance()->cameraRigs[0] = Scene::Find<CameraRig>();
    auto& effects = Add<PostEffectManager>();
    effects.overlay = &GameObject::New("overlay", nullptr, GameObject::Kind::Rect).AddComponent<RawImage>();
    // With the script twice in a row, the second transition has to wait for the first. The first
    // Step makes the first one ready and lets its note through; three more of 0.5 bring it to its
    // end. Then one frame begins the second, and it too needs a Step before its note comes.
    EXPECT_EQ(Run(script + script), "");
    effects.Step(0.5f);
    EXPECT_EQ(RunOn(), "1");
    effects.Step(0.5f);
    EXPECT_EQ(RunOn(), "");
    EXPECT_TRUE(effects.IsTransitionActive());
    effects.Step(0.5f);
    effects.Step(0.5f);
    EXPECT_FALSE(effects.IsTransitionActive());
    EXPECT_EQ(RunOn(), "");  // only now the next one begins
    effects.Step(0.5f);
    EXPECT_EQ(RunOn(), "1");

    EXPECT_EQ(Run("WaitFrame() " + script), "");
    // In fast forward the thread goes on without any Step of the effects, and no transition is
    // left running.
    SystemApi::SetFastForward(true);
    EXPECT_EQ(RunOn(), "1");
    EXPECT_FALSE(effects.IsTransitionActive());
}

}  // namespace
}  // namespace mirelane
