/*
 * Plays short scenes on the whole game that GameRun sets up, and checks their notes or the sound,
 * window, archives and entries they leave behind. Play appends a closing note to the statements
 * and steps the game until it arrives. Tests whose scene halts at a wait or goes over to another
 * scene use Begin and step the game themselves. The notes are the same shared string that
 * BuiltinTest uses, and the last test runs on that fixture directly.
 */
#include <algorithm>

#include "engine/base/text.h"
#include "game/actors/indexed_object_registry.h"
#include "game/actors/kinds/portrait_actor.h"
#include "game/audio/audio_system.h"
#include "game/foundation/parameters.h"
#include "game/resources/resource_manager.h"
#include "game/script/builtins/objects.h"
#include "tests/builtins/builtin_test.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

/// Scenes of a few calls, on the game's own stage with its cameras, windows and sound.
class SmallScenesTest : public FolderTest {
protected:
    SmallScenesTest() {
        // This fixture does not derive from BuiltinTest, whose constructor would clear the notes,
        // so leftovers of an earlier test are dropped here.
        BuiltinTest::TakeNotes();
        game.OpenStory();
    }

    /// What the scene notes until its last statement is through.
    std::string Play(const std::string& statements) {
        // What looks ahead would take notes, too.
        BuiltinTest::Begin("SetLookAheadHold(1) " + statements + " Note(-99) while 1 { WaitFrame() }");
        std::string noted;
        // The closing -99 tells that all statements are through, and the endless loop behind it
        // keeps the thread alive meanwhile. Notes from different frames are joined with a space
        // after each, so the ending is found whether -99 comes alone or along with others.
        game.StepUntil([&] {
            if (const std::string more = BuiltinTest::TakeNotes(); !more.empty()) noted += more + " ";
            return noted.ends_with("-99 ");
        });
        // The sizeof is 5, as it counts the terminating zero, and so also covers the space before
        // -99: "1 6 -99 " has 8 characters and leaves "1 6". Without other notes there are only 4
        // characters, and the minimum keeps the subtraction from going below 0.
        return noted.substr(0, noted.size() - std::min(noted.size(), sizeof("-99 ")));
    }

    GameRun game;
};

