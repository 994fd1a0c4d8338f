/*
 * Tests the script machine from the bottom up: the stack and its texts, the decoding of units, the
 * interpreter and the runtime with its threads. The upper tests compile a scene through Story,
 * play it frame by frame and compare what the builtins said. Story keeps what was said in static
 * members, so all threads of a story speak into one string, in the order they run. Saving is
 * tested both by playing on from a loaded state and by reading the written values one by one.
 */
#include <gtest/gtest.h>

#include "engine/base/text.h"
#include "tests/script/story.h"

namespace mirelane {
namespace {

TEST(ScriptStack, KeepsItsErrorsToItself) {
    // Sixteen bytes make four slots, so the push of the fifth value is the first that fails.
    ScriptStack stack(16);
    for (int i = 0; i < 4; ++i) stack.Push(i);
    EXPECT_EQ(stack.GetError(), ScriptStack::Error::None);
    stack.Push(4);
    EXPECT_EQ(stack.GetError(), ScriptStack::Error::Overflow);
    EXPECT_EQ(stack.Top(), 4);
    // Negative positions count down from the top, others up from the bottom; a position at or
    // above the top reads as nothing.
    EXPECT_EQ(stack.Read(-1), 3);
    EXPECT_EQ(stack.Read(4), std::nullopt);

    stack.Clear();
    EXPECT_EQ(stack.Pop(), 0);
    EXPECT_EQ(stack.GetError(), ScriptStack::Error::Underflow);

    // A text wants one more slot than it fills.
    stack.Clear();
    stack.SetTop(2);
    stack.PushString("");
    EXPECT_EQ(stack.GetError(), ScriptStack::Error::Overflow);
    // A refused text leaves the top where it was, with nothing half pushed.
    EXPECT_EQ(stack.Top(), 2);
}

TEST(ScriptStack, TextsLieInBlocksUnderTheirReferences) {
    ScriptStack stack(100);
    stack.SetTop(5);
    stack.PushString("abc");
    EXPECT_EQ(stack.Top(), 8);
    const std::int32_t reference = stack.Read(-1).value();
    // The top bit marks a text reference and the rest is the slot where its block begins, here 5.
    EXPECT_EQ(static_cast<std::uint32_t>(reference), 0x80000005);
    // The block's lowest byte stays 0 and the characters start at the second, so abc fills slot 5
    // and its end falls into slot 6. The reference lies above them in slot 7, which makes the top
    // 8.
    EXPECT_EQ(stack.Read(5), 'a' << 8 | 'b' << 16 | 'c' << 24);
    EXPECT_EQ(stack.Read(6), 0);
    EXPECT_EQ(stack.ReadStringAt(reference), "abc");

    // A copy that is used elsewhere must not take off what lies between.
    stack.Push(1);
    stack.Push(reference);
    // After this pop the top is 9, well above the block in slots 5 and 6, so the block stays. Two
    // pops later the top is 7, right behind the block, and dropping the text brings it to 5.
    stack.DropText(stack.Pop());
    EXPECT_EQ(stack.Top(), 9);
    stack.Pop();
    stack.DropText(stack.Pop());
    EXPECT_EQ(stack.Top(), 5);
    EXPECT_EQ(stack.GetError(), ScriptStack::Error::None);
    // A hundred bytes make slots 0 to 24, and 0x19 is 25, the first one outside.
    EXPECT_EQ(stack.ReadStringAt(static_cast<std::int32_t>(0x80000019)), std::nullopt);
    EXPECT_EQ(stack.GetError(), ScriptStack::Error::Overflow);
}

// The first byte decides. With 101 in its top bits it begins an instruction, whose kind is the
// other 13 bits: 0xBF 0xFF gives 0x1FFF, or 8191. Flags and operand follow with the low byte
// first. Otherwise it is a character, whose length comes from its first byte, with 1 for a stray
// 0x85. Length 0 means that no unit could be read, as for the instruction that is one byte short.
TEST(ScriptUnit, CharactersAndInstructionsShareTheCode) {
    const auto decode = [](Bytes bytes) {
        const ScriptUnit unit = DecodeUnit(bytes);
        return std::vector<int>{static_cast<int>(unit.kind), unit.flags, unit.operand, unit.length};
    };
    EXPECT_EQ(decode({0xA0, 0x19, 0x00, 0x80, 5, 0, 0, 0}), (std::vector{25, 0x8000, 5, 8}));
    EXPECT_EQ(decode({0xA0, 0x19, 0x00, 0x80, 5, 0, 0}), (std::vector{0, 0, 0, 0}));
    EXPECT_EQ(decode({0xA0, 0x2D}), (std::vector{45, 0, 0, 2}));
    EXPECT_EQ(decode({0xBF, 0xFF, 0, 0}), (std::vector{8191, 0, 0, 4}));
    EXPECT_EQ(decode({0xE3, 0x81, 0x82}), (std::vector{0, 0x80, 3, 3}));
    EXPECT_EQ(decode({0xFF, 0, 0, 0, 0, 0}), (std::vector{0, 0x80, 6, 6}));
    EXPECT_EQ(decode({0x85, 0}), (std::vector{0, 0x80, 1, 1}));
    EXPECT_EQ(decode({0, 0}), (std::vector{0, 0, 0, 1}));
    EXPECT_EQ(decode({0}), (std::vector{0, 0, 0, 0}));
}

TEST(ScriptInterpreter, UnitsByThemselves) {
    // CallStackBuiltin takes the argument count from the top of the stack and the arguments from
    // below it. Case leaves the value it compares in place and pushes the outcome above it: with a
    // count of 1 Note gets the outcome, with a count of 2 its first argument is the 7 underneath.
    // An empty result means that the thread broke off before it could say anything.
    const std::pair<const char*, const char*> cases[] = {
        {"unit Nop Note(1) unit Halt Note(2)", "1"},
        {"unit LoadImmediate 7 unit Case 7 unit LoadImmediate 1 unit CallStackBuiltin 0", "1"},
        {"unit LoadImmediate 7 unit Case 3 unit LoadImmediate 2 unit CallStackBuiltin 0", "7"},
        // A base of 1 makes slot 0 of the frame the second variable.
        {"int a = 4 int b = 5 unit AdjustFrame 1 unit Load FrameRelative 0 unit LoadImmediate 1 unit "
         "CallStackBuiltin 0",
         "5"},
        {"unit Reserve ZeroFill 3 unit Reserve -2 unit LoadImmediate 1 unit CallStackBuiltin 0", "0"},
        {"unit LoadImmediate 1 unit Convert FloatOp -1 unit Not FloatOp unit LoadImmediate 1 unit "
         "CallStackBuiltin 0",
         "0"},
        {"unit CallStackBuiltin 99 Note(1)", ""},                        // took its count from an empty stack
        {"unit LoadImmediate 0 unit CallStackBuiltin 99 Note(1)", "1"},  // nobody knows 99
        {"unit Pop Note(1)", ""},
        {"unit Jump 100000 Note(1)", ""},
        {"unit Jump -1 Note(1)", ""},
        {"unit Nop CharacterUnit 6 Note(1)", "1"},
        {"unit Reserve ZeroFill 2000000000 Note(1)", ""},
        {"function Deeper() { Deeper() } Deeper()", ""},
        {"while 1 { }", "endless"},
    };
    for (const auto& [source, said] : cases) EXPECT_EQ(Say(source), said) << source;
}

TEST(ScriptInterpreter, BuiltinsMakeThreadsWait) {
    Story story(
        "scene a Note(1) Wait() Note(2) Note(Ask(10) + Ask(20)) Note(3) goto past Note(4) label past "
        "Note(5)");
    story.Start();
    EXPECT_EQ(story.Play(), "1");
    Story::patience = 2;
    EXPECT_EQ(story.Play(), "2");
    EXPECT_EQ(story.Play(), "");
    EXPECT_EQ(story.Play(), "32 3 5");
    EXPECT_FALSE(story.runtime->IsThreadRunning(0));
    // Labels are found whatever their case; the script spells this one in small letters.
    story.Start(0, 0, "PAST");
    EXPECT_EQ(story.Play(), "5");
}

struct Page : IScriptTextSink {
    std::string text;
    bool AppendText(std::string_view character) override {
        text += character;
        // False ends the thread's frame after this character. That is why the first Play stops
        // behind the full stop and the b only comes with the second.
        return character != "。";
    }
    void AppendLineBreak() override { text += "|"; }
};

TEST(ScriptInterpreter, StoryTextGoesToTheSink) {
    Story story("scene a text t = \"silent\" print \"a。b\" print \"c\" Note(t == \"silent\")");
    Page page;
    story.runtime->textSink = &page;
    story.Start();
    EXPECT_EQ(story.Play(), "");
    EXPECT_EQ(page.text, "a。");
    EXPECT_EQ(story.Play(), "1");
    EXPECT_EQ(page.text, "a。b|c|");
}

constexpr const char* counting = "scene count int i while 1 { i++ Note(i) Wait() }";

TEST(ScriptRuntime, ThreadsAreControlledOneByOneOrTogether) {
    Story story(counting, {1000, 5000, 4096});
    ScriptRuntime& runtime = *story.runtime;
    for (int id = 0; id < 3; ++id) story.Start(id);
    // A running thread is not replaced by a second start.
    EXPECT_FALSE(runtime.StartThread(1, story.compiler.scripts[0].second, 0, false));
    EXPECT_EQ(story.Play(), "1 1 1");
    // Numbers past the end mean the last thread, while -1 means all of them, or in a question,
    // whether it holds for one of them.
    runtime.PauseThread(7);  // the last one
    EXPECT_EQ(story.Play(), "2 2");
    EXPECT_TRUE(runtime.IsThreadPaused(-1));
    runtime.SkipThreadFrame(-1);
    runtime.ResumeThread(2);
    EXPECT_EQ(story.Play(), "");
    runtime.HoldThread(0);
    // Thread 0 is held at 2, so the 3 is from thread 1 and the 2 from thread 2, which fell behind
    // while paused.
    EXPECT_EQ(story.Play(), "3 2");
    runtime.StopThread(1);
    EXPECT_EQ(story.Play(), "3");
    EXPECT_FALSE(runtime.IsThreadRunning(1));

    runtime.SetThreadFlag(1, 127);
    // Flags run from 0 to 127; setting one beyond that does nothing.
    runtime.SetThreadFlag(1, 128);
    EXPECT_TRUE(runtime.GetThreadFlag(-1, 127));
    EXPECT_FALSE(runtime.GetThreadFlag(-1, 128));
    EXPECT_FALSE(runtime.GetThreadFlag(0, 127));
    runtime.ClearThreadFlag(-1, 127);
    EXPECT_FALSE(runtime.GetThreadFlag(1, 127));
    runtime.StopThread(-1);
    EXPECT_FALSE(runtime.IsThreadRunning(-1));
    // With no threads there is no last one to fall back on, so this throws.
    EXPECT_THROW(ScriptRuntime({}).GetThreadInt(0), IndexError);
}

TEST(ScriptRuntime, AThreadTakesOverAnotherScriptAtTheEndOfItsFrame) {
    Story story(std::string(counting) + " scene next Note(10) label on Note(11)");
    const Bytes& next = story.compiler.scripts[1].second;
    story.Start();
    EXPECT_EQ(story.Play(), "1");
    story.runtime->SetPendingCode(0, {1, 2, 3, 4, 5, 6, 7, 8}, 0);  // no script
    EXPECT_EQ(story.Play(), "2");
    story.runtime->SetPendingCodeByName(0, next, "On");
    // The old script still finishes this frame; the new one begins in the next, at its label, so
    // the 10 is never said.
    EXPECT_EQ(story.Play(), "3");
    EXPECT_TRUE(story.runtime->RunShadow());
    EXPECT_EQ(story.Play(), "11");
}

TEST(ScriptRuntime, AStoryCanEndFromWithin) {
    Story story("scene a Happen() Note(1)");
    story.Start(0);
    story.Start(1);
    // The runtime is destroyed inside its own Tick. Neither the rest of this thread nor the second
    // thread may run after that, so nothing is said.
    Story::whatHappens = [&] { story.runtime.reset(); };
    story.runtime->Tick();
    EXPECT_EQ(Story::said, "");
}

TEST(ScriptRuntime, TheShadowLooksAheadAndDoesNothing) {
    Story story(
        "scene a Prepare(\"first\") Wait() Note(Twice(1)) if Ask(1) < 0 { Prepare(\"second\") } "
        "if FrameTime() > 0 { Prepare(NameOfGuest(0)) } while !Twice(1) { Wait() } Prepare(\"never\")");
    story.Start();
    EXPECT_FALSE(story.runtime->RunShadow());
    // The dry run passes the first Wait, keeps Note silent and enters both ifs. The guest's name
    // comes out empty, so the last entry has nothing behind its colon. The text after the loop is
    // not reached.
    EXPECT_EQ(std::exchange(Story::said, {}), "ahead:first ahead:second ahead:");
    // It stays where a dry run wants to wait.
    story.runtime->RunShadow();
    EXPECT_EQ(std::exchange(Story::said, {}), "ahead:");
    // The real thread has not moved: it still starts from its own Wait and says Twice(1).
    EXPECT_EQ(story.Play(2), "2");
}

// Functions in functions, texts on the stack, waits in the middle of it all.
constexpr const char* longWay = R"(scene way
    int total
    function int Walk(int steps, text with, float pace) {
        int mine = steps * 10
        if steps == 0 { return 1 }
        Wait()
        NoteText(with)
        int further = Walk(steps - 1, with, pace / 2) + mine
        NoteFloat(pace)
        Wait()
        return further
    }
    while total < 200 { total += Walk(3, NameOfGuest(total > 100), 8.0) Note(total) }
    switch total { case 122 { Note(0) } else { NoteText("end") } })";

TEST(ScriptRuntime, ASavedStateRunsOnToTheSameEnd) {
    Story whole(longWay);
    whole.Start();
    whole.runtime->SetThreadFlag(0, 5);
    whole.runtime->SetThreadFloat(0, 2.5f);
    // Saves before each frame until the script ends, so the state is taken at every depth of the
    // recursion. One Walk(3) gives 1 + 10 + 20 + 30 = 61, and total passes 61, 122 and 183 before
    // 244 ends the loop.
    for (int frame = 0; whole.runtime->IsThreadRunning(0); ++frame) {
        ByteStreamWriter writer(100000);
        whole.runtime->SetAllThreadsModeBit(true);  // as in a snapshot on a fast-forward run
        whole.runtime->WriteState(writer);
        whole.runtime->SetAllThreadsModeBit(false);

        Story again(longWay);
        again.runtime->LoadCodeAll(again.compiler.scripts[0].second);
        ByteStreamReader reader(writer.Written());
        again.runtime->ReadState(reader);
        EXPECT_EQ(reader.Remaining(), 0u);
        EXPECT_TRUE(again.runtime->GetThreadFlag(0, 5));
        EXPECT_EQ(again.runtime->GetThreadFloat(0), 2.5f);
        const std::string rest = again.Play(50);

        // The twin plays the same number of frames without being saved, and its rest is what the
        // loaded story has to say too.
        Story twin(longWay);
        twin.Start();
        twin.Play(frame);
        EXPECT_EQ(rest, twin.Play(50)) << "after frame " << frame;
        // The max keeps the start from wrapping below zero when the rest is shorter than five
        // characters: size 3 gives 5 - 5 = 0.
        EXPECT_EQ(rest.substr(std::max<std::size_t>(rest.size(), 5) - 5), "'end'");
        whole.Play();
    }
}

TEST(ScriptRuntime, ASavedThreadTellsWhichFunctionsItIsIn) {
    Story story(
        "scene a function Inner(text who, int n) { Wait() } function Outer(float far) { Inner(\"Ann\", 7) } "
        "Outer(0.5)");
    story.Start();
    story.Play();
    ByteStreamWriter writer(100000);
    story.runtime->WriteState(writer);

    ByteStreamReader reader(writer.Written());
    std::int32_t threads, id, frameBase, argumentIndex, argumentMode;
    ScriptStack stack;
    ScriptCode code;
    ScriptThreadValues values;
    FlagSet status(10);
    ScriptFrameTable frames;
    // The values must be read in the order in which the state is written. The id comes twice, and
    // the second reading replaces the first.
    reader.Value(threads, id, stack, code, values, id, frameBase, argumentIndex, argumentMode, status,
                 frames);
    EXPECT_EQ(threads, 2);
    EXPECT_TRUE(status.Get(ScriptInterpreter::Status::Running));
    EXPECT_EQ(argumentMode, 1);
    ASSERT_EQ(frames.Count(), 2);
    const auto &outer = frames.Get(0)->records, &inner = frames.Top()->records;
    EXPECT_EQ(outer.at(0).name, "far");
    // A record holds a slot counted from the bottom of the stack, so it can be read without the
    // frame base.
    EXPECT_EQ(stack.Read<float>(outer.at(0).slot), 0.5f);
    EXPECT_EQ(inner.at(0).kind, ScriptParamRecord::Kind::String);
    EXPECT_EQ(inner.at(1).name, "n");
    EXPECT_EQ(stack.Read(inner.at(1).slot), 7);
}

}  // namespace
}  // namespace mirelane
