#pragma once

#include "game/ui/controller_group.h"
#include "game/ui/screen_base.h"

namespace mirelane {

/// The game's first screen. It is left by its lantern, or the button that confirms.
class TitleScreen final : public ScreenBase {
public:
    void Begin() { busy = false; }

    void Step(float deltaTime) override;
    static void Describe(auto& v) { v.Method("Begin", &TitleScreen::Begin); }
};
class TitleScreenGroup final : public ControllerGroup<TitleScreen> {};

/// Leads from the start of the game to its title, from there into the story, and back.
class Opening final : public Component {
public:
    UiPageOptions title, story;

    void Start() override { Run(); }
    static void Describe(Description& d);

private:
    Task<> Run();
};

}  // namespace mirelane
