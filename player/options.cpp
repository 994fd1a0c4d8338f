/*
 * Turns the command line into Options, in one pass from left to right. An option that takes a
 * value moves the pass beyond it, numbers and times must be valid to their last character, and
 * whatever is wrong raises an ArgumentError. An option given twice keeps its last value.
 */
#include "player/options.h"

#include <charconv>
#include <ctime>

#include "engine/base/errors.h"

namespace player {
namespace {

template <class T>
T ReadNumber(const std::string& text) {
    T number{};
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    // The whole text must be the number: "12x" stops at the x, an empty text gives an error, and
    // so does a number too big for T, such as 2147483648 for a seed.
    if (error != std::errc() || stop != end || number < 0)
        throw engine::ArgumentError("\"" + text + "\" is no number from 0 up");
    return number;
}

std::int64_t ReadTime(const std::string& text) {
    std::tm time{};
    const char* stop = strptime(text.c_str(), "%Y-%m-%d", &time);
    // A date alone leaves nothing more to read and means midnight; `%t` takes the space before the
    // hour.
    if (stop && *stop) stop = strptime(stop, "%t%H:%M", &time);
    if (!stop || *stop) throw engine::ArgumentError("\"" + text + "\" is no time like \"2024-12-31 23:59\"");
    // Takes the fields as UTC, so the machine's time zone doesn't shift them: "1970-01-02 00:00"
    // gives 86400 everywhere.
    return timegm(&time);
}

}  // namespace

const char* const Options::helpText = R"(./play [OPTION...]

  --headless      no window and no sound card; frames of 1/60 s, as fast as they come; loads take none
  --frames N      end after N frames
  --picture FILE  write the last picture as a PNG
  --input FILE    play back what a player did. A line for each thing, after the number of its frame:
                      30 move 960 540      from the screen's lower left corner; the screen is 1920 x 1080
                      31 click 960 540
                      60 tap Enter         or Mouse.Right, Pad.A; "press" and "release" do half of it
                      90 wheel -1          a notch down
  --clock TIME    the date stands still at that time, such as "2024-12-31 23:59"
  --seed N        what is left to chance happens the same way each time
  --help          this text

What doesn't begin with -- is handed to the game.
)";

Options ReadOptions(const std::vector<std::string>& arguments) {
    Options options;
    for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
        const auto value = [&]() -> const std::string& {
            if (argument + 1 == arguments.end()) throw engine::ArgumentError(*argument + " needs a value");
            // Steps the loop's own iterator, so the value isn't read again as an argument; it may
            // begin with -- itself.
            return *++argument;
        };
        // Reading goes on after it, so a wrong option further on still raises an error.
        if (*argument == "--help")
            options.help = true;
        else if (*argument == "--headless")
            options.headless = true;
        else if (*argument == "--frames")
            options.frames = ReadNumber<std::int64_t>(value());
        else if (*argument == "--picture")
            options.picture = value();
        else if (*argument == "--input")
            options.input = value();
        else if (*argument == "--clock")
            options.clock = ReadTime(value());
        else if (*argument == "--seed")
            options.seed = ReadNumber<std::int32_t>(value());
        else if (argument->starts_with("--"))
            throw engine::ArgumentError("there is no option " + *argument + "; see --help");
        else
            options.forGame.push_back(*argument);
    }
    return options;
}

}  // namespace player
