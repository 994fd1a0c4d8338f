/*
 * Plays one whole run: fills in the application, opens the window and the sound or else the
 * headless display, loads the game's library, runs the frame loop, then writes the last picture
 * and ends the game. The seed and the clock are set before the library loads. Each turn of the
 * loop posts the recording's input before it runs the frame. The loop ends at the frame limit or
 * once the application has quit.
 */
#include "player/game.h"

#include <chrono>
#include <fstream>
#include <iterator>
#include <limits>
#include <thread>

#include "engine/app/application.h"
#include "engine/app/plugin.h"
#include "engine/app/window.h"
#include "engine/base/clock.h"
#include "engine/base/errors.h"
#include "engine/base/random.h"
#include "engine/frame.h"
#include "engine/input/playback.h"
#include "engine/pictures/display.h"
#include "engine/pictures/encode.h"
#include "engine/sound/mixer.h"
#include "player/pace.h"

namespace player {
namespace {

using namespace engine;

/// What the player sees and hears, for as long as this lives.
class Surroundings {
public:
    explicit Surroundings(const Options& options) : headless(options.headless) {
        if (!headless) {
            Window::Open();
            Mixer::OpenDevice();
        } else if (!options.picture.empty()) {
            Display::Open();
        }
    }
    ~Surroundings() {
        // Closes in the reverse order of opening, sound before window.
        if (!headless) {
            Mixer::CloseDevice();
            Window::Close();
        } else {
            Display::Close();
        }
    }

private:
    bool headless;
};

Playback ReadRecording(const std::string& path) {
    // Without a path the recording is empty, so the frame loop needs no special case.
    if (path.empty()) return {"", ""};
    std::ifstream file(path);
    if (!file) throw Error("the recording " + path + " can't be read");
    return {std::string(std::istreambuf_iterator<char>(file), {}), path};
}

void WritePicture(const std::string& path) {
    const auto bytes = EncodePng(Display::Read());
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    // Bytes may still wait in the stream's buffer, and its destructor would swallow a failed
    // write. The flush brings the failure out here, along with that of a file that never opened.
    if (!file.flush()) throw Error("the picture " + path + " can't be written");
}

void RunFrames(const Options& options) {
    Playback recording = ReadRecording(options.input);
    const std::int64_t last = options.frames.value_or(std::numeric_limits<std::int64_t>::max());
    Pace pace(Clock::RealSeconds());
    for (std::int64_t frame = 1; frame <= last && !application.HasQuit(); ++frame) {
        recording.Post(frame);
        if (options.headless) {
            RunFrame(1.0f / 60);
            continue;
        }
        // A negative time, when the frame is already overdue, doesn't wait at all. Events are
        // taken after the sleep, so that the frame gets the latest ones.
        std::this_thread::sleep_for(std::chrono::duration<double>(pace.Due() - Clock::RealSeconds()));
        Window::TakeEvents();
        RunFrame(pace.Begin(Clock::RealSeconds(), application.frameRate));
        Window::Show();
    }
}

}  // namespace

void Play(const Options& options, const std::string& program) {
    application.productName = application.window.title = "Mirelane";
    application.arguments = {program};
    application.arguments.insert(application.arguments.end(), options.forGame.begin(), options.forGame.end());
    application.systemLanguage = Language::OfSystem();
    if (options.seed) SeedRandom(*options.seed);
    if (options.clock) Clock::SetDate(*options.clock);

    const Surroundings surroundings(options);
    const Plugin plugin("vemo");
    LoadLibrary("Mirelane");  // registers the game's components

    RunFrames(options);
    if (!options.picture.empty()) WritePicture(options.picture);
    EndGame();
}

}  // namespace player
