/*
 * Checks keys that are asked for by name. The first question about a name starts the watch and
 * answers no; each frame's update then refreshes the state that later questions read. Tests
 * therefore ask once before they press anything.
 */
#include "game/input/input_action_registry.h"

#include "tests/input/input_fixture.h"

namespace mirelane {
namespace {

using KeyTest = GameInputTest;

TEST_F(KeyTest, AKeyIsWatchedFromTheFirstQuestionOn) {
    Frame({Input::Press{Key::F2}});
    EXPECT_FALSE(InputActionRegistry::IsHeld("F2"));
    Frame();
    // The key went down before it was watched, yet its first watched frame counts as the press.
    EXPECT_TRUE(InputActionRegistry::IsHeld("F2") && InputActionRegistry::IsPressed("F2"));
    Frame();
    EXPECT_FALSE(InputActionRegistry::IsPressed("F2"));
    EXPECT_FALSE(InputActionRegistry::IsHeld(""));
}

TEST_F(KeyTest, NamesMeanPlacesOrWhatTheLayoutPrints) {
    const std::pair<const char*, Key> names[] = {
        {"Up", Key::UpArrow},    {"q", Key::A},         {"Q", Key::A},           {"7", Key::Digit7},
        {"Digit7", Key::Digit7}, {"Esc", Key::Escape},  {"PageUp", Key::PageUp}, {"?", Key::Slash},
        {"F12", Key::F12},       {"ö", Key::Semicolon}, {"Ö", Key::Semicolon},
    };
    auto layout = Keyboard::PlainLayout();
    layout[static_cast<std::size_t>(Key::Semicolon)] = "Ö";
    // With Q and A swapped, the letter q lies on the key in A's place, while names such as Digit7
    // keep theirs.
    std::swap(layout[static_cast<std::size_t>(Key::Q)], layout[static_cast<std::size_t>(Key::A)]);
    // Asked before the layout changes, so names that are already watched have to be looked up
    // anew.
    for (const auto& [name, key] : names) InputActionRegistry::IsHeld(name);
    Frame({Input::LayoutChange{layout}});
    for (const auto& [name, key] : names) {
        Frame({Input::Press{key}});
        EXPECT_TRUE(InputActionRegistry::IsPressed(name)) << name;
        Frame({Input::Release{key}});
        EXPECT_TRUE(InputActionRegistry::IsReleased(name)) << name;
    }
    for (const char* unknown : {"None", "UpArrow", "Nonsense"}) {
        InputActionRegistry::IsHeld(unknown);
        Frame();
        EXPECT_FALSE(InputActionRegistry::IsHeld(unknown));
    }
}

TEST_F(KeyTest, AHeldKeyRepeatsAndStaysWithoutItsKeyboard) {
    InputActionRegistry::IsRepeat("Down");
    Frame({Input::Press{Key::DownArrow}}, 0.1f);
    std::string repeats;
    for (int i = 0; i < 12; ++i) {
        repeats += InputActionRegistry::IsRepeat("Down") ? '+' : '-';
        Frame({}, 0.1f);
    }
    // The press, a repeat 7 frames later, then one every 4 frames.
    EXPECT_EQ(repeats, "+------+---+");
    Frame({Input::Unplug{Input::Device::Keyboard}});
    // Unplugging the keyboard does not release the key.
    EXPECT_TRUE(InputActionRegistry::IsHeld("Down"));
}

TEST_F(KeyTest, AnotherTimingHoldsForKeysThatAreWatchedAlready) {
    // Finding the entry already starts the watch, and the timing changes after that.
    const auto* entry = InputActionRegistry::Find("Down");
    InputActionRegistry::SetRepeatDelay(0.15f);
    InputActionRegistry::SetRepeatInterval(0.25f);
    Frame({Input::Press{Key::DownArrow}}, 0.1f);
    std::string repeats;
    for (int i = 0; i < 6; ++i, Frame({}, 0.1f)) repeats += entry->flags.repeat ? '+' : '-';
    // In steps of 0.1, a delay of 0.15 takes two frames and an interval of 0.25 takes three.
    EXPECT_EQ(repeats, "+-+--+");
}

}  // namespace
}  // namespace mirelane
