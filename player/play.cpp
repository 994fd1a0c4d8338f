/*
 * Plays one run and returns the application's exit status. Play prepares the application, settles
 * the paths and changes the working folder, then sets up what the game stands on, opens the first
 * scene and runs frames until the limit or until the game has quit. With a window, frames follow
 * real time through Pace; headless ones count 1/60 s each and don't wait. The window is also
 * handed a function that ends the game with a short run of frames of its own.
 */
#include "player/play.h"

#include <chrono>
#include <filesystem>
#include <limits>
#include <thread>

#include "engine/app/application.h"
#include "engine/app/plugin.h"
#include "engine/app/window.h"
#include "engine/assets/files.h"
#include "engine/base/clock.h"
#include "engine/base/paths.h"
#include "engine/base/random.h"
#include "engine/frame.h"
#include "engine/input/playback.h"
#include "engine/pictures/display.h"
#include "engine/pictures/encode.h"
#include "engine/prefab/first_scene.h"
#include "engine/sound/mixer.h"
#include "player/pace.h"

namespace player {
namespace {

using namespace engine;

/// Once nobody sees it any more, the game has a few seconds to save.
int EndUnseen() {
    Display::SkipFrames(true);
    application.Quit();
    // Frames go on until HasQuit agrees, so the game can still work while it ends. The limit is in
    // real time: after five seconds the answer is 1 in place of the game's own status.
    for (const double end = Clock::RealSeconds() + 5; !application.HasQuit(); RunFrame(1.0f / 60)) {
        if (Clock::RealSeconds() > end) return 1;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return application.exitStatus;
}

/// What the player sees and hears, for as long as this lives.
class Surroundings {
public:
    explicit Surroundings(const Options& options) : headless(options.headless) {
        if (!headless) {
            Window::Open(EndUnseen);
            Mixer::OpenDevice();
        } else if (!options.picture.empty()) {
            Display::Open();
        }
    }
    ~Surroundings() {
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

/// Ends the game before what it stands on goes, whatever happens.
struct Ending {
    ~Ending() { EndGame(); }
};

void RunFrames(const Options& options, Playback& recording) {
    const std::int64_t last = options.frames.value_or(std::numeric_limits<std::int64_t>::max());
    Pace pace(Clock::RealSeconds());
    for (std::int64_t frame = 1; frame <= last && !application.HasQuit(); ++frame) {
        recording.Post(frame);
        if (options.headless) {
            RunFrame(1.0f / 60);
            continue;
        }
        std::this_thread::sleep_for(std::chrono::duration<double>(pace.Due() - Clock::RealSeconds()));
        Window::TakeEvents();
        RunFrame(pace.Begin(Clock::RealSeconds(), application.frameRate));
        Window::Show();
    }
}

}  // namespace

int Play(const Options& options, const std::string& program) {
    application.productName = application.window.title = "Mirelane";
    application.arguments = {program};
    application.arguments.insert(application.arguments.end(), options.forGame.begin(), options.forGame.end());
    application.systemLanguage = Language::OfSystem();
    if (options.seed) SeedRandom(*options.seed);
    if (options.clock) Clock::SetDate(*options.clock);

    // Both paths are settled before the working folder changes, so relative ones count from the
    // folder the program was started in.
    Playback recording(options.input.empty() ? "" : Files::ReadText(options.input), options.input);
    const std::string picture = JoinPath(Files::CurrentFolder(), options.picture);
    std::filesystem::current_path(Files::PlayerFolder());  // the saves lie below it

    const Surroundings surroundings(options);
    const Plugin plugin("vemo");
    LoadLibrary("Mirelane");  // registers the game's components
    // Declared after the surroundings and the plug-in, so it is destroyed before them, also when
    // an exception leaves this function.
    const Ending ending;
    if (options.headless) MakeRunRepeatable();
    OpenFirstScene();
    RunFrames(options, recording);
    // Asks the option, since `picture` has been joined with a folder even when none was wanted.
    if (!options.picture.empty()) Files::Write(picture, EncodePng(Display::Read()));
    // Copied before `ending` runs EndGame, so a status set there doesn't count.
    return application.exitStatus;
}

}  // namespace player
