/*
 * Writes scripts unit by unit and runs each on two interpreters, one with shortcuts and one
 * without, which must end in the same saved state. Assembly chains units and wraps them in a
 * script image; Machine loads such an image, runs it once and gives out its stack or its save.
 * Some tests also compare with fixed results, since both ways could be wrong alike. The last test
 * saves a thread in the middle of two calls and looks at its frame table after loading.
 */
#include <gtest/gtest.h>

#include <random>

#include "engine/base/little_endian.h"
#include "game/script/script_runtime.h"
#include "tools/scene_compiler/code_writer.h"

// Code that no compiler would write, run with the shortcuts and without them.
namespace mirelane {
namespace shortcuts {

using enum UnitKind;

struct Assembly : CodeWriter {
    Assembly& operator()(UnitKind kind, std::uint32_t flags = 0) { return Emit(kind, flags), *this; }
    Assembly& operator()(UnitKind kind, std::uint32_t flags, std::int32_t operand) {
        return Emit(kind, flags, operand), *this;
    }
    Assembly& Push(std::int32_t value) { return (*this)(LoadImmediate, 0, value); }
    // ParamOrEnter does two things: with a type and an offset it declares a parameter, whose name
    // follows with its closing zero, and without them it enters the function.
    Assembly& Declare(UnitFlag type, std::int32_t offset, const std::string& name) {
        Emit(ParamOrEnter, FrameRelative | type, offset);
        return EmitText({name.c_str(), name.size() + 1}), *this;
    }
    // The argument goes first, then the count, then the call. Seen from the function's frame the
    // last argument is at -4 and the count at -3.
    Assembly& CallWith(Label function, std::int32_t argument) {
        return Push(argument).Push(1).EmitTo(Call, function), *this;
    }
    /// Shortcuts only push where the stack has been before.
    Assembly& WarmUp() { return (*this)(Reserve, ZeroFill, 64)(Reserve, 0, -64); }

    Bytes Image() {
        Bytes image(TableData::headerSize + 4);
        std::ranges::copy(TableData::magic, image.begin());
        StoreLE(&image[4], TableData::version);
        // This must come before the code is added: the size so far, headerSize + 4, is where the
        // code begins.
        StoreLE(&image[8], static_cast<std::uint32_t>(image.size()));
        std::ranges::copy(Finish(), std::back_inserter(image));
        return image;
    }
};

struct Machine {
    Machine(const Bytes& image, bool withShortcuts) {
        // A jump listener turns the shortcuts off, so it has to be set before the thread runs.
        if (!withShortcuts) runtime.jumpListener = [](UnitKind) {};
        thread.Init(0, 1024);
        EXPECT_TRUE(thread.Start(ScriptImage::Load(image), 0));
        thread.Run();
    }
    Bytes Saved() {
        ByteStreamWriter writer(1 << 20);
        writer.Value(thread);
        return {writer.Written().begin(), writer.Written().end()};
    }
    std::vector<int> Results() const {
        const auto used = thread.Stack().Slots().first(static_cast<std::size_t>(thread.Stack().Top()));
        return {used.begin(), used.end()};
    }