TEST_F(SmallScenesTest, NoteWhatTheirCallsHaveDone) {
    // Easing 29 is the plain one.
    const std::string teo = R"(ReplaceObject(1, 0, "teo", 0) DeactivateObject(1) WaitFrame() )";
    // The scenes play in turn on one game, so those that need an actor in slot 1 put it there with
    // the statements in teo. Comparisons note 1 when they hold: the camera value is below 6 right
    // after its animation starts and is 6 after the wait, which gives "1 6". Motions of length 900
    // are far longer than the rest, so a wait that returns after a stop shows that the stop
    // worked.
    const std::pair<std::string, const char*> scenes[] = {
        // The camera.
        {"SelectCamera(0, 0) SetCameraProperty(0, 12) RefreshCamera(-2) WaitFrame() "
         "NoteFloat(GetCameraProperty(0)) "
         "SetCameraProperty(8, 5) NoteFloat(GetCameraProperty(8))",
         "12 0"},
        {"AnimateCameraProperty(1, 0, 0.1, 0, 29, 2, 6, 0) Note(GetCameraProperty(1) < 6) "
         "WaitCameraAnimation(1) "
         "NoteFloat(GetCameraProperty(1))",
         "1 6"},
        {"SetCameraProperty(0, 0) SetCameraProperty(1, 0) RefreshCamera(0) WaitFrame() WaitFrame() "
         "float x = WorldToScreen(0, 10, 0, 0) Note(x > WorldToScreen(0, 0, 0, 0)) "
         "x = ScreenToWorld(0, x, WorldToScreen(1, 10, 0, 0), WorldToScreen(2, 10, 0, 0)) Note(x > 9.9) "
         "Note(x < 10.1)",
         "1 1 1"},
        // Looks.
        {teo +
             "AnimateObjectShade(1, 2, 0, 0.05, 0, 29, 0.5) WaitTime(0.2, 0) NoteFloat(GetObjectShade(1, 2))",
         "0.5"},
        {teo +
             R"(SelectObjectMaterial(1, "add") NoteText(GetObjectMaterialName(1)) NoteText(GetObjectMaterialName(7)))",
         "'add' ''"},
        {teo +
             "ApplyObjectDisplayState(1, 1) Note(IsDisplayStateAnimating(1)) "
             "AnimateDisplayStateValue(1, 0, 0, 0.05, 0, 29, 2, 0.25) WaitDisplayValueAnimation(1, 0) "
             "NoteFloat(GetDisplayStateValue(1, 0)) "
             "AnimateDisplayStateValue(1, 0, 0, 900, 0, 29, 2, 1) StopDisplayValueAnimation(1, 0, 0) "
             "WaitDisplayValueAnimation(1, 0) ApplyObjectDisplayState(1, 0) Note(IsDisplayStateAnimating(1))",
         "1 0.25 0"},
        {"SetObjectPulse(-1, 0, 5, 0.1, 2, 0) WaitObjectMotion(-1, -1) Note(1)", "1"},
        // Motions: what is stopped isn't waited for, and what is paused stands still.
        {teo + "SetSharedCurve(29, 2, 0.1, 0, 0, 0) RecordObjectMotionKey(1, 0, 20, 1) "
               "RecordObjectMotionKey(1, 1, 5, 1) RecordObjectMotionKey(1, 2, 0, 1) PlayRecordedMotion(1, 0, "
               "0) "
               "WaitObjectMotion(1, -1) NoteFloat(GetObjectProperty(1, 0))",
         "20"},
        {teo + "SetSharedCurve(-1, 0, 0, 0, 0, 0) RecordObjectMotionKey(1, 0, 20, 1) "
               "RecordObjectMotionKey(1, 1, 5, 1) RecordObjectMotionKey(1, 2, 0, 1) PlayRecordedMotion(1, 0, "
               "0) "
               "WaitFrame() NoteFloat(GetObjectProperty(1, 0))",
         "20"},
        {teo + "AnimateObjectTransform(1, 0, 0, 900, 0, 29, 2, 50, 0) SetObjectMotionParam(1, 0, 1) "
               "WaitTime(0.1, 0) "
               "NoteFloat(GetObjectProperty(1, 0)) PlayObjectMotion(1, 0, 0) WaitObjectMotion(1, 0)",
         "0"},
        {teo + "AnimateObjectColour(1, 0, 0, 900, 0, 29, 2, 0, 0, 0) PlayObjectMotionPreset(1, 0, 0) "
               "AnimateObjectColour(1, 1, 0, 900, 0, 29, 2, 0, 0, 0) StopObjectColourTrack(-1, 1, 0) "
               "WaitObjectMotion(1, -1) NoteFloat(GetObjectColour(1, 1))",
         "1"},
        {teo + R"(SetObjectMaterial(1, "mira", 0) WaitObjectActive(1) Note(IsAssetMarked(0, "mira", 0)))",
         "1"},
        // Archives, windows, time and chance.
        {R"(Note(IsAssetMarked(2, "plank", 0)) Note(GetAssetIndex(2, "plank") >= 0) Note(GetAssetIndex(2, "none")))",
         "0 1 -1"},
        {"SetCurrentItem(0) SetItemPosition(0, 1, 40) NoteFloat(GetItemPosition(0, 1)) "
         "SetMessageTextById(0, 3, 0) Note(GetItemLineKey(0)) SetMessageText(0, -5) Note(GetItemLineKey(-1))",
         "40 3 -1"},
        {"YieldFrameAlt(0) Note(GetFrameTime() > 0.016) Note(RandomFloat(5, 9) <= 1) Note(RandomInt(-9, -5) "
         ">= 0)",
         "1 1 1"},
        {R"(PlayVoice(10, 1, -1, "MIRA_COUNTS") AddVoiceLink(10, 1) Note(IsSoundPlaying(10)) WaitVoiceAndTime(10, 0.1) )"
         "Note(IsSoundPlaying(10))",
         "1 0"},
        {R"(ReplaceObject(4, 5, "", 0) PrepareMovie(4, "lanterns.webm") DeactivateObject(4) PlayMovie(4, 2, 0) )"
         "StopMovie(4, 0.1, 2) Note(FinishObjectMovie(4))",
         "2"},
    };
    for (const auto& [scene, noted] : scenes) {
        SCOPED_TRACE(scene);
        // A scene that throws counts as a failure of its own, and the loop goes on with the next
        // one; the trace names the scene.
        EXPECT_NO_THROW(EXPECT_EQ(Play(scene), noted));
    }
}

