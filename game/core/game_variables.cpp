/*
 * Keeps the read marks, one for each line number, and banks of 32 more bits each. The static
 * entries work on the object that the constructor registers; without one, setting does nothing and
 * asking answers false. Grow must come before marks are loaded, since it ends in Init, which wipes
 * them all.
 */
#include "game/core/game_variables.h"

#include <algorithm>

namespace mirelane {
namespace {

GameVariables* Instance() { return StaticSingleton<GameVariables>::Instance(); }

}  // namespace

GameVariables::GameVariables() {
    StaticSingleton<GameVariables>::SetInstance(this);
    Init();
}

void GameVariables::Init() {
    mainFlags = FlagSet(lineCount);
    for (FlagSet& bank : banks) bank = FlagSet(32);
}

void GameVariables::Grow(std::int32_t lines, std::int32_t bankCount, std::size_t bytesLeft) {
    // Eight marks fit in a byte, so 800 lines need 100 bytes and fail with 99 left. Asked before
    // anything has changed.
    if (lines > 0 && static_cast<std::size_t>(lines) / 8 > bytesLeft)
        throw FormatError("more read marks than the data can hold");
    lineCount = std::max(lineCount, lines);
    banks.resize(std::max(banks.size(), static_cast<std::size_t>(bankCount)));
    Init();
}

// Throws where HasLine answers false, so a caller with a doubtful number asks that first.
void GameVariables::CheckLine(std::int32_t line) const {
    if (line < 0 || line >= lineCount) ThrowIndex(line, static_cast<std::size_t>(lineCount));
}

bool GameVariables::HasLine(std::int32_t line) {
    const auto* variables = Instance();
    return variables && line >= 0 && line < variables->lineCount;
}

bool GameVariables::HasBank(std::int32_t bank) {
    const auto* variables = Instance();
    return variables && bank >= 0 && bank < std::ssize(variables->banks);
}

void GameVariables::SetFlag(std::int32_t line) {
    if (auto* variables = Instance()) {
        variables->CheckLine(line);
        variables->mainFlags.Set(line);
    }
}

bool GameVariables::IsFlagSet(std::int32_t line) {
    const auto* variables = Instance();
    if (!variables) return false;
    variables->CheckLine(line);
    return variables->mainFlags.Get(line);
}

void GameVariables::SetFlagAt(std::int32_t bank, std::int32_t bit) {
    if (auto* variables = Instance()) At(variables->banks, bank).Set(bit);
}

bool GameVariables::IsFlagSetAt(std::int32_t bank, std::int32_t bit) {
    const auto* variables = Instance();
    return variables && At(variables->banks, bank).Get(bit);
}

}  // namespace mirelane
