/*
 * Runs scene sources through the compiler and the runtime, with built-ins that write their
 * arguments into one string, so that a test can compare a script's doings as plain text. The
 * constructor compiles and registers, Start sets a thread going, and Play ticks frames and takes
 * the text out. Built-ins are static functions without an object to reach, so they share their
 * state with the tests through static members. A new Story clears the text of the one before, so
 * two of them can't take turns.
 */
#include "tests/script/story.h"

#include <gtest/gtest.h>

#include "engine/base/text.h"

namespace mirelane {

std::string Story::said;
int Story::patience = 0;
int Story::selection = -1;
std::function<void()> Story::whatHappens;

namespace {

void Write(std::string_view what) { Story::said += (Story::said.empty() ? "" : " ") + std::string(what); }

struct Note {
    static void Execute(int value) { Write(ToText(value)); }
};
struct NoteFloat {
    static void Execute(float value) { Write(ToText(value)); }
};
struct NoteText {
    // The quotes keep an empty text, '', apart from a missing one, none.
    static void Execute(std::optional<std::string> text) { Write(text ? "'" + *text + "'" : "none"); }
};
struct Twice {
    static int Execute(int value) { return 2 * value; }
};
struct Half {
    static float Execute(float value) { return value / 2; }
};
struct NameOfGuest {
    static std::string Execute(int guest) { return guest == 0 ? "Ann" : "a guest with a long name"; }
};
struct LengthOfBoth {
    static int Execute(const std::string& a, int extra, const std::string& b) {
        // "ab", 3 and "cde" give 2 + 3 + 3 = 8.
        return static_cast<int>(a.size() + b.size()) + extra;
    }
};
struct Ask {
    static constexpr int dryResult = -1;
    static std::optional<int> Execute(int question) {
        // With patience at 2, two calls come back empty and the third answers. The count falls
        // below zero after that, so a test sets it anew to make Ask wait again.
        if (Story::patience-- > 0) return {};
        return question + 1;
    }
};
struct Title {
    static void Execute(ScriptArgs& args, int number) {
        Write(ToText(number) + "=" + args.ReadJoinedString());
    }
};
struct Happen {
    // Must be set before a script gets here, as calling an empty std::function throws. The
    // constructor leaves this and selection as they were.
    static void Execute() { Story::whatHappens(); }
};
/// What a thread that looks ahead comes by, and where it stops.
struct Prepare {
    static void Execute(const std::string&) {}
    static Flow DryRun(const std::string& what) {
        Write("ahead:" + what);
        return what.empty() ? Flow::Retry : Flow::Next;
    }
};
struct Wait {
    static Flow Execute() { return Flow::EndFrame; }
};
struct GetCurrentItemIndex {
    static int Execute() { return 0; }
};
struct SetItemOptions {
    static void Execute(int, bool, bool) {}
};
struct ShowMessageText {
    static void Execute(int line, int text) { Write(ToText(line) + "/" + ToText(text)); }
};
struct WaitInput {
    static Flow Execute() { return Flow::EndFrame; }
};
struct WaitThreadCondition {
    static void Execute(int) {}
};
struct ScriptWindow {
    static void Execute(int command, int value, int frames, int, int, int) {
        Write(Format("{0}:{1}/{2}", command, value, frames));
    }
};
struct GetScriptWindowSelection {
    static int Execute() { return Story::selection; }
};
struct FrameTime {
    static constexpr bool onlyReads = true;
    // A power of two, so that sums of it stay exact: four calls add up to 1.
    static float Execute() { return 0.25f; }
};

// Numbers are unique only within a kind: 0 to 5 stand for both a stack and a code built-in.
// Compiler and runtime get this same table, which keeps their numbers in step.
constexpr ScriptBuiltin builtins[] = {
    StackBuiltin<Note>(0),
    StackBuiltin<NoteFloat>(1),
    StackBuiltin<NoteText>(2),
    StackBuiltin<Twice>(3),
    StackBuiltin<Half>(4),
    StackBuiltin<NameOfGuest>(5),
    StackBuiltin<LengthOfBoth>(6),
    StackBuiltin<Ask>(7),
    StackBuiltin<Title>(8),
    StackBuiltin<Happen>(9),
    StackBuiltin<Prepare>(10),
    CodeBuiltin<Wait>(0),
    CodeBuiltin<ShowMessageText>(1),
    CodeBuiltin<WaitInput>(2),
    CodeBuiltin<FrameTime>(3),
    StackBuiltin<SetItemOptions>(11),
    CodeBuiltin<GetCurrentItemIndex>(4),
    StackBuiltin<WaitThreadCondition>(12),
    StackBuiltin<ScriptWindow>(13),
    CodeBuiltin<GetScriptWindowSelection>(5),
};

}  // namespace

Story::Story(std::string_view source, std::vector<int> stackSizes)
    : compiler({"en", "ja"}, builtins), runtime(std::make_unique<ScriptRuntime>(stackSizes)) {
    said.clear();
    patience = 0;
    compiler.Compile(source, "test.scene");
    for (const ScriptBuiltin& builtin : builtins) runtime->Register(builtin);
}

void Story::Start(int thread, std::size_t scene, std::string_view label) {
    EXPECT_TRUE(runtime->StartThread(thread, compiler.scripts[scene].second,
                                     label.empty() ? 0 : NameKey(label), thread == 0));
}

std::string Story::Play(int frames) {
    while (frames-- > 0) runtime->Tick();
    // Empties the text as well, so the next call tells only what is new. With 0 frames nothing
    // runs, and what was already said comes back.
    return std::exchange(said, {});
}

// Plays the statements twice, each time in a fresh Story, and expects the same text with and
// without a jump listener.
std::string Say(const std::string& statements) {
    const auto say = [&](bool withShortcuts) -> std::string {
        Story story("scene test " + statements);
        if (!withShortcuts) story.runtime->jumpListener = [](UnitKind) {};
        story.Start();
        const std::string said = story.Play(20);
        // A thread that still runs after 20 frames counts as endless, and its text is dropped.
        return story.runtime->IsThreadRunning(0) ? "endless" : said;
    };
    const std::string said = say(true);
    EXPECT_EQ(said, say(false)) << "the run loop's shortcuts change what happens";
    return said;
}

}  // namespace mirelane
