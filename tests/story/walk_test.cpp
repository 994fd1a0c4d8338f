/*
 * Reads twelve lines on from the story's beginning, then takes 40 random steps through it by
 * jumps, saves, loads, restores, Backspace and Enter. After each step the game must settle, and
 * its history must then be an unbroken stretch of the lines from the first reading.
 */
#include <random>

#include "game/core/advance_api.h"
#include "game/core/system_api.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

/// Somebody who goes to and fro in the story as he likes.
class WalkTest : public FolderTest {
protected:
    using Line = std::tuple<std::int32_t, std::string, std::string, std::vector<std::string>>;

    static std::vector<Line> History() {
        std::vector<Line> lines;
        for (int i = 0; i < EntryStore::GetRecordCount(); ++i) {
            const EntryLine line = EntryStore::GetEntryAt(i);
            lines.emplace_back(line.id, line.name, line.text, line.voices);
        }
        return lines;
    }
    void Settle() {
        game.StepUntil([] { return !EntryStore::IsRestoring() && AdvanceApi::IsHistoryEnabled(); });
        game.WaitForLine();
        game.Step(5);
    }

    GameRun game;
};

// With who speaks, and the voices.
TEST_F(WalkTest, HoweverOneGoesTheHistoryKeepsTheLinesAsTheyCame) {
    game.OpenStory();
    std::vector<Bytes> saves{EntryStore::WriteAll()};
    for (int i = 0; i < 12; ++i) game.GoOn();
    const std::vector<Line> evening = History();

    // Has no seed given, so it draws the same numbers in each run, and a failing step comes again.
    std::mt19937 random;
    const auto upTo = [&](int end) { return static_cast<int>(random() % static_cast<unsigned>(end)); };
    const auto load = [](const Bytes& save) { SystemApi::RequestRestore(save, RestoreKind::Load, false); };
    for (int i = 0; i < 40; ++i) {
        const int way = upTo(8);
        if (way == 0) {
            EntryStore::JumpToEntry(upTo(EntryStore::GetRecordCount()));
        } else if (way == 1) {
            saves.push_back(EntryStore::WriteAll());
            load(saves[random() % saves.size()]);
        } else if (way == 2) {
            EntryStore::RestoreState();
        } else if (way == 3) {
            Input::Post(Input::Press{Key::Backspace});
            game.Step(1 + upTo(20));
            Input::Post(Input::Release{Key::Backspace});
        } else if (History().back() == evening.back()) {
            // Going on from the last known line would bring lines that `evening` lacks, so the
            // walk starts over.
            load(saves.front());
        } else {
            game.GoOn();
        }
        game.Step(2);
        Settle();
        // With A B C D in `evening`, a history of B C is found and one of B D is not. An empty
        // history fails too, as the range found for it is empty.
        ASSERT_FALSE(std::ranges::search(evening, History()).empty()) << "way " << way << ", step " << i;
    }
}

}  // namespace
}  // namespace mirelane
