#pragma once

#include "game/foundation/singleton.h"
#include "game/foundation/variables/flag_set.h"

namespace mirelane {

/// What the installation remembers across all saves: which story lines were read, and banks of 32 flags that
/// scripts keep. The one instance is made with the game's spine.
class GameVariables {
public:
    GameVariables();
    ~GameVariables() { StaticSingleton<GameVariables>::ClearIfCurrent(this); }
    GameVariables(const GameVariables&) = delete;

    /// All flags off.
    void Init();

    // Without an instance these do nothing and answer false. A line or a bank that isn't there raises an
    // IndexError; a bit outside of its bank reads false and can't be set.
    static bool HasLine(std::int32_t line);
    static bool HasBank(std::int32_t bank);
    static void SetFlag(std::int32_t line);
    static bool IsFlagSet(std::int32_t line);
    static void SetFlagAt(std::int32_t bank, std::int32_t bit);
    static bool IsFlagSetAt(std::int32_t bank, std::int32_t bit);

    /// Grows to the stored sizes, which clears the flags first; never shrinks.
    template <class Stream>
    void Serialise(Stream& s) {
        std::int32_t lines = lineCount, bankCount = static_cast<std::int32_t>(banks.size());
        s.Value(lines);
        if constexpr (Stream::reading)
            s.ReadCount(bankCount, 8);
        else
            s.Value(bankCount);
        if constexpr (Stream::reading)
            if (lines > lineCount || bankCount > std::ssize(banks)) Grow(lines, bankCount, s.Remaining());
        s.Value(mainFlags);
        for (std::int32_t i = 0; i < bankCount; ++i) s.Value(banks[static_cast<std::size_t>(i)]);
    }

private:
    void CheckLine(std::int32_t line) const;
    void Grow(std::int32_t lines, std::int32_t bankCount, std::size_t bytesLeft);

    std::int32_t lineCount = 10000;
    FlagSet mainFlags;
    std::vector<FlagSet> banks = std::vector<FlagSet>(64);
};

}  // namespace mirelane
