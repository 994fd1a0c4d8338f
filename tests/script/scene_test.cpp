/*
 * Checks the language by what small scenes say: operators and statements, choices, functions, and
 * builtins with their argument types. Nearly all of it is a table of sources and expected output,
 * and Say compiles and runs one source from a fresh start. A wrong value anywhere therefore shows
 * up as a different string, and a script that breaks off as a shorter one.
 */
#include <gtest/gtest.h>

#include "tests/script/story.h"

namespace mirelane {
namespace {

TEST(Scene, StatementsDoWhatTheySay) {
    // Dividing by zero leaves the left side, so 5 / 0 is 5 and 1.0 / 0.0 is 1, while 5 % 0 is 0.
    // Integers wrap on overflow and round towards zero. A shift uses its count modulo 32: 1 << 33
    // is 1 << 1, or 2. Ann is not less than ann although its first byte is smaller, so texts are
    // not ordered by plain byte values. A switch case does not run on into the next.
    const std::pair<const char*, const char*> cases[] = {
        {"Note(1 + 2 * 3 - 8 / 3) Note((1 + 2) * 3 % 5)", "5 4"},
        {"Note(-7 / 2) Note(-7 % 2) Note(5 / 0) Note(5 % 0)", "-3 -1 5 0"},
        {"Note(1 << 33) Note(-8 >> 1) Note(6 & 3) Note(6 | 3) Note(6 ^ 3) Note(~6)", "2 -4 2 7 5 -7"},
        {"Note(2147483647 + 1)", "-2147483648"},
        {"int a = 3 Note(-a) Note(!a) Note(!!a) Note(- -a)", "-3 0 1 3"},
        {"NoteFloat(1 / 4.0) NoteFloat(0.5 + 1) NoteFloat(-(1.5 * 2)) NoteFloat(1.0 / 0.0)", "0.25 1.5 -3 1"},
        {"Note(1 < 2) Note(2 <= 1) Note(1 > 2) Note(2 >= 2) Note(1 == 2) Note(1 != 2)", "1 0 0 1 0 1"},
        {"Note(0.5 < 1) Note(1 <= 0.5) Note(!0.0) Note(!0.5)", "1 0 1 0"},
        {"Note(1 && 2) Note(1 && 0) Note(0 || 2) Note(0 || 0) Note(1 < 2 && 3 < 2 || 1)", "1 0 1 0 1"},
        {"Note(int(2.9)) Note(int(-2.9)) NoteFloat(float(3) / 2)", "2 -2 1.5"},
        {"int a int b a = b = 4 a += 3 b -= 1 a *= 2 b <<= 2 a++ b-- Note(a) Note(b)", "15 11"},
        {"float a = 1 a++ a /= 4 NoteFloat(a)", "0.5"},
        {"int a[3] int b a[0] = 5 a[a[0] - 3] = 6 a[2] += 2 a[2]++ Note(a[2]) Note(a[1]) Note(b)", "9 0 0"},
        {"text t NoteText(t) t = \"Ann\" NoteText(t) Note(t == \"Ann\") Note(t < \"ann\")", "'' 'Ann' 1 0"},
        {"int i while i < 5 { i++ if i == 2 { continue } if i == 4 { break } Note(i) } Note(i)", "1 3 4"},
        {"int i while i < 5 { switch i { case 0 { Note(10) } case 2, 3 { Note(20) } else { Note(i) } } i++ }",
         "10 1 20 20 4"},
        {"if 0 { Note(1) } else if 1 { Note(2) } else { Note(3) }", "2"},
        {"goto end Note(1) label end Note(2) stop Note(3)", "2"},
        {"Title(4) print \"Harbour, おはよう\" Note(5)", "4=Harbour, おはよう 5"},
    };
    for (const auto& [source, said] : cases) EXPECT_EQ(Say(source), said) << source;
}

TEST(Scene, ThePlayerAnswersALine) {
    const std::string first =
        "en \"Well?\" ja \"ねえ\" choose { en \"Yes\" ja \"うん\" { Note(10) } "
        "en \"No\" ja \"いや\" { Note(20) } } Note(1) ";
    const std::string second =
        "en \"Now?\" ja \"いま\" choose 2.5 { en \"Yes\" ja \"うん\" { Note(30) } "
        "else { Note(40) } } Note(2)";
    const std::tuple<int, std::string, std::string> cases[] = {
        {0, "10 ", "30 "}, {1, "20 ", "40 "}, {-1, "", "40 "}};
    // The selection counts the answers from 0. With -1 the first question takes no branch and goes
    // straight on to Note(1), while the second has an else to fall into. That else also catches 1,
    // since the second question has a single answer.
    for (const auto& [selection, firstAnswer, secondAnswer] : cases) {
        Story::selection = selection;
        // Answers appear by text number: Yes and No of the first question are 1 and 2, and Yes of
        // the second is 4, behind its line, number 3. The 2.5 after choose arrives as 150, sixty
        // times as much.
        EXPECT_EQ(Say(first + second), "0/0 0:0/0 2:1/0 2:2/0 3:-1/0 " + firstAnswer +
                                           "1 3/3 0:1/150 2:4/0 3:-1/0 " + secondAnswer + "2");
    }
}

TEST(Scene, FunctionsCallEachOther) {
    // A stop inside a function ends the whole script, not just the call. A function that ends
    // without a return gives an empty value of its type. Arguments are converted to the
    // parameter's type: Mean(2, 3) is 2.5, and Mean(1, 2.5) is 1.75.
    const std::pair<const char*, const char*> cases[] = {
        {"function int Fib(int n) { if n < 2 { return n } return Fib(n - 1) + Fib(n - 2) } Note(Fib(15))",
         "610"},
        {"function float Mean(int a, float b) { float sum = a + b return sum / 2 } NoteFloat(Mean(1, Mean(2, "
         "3)))",
         "1.75"},
        {"function End() { Note(1) stop } function Try(int n) { if n { stop } } Try(0) Note(2) End() Note(3)",
         "2 1"},
        {"int calls function Count(int by) { calls += by if by { Count(by - 1) } } Count(3) Note(calls)",
         "6"},
        {"function text Pick(int n) { if n { return \"Ann\" } } NoteText(Pick(1)) NoteText(Pick(0))",
         "'Ann' ''"},
        {"function int Is(text a, int n, text b) { return (a == b) + n } Note(Is(\"x\", 10, \"x\")) "
         "Note(Is(\"x\", 10, \"y\"))",
         "11 10"},
        // A text handed on must not move the arguments beside it.
        {"function Inner(int a, text t, int b) { Note(a) NoteText(t) Note(b) }"
         "function Outer(int a, text t) { int mine = 9 Inner(a, t, mine) NoteText(t) } Outer(1, \"x\") "
         "Outer(2, NameOfGuest(0))",
         "1 'x' 9 'x' 2 'Ann' 9 'Ann'"},
    };
    for (const auto& [source, said] : cases) EXPECT_EQ(Say(source), said) << source;
}

TEST(Scene, BuiltinsTakeAndGiveEveryType) {
    // An int is converted where a builtin wants a float, as in Half(3), and a result that nobody
    // uses is taken off the stack again. LengthOfBoth adds the number between its texts: 2 + 10 +
    // 3 = 15.
    const std::pair<const char*, const char*> cases[] = {
        {"Note(Twice(Twice(3)) + Twice(1)) NoteFloat(Half(3)) NoteFloat(FrameTime())", "14 1.5 0.25"},
        {"Note(LengthOfBoth(\"ab\", 10, \"cde\"))", "15"},
        {"NameOfGuest(1) Twice(2) Note(1)", "1"},
        {"Note(NameOfGuest(0) == \"Ann\") Note(\"Bob\" == NameOfGuest(0)) Note(NameOfGuest(0) < "
         "NameOfGuest(1))",
         "1 0 0"},
        // Nothing may stay on the stack.
        {"int i while i < 500 { LengthOfBoth(NameOfGuest(1), 0, NameOfGuest(1)) NameOfGuest(0) i++ } Note(i)",
         "500"},
        {"NoteText(NameOfGuest(0)) Note(LengthOfBoth(NameOfGuest(1), Twice(5), NameOfGuest(0)))", "'Ann' 37"},
    };
    for (const auto& [source, said] : cases) EXPECT_EQ(Say(source), said) << source;
}

}  // namespace
}  // namespace mirelane
