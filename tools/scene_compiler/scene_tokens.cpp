/*
 * Splits the whole source of scenes into words at construction, so that the other methods only
 * look at or move `next` along a finished list. Looking goes through `Token`, while `Accept`,
 * `Expect`, `Take` and `SkipGroup` step on. An error names the word at `next` and its line, so a
 * check has to fail before it steps past the offending word.
 */
#include "tools/scene_compiler/scene_tokens.h"

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "game/foundation/prelude.h"

namespace mirelane {
namespace {

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }

/// The longer ones first.
constexpr std::string_view symbols[] = {"<<=", ">>=", "==", "!=", "<=", ">=", "&&", "||", "<<", ">>",
                                        "++",  "--",  "+=", "-=", "*=", "/=", "%=", "&=", "|=", "^=",
                                        "(",   ")",   "{",  "}",  "[",  "]",  ",",  "=",  "<",  ">",
                                        "+",   "-",   "*",  "/",  "%",  "&",  "|",  "^",  "~",  "!"};

}  // namespace

// `source` shrinks from the front as words are taken off it, and `line` is the line its front has
// reached.
SceneTokens::SceneTokens(std::string_view source, std::string_view fileName) : fileName(fileName) {
    int line = 1;
    const auto take = [&](Kind kind, std::size_t length) {
        tokens.push_back({kind, std::string(source.substr(0, length)), line});
        source.remove_prefix(length);
    };
    const auto takeWhile = [&](Kind kind, auto belongs) {
        take(kind, static_cast<std::size_t>(std::ranges::find_if_not(source, belongs) - source.begin()));
    };
    // `Fail` reads the word at `next`, so what was found is first added as the last word, with the
    // current line.
    const auto fail = [&](std::string_view expected, std::string_view found) {
        next = tokens.size();
        tokens.push_back({Kind::End, std::string(found), line});
        Fail(expected);
    };

    while (!source.empty()) {
        const char c = source[0];
        if (source.starts_with("//")) {
            // The line break stays in the source, so that the next round counts it. In a last line
            // without one, `find` gives its largest value and `min` cuts that to what is left.
            source.remove_prefix(std::min(source.find('\n'), source.size()));
        } else if (c == ' ' || c == '\t' || c == '\r' || c == '\n') {
            line += c == '\n';
            source.remove_prefix(1);
        } else if (IsLetter(c)) {
            takeWhile(Kind::Name, [](char d) { return IsLetter(d) || IsDigit(d); });
        } else if (IsDigit(c)) {
            takeWhile(Kind::Int, [](char d) { return IsDigit(d) || d == '.'; });
            if (tokens.back().text.find('.') != std::string::npos) tokens.back().kind = Kind::Float;
        } else if (c == '"') {
            std::string text;
            std::size_t end = 1;
            // A backslash is dropped and the character behind it kept, so an escaped quote doesn't
            // close the text.
            while (end < source.size() && source[end] != '"' && source[end] != '\n') {
                const bool isEscape = source[end] == '\\' && end + 1 < source.size();
                if (isEscape) ++end;
                text += isEscape && source[end] == 'n' ? '\n' : source[end];
                ++end;
            }
            if (end >= source.size() || source[end] == '\n')
                fail("\" behind the text", "the end of the line");
            // Takes the raw piece with both quotes, then replaces it by the unescaped text. For
            // `"ab"`, `end` is 3 and four characters go.
            take(Kind::Text, end + 1);
            tokens.back().text = std::move(text);
        } else {
            // The first match wins, so `<<=` becomes one symbol and not `<<` and `=`.
            const auto symbol = std::ranges::find_if(symbols, [&](auto s) { return source.starts_with(s); });
            if (symbol == std::end(symbols)) {
                const char32_t letter = NextCodePoint(source);
                fail(letter < 0x80 ? "a word or a symbol" : "texts to be closed, with \" at both ends",
                     ToUtf8({&letter, 1}));
            }
            take(Kind::Symbol, symbol->size());
        }
    }
    tokens.push_back({Kind::End, "the end of the file", line});
}

const SceneTokens::SceneToken& SceneTokens::Token(std::size_t ahead) const {
    // Looking past the end gives the closing End word again, so callers can look ahead without
    // checking the length.
    return tokens[std::min(next + ahead, tokens.size() - 1)];
}

bool SceneTokens::IsAt(std::string_view word, std::size_t ahead) const {
    const SceneToken& token = Token(ahead);
    // A quoted text that says `if` is not the word `if`.
    return token.text == word && (token.kind == Kind::Name || token.kind == Kind::Symbol);
}

bool SceneTokens::IsBehindLast(std::string_view word) const {
    return next >= 2 && tokens[next - 2].kind == Kind::Name && tokens[next - 2].text == word;
}

bool SceneTokens::Accept(std::string_view word) {
    if (!IsAt(word)) return false;
    ++next;
    return true;
}

void SceneTokens::Expect(std::string_view word) {
    if (!Accept(word)) Fail(word);
}

std::string SceneTokens::Take(Kind kind, std::string_view expected) {
    if (!IsAt(kind)) Fail(expected);
    return tokens[next++].text;
}

void SceneTokens::SkipGroup(std::string_view open, std::string_view close) {
    int depth = 0;
    do {
        // For `( a ( b ) c )` the depth goes 1, 1, 2, 2, 1, 1, 0, and it stops behind the last
        // bracket. A word that is no bracket leaves it at 0, so only that word is skipped.
        depth += IsAt(open);
        depth -= IsAt(close);
        ++next;
    } while (depth > 0 && !IsAt(Kind::End));
}

void SceneTokens::Fail(std::string_view expected) const {
    throw FormatError(Format("{0}:{1}: expected {2}, found {3}", fileName, Token(0).line, expected, Word()));
}

}  // namespace mirelane