TEST_F(SmallScenesTest, ChangeHowTheMusicSounds) {
    Play(
        R"(PlayBgm(0, "MARSHLIGHT", 1, 0, 0, 0) WaitTime(0.3, 0) )"

        "SetSoundVolume(0, 0.25, 0) SetSoundGroupVolume(0, 2, 0) FadeSoundVolume(0, -0.5, 0) MuteSound(0, 1, "
        "0, 0)");
    const auto music = AudioSystem::FindChannel(0);
    // The sound's own 0.25 times the group's 2 gives 0.5.
    EXPECT_EQ(music->volume.value, 0.5f) << "a group can lift a quiet sound";
    // The -0.5 handed to FadeSoundVolume arrives as the channel's pan.
    EXPECT_EQ(music->pan.value, -0.5f);
    EXPECT_TRUE(music->muted);
}

TEST_F(SmallScenesTest, CoverTheScreenAndNameTheirPlace) {
    // The final wait of 0.3 is longer than the 0.1 given to the second fade, so the screen is
    // looked at after the fade is over.
    Play(R"(SetEntryLabel("The jetty", 0, 0) FadeScreen(0, 0, 0, 0, 0, 1, 1, 1, 1, 0) )"
         "FadeScreen(-1, 0, 0, 0, 0, 0, 0, 0, 1, 0.1) WaitTime(0.3, 0)");
    EXPECT_TRUE(UiPageManager::IsScreenCovered());
    EXPECT_THAT(application.window.title, testing::HasSubstr("The jetty"));
}

TEST_F(SmallScenesTest, GoOnWithAnotherScene) {
    // The record runs on thread 1 beside the scene, which still reaches its own end on thread 0,
    // or Play would not see its closing note.
    Play(R"(ApplyRecordToSlot(1, "evening", ""))");
    EXPECT_TRUE(GameApi::GetRuntime()->IsThreadRunning(1));
    Play("StopScriptThread(1)");

    const int lines = EntryStore::GetRecordCount();
    // Begin and not Play, because the thread leaves these statements for good: a closing note
    // would not come, just as Note(1) does not. That the other scene runs is seen by the entry
    // count going up.
    BuiltinTest::Begin(R"(ChangeScriptRecord("Evening", "", 1) Note(1))");
    game.StepUntil([&] { return EntryStore::GetRecordCount() > lines; });
    EXPECT_EQ(BuiltinTest::TakeNotes(), "");
}

TEST_F(SmallScenesTest, ShowALineWhoseNameAndTextStandInTheCode) {
    // What is printed before ShowMessageLine becomes the line's name, and what is printed after it
    // becomes the text.
    BuiltinTest::Begin(R"(SetLookAheadHold(1) SetCurrentItem(0) SetMessageText(0, 2) print "Teo"
                          ShowMessageLine(0) print "Low tide, 干潮." RevealMessageText() WaitInput())");
    game.StepUntil([] { return Story::CurrentLine() && Story::CurrentLine()->IsRevealing(); });
    game.WaitForLine();
    // The newest entry stands at the count less one. It is read only after the line has been
    // shown, so there is one.
    const EntryLine line = EntryStore::GetEntryAt(EntryStore::GetRecordCount() - 1);
    EXPECT_EQ(line.name, "Teo");
    EXPECT_THAT(line.text, testing::StartsWith("Low tide, 干潮."));
}

TEST_F(SmallScenesTest, SayWhatASaveBeginsWith) {
    Play(R"(SetEntryLabel("Before", 0, 0))");
    // Taken before the variable changes: RecordSavePoint(0) must leave these bytes as they are,
    // even though variable 3 is 5 by then.
    const Bytes before = EntryStore::WriteAll();
    Play("SetVariableInt(1, 3, 5) RecordSavePoint(0)");
    EXPECT_TRUE(EntryStore::WriteAll() == before);

    // A snapshot has the variables twice: as they were last captured, and as they are.
    constexpr std::int32_t captured = 0x41414141, present = 0x42424242;
    const int lines = EntryStore::GetRecordCount();
    // Each number is one byte four times over, so it reads the same in either byte order:
    // 0x41414141 appears in the saved bytes as "AAAA" and 0x42424242 as "BBBB". Finding both shows
    // that the captured and the present value are kept side by side.
    Play(Format("SetVariableInt(1, 3, {0}) CaptureEntryState() SetVariableInt(1, 3, {1}) RecordSavePoint(-1)",
                captured, present));
    const Bytes saved = EntryStore::WriteAll();
    EXPECT_THAT(std::string(saved.begin(), saved.end()),
                testing::AllOf(testing::HasSubstr("AAAA"), testing::HasSubstr("BBBB")));
    // The snapshot must not count as a line of its own.
    EXPECT_EQ(EntryStore::GetRecordCount(), lines);
}

