/*
 * Registers the three panel windows and carries their animations through a byte stream. The
 * two-panel kinds write one record without a count, the four-panel kind a count and then its
 * records, so each reader must match its own writer.
 */
#include "game/screens/backdrops/panel_screens.h"

#include <cstdint>
#include <optional>

namespace mirelane {

static const Registered<SplitSlideGroup> registeredSplitSlideGroup;
static const Registered<SplitPanelScreen> registeredSplitPanelScreen;
static const Registered<FourPanelScreen> registeredFourPanelScreen;

void TwoPanelScreen::WriteState(ByteStreamWriter& writer) const {
    ValueAnimation::Write(writer, animations.empty() ? std::nullopt : animations.front());
}

void TwoPanelScreen::ReadState(ByteStreamReader& reader) { animations = {ValueAnimation::Read(reader)}; }

void FourPanelScreen::WriteState(ByteStreamWriter& writer) const {
    writer.WriteInt32(static_cast<std::int32_t>(animations.size()));
    for (const auto& animation : animations) ValueAnimation::Write(writer, animation);
}

void FourPanelScreen::ReadState(ByteStreamReader& reader) {
    constexpr std::size_t shortestRecord = sizeof(std::int32_t);
    std::int32_t count;
    reader.ReadCount(count, shortestRecord);
    // Filled apart and moved in at the end, so that a read that throws leaves the present
    // animations alone.
    decltype(animations) read(static_cast<std::size_t>(count));
    for (auto& animation : read) animation = ValueAnimation::Read(reader);
    animations = std::move(read);
}

}  // namespace mirelane
