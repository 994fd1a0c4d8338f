#pragma once

#include "game/screens/wired_screen.h"
#include "game/ui/controller_group.h"

namespace mirelane {

/// The game's first screen. Its lantern, or the button that confirms, begins a new evening. A player who has
/// saved can also go on from there.
class TitleScreen final : public WiredScreen {
public:
    /// Leads to the saves. Switched off as long as there are none.
    Ref<UiButtonItem> goOnEntry;

    void Begin() { busy = false; }
    void OpenSaves();

    void Start() override { OfferSaves(); }
    void Step(float deltaTime) override;
    static void Describe(auto& v) {
        v.Field("goOnEntry", &TitleScreen::goOnEntry);
        v.Method("Begin", &TitleScreen::Begin);
        v.Method("OpenSaves", &TitleScreen::OpenSaves);
    }

private:
    Task<> OfferSaves();
};
class TitleScreenGroup final : public ControllerGroup<TitleScreen> {};

/// Leads from the start of the game to its title, from there into the story, and back.
class Opening final : public Component {
public:
    UiPageOptions title;
    std::string story;  // the scene that a new evening begins with

    void Start() override { Run(); }
    static void Describe(Description& d);

private:
    Task<> Run();
};

}  // namespace mirelane
