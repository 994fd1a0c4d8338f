#pragma once

#include <algorithm>
#include <array>
#include <deque>
#include <map>
#include <optional>
#include <set>
#include <utility>
#include <vector>

#include "engine/scene/game_object.h"
#include "game/foundation/prelude.h"
#include "game/input/input_button.h"

namespace mirelane {

/// Finds a cursor's way through a menu that it doesn't know: it tries the arrows, first those that point at
/// the goal, and remembers where each one has led.
class CursorSearch {
public:
    /// What is lit while the cursor is there.
    using Place = std::vector<const GameObject*>;

    /// The arrow to press now; none when all that can be reached has been tried.
    std::optional<InputButton> Next(const Place& here, Vector2 toGoal) {
        if (last) ways[last->first][last->second] = here;
        constexpr int mostPresses = 400;
        const auto arrow = ++presses > mostPresses ? std::nullopt : TowardsUntried(here, toGoal);
        if (arrow) last = {here, *arrow};
        return arrow;
    }

private:
    std::optional<InputButton> TowardsUntried(const Place& here, Vector2 toGoal) {
        using enum InputButton;
        std::array<std::pair<float, InputButton>, 4> arrows{
            {{-toGoal.y, Down}, {toGoal.x, Right}, {toGoal.y, Up}, {-toGoal.x, Left}}};
        std::ranges::stable_sort(arrows, std::greater(), &std::pair<float, InputButton>::first);

        // The nearest place with an arrow left to try, and the first press of the way there.
        std::deque<std::pair<Place, std::optional<InputButton>>> open{{here, std::nullopt}};
        std::set<Place> seen{here};
        for (; !open.empty(); open.pop_front()) {
            const auto& [place, first] = open.front();
            for (const auto& [gain, arrow] : arrows) {
                const auto way = ways[place].find(arrow);
                if (way == ways[place].end()) return first.value_or(arrow);
                if (seen.insert(way->second).second) open.emplace_back(way->second, first.value_or(arrow));
            }
        }
        return {};
    }

    std::map<Place, std::map<InputButton, Place>> ways;
    std::optional<std::pair<Place, InputButton>> last;
    int presses = 0;
};

}  // namespace mirelane
