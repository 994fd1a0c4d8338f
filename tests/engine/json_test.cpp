/*
 * Checks the JSON reader: what it accepts beyond the standard, how it resolves escapes, and the
 * errors it gives for bad text or for a value of the wrong kind. Texts go through Parse under one
 * file name, and ErrorOf turns a thrown FormatError into its message, so that the tests can
 * compare place and wording.
 */
#include "engine/base/json.h"

#include <gmock/gmock.h>

#include "engine/base/errors.h"

namespace engine {
namespace {

using testing::HasSubstr;

Json Parse(std::string_view text) { return Json::Parse(text, "menu.json"); }

// Catches FormatError and nothing else: another exception leaves the call and fails the test. The
// answer "no error" matches none of the expected messages.
template <class Call>
std::string ErrorOf(Call call) {
    try {
        call();
    } catch (const FormatError& error) {
        return error.what();
    }
    return "no error";
}

TEST(Json, ReadsAFileWithCommentsAndTrailingCommas) {
    const Json file = Parse(R"({
        // The title's buttons.
        "buttons": [{"name": "start", "at": [-12.5, 3e2]}, {"name": "quit"},],
        "shown": true, "none": null, "url": "a//b", // the end
    } // really)");
    EXPECT_EQ(file["buttons"].Items().size(), 2u);
    EXPECT_EQ(file["buttons"].Items()[1]["name"].AsString(), "quit");
    EXPECT_EQ(file["buttons"].Items()[0]["at"].Items()[0].AsFloat(), -12.5f);
    EXPECT_EQ(file["buttons"].Items()[0]["at"].Items()[1].AsInt(), 300);
    EXPECT_TRUE(file["shown"].AsBool());
    EXPECT_TRUE(file["none"].Is(Json::Kind::Null));
    // Two slashes inside a string do not start a comment.
    EXPECT_EQ(file["url"].AsString(), "a//b");
    EXPECT_EQ(Parse("\xEF\xBB\xBF[1]").Items().size(), 1u) << "with a byte order mark";
    // Lines count from 1, and the opening brace stands on the first.
    EXPECT_EQ(file["url"].Line(), 4);
    // Members keep the order of the file.
    EXPECT_EQ(file.Members()[1].first, "shown");
    // Find answers null for a missing key, where the brackets throw.
    EXPECT_EQ(file.Find("hidden"), nullptr);
}

TEST(Json, Escapes) {
    EXPECT_EQ(Parse(R"("\"\\\/\n\t\u00e9\u3042\ud83d\ude00é")").AsString(), "\"\\/\n\té\u3042\U0001F600é");
    // The length is given because a string made from the bare literal would end at the zero.
    EXPECT_EQ(Parse(R"("a\u0000b")").AsString(), std::string("a\0b", 3));
}

TEST(Json, ErrorsNameThePlace) {
    // Columns count characters, not bytes: in the third text the x is at 9, though each é takes
    // two bytes. Entries without a file name check the wording alone, since the message need only
    // contain them.
    const std::pair<const char*, const char*> cases[] = {
        {"", "menu.json:1:1: expected a value"},
        {"{\n  \"a\": 1\n  \"b\": 2}", "menu.json:3:3: expected \",\" or \"}\""},
        {"[\"ééé\", x]", "menu.json:1:9: expected a value"},
        {"{\"a\": 1, \"b\": 2,\n\"a\": 3}", "menu.json:2: \"a\" stands twice"},
        {"{a: 1}", "menu.json:1:2: expected a key in quotes"},
        {"[1] 2", "menu.json:1:5: expected the end of the file"},
        {"[,]", "menu.json:1:2: expected a value"},
        {"\"open\n\"", "menu.json:1:6: expected the closing quote"},
        {"\"open\\", "expected a character that can be escaped"},
        {R"("\u12")", "expected four hexadecimal digits"},
        {R"("\ud83d!")", "expected both halves"},
        {"01", "expected the end of the file"},
        {"-", "expected a digit"},
        {"1.", "expected a digit"},
        {"1e999", "menu.json:1:1: expected a number of a sensible size"},
        {"// only a comment", "expected a value"},
    };
    for (const auto& [text, error] : cases)
        EXPECT_THAT(ErrorOf([&] { Parse(text); }), HasSubstr(error)) << text;
}

TEST(Json, DeepNestingEndsInAnErrorAndNotInACrash) {
    EXPECT_THAT(ErrorOf([] { Parse(std::string(1000000, '[')); }), HasSubstr("fewer values"));
    // The limit on depth must still let 100 levels through.
    EXPECT_NO_THROW(Parse(std::string(100, '[') + std::string(100, ']')));
}

TEST(Json, ErrorsInMeaningNameTheLine) {
    const Json file = Parse("{\n\"size\": 2.5,\n\"big\": 3e9}");
    EXPECT_EQ(ErrorOf([&] { file["size"].AsInt(); }), "menu.json:2: expected a whole number");
    // 3e9 has no fraction but exceeds the largest 32-bit integer, 2147483647.
    EXPECT_EQ(ErrorOf([&] { file["big"].AsInt(); }), "menu.json:3: expected a whole number");
    EXPECT_EQ(ErrorOf([&] { file["size"].AsString(); }), "menu.json:2: expected a text");
    // A missing key has no line, so the error names that of the object.
    EXPECT_EQ(ErrorOf([&] { file["colour"]; }), "menu.json:1: \"colour\" is missing");
    EXPECT_EQ(ErrorOf([&] { file["size"].Fail("too big for the window"); }),
              "menu.json:2: too big for the window");
}

}  // namespace
}  // namespace engine
