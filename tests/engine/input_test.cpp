/*
 * Drives the input system with posted events and checks the state that each frame shows.
 * Input::Post only queues; Step runs a frame that takes events from the queue, and what Input::Now
 * shows does not change in between. Events that would hide one another in a single frame are
 * spread over several, which some tests count frame by frame. The later tests put named actions
 * and recorded playback on top of the same queue.
 */
#include "engine/input/input.h"

#include "engine/base/errors.h"
#include "engine/base/json.h"
#include "engine/input/actions.h"
#include "engine/input/playback.h"
#include "tests/support/engine_test.h"

using namespace engine;

namespace {

struct InputTest : EngineTest {
    /// Frame by frame: `P` pressed, `h` held, `R` released, `.` none of them.
    template <class Button>
    std::string Watch(const Button& button, int frames) {
        std::string seen;
        while (frames-- > 0) {
            Step();
            // The button is looked up again after each Step. A frame of change shows as P or R
            // even where held is set as well, because held is tested last.
            const ButtonState& state = button();
            seen += state.pressed ? 'P' : state.released ? 'R' : state.held ? 'h' : '.';
        }
        return seen;
    }
    // The device is dereferenced unchecked, so it must be present. TheMouse must not be called
    // between an unplug and the next mouse event.
    const Keyboard& Keys() { return *Input::Now().keyboard; }
    const Mouse& TheMouse() { return *Input::Now().mouse; }
};

TEST_F(InputTest, PressAndReleaseAreSeenInOneFrameEach) {
    Input::Post(Input::Press{Key::Enter});
    EXPECT_FALSE(Keys()[Key::Enter].held) << "nothing changes inside a frame";
    const auto enter = [&]() -> auto& { return Keys()[Key::Enter]; };
    EXPECT_EQ(Watch(enter, 3), "Phh");
    Input::Post(Input::Press{Key::Enter});  // a held key repeats itself
    Input::Post(Input::Release{Key::Enter});
    // The repeated press adds no frame of its own, so the release shows in the very next one.
    EXPECT_EQ(Watch(enter, 3), "R..");
}

TEST_F(InputTest, TheShortestClicksAreNotLost) {
    // Four changes of one button need four frames, one change in each; two quiet frames follow.
    for (int i = 0; i < 2; ++i) {
        Input::Post(Input::Press{MouseButton::Left});
        Input::Post(Input::Release{MouseButton::Left});
    }
    EXPECT_EQ(Watch(
                  [&]() -> auto& { return TheMouse()[MouseButton::Left]; }, 6),
              "PRPR..");
}

TEST_F(InputTest, AClickInALongFrameIsMadeWhereTheMouseWasThen) {
    Input::Post(Input::MouseMove{{1, 0}});
    Input::Post(Input::Press{MouseButton::Left});
    for (const float x : {2.0f, 3.0f}) Input::Post(Input::MouseMove{{x, 0}});
    Input::Post(Input::Release{MouseButton::Left});
    for (const float x : {4.0f, 5.0f}) Input::Post(Input::MouseMove{{x, 0}});
    // A frame ends where movement follows a button change: the first takes the move to 1 and the
    // press, the second the moves to 2 and 3 and the release, the third the rest up to 5.
    std::vector<float> places;
    for (int i = 0; i < 3; ++i) {
        Step();
        places.push_back(TheMouse().position.x);
    }
    EXPECT_THAT(places, testing::ElementsAre(1, 3, 5));
}

TEST_F(InputTest, WheelCounts120ANotchAndRestsWithoutMovement) {
    Input::Post(Input::WheelTurn{{0, 1}});
    Input::Post(Input::WheelTurn{{0, 1}});
    Step();
    // Notches within one frame add up: 2 * 120 = 240.
    EXPECT_EQ(TheMouse().wheel, Vector2(0, 240));
    Step();
    EXPECT_EQ(TheMouse().wheel, Vector2());
}

TEST_F(InputTest, TouchesKeepTheirPlacesUntilTheyEnd) {
    EXPECT_FALSE(Input::Now().touchscreen);
    Input::Post(Input::TouchChange{7, TouchPhase::Began, {10, 10}});
    Input::Post(Input::TouchChange{9, TouchPhase::Began, {500, 10}});
    Step();
    // This reference is kept over the later steps, so it relies on the touchscreen state staying
    // in place from frame to frame.
    const auto& touches = Input::Now().touchscreen->touches;
    EXPECT_EQ(touches[1].phase, TouchPhase::Began);

    Input::Post(Input::TouchChange{9, TouchPhase::Moved, {510, 10}});
    Input::Post(Input::TouchChange{9, TouchPhase::Moved, {510, 30}});
    Input::Post(Input::TouchChange{7, TouchPhase::Ended, {10, 10}});
    Step();
    EXPECT_EQ(touches[0].phase, TouchPhase::Ended);
    EXPECT_EQ(touches[1].phase, TouchPhase::Moved);
    // Both moves of the frame are summed: from (500, 10) by way of (510, 10) to (510, 30).
    EXPECT_EQ(touches[1].movement, Vector2(10, 20));

    EXPECT_TRUE(Input::ActiveTouches().empty()) << "nobody wanted them yet";
    Input::WantActiveTouches(true);
    // The touch that ended in this frame still counts, and the list is filled without another
    // Step.
    EXPECT_EQ(Input::ActiveTouches().size(), 2u);
    Step();
    EXPECT_EQ(touches[0].phase, TouchPhase::None);
    // Touch 9 stays at index 1 although index 0 is free again.
    EXPECT_EQ(touches[1].phase, TouchPhase::Resting);
    EXPECT_EQ(touches[1].movement, Vector2());
    ASSERT_EQ(Input::ActiveTouches().size(), 1u);
    EXPECT_EQ(Input::ActiveTouches()[0].id, 9);
}

TEST_F(InputTest, AShortTapBeginsBeforeItEndsAndTheNextTakesItsPlace) {
    Input::Post(Input::TouchChange{1, TouchPhase::Began, {}});
    Input::Post(Input::TouchChange{1, TouchPhase::Ended, {}});
    Input::Post(Input::TouchChange{2, TouchPhase::Began, {}});
    std::vector<TouchPhase> phases;
    // Touch 2 is held back until touch 1 has shown its end, and then begins at index 0 in the
    // third frame.
    for (int i = 0; i < 4; ++i) {
        Step();
        phases.push_back(Input::Now().touchscreen->touches[0].phase);
    }
    EXPECT_THAT(phases, testing::ElementsAre(TouchPhase::Began, TouchPhase::Ended, TouchPhase::Began,
                                             TouchPhase::Resting));
}

TEST_F(InputTest, DevicesComeAndGo) {
    // An event from a device that is not there yet plugs it in. The 3 identifies the pad and is
    // not its index, which is 0 here.
    Input::Post(Input::Press{PadButton::A, 3});
    Input::Post(Input::Unplug{Input::Device::Mouse});
    Step();
    ASSERT_EQ(Input::Now().pads.size(), 1u);
    EXPECT_TRUE(Input::Now().pads[0][PadButton::A].pressed);
    EXPECT_FALSE(Input::Now().mouse);
    Input::Post(Input::Unplug{Input::Device::Pad, 3});
    Input::Post(Input::MouseMove{{5, 6}});
    Step();
    EXPECT_TRUE(Input::Now().pads.empty());
    EXPECT_EQ(TheMouse().position, Vector2(5, 6));
}

TEST_F(InputTest, KeysAreFoundByWhatTheLayoutPrints) {
    EXPECT_EQ(Keys().Find("escape"), Key::Escape);
    EXPECT_EQ(Keys().Find("1"), Key::Digit1);
    // This is a copy, since the posted change carries the whole layout and not just the one key.
    auto layout = Keys().layout;
    layout[static_cast<std::size_t>(Key::Semicolon)] = "Ö";
    Input::Post(Input::LayoutChange{layout});
    Step();
    // Case does not matter, outside ASCII as well.
    EXPECT_EQ(Keys().Find("ö"), Key::Semicolon);
    EXPECT_EQ(Keys().Find(""), Key::None);
    EXPECT_EQ(Keys().Find("Nonsense"), Key::None);
    EXPECT_FALSE(Keys()[static_cast<Key>(999)].held);
}

TEST_F(InputTest, ActionsTakeTheStrongestOfWhatTheyAreBoundTo) {
    const InputActions actions(Json::Parse(R"({
        "Submit": ["Enter", "Pad.A"],
        "Move": ["Pad.LeftStick", {"up": "W", "down": "S", "left": "A", "right": "D"}],
        "Zoom": ["Mouse.Wheel"]
    })",
                                           "actions.json"));
    const auto submit = [&] { return actions["Submit"].Value(); };
    const auto move = [&] { return actions["Move"].Vector(); };
    Step();
    EXPECT_EQ(submit(), 0);
    Input::Post(Input::Press{PadButton::A});
    Input::Post(Input::StickMove{PadStick::LeftStick, {-0.5f, 0.25f}});
    Input::Post(Input::WheelTurn{{0, -1}});
    Step();
    EXPECT_EQ(submit(), 1);
    EXPECT_EQ(move(), Vector2(-0.5f, 0.25f));
    EXPECT_EQ(actions["Zoom"].Vector(), Vector2(0, -120));

    Input::Post(Input::Press{Key::S});
    Step();
    // Bindings are not added up: S gives length 1 and wins over the stick, which still stands at
    // (-0.5, 0.25) with a length of about 0.56.
    EXPECT_EQ(move(), Vector2(0, -1));
    Input::Post(Input::Press{Key::D});
    Step();
    // S and D together would be (1, -1) with a length of about 1.41, so the result is brought back
    // to length 1.
    EXPECT_FLOAT_EQ(Length(move()), 1);
    EXPECT_THROW(actions["Jump"], KeyError);
}

