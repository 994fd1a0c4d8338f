#pragma once

#include <vector>

#include "game/screens/opening/skippable_screen.h"

namespace mirelane {

/// Three pictures, one after the other, and then the start menu.
class LogoSequenceScreen final : public SkippableScreen {
public:
    static constexpr int PageCount = 3;

    /// The first one fades, the second one shows the pictures. It begins with whatever it has.
    Ref<UiItemAddon> fadeAddon, imageAddon;
    std::vector<Ref<Sprite>> logoSprites;
    float fadeTime = 0.5f, gapTime = 1.0f / 12;
    /// How many pages are over.
    int pageIndex = 0;

    /// Shortens a page's stay, never a fade.
    bool Skip() override;
    void Validate();

    void Awake() override { Validate(); }
    void Tick(float deltaTime) override;
    static void Describe(Description& d);

private:
    enum class Stage { Begin, Uncovering, PageStays, PageGoes, Gap, Covering, Leave, Done };

    void EndPage();
    void ShowNextPage();
    void Leave();
};

class LogoSequenceItems final : public ControllerGroup<LogoSequenceScreen> {};

}  // namespace mirelane
