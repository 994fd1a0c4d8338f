#pragma once

#include "game/foundation/byte_stream.h"
#include "game/screens/backdrops/sliding_panels.h"

// The three kinds of backdrop. Each writes and reads its animations; whoever owns it says where they are
// kept.
namespace mirelane {

/// One pair of panels, and so one animation.
class TwoPanelScreen : public SlidingPanels {
public:
    void WriteState(ByteStreamWriter& writer) const;
    void ReadState(ByteStreamReader& reader);

protected:
    explicit TwoPanelScreen(const PanelPair& pair) : SlidingPanels({&pair, 1}) {}
};

/// Doors: each as wide as half the screen.
class SplitSlideGroup final : public TwoPanelScreen {
public:
    SplitSlideGroup() : TwoPanelScreen(doors) {}

    void PlayOpen(float duration) { Open(duration); }
    void PlayClose(float duration) { Close(duration); }
    void Stop() { StopAnimation(); }
    bool IsFinished() const { return IsIdle(); }

private:
    static constexpr PanelPair doors{0, 970};
};

/// Banks of mist: so wide that their soft edges pass each other.
class SplitPanelScreen final : public TwoPanelScreen {
public:
    SplitPanelScreen() : TwoPanelScreen(banks) {}

private:
    static constexpr PanelPair banks{0, 2738};
};

/// Shutters: an inner pair, and an outer one that waits for it.
class FourPanelScreen final : public SlidingPanels {
public:
    FourPanelScreen() : SlidingPanels(shutters) {}

    void WriteState(ByteStreamWriter& writer) const;
    void ReadState(ByteStreamReader& reader);

private:
    static constexpr PanelPair shutters[] = {{0, 970}, {724, 970, 0.5f}};
};

}  // namespace mirelane