TEST_F(InputTest, ActionsGoByTheLettersOnThePlayersKeys) {
    const InputActions actions(Json::Parse(
        R"({"Previous": ["Q"], "Auto": ["A"], "Zoom": [{"up": "Z", "down": "X"}]})", "actions.json"));
    constexpr std::array keys{Key::Q, Key::A, Key::W, Key::Z};
    // Each row tells what the four keys print and which actions they then trigger. In the second
    // row the key Q prints A and triggers Auto, while the key Z prints W, which is bound to
    // nothing. In the third no Latin letter is printed on them, and the bindings go by the key
    // names instead.
    const struct {
        std::array<const char*, keys.size()> printed;
        const char* done;
    } layouts[]{
        {{"Q", "A", "W", "Z"}, "Previous, Auto, , Zoom, "},
        {{"A", "Q", "Z", "W"}, "Auto, Previous, Zoom, , "},
        {{"Й", "Ф", "Ц", "Я"}, "Previous, Auto, , Zoom, "},
    };
    for (const auto& [printed, expected] : layouts) {
        Input::LayoutChange layout{Keyboard::PlainLayout()};
        for (std::size_t i = 0; i < keys.size(); ++i)
            layout.printed[static_cast<std::size_t>(keys[i])] = printed[i];
        // Posted ahead of the first press, so that this press already goes by the new layout.
        Input::Post(layout);
        std::string done;
        for (const Key key : keys) {
            Input::Post(Input::Press{key});
            Step();
            for (const char* action : {"Previous", "Auto", "Zoom"})
                if (actions[action].Value() > 0) done += action;
            done += ", ";
            // Without the release the action of this key would show up in the entry of the next
            // one as well.
            Input::Post(Input::Release{key});
            Step();
        }
        EXPECT_EQ(done, expected);
    }
}

