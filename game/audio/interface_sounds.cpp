#include "game/audio/audio_system.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

/// Plays the sounds of presses from the interface's cues. Each one cuts off the one before.
class InterfaceSounds final : public Component, public IUiSoundPlayer {
public:
    void PlayCue(const std::string& name) override { AudioSystem::PlayCue(0, name); }
};

static const Registered<InterfaceSounds> registeredInterfaceSounds;

}  // namespace mirelane
