#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace mirelane {

/// The source of scenes, word by word.
class SceneTokens {
public:
    enum class Kind { Name, Int, Float, Text, Symbol, End };

    /// `fileName` is for errors. Each is a FormatError "file:line: expected ..., found ...".
    SceneTokens(std::string_view source, std::string_view fileName);

    /// Where it stands. Whoever has to read something before its turn sets this.
    std::size_t next = 0;

    /// Whether this name or symbol stands here, or so many words ahead.
    bool IsAt(std::string_view word, std::size_t ahead = 0) const;
    bool IsAt(Kind kind, std::size_t ahead = 0) const { return Token(ahead).kind == kind; }
    /// Whether the block that has just been read ended with this word.
    bool IsBehindLast(std::string_view word) const;
    /// The next word, or, of a text, what it says.
    const std::string& Word() const { return Token(0).text; }

    /// Goes on behind the word if it stands here.
    bool Accept(std::string_view word);
    void Expect(std::string_view word);
    /// Goes on behind any word of a kind.
    std::string Take(Kind kind, std::string_view expected);
    /// Goes on behind the next word, or behind everything in such brackets.
    void SkipGroup(std::string_view open = "(", std::string_view close = ")");
    [[noreturn]] void Fail(std::string_view expected) const;

private:
    struct SceneToken {
        Kind kind = Kind::End;
        std::string text;
        int line = 0;
    };

    const SceneToken& Token(std::size_t ahead) const;

    std::string fileName;
    std::vector<SceneToken> tokens;
};

}  // namespace mirelane
