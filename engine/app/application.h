#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/app/language.h"
#include "engine/app/store_client.h"

namespace engine {

/// The two full screens are one: neither changes the display's mode.
enum class WindowMode { FullScreen = 0, Borderless = 1, Windowed = 3 };

/// What the game wants of its window. The window, if there is one, follows before the next picture. Its size
/// is that of the real picture; the game's own screen keeps its size (see `Screen`).
struct WindowSettings {
    int width = 1920, height = 1080;  // a full screen has no finer picture, and scales it
    WindowMode mode = WindowMode::FullScreen;
    std::string title;
    bool cursorVisible = true;

    bool operator==(const WindowSettings&) const = default;
};

/// What the game and the program around it tell each other. All of it can be set by hand.
struct Application {
    std::string productName;
    std::vector<std::string> arguments;  // the program first
    int systemLanguage = Language::unknown;
    int frameRate = 60;
    WindowSettings window;
    std::unique_ptr<StoreClient> store = std::make_unique<StoreClient>();

    /// Accepted; everything is loaded at once here, and nothing is cached.
    int loadingPriority = 2;
    bool cacheCompression = true;

    /// What the program ends with: not 0 when the game has had to give up.
    int exitStatus = 0;

    /// Returns at once. At the frame's end every component is asked; each may refuse.
    void Quit() { quitWanted = true; }
    bool HasQuit() const { return hasQuit; }
    /// The loop's last step.
    void AnswerQuit();

private:
    bool quitWanted = false, hasQuit = false;
};

extern Application application;

}  // namespace engine