TEST_F(InputTest, AWrongBindingIsNamedWithItsLine) {
    try {
        // The constructor throws, so names are checked when the actions are built and not when
        // they are asked for.
        const InputActions actions(Json::Parse("{\n\"Submit\": [\"Entr\"]}", "actions.json"));
        FAIL();
    } catch (const FormatError& error) {
        EXPECT_STREQ(error.what(), "actions.json:2: there is no button \"Entr\"");
    }
}

TEST_F(InputTest, ARecordingIsPlayedByFrame) {
    // Lines need not be in the order of their frames: frame 3 stands before frame 2. Blank lines,
    // text after # and the carriage return are passed over.
    Playback playback("# a short one\n3 click 100 200\n\n2 press Pad.X\n2 tap W # up\r\n4 wheel -2",
                      "play.txt");
    std::string seen;
    for (int frame = 1; frame <= 5; ++frame) {
        playback.Post(frame);
        Step();
        if (TheMouse()[MouseButton::Left].pressed) seen += "click" + std::to_string(frame) + " ";
        if (TheMouse()[MouseButton::Left].released) seen += "up" + std::to_string(frame) + " ";
        if (Keys()[Key::W].pressed) seen += "W" + std::to_string(frame) + " ";
        if (TheMouse().wheel.y < 0) seen += "wheel" + std::to_string(frame) + " ";
    }
    // A click goes down in its own frame and up in the next. Within a frame the order is that of
    // the checks above, so up4 stands before wheel4.
    EXPECT_EQ(seen, "W2 click3 up4 wheel4 ");
    EXPECT_EQ(TheMouse().position, Vector2(100, 200));
    EXPECT_TRUE(Input::Now().pads[0][PadButton::X].held);
}

TEST_F(InputTest, WhatARecordingCannotMeanIsAnError) {
    const std::pair<const char*, const char*> cases[] = {
        {"1 move 5", "play.txt:1: something is missing at the end"},
        {"\nsoon click 1 2", "play.txt:2: \"soon\" is no number"},
        {"1 tap Mouse.Wheel",
         "play.txt:1: there is no button \"Mouse.Wheel\"; engine/input/ has their names, in key.h and "
         "devices.h"},
        {"1 tap A B", "play.txt:1: \"B\" is too much"},
        {"1 jump", "play.txt:1: \"jump\" is none of move, click, tap, press, release, wheel"},
    };
    for (const auto& [text, message] : cases) {
        try {
            Playback(text, "play.txt");
            // Goes on with the remaining cases, where FAIL would leave the test.
            ADD_FAILURE() << text;
        } catch (const FormatError& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

}  // namespace
