/*
 * Reads a written recording into events and hands them out frame by frame. The constructor takes
 * the text apart line by line with a cursor that moves on past each word, so the order of the
 * reads is the order of the words. A mistake in a line throws with source and line number, and no
 * playback comes into being. Post then feeds the input queue and forgets what it has given.
 */
#include "engine/input/playback.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/text.h"

namespace engine {
namespace {

class Line {
public:
    explicit Line(std::string_view text) : rest(text.substr(0, text.find('#'))) { SkipSpace(); }

    bool IsOver() const { return rest.empty(); }
    std::string_view Word() {
        // At the last word find_first_of gives npos, which substr takes as everything that is
        // left.
        const std::string_view word = rest.substr(0, rest.find_first_of(space));
        rest.remove_prefix(word.size());
        SkipSpace();
        if (word.empty()) throw FormatError("something is missing at the end");
        return word;
    }
    float Number() {
        const std::string_view word = Word();
        if (const auto number = ParseFloat(word)) return *number;
        throw FormatError("\"" + std::string(word) + "\" is no number");
    }
    Input::Button Button() {
        const std::string_view word = Word();
        if (const auto button = Input::FindButton(word)) return *button;
        throw FormatError("there is no button \"" + std::string(word) +
                          "\"; engine/input/ has their names, in key.h and devices.h");
    }

private:
    static constexpr std::string_view space = " \t\r";
    void SkipSpace() { rest.remove_prefix(std::min(rest.find_first_not_of(space), rest.size())); }

    std::string_view rest;
};

std::vector<Input::Event> ReadEvents(Line& line) {
    const std::string_view what = line.Word();
    if (what == "press") return {Input::Press{line.Button()}};
    if (what == "release") return {Input::Release{line.Button()}};
    if (what == "tap") {
        const Input::Button button = line.Button();
        return {Input::Press{button}, Input::Release{button}};
    }
    if (what == "wheel") return {Input::WheelTurn{{0, line.Number()}}};
    if (what == "move" || what == "click") {
        // Two declarations in a row run in order, so x takes the first word and y the second.
        const float x = line.Number(), y = line.Number();
        if (what == "move") return {Input::MouseMove{{x, y}}};
        return {Input::MouseMove{{x, y}}, Input::Press{MouseButton::Left}, Input::Release{MouseButton::Left}};
    }
    throw FormatError("\"" + std::string(what) + "\" is none of move, click, tap, press, release, wheel");
}

}  // namespace

Playback::Playback(std::string_view text, std::string_view source) {
    for (int number = 1; !text.empty(); ++number) {
        const std::size_t end = std::min(text.find('\n'), text.size());
        Line line(text.substr(0, end));
        // The last line may have no line break; end + 1 would then lie past the text.
        text.remove_prefix(std::min(end + 1, text.size()));
        if (line.IsOver()) continue;
        try {
            // A fraction is cut off: 30.7 means frame 30.
            const auto frame = static_cast<std::int64_t>(line.Number());
            for (Input::Event& event : ReadEvents(line)) events.emplace_back(frame, std::move(event));
            if (!line.IsOver()) throw FormatError("\"" + std::string(line.Word()) + "\" is too much");
        } catch (const FormatError& error) {
            throw FormatError(std::string(source) + ":" + std::to_string(number) + ": " + error.what());
        }
    }
    // Lines may stand in any order of frames. The sort is stable, so that a press stays before the
    // release of the same frame; once reversed, the next event is last, where taking it off moves
    // no other.
    std::stable_sort(events.begin(), events.end(), [](auto& a, auto& b) { return a.first < b.first; });
    std::reverse(events.begin(), events.end());
}

void Playback::Post(std::int64_t frame) {
    // Frames that were passed over lose nothing: after Post(30), Post(60) gives the events of 31
    // to 60.
    for (; !events.empty() && events.back().first <= frame; events.pop_back())
        Input::Post(std::move(events.back().second));
}

}  // namespace engine
