/*
 * Checks how controllers behind the Steam client work the players' actions and how their buttons
 * are pictured. A scripted store stands in for the client: tests fill in its controllers, origins
 * and glyph files, run a frame, and read the outcome from the input manager, the hints or the
 * glyph view. What the store holds has to be set before the frame or refresh that reads it.
 */
#include "engine/pictures/encode.h"
#include "game/input/button_hints.h"
#include "game/input/controller_glyph_view.h"
#include "game/input/steam_input_controller.h"
#include "game/platform/steam/steam_launch_bootstrap.h"
#include "tests/input/input_fixture.h"
#include "tests/support/scripted_store.h"

namespace mirelane {
namespace {

class SteamControllerTest : public GameInputTest {
protected:
    SteamControllerTest() {
        GameObject& object = GameObject::NewAsleep("steam");
        // Switched on while the object sleeps, so the bootstrap finds it set when the object
        // enters the scene.
        object.AddComponent<SteamLaunchBootstrap>().steamEnabled = true;
        object.EnterScene();
    }
    // This flag is static and would otherwise carry over into the next test.
    ~SteamControllerTest() override { SteamPlatformManager::SetWasInitialized(false); }

    // Members are made before the constructor's body runs, so the store is in place before the
    // bootstrap starts.
    ScriptedStore& store = ScriptedStore::Install();
};

TEST_F(SteamControllerTest, ItWorksThePlayersButtons) {
    // The second controller presses while the first rests, and player 0 still gets it all.
    store.controllers = {{.pressed = {}}, {.pressed = {"Confirm", "History", "Up"}}};
    Frame();
    EXPECT_EQ(store.activeSet, store.FindActionSet("Story"));
    EXPECT_TRUE(Pressed("Confirm") && Pressed("West") && Pressed("Jump") && Pressed("Up"));
    EXPECT_FALSE(Held("Cancel"));
    // The direction also moves the stick, fully upwards.
    EXPECT_EQ(InputManager::GetStick0(0), Vector2(0, 1));
    store.controllers.clear();  // the last one goes while its buttons are held
    Frame();
    EXPECT_TRUE(InputManager::IsReleased(0, "Confirm"));
    EXPECT_FALSE(Held(PlayerInputState::anyAction));
}

TEST_F(SteamControllerTest, NothingIsPressedAfterItsShutdownOrBesideItsActions) {
    using Action = SteamInputController::Action;
    store.controllers = {{.pressed = {"Confirm"}}};
    Frame();
    const auto controller = Scene::Find<SteamInputController>();
    EXPECT_TRUE(controller->IsActionPressed(Action::Confirm));
    for (const Action none : {Action::SpareA, Action::Count, static_cast<Action>(-1)}) {
        // A spare action, the count and a number below the range all answer no and have one empty
        // name.
        EXPECT_FALSE(controller->IsActionPressed(none));
        EXPECT_THAT(SteamInputController::GetActionNames(none), testing::ElementsAre(""));
    }
    controller->Shutdown();
    // The store still reports Confirm as pressed, but after the shutdown nobody passes it on.
    Frame();
    EXPECT_FALSE(Held("Confirm"));
}

TEST_F(SteamControllerTest, HintsShowThePicturesThatTheClientHas) {
    const std::string picture = testing::TempDir() + "cancel.png";
    Files::Write(picture, EncodePng(Picture::Filled(3, 1, {})));
    store.controllers = {{.pressed = {"Confirm"}, .origins = {{"Cancel", {7}}}}};
    store.glyphs = {{7, picture}};
    Frame();
    EXPECT_TRUE(InputManager::IsPadInUse());
    ButtonHints hints;
    // Within braces the keyboard's label comes before the bar and the actions after it. An action
    // without a picture falls back to a name such as LB, one with a picture becomes a number into
    // Pictures(), and braces without a bar stay as they are.
    EXPECT_EQ(hints.Fill("{Q E|PreviousTab NextTab} turn, {Esc|East} back, {A}", true),
              "LB RB turn, <picture=0> back, {A}");
    EXPECT_EQ(hints.Pictures().size(), 1u);
    EXPECT_EQ(hints.Fill("{Q E|PreviousTab NextTab} turn, {Esc|East} back", false), "Q E turn, Esc back");
}

TEST_F(GameInputTest, AGlyphShowsTheButtonOrThatOfACommonPad) {
    ScriptedStore& store = ScriptedStore::Install();
    const std::string folder = testing::TempDir();
    // Each picture has its own width, which tells the checks which one is shown: 3 for the button,
    // 5 for the common pad.
    const auto write = [&](const char* name, int width) {
        Files::Write(folder + name, EncodePng(Picture::Filled(width, 1, {})));
        return folder + name;
    };
    store.controllers = {{.pressed = {}, .origins = {{"Confirm", {7, 8}}, {"Skip", {9}}}}};
    store.glyphs = {{7, write("button.png", 3)}, {9, folder + "missing.png"}};
    store.padGlyphs = {{2, write("pad.png", 5)}};

    auto& view =
        GameObject::New("glyph", nullptr, GameObject::Kind::Rect).AddComponent<ControllerGlyphView>();
    view.image = &view.gameObject->AddComponent<Image>();
    // Starts invisible, so that the alpha of 1 further down proves that the view shows itself.
    view.image->color.a = 0;
    view.fallbackXboxOrigin = 2;
    Frame();
    EXPECT_FALSE(view.image->sprite);  // the game runs without the client

    const auto widthFor = [&](std::vector<std::string> actions) {
        view.glyphActionNames = std::move(actions);
        view.Refresh();
        return view.image->sprite->rect.width;
    };
    // The names are tried in order: the empty one is passed over, the file for Skip is missing,
    // and Confirm has a picture.
    EXPECT_EQ(widthFor({"", "Skip", "Confirm"}), 3);
    EXPECT_EQ(view.image->color.a, 1);
    // No name has a picture that can be loaded, so the common pad's is shown.
    EXPECT_EQ(widthFor({"Skip"}), 5);
    store.glyphs[9] = folder;  // it is there, but can't be read
    EXPECT_EQ(widthFor({"Skip", "Confirm"}), 3);
    EXPECT_EQ(widthFor({"Skip"}), 5);
    store.padGlyphs.clear();
    // The store no longer has this picture, but the one loaded earlier still serves.
    EXPECT_EQ(widthFor({"Skip"}), 5);
}

}  // namespace
}  // namespace mirelane
