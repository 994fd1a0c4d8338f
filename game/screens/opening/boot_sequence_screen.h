#pragma once

#include <string>

#include "game/screens/opening/skippable_screen.h"

namespace mirelane {

/// The game's first screen: two notices. Then the player's sound levels take effect, and it leads to the
/// logo, or on a first run to the choice of a language.
class BootSequenceScreen final : public SkippableScreen {
public:
    std::string bootName;
    Ref<UiItemAddon> firstPanel, secondPanel;

    // From the player's settings.
    static void ApplyBgmLevel();
    static void ApplyVoiceLevel();
    static void ApplySeLevel();
    static void ApplyCueLevel();

    /// Not while a panel fades.
    bool Skip() override;
    void Validate();
    void ResetPanelAlpha();

    void Awake() override;
    void Tick(float deltaTime) override;
    static void Describe(Description& d);

private:
    enum class Stage { Begin, FirstComes, FirstStays, FirstGoes, SecondStays, Covering, Apply, Leave, Done };

    void SwapPanels();
    void ApplySettings();
    void Leave();

    Ref<UiPage> nextWindow;
};

class BootSequenceItems final : public ControllerGroup<BootSequenceScreen> {};

}  // namespace mirelane
