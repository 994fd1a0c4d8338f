/*
 * Cuts marked up text into tokens, one at a time from its front. TakeToken tries readings, waits
 * and tags in turn, and whatever fits none of them is taken as a letter, so malformed markup is
 * shown as written. The helpers move the view forward only when they succeed, which lets the next
 * one try the same place. ConvertTags and StripRuby loop over TakeToken until the text is used up.
 */
#include "game/message/text/text_markup.h"

#include "engine/base/text.h"
#include "engine/text/markup.h"
#include "game/foundation/prelude.h"

namespace mirelane {
namespace {

using Kind = TextToken::Kind;

// `breakMark` is a backslash and an "n", two characters as typed in the text, not a line break.
constexpr std::string_view breakMark = "\\n", waitEnd = "</wait>", waitStart = "<wait=";

/// Short forms of the engine's own tags.
constexpr std::array<std::array<std::string_view, 2>, 2> shortTags{{
    {"<small>", "<size=70>"},
    {"</small>", "</size>"},
}};

// "[ab|c]d" has its bar at 3 and its end at 5, which gives the base "ab" and the reading "c" and
// leaves "d". An empty half or another mark inside makes it no reading, so neither half can hold a
// further one.
bool TakeRuby(std::string_view& text, TextToken& token) {
    constexpr std::string_view marks = "[|]";
    const std::size_t bar = text.find_first_of(marks, 1);
    if (text[0] != '[' || bar == text.npos || text[bar] != '|') return false;
    const std::size_t end = text.find_first_of(marks, bar + 1);
    if (end == text.npos || text[end] != ']' || bar == 1 || end == bar + 1) return false;
    token.kind = Kind::Ruby;
    token.base = text.substr(1, bar - 1);
    token.reading = text.substr(bar + 1, end - bar - 1);
    text.remove_prefix(end + 1);
    return true;
}

// In "<wait=0.5>" the number is the 3 characters from 6 up to the bracket at 9, and 10 are taken.
// The closing tag yields -1, the value for the usual time.
bool TakeWait(std::string_view& text, TextToken& token) {
    std::size_t length = waitEnd.size();
    float seconds = -1;
    if (!text.starts_with(waitEnd)) {
        const std::size_t end = text.find('>');
        if (!text.starts_with(waitStart) || end == text.npos) return false;
        const auto number = ParseFloat(text.substr(waitStart.size(), end - waitStart.size()));
        if (!number) return false;
        seconds = *number;
        length = end + 1;
    }
    token.kind = Kind::Wait;
    token.number = seconds;
    text.remove_prefix(length);
    return true;
}

bool TakeShownTag(std::string_view& text, TextToken& token) {
    token.kind = Kind::Tag;
    // The short forms come before TakeTag, because the engine's tag is shown in their place rather
    // than the text that was read.
    for (const auto& [name, tag] : shortTags)
        if (text.starts_with(name)) {
            text.remove_prefix(name.size());
            token.shown = tag;
            return true;
        }
    const std::string_view before = text;
    const auto tag = TakeTag(text);
    if (!tag) return false;
    token.shown = before.substr(0, before.size() - text.size());
    if (tag->kind == TextTag::Kind::Picture) {
        token.kind = Kind::Picture;
        token.number = tag->number;
    }
    return true;
}

// Tags, pictures and waits fall away here, and of a reading only the base is kept, which goes
// through the same steps for the tags inside it.
void AppendPlain(std::string& plain, std::string_view text, bool withoutBreaks) {
    while (!text.empty()) {
        const TextToken token = TakeToken(text);
        if (token.kind == Kind::Ruby)
            AppendPlain(plain, token.base, withoutBreaks);
        else if (token.kind == Kind::Letter && !(withoutBreaks && token.IsBreak()))
            plain += token.shown;
    }
}

}  // namespace

// The text must not be empty, since its first character is read unasked.
TextToken TakeToken(std::string_view& text) {
    TextToken token;
    if (text[0] == '[' && TakeRuby(text, token)) return token;
    if (text[0] == '<' && (TakeWait(text, token) || TakeShownTag(text, token))) return token;
    // A failed TakeShownTag has already set the kind to Tag, so the token starts afresh as a
    // letter.
    token = {};
    if (text.starts_with(breakMark)) {
        text.remove_prefix(breakMark.size());
        token.shown = "\n";
        token.letter = '\n';
        return token;
    }
    const std::string_view before = text;
    token.letter = NextCodePoint(text);
    token.shown = before.substr(0, before.size() - text.size());
    return token;
}

std::string TextMarkup::ConvertTags(std::string_view text, bool withoutBreaks) {
    std::string plain;
    AppendPlain(plain, text, withoutBreaks);
    return plain;
}

std::string TextMarkup::StripRuby(std::string_view text) {
    std::string stripped;
    while (!text.empty()) {
        const std::string_view before = text;
        const TextToken token = TakeToken(text);
        // Other tokens are copied from the source rather than from `shown`, so waits, short tags
        // and typed break marks survive for a later conversion.
        stripped += token.kind == Kind::Ruby ? token.base : before.substr(0, before.size() - text.size());
    }
    return stripped;
}

}  // namespace mirelane