    // The thread keeps hold of the runtime, so the runtime is declared first and destroyed last.
    ScriptRuntime runtime{{}};
    ScriptInterpreter thread{runtime, false};
};

std::vector<int> RunBothWays(Assembly& code) {
    const Bytes image = code.Image();
    Machine quick(image, true), plain(image, false);
    // Comparing the saves covers more than the results, which end at the top of the stack.
    EXPECT_TRUE(quick.Saved() == plain.Saved());
    return quick.Results();
}

TEST(ScriptShortcuts, UnitsMayStandBetweenDeclarationsAndTheirFunction) {
    Assembly code;
    const auto withOwnValue = code.NewLabel(), withNop = code.NewLabel(), ordinary = code.NewLabel();
    code.WarmUp();
    for (const int argument : {7, 8}) code.CallWith(withOwnValue, argument).CallWith(withNop, argument);
    // Without this Halt the code would run on into the first function.
    code.CallWith(ordinary, 9)(Halt);

    code.Place(withOwnValue);
    // The 100 is pushed between the declarations and the entry and becomes b at offset 0, so the
    // calls give 7 + 100 and 8 + 100.
    code.Declare(IntParam, -4, "a").Declare(IntParam, 0, "b").Push(100)(ParamOrEnter);
    code(Load, FrameRelative, -4)(Load, FrameRelative, 0)(Add)(Return);
    code.Place(withNop);
    code.Declare(IntParam, -4, "a")(Nop)(ParamOrEnter)(Load, FrameRelative, -4)(Return);
    code.Place(ordinary);
    code.Declare(IntParam, -4, "a")(ParamOrEnter)(Load, FrameRelative, -4)(Return);
    EXPECT_EQ(RunBothWays(code), (std::vector{107, 7, 108, 8, 9}));
}

TEST(ScriptShortcuts, WhatLayAboveTheTopCanBeTakenIn) {
    Assembly code;
    // Add leaves 6 in slot 0 and the old 5 in slot 1. Reserve without ZeroFill takes both back in,
    // so a shortcut that never wrote the 5 would be found out.
    code.WarmUp().Push(1).Push(5)(Add)(Pop)(Reserve, 0, 2)(Halt);
    EXPECT_EQ(RunBothWays(code), (std::vector{6, 5}));
}

TEST(ScriptShortcuts, OperatorsAtTheirEdges) {
    const auto bits = [](float value) { return std::bit_cast<std::int32_t>(value); };
    const std::int32_t nan = bits(std::numeric_limits<float>::quiet_NaN());
    const struct {
        UnitKind kind;
        UnitFlag type;
        std::int32_t left, right, result;
    } cases[] = {
        {Div, NoFlags, -7, 2, -3},
        {Mod, NoFlags, -7, 2, -1},
        {Div, NoFlags, 5, 0, 5},
        {Mod, NoFlags, 5, 0, 0},
        {Div, NoFlags, INT32_MIN, -1, INT32_MIN},
        {Mod, NoFlags, INT32_MIN, -1, 0},
        {Add, NoFlags, INT32_MAX, 1, INT32_MIN},
        {Shl, NoFlags, 1, 33, 2},
        {Shr, NoFlags, -8, 1, -4},
        {Div, FloatOp, bits(3), bits(-0.0f), bits(3)},
        {Mod, FloatOp, bits(7), bits(2), bits(7)},
        {BitOr, FloatOp, bits(1), bits(-2), bits(1)},
        {Lt, FloatOp, nan, bits(1), 0},
        {Ne, FloatOp, nan, nan, 1},
        {Eq, FloatOp, bits(0), bits(-0.0f), 1},
        {LogicalAnd, FloatOp, nan, bits(1), 1},
        {LogicalOr, FloatOp, bits(-0.0f), bits(0), 0},
    };
    for (const auto& [kind, type, left, right, result] : cases) {
        const Bytes image = Assembly().WarmUp().Push(left).Push(right)(kind, type)(Halt).Image();
        for (const bool withShortcuts : {false, true})
            EXPECT_EQ(Machine(image, withShortcuts).Results(), std::vector{result})
                << static_cast<int>(kind) << " of " << left << " and " << right;
    }
}

TEST(ScriptShortcuts, RandomCodeEndsTheSame) {
    constexpr int rows = 40, variables = 12;
    const std::string texts[] = {"", "ann", "Ann", "Bob", "bobby", "Émile", "_"};
    // The fixed seed repeats the same programs on each run, so the number in a failure message
    // finds its program again.
    std::mt19937 random(7);
    const auto below = [&](int end) { return static_cast<int>(random() % static_cast<unsigned>(end)); };
    const auto between = [&](UnitKind first, UnitKind last) {
        // Both ends are included, and the choice depends on the order of UnitKind: a kind added
        // between two others joins the draw.
        return static_cast<UnitKind>(int(first) + below(int(last) - int(first) + 1));
    };

    for (int program = 0; program < 1500; ++program) {
        Assembly code;
        std::vector<CodeWriter::Label> labels;
        while (labels.size() <= rows) labels.push_back(code.NewLabel());
        code.WarmUp();
        for (int i = 0; i < variables; ++i) code.Push(below(variables));
        for (int row = 0; row < rows; ++row) {
            code.Place(labels[row]);
            // Jumps only lead forward, by one to four rows. From row 39 just one is left,
            // labels[40], which is placed behind the last row.
            const auto later =
                labels[row + 1 + below(std::min(4, rows - row))];  // so that it comes to an end
            // Slots run from -1 to 14 while the variables fill 0 to 11, so some accesses miss them
            // on purpose.
            const auto slot = below(variables + 4) - 1;
            const std::uint32_t frame = below(2) ? FrameRelative : NoFlags;
            switch (below(14)) {
                case 0: code.Push(slot); break;
                case 1: code(Load, frame, slot); break;
                case 2: code(between(Add, Ne)); break;
                case 3: code(Load, frame, slot).Push(below(5) - 1)(between(Add, Ne)); break;
                case 4: code(LoadAddress, frame, slot)(IncRef)(Pop); break;
                case 5: code(LoadAddress, frame, slot).Push(below(9))(Store); break;
                case 6: code(LoadAddress, frame, slot).Push(1)(Load, 0, 2)(Pop)(Add)(LoadIndirect); break;
                case 7: code(between(Lt, Ne)).EmitTo(between(Jump, JumpIfFalse), later); break;
                case 8: code(Reserve, below(2) ? ZeroFill : NoFlags, below(5) - 1); break;
                case 9:
                    code.EmitLiteral(texts[below(std::size(texts))]);
                    code.EmitLiteral(texts[below(std::size(texts))]);
                    // A Nop now and then parts the texts from their comparison, so the units do
                    // not always stand in the same pattern.
                    if (below(2)) code(Nop);
                    code(between(Lt, Ne), StringOp);
                    break;
                case 10:
                case 11: {
                    const auto function = code.NewLabel();
                    const int count = below(3);
                    // Two values are always pushed, but the count may claim none or one of them;
                    // the others simply stay below.
                    code.Push(below(9)).Push(below(9)).Push(count).EmitTo(Call, function);
                    // The function has no Return of its own and runs on into the next rows. A
                    // Return drawn there leads back to this Halt.
                    code(Halt).Place(function);
                    for (int i = count; i > 0; --i) code.Declare(below(8) ? IntParam : StringOp, -3 - i, "p");
                    if (below(8) == 0) code(Nop);
                    code(ParamOrEnter);
                    // Offset -3 is the argument count, so a later Return finds a count that does
                    // not fit the call.
                    if (below(8) == 0) code(LoadAddress, FrameRelative, -3).Push(below(200) - 100)(Store);
                    break;
                }
                case 12: code(below(4) ? Nop : Return, below(2) ? NoResult : NoFlags); break;
                default: code(LoadIndirect); break;
            }
        }
        code.Place(labels[rows]);
        RunBothWays(code(Halt));
        ASSERT_FALSE(HasFailure()) << "program " << program;
    }
}

TEST(ScriptFrames, TheTableKnowsSlotsAndValuesAndComesBackFromASave) {
    Assembly code;
    const auto outer = code.NewLabel(), inner = code.NewLabel();
    code.WarmUp().CallWith(outer, 3);
    code.Place(outer);
    code.Declare(IntParam, -4, "n")(ParamOrEnter).EmitLiteral("Ann");
    // The text's reference is already on the stack as the first argument, so 7 is the second and
    // the count is 2.
    code.Push(7).Push(2).EmitTo(Call, inner);
    code.Place(inner);
    // Halting here leaves both calls open, so both frames are in the save.
    code.Declare(IntParam, -4, "age").Declare(StringOp, -5, "who")(ParamOrEnter)(AdjustFrame, 0, 1)(Halt);
    const Bytes image = code.Image();

    Machine first(image, true), second(Assembly()(Halt).Image(), true);
    // Takes the arguments' present values into the frame records, where the checks below find them
    // after loading.
    first.thread.CaptureFrameValues();
    const Bytes saved = first.Saved();
    ByteStreamReader reader(saved);
    // The second machine was started on a script that only halts, so it needs the real one before
    // it reads the save.
    second.thread.LoadCode(ScriptImage::Load(image));
    reader.Value(second.thread);

    const ScriptFrameTable& frames = second.thread.Frames();
    ASSERT_EQ(frames.Count(), 2);
    EXPECT_EQ(frames.Get(0)->records.at(0).slot, 4);
    // A copy, as sorting changes the list. Its records stand in argument order, who before age,
    // although age was declared first.
    ScriptParamList params = *frames.Top();
    const auto who = params.records.at(0), age = params.records.at(1);
    EXPECT_EQ(std::tuple(who.name, who.slot, who.stringValue),
              std::tuple(std::string("who"), 8, std::string("Ann")));  // not its copy's
    EXPECT_EQ(std::tuple(age.name, age.slot, age.intValue), std::tuple(std::string("age"), 14, 7));
    params.SortByName();
    EXPECT_EQ(params.records[0].name, "age");

    ScriptInterpreter withoutScript(first.runtime, false);  // that its save was meant for
    ByteStreamReader again(saved);
    again.Value(withoutScript);
    withoutScript.CaptureFrameValues();
    // Having no code to look into must not cost the thread its frames.
    EXPECT_EQ(withoutScript.Frames().Count(), 2);
}

}  // namespace shortcuts
}  // namespace mirelane
