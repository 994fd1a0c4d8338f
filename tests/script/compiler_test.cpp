/*
 * Compiles short scenes through Story and checks the compiler's tables, its error messages and
 * what the scripts say when they run. Story compiles in its constructor, so a bad source throws
 * there, before any thread exists. Start takes a thread and a script and, where given, a label;
 * Play then returns what was said, separated by spaces. Texts are numbered through the whole
 * source, while read marks start again with each script.
 */
#include <gtest/gtest.h>

#include "game/script/tables/table_data.h"
#include "tests/script/story.h"

namespace mirelane {
namespace {

TEST(SceneCompiler, LinesCarryTheirTextsInEveryLanguage) {
    Story story(R"(
        en "Yes" ja "はい"
        en "No" ja "いいえ"
        scene morning
            en "Good morning." ja "おはよう。"
            Note(en "Ann" ja "アン")
            en "It rains." ja "雨だ。"
        scene evening
            en "Good night." ja "おやすみ。")");
    EXPECT_EQ(story.compiler.texts[0],
              (std::vector<std::string>{"Yes", "No", "Good morning.", "Ann", "It rains.", "Good night."}));
    EXPECT_EQ(story.compiler.texts[1],
              (std::vector<std::string>{"はい", "いいえ", "おはよう。", "アン", "雨だ。", "おやすみ。"}));
    ASSERT_EQ(story.compiler.scripts.size(), 2u);
    // Scripts keep the order of the source; sorted by name, evening would come first.
    EXPECT_EQ(story.compiler.scripts[1].first, "evening");

    // A line's read mark counts from the script's first text.
    story.Start(0, 0);
    // Yes and No take numbers 0 and 1, so the first text of morning is number 2.
    EXPECT_EQ(story.runtime->GetThreadImageWordB(0, 0), 2u);
    EXPECT_EQ(story.Play(), "0/2");
    // The 3 is the number of Ann, handed to Note as an int. The line after it is text 4 and has
    // the mark 4 - 2 = 2, so texts inside calls use up marks too.
    EXPECT_EQ(story.Play(), "3 2/4");
    story.Start(1, 1);
    EXPECT_EQ(story.runtime->GetThreadImageWordB(1, 0), 5u);
    EXPECT_EQ(story.Play(), "0/5");
}

TEST(SceneCompiler, AStoryCanBeginAtAnyLabel) {
    Story story(
        "scene a int seen = 1 text who = \"Ann\" label later Note(seen) Note(who == \"\") seen++ Note(seen)");
    story.Start();
    EXPECT_EQ(story.Play(), "1 0 2");
    // Starting at the label skips the initial values above it: seen is 0 and who is empty, which
    // gives 0, 1 and, after the increment, 1.
    story.Start(0, 0, "later");
    EXPECT_EQ(story.Play(), "0 1 1");
}

TEST(SceneCompiler, EachSceneHasItsOwnCopyOfWhatIsShared) {
    Story story(R"(
        shared counter { int count = 10 function Count() { count++ Note(count) } }
        scene a use counter Count() Count()
        shared twice { use counter Count() Count() }
        scene b use twice Count())");
    story.Start(0, 0);
    EXPECT_EQ(story.Play(), "11 12");
    // The count starts from 10 again in scene b, although scene a has raised its own to 12. The
    // statements in twice run where it is used, so they say 11 and 12 before the scene's own call
    // says 13.
    story.Start(1, 1);
    EXPECT_EQ(story.Play(), "11 12 13");
}

TEST(SceneCompiler, ErrorsNameThePlaceAndWhatWasExpected) {
    // The line in a message is that of the word that was found, not of the statement's start. An
    // unknown name in a shared block is reported at its place in that block, not where a scene
    // uses it.
    const std::pair<const char*, const char*> cases[] = {
        {"scene a\n\nint 5", "test.scene:3: expected the variable's name, found 5"},
        {"scene a Note(1", "test.scene:1: expected ), found the end of the file"},
        {"scene a Note(\"one\")", "test.scene:1: expected an int, found one"},
        {"scene a Note(\n1.5)", "test.scene:2: expected an int, found 1.5"},
        {"scene a Noted(1)", "test.scene:1: expected a function or a built-in, found Noted"},
        {"shared s {\nNote(b) }\nscene a use s", "test.scene:2: expected a value, found b"},
        {"shared s { use s } scene a use s",
         "test.scene:1: expected something that was shared before, found s"},
        {"scene a b = 1", "test.scene:1: expected a statement, found b"},
        {"scene a Note(b)", "test.scene:1: expected a value, found b"},
        {"scene a goto nowhere\n", "test.scene:1: expected a label of this scene, found nowhere"},
        {"scene a label later Note(1)\nlabel later",
         "test.scene:2: expected a label that no other place has, found later"},
        {"scene a en \"yes\"\nNote(1)", "test.scene:2: expected ja, found Note"},
        {"scene a text t = NameOfGuest(0)", "test.scene:1: expected a text that lasts, found NameOfGuest"},
        {"scene a print \"one\n\"", "test.scene:1: expected \" behind the text, found the end of the line"},
        {"scene a Note(1) ?", "test.scene:1: expected a word or a symbol, found ?"},
        {"scene a en \"yes ja \"はい\"",
         "test.scene:1: expected texts to be closed, with \" at both ends, found は"},
        {"scene a if 1 {", "test.scene:1: expected a statement, found the end of the file"},
        {"scene a Note(99999999999)", "test.scene:1: expected a whole number, found 99999999999"},
        {"scene a break", "test.scene:1: expected a loop around this, found break"},
        {"scene a Note(sceneNumber)",
         "test.scene:1: expected a scene that has a number in schedule_name_table.h, found sceneNumber"},
        {"scene a function Book(sceneNumber number) { Note(number) }\nBook(42)",
         "test.scene:2: expected sceneNumber, found 42"},
        {"scene a Note(1) choose { }",
         "test.scene:1: expected a line that asks, and its answers behind it, found choose"},
        {"int a", "test.scene:1: expected scene, found int"},
        {"scene a\nscene b\nscene a", "test.scene:3: expected a name that no other scene has, found a"},
    };
    for (const auto& [source, message] : cases) {
        try {
            Story story(source);
            // Only reached when the source compiled after all.
            ADD_FAILURE() << source;
        } catch (const FormatError& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

}  // namespace
}  // namespace mirelane
