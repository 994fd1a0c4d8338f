#include <cstdio>
#include <exception>

#include "player/play.h"

int main(int count, char** arguments) {
    try {
        const player::Options options = player::ReadOptions({arguments + 1, arguments + count});
        if (!options.help) return player::Play(options, arguments[0]);
        std::fputs(player::Options::helpText, stdout);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "The game can't run: %s\n", error.what());
        return 1;
    }
}
