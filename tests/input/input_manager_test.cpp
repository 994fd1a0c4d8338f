/*
 * Drives the manager from the game's content with simulated devices and checks what each player's
 * actions answer. A frame posts the events and runs the update, and the static questions read the
 * state which that leaves behind. Players 0 and 1 exist from the start; a number without a player
 * answers no or zero and does not throw. Joining and leaving change who stands behind a number.
 */
#include "game/input/input_manager.h"

#include "tests/input/input_fixture.h"

namespace mirelane {
namespace {

class InputManagerTest : public GameInputTest {
protected:
    // This merely creates the player; it gets a number when a test passes it to OnPlayerJoined.
    PlayerInput& AddPlayer() { return Instantiate(bundle->Load<PlayerInput>("player")); }
};

TEST_F(InputManagerTest, AButtonIsPressedOnceAndThenRepeats) {
    Frame({Input::Press{Key::Enter}});
    EXPECT_TRUE(Pressed("South") && Pressed("A") && Pressed("Confirm") && !Pressed("Cancel"));
    EXPECT_TRUE(InputManager::IsPressedButton(0, InputButton::South));
    // Both players listen to the one keyboard, while player 2 does not exist.
    EXPECT_TRUE(InputManager::IsPressed(1, "South"));
    EXPECT_FALSE(InputManager::IsPressed(2, "South"));
    EXPECT_TRUE(Pressed(PlayerInputState::anyAction));
    std::string repeats;
    for (int i = 0; i < 6; ++i) {
        Frame({}, 0.1f);
        repeats += InputManager::IsRepeat(0, "South") ? '+' : '-';
    }
    // In steps of 0.1 the first repeat comes on the fourth frame after the press, then on every
    // second one.
    EXPECT_EQ(repeats, "---+-+");
    EXPECT_FALSE(Pressed("South"));
    EXPECT_TRUE(Held("South"));
    Frame({Input::Release{Key::Enter}});
    EXPECT_TRUE(InputManager::IsReleased(0, "South") && InputManager::IsChanged(0, "South"));
    EXPECT_FALSE(Held(PlayerInputState::anyAction) || Held("Nonsense") || Held(""));
}

TEST_F(InputManagerTest, EveryPlayerButtonHasAnAction) {
    EXPECT_EQ(InputManager::GetButtonNames().Count(), 46);
    EXPECT_EQ(InputManager::GetButtonNames().Get(InputButton::FullScreen), "FullScreen");
    for (const char* action : {"South", "A", "Confirm"})
        EXPECT_EQ(InputManager::GetButtonIds().Get(action), InputButton::South) << action;
    EXPECT_EQ(InputManager::GetButtonIds().TryGetOrNull("Nonsense"), InputButton::None);
    // Count is no button, so looking up its name throws. With the manager gone the same question
    // answers no without a lookup.
    EXPECT_THROW(InputManager::IsHeldButton(0, InputButton::Count), KeyError);
    Destroy(&manager);
    Frame();
    EXPECT_FALSE(InputManager::IsHeldButton(0, InputButton::Count));
}

TEST_F(InputManagerTest, ADirectionIsHeldUnlessAStickLeansToTheSide) {
    struct Case {
        Vector2 left, right;
        bool isLeft;
        float value;
        bool isLookUp;
    };
    // A lean of 0.5 to the side still counts as left, 0.6 does not, and 0.5 along the direction is
    // too little to hold it. The value ignores the sideways lean, keeps its sign, and is 0 when
    // the stick points the other way.
    for (const Case& c :
         {Case{{-0.7f, 0.5f}, {}, true, -0.7f, false}, Case{{-0.7f, 0.6f}, {}, false, -0.7f, false},
          Case{{-0.5f, 0}, {0, 0.6f}, false, -0.5f, true}, Case{{0.9f, 0}, {0.6f, 0.6f}, false, 0, false}}) {
        Frame(
            {Input::StickMove{PadStick::LeftStick, c.left}, Input::StickMove{PadStick::RightStick, c.right}});
        EXPECT_EQ(Held("Left"), c.isLeft);
        EXPECT_EQ(InputManager::GetPlayer(0)->GetValue("Left"), c.value);
        EXPECT_EQ(Held("LookUp"), c.isLookUp);
    }
    Frame({Input::StickMove{PadStick::LeftStick, {}}, Input::Press{Key::LeftArrow}});
    // The stick rests, so the key alone holds the direction.
    EXPECT_TRUE(Held("Left"));
}

TEST_F(InputManagerTest, SticksRestWithinTheirDeadZone) {
    Frame({Input::StickMove{PadStick::LeftStick, {0.6f, 0.19f}},
           Input::StickMove{PadStick::RightStick, {-1, 0}}});
    // What lies beyond the dead zone is stretched to the full range, axis by axis: with a zone of
    // 0.2, (0.6 - 0.2) / 0.8 = 0.5, while 0.19 is within it and gives 0. A full -1 stays -1.
    EXPECT_FLOAT_EQ(InputManager::GetStick1(0).x, 0.5f);
    EXPECT_EQ(InputManager::GetStick1(0).y, 0);
    EXPECT_EQ(InputManager::GetStick2(1), Vector2(-1, 0));
    InputManager::SetDeadZone({0.7f, 0.7f});
    // The stick has not moved; the wider zone applies to where it already is.
    Frame();
    EXPECT_EQ(InputManager::GetStick1(0), Vector2());
    EXPECT_EQ(InputManager::GetStick1(5), Vector2());
}

TEST_F(InputManagerTest, TheWheelTurnsItsButtons) {
    Frame({Input::WheelTurn{{0, 1}}});
    // One notch of the wheel is 120.
    EXPECT_EQ(InputManager::GetScroll(), Vector2(0, 120));
    EXPECT_TRUE(InputManager::IsPressedButton(0, InputButton::WheelUp));
    Frame({Input::WheelTurn{{0, -1}}});
    EXPECT_TRUE(Pressed("WheelDown") && !Held("WheelUp"));
    // The wheel sends no release, so its buttons have to let go by themselves in a frame without a
    // turn.
    Frame();
    EXPECT_FALSE(Held("WheelDown"));
}

TEST_F(InputManagerTest, APadComesAndGoes) {
    Frame({Input::Press{PadButton::A, 3}});
    EXPECT_TRUE(Pressed("Confirm"));
    // The button was still down, and losing the pad must release it. Another pad, with another
    // number, then takes over.
    Frame({Input::Unplug{Input::Device::Pad, 3}});
    EXPECT_TRUE(InputManager::IsReleased(0, "Confirm"));
    Frame({Input::Press{PadButton::A, 4}});
    EXPECT_TRUE(Pressed("Confirm"));
}

TEST_F(InputManagerTest, TheLettersFollowThePlayersPad) {
    const auto player = InputManager::GetPlayer(0);
    player->SetAliasMap(2);
    Frame({Input::Press{PadButton::B}});
    // Under this map the pad's B gives A and Confirm, and South is no longer involved.
    EXPECT_TRUE(Held("A") && Held("Confirm") && !Held("South"));
    EXPECT_THROW(player->SetAliasMap(3), IndexError);
}

TEST_F(InputManagerTest, PlayersJoinAndLeave) {
    const auto number = [](PlayerInput& player) { return player.GetComponent<PlayerInputState>()->number; };
    std::vector<PlayerInput*> joined;
    for (int i = 0; i < 7; ++i) manager.OnPlayerJoined(joined.emplace_back(&AddPlayer()));
    // Numbers 0 and 1 are taken, so the newcomers get 2 to 7 and the seventh finds no place.
    EXPECT_EQ(number(*joined[0]), 2);
    EXPECT_EQ(number(*joined[5]), 7);
    EXPECT_EQ(number(*joined[6]), -1);  // no room
    manager.OnPlayerLeft(joined[0]);
    EXPECT_FALSE(InputManager::GetPlayer(2));
}

TEST_F(InputManagerTest, WhoeverJoinsAnEmptyGameIsPlayerZeroWhileActive) {
    // Both starting players go first, so that the next one joins an empty game.
    for (int i = 0; i < 2; ++i) manager.OnPlayerLeft(InputManager::GetPlayer(i)->GetComponent<PlayerInput>());
    PlayerInput& first = AddPlayer();
    manager.OnPlayerJoined(&first);
    const auto player = first.GetComponent<PlayerInputState>();
    // The newcomer waits under 99 and is player 0 just in frames in which it does something: the
    // mouse moves and it is there, a quiet frame and it is gone, a key and it is back.
    EXPECT_EQ(player->number, 99);
    Frame({Input::MouseMove{{5, 5}}});
    EXPECT_EQ(InputManager::GetPlayer(0), player);
    Frame();
    EXPECT_FALSE(InputManager::GetPlayer(0));
    Frame({Input::Press{Key::Enter}});
    EXPECT_TRUE(Pressed("Confirm"));
}

}  // namespace
}  // namespace mirelane
