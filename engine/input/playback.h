#pragma once

#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/input/input.h"

namespace engine {

/// What a player did, written down: one thing a line, after the number of the frame in which it happens (the
/// first one is 1).
///
///     30  move 960 540        # from the screen's lower left corner
///     31  click 960 540       # with the left button
///     60  tap Enter           # pressed, and released in the next frame
///     90  press Pad.A
///     120 release Pad.A
///     121 wheel -1            # one notch down
class Playback {
public:
    /// `source` names the recording in errors.
    Playback(std::string_view text, std::string_view source);

    /// Posts what happens in that frame and was not posted yet.
    void Post(std::int64_t frame);

private:
    std::vector<std::pair<std::int64_t, Input::Event>> events;  // the next one last
};

}  // namespace engine