TEST_F(SmallScenesTest, LeaveOutAVoiceThatThePlayerSwitchedOff) {
    const std::string scene = R"(PlayVoice(10, 1, -1, "MIRA_COUNTS") SetVoiceSource(10, "voice.mira") )"
                              R"(SetVoiceSource(10, "") WaitTime(0.1, 0) Note(IsSoundPlaying(10)))";
    // Only the parameter differs between the rounds, so the note equals it: 1 while the voice may
    // sound, 0 when it is switched off.
    for (const int isOn : {1, 0}) {
        Parameters::SetInt("voice.mira", isOn);
        EXPECT_EQ(Play(scene), ToText(isOn));
    }
}

TEST_F(SmallScenesTest, AskAPortraitForItsValue) {
    BuiltinTest::Begin(R"(ReplaceObject(1, 0, "teo", 0) ReplaceObject(2, 2, "heron", 0) WaitInput())");
    game.StepUntil([] { return IndexedObjectRegistry::IsActive(1); });
    // The value is written straight into the loaded portrait and asked for without a script, so
    // slot 1 must be active first. Slot 2 holds another kind of object, for which the answer is 0.
    IndexedObjectRegistry::GetActorAt(1).As<PortraitActor>()->definition.value = 12;
    EXPECT_EQ(GetObjectGraphicValue::Execute(1), 12);
    EXPECT_EQ(GetObjectGraphicValue::Execute(2), 0);
}

TEST_F(SmallScenesTest, LookingAheadLoadsWhatTheSceneWillShowWithoutMarkingIt) {
    // Thread 0 stays at WaitInput and shows nothing, so whatever gets loaded during the frames
    // that follow is the work of the look-ahead.
    BuiltinTest::Begin(R"(
        WaitInput()
        ReplaceObject(0, 2, "lane-night", 0) StartScreenTransition(0, "wipe-ripples", 0, 1, 1)
        SetObjectMaterial(0, "cat", 0) PrepareMovie(4, "heron.webm") AttachObjectEffect(10, 0, "wisps", "dusk", 5, 0)
        ChangeScriptRecord("evening", "", 0)
        ReplaceObject(0, 2, "moth", 0))");
    game.Step(30);
    for (const char* bundle : {"lane-night", "wipe-ripples", "cat", "heron", "wisps"})
        EXPECT_TRUE(ResourceManager::FindHandle(bundle)) << bundle;
    // Loading ahead must not count as having been shown, or assets would be marked that the player
    // has not met yet.
    for (const char* bundle : {"lane-night", "wipe-ripples", "cat", "heron"})
        EXPECT_FALSE(ResourceManager::IsAssetMarked("stage", bundle)) << bundle;
    EXPECT_FALSE(ResourceManager::FindHandle("moth")) << "it stops where the scene changes";
    // Neither the object for slot 0 nor the effect for slot 10 may be put up early.
    EXPECT_FALSE(IndexedObjectRegistry::GetComponentAt(0) || IndexedObjectRegistry::GetComponentAt(10));
}

TEST_F(BuiltinTest, ReservedCallsLeaveTheStackEven) {
    // A single slot left over in each round would fill the stack; one too few would take the locals.
    EXPECT_EQ(Run(R"(
        int sum = 0
        while sum > -5000 {
            ReservedMessageCall(1) ReservedItemCallA() ReservedItemCallB() ReservedItemCallC(1)
            ReservedItemCallD(1, 2, 3) ReservedItemCallE(1, 2, 3, 4, 5, 6, 7, 8) ReservedCodeCall(1, 2)
            ReservedSystemCallA(1) ReservedSystemCallB(1) ReservedSystemCallC(1, 2, 3)
            ReservedCameraCall(1) ReservedDisplayCall(1) ReservedObjectCheck(1)
            ReservedObjectCallA(1, 2, 3) ReservedObjectCallB(1, 2, 3, 4) ReservedObjectCallC(1, 2, 3, 4, 5, 6)
            ReservedMotionCall(1, 2, 3, "four", 5, 6, 7, 8)
            ReservedActorCallA(1, 2) ReservedActorCallB(1, 2) ReservedActorCallC(1, 2) ReservedActorCallD(1, 2)
            ReservedActorCallE(1, 2, 3, 4, 5)
            sum = sum + ReservedQueryZero(1) + ReservedObjectQuery(1) + ReservedActorQueryA(1) + ReservedActorQueryB(1, 2)
        }
        Note(sum))"),
              "-5000");
}

}  // namespace
}  // namespace mirelane
