#pragma once

#include <string>
#include <string_view>

// How the game's texts are written:
//
// | in a text | means |
// |---|---|
// | `[小径|こみち]` | a word with its reading above |
// | `<wait=0.3>` to `</wait>` | each letter comes that many seconds after the one before |
// | `<small>` to `</small>` | smaller letters |
// | `<color=#ff8000>`, `<picture=2>` and so on | what texts can always say about their look |
// | `\n` | a new line |
// | `{A}`, `{B}` | words that the player has chosen |
//
// What follows none of these forms is plain text.
namespace mirelane {

/// The smallest piece of a text that means something.
struct TextToken {
    enum class Kind { Letter, Picture, Ruby, Wait, Tag };

    Kind kind = Kind::Letter;
    /// What the engine's own markup has for it. Without any for readings and waits.
    std::string_view shown;
    char32_t letter = 0;
    float number = 0;                // of a picture; seconds of a wait, -1 at its end
    std::string_view base, reading;  // of a ruby, marked up themselves

    bool IsBreak() const { return letter == '\n'; }
};

/// Takes the next piece off the front of a text that isn't empty.
TextToken TakeToken(std::string_view& text);

namespace TextMarkup {

/// The text without markup, for lists and titles. Words with a reading stand without it.
std::string ConvertTags(std::string_view text, bool withoutBreaks);
/// Takes out the readings alone; all other markup stays.
std::string StripRuby(std::string_view text);

}  // namespace TextMarkup

}  // namespace mirelane
