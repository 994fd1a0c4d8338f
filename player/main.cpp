/*
 * Reads the options, then prints the help or plays the game, and turns a standard exception into a
 * message and status 1.
 */
#include <cstdio>
#include <exception>
#include <string>

#include "engine/app/window.h"
#include "player/play.h"

int main(int count, char** arguments) {
    // Stays false while the options are read, so an error in them reaches only stderr.
    bool hasWindow = false;
    try {
        const player::Options options = player::ReadOptions({arguments + 1, arguments + count});
        hasWindow = !options.headless;
        if (!options.help) return player::Play(options, arguments[0]);
        std::fputs(player::Options::helpText, stdout);
        return 0;
    } catch (const std::exception& error) {
        const std::string text = std::string("The game can't run: ") + error.what();
        std::fprintf(stderr, "%s\n", text.c_str());
        if (hasWindow) engine::Window::ShowError(text);  // started from an icon, it has no terminal
        return 1;
    }
}
