#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <vector>

#include "engine/base/random.h"
#include "engine/input/input.h"

namespace mirelane::soak {

/// Equal seeds give equal throws.
class Dice {
public:
    explicit Dice(std::uint64_t seed) : numbers(seed) {}

    /// Both ends included.
    int Between(int low, int high) {
        return low + static_cast<int>(numbers.Next() % static_cast<std::uint32_t>(high - low + 1));
    }
    bool OneIn(int count) { return Between(1, count) == 1; }
    /// From -reach to reach, on both axes.
    engine::Vector2 Around(float reach) {
        return {numbers.Range(-reach, reach), numbers.Range(-reach, reach)};
    }
    const auto& Among(const auto& things) {
        return things[static_cast<std::size_t>(Between(0, static_cast<int>(std::size(things)) - 1))];
    }
    /// A second of some ten years, in Unix time.
    std::int64_t Date() { return 1'700'000'000 + Between(0, 320'000'000); }

private:
    engine::RandomNumbers numbers;
};

/// Works keys, mouse, pads and touchscreen without any sense, in bursts: each with one hand or all of them,
/// at its own tempo and frame rate. It leans to what the game listens to, and is shy of the way back, so that
/// it gets somewhere.
class Monkey {
public:
    explicit Monkey(std::uint64_t seed) : dice(seed) {}

    /// A few gestures, and the pause after them. Ends early when the game quits or logs an error.
    void PlayBurst();
    /// As a window that loses the focus reports it.
    void LetGo();

    /// For the trail.
    void Note(const std::string& what);
    /// The last things that it did, one a line after the number of its frame.
    std::string Trail() const;

private:
    using Gesture = void (Monkey::*)();

    void TapKey() { Tap(SomeKey()); }
    void TapPad() { Tap(SomePadButton()); }
    void Confirm() { Tap(engine::Key::Enter); }
    void Cancel() { Tap(engine::Key::Escape); }
    void Agree();
    void Leaf();
    void HoldKey() { Press(SomeKey()); }
    void HoldPad() { Press(SomePadButton()); }
    void ReleaseOne();
    void Hover() { MoveTo(SomePoint()); }
    void Click();
    void ClickAgain();
    void LeaveWindow();
    void Drag();
    void TurnWheel();
    void TiltStick();
    void Touch();
    void Mishap();

    engine::Key SomeKey();
    engine::PadButton SomePadButton();
    engine::Input::Button SomeButton();
    engine::Vector2 SomePoint();

    void Tap(engine::Input::Button button);
    void Press(engine::Input::Button button);
    void Release(engine::Input::Button button);
    void MoveTo(engine::Vector2 point);
    void Wait(int frames);

    Dice dice;
    // Its temper.
    const int haste = dice.OneIn(2) ? 1 : 8;    // shortens all pauses
    const int luck = dice.OneIn(3) ? 10 : 100;  // gestures to a mishap

    float frameSeconds = 1.0f / 60;
    int pad = 0;
    engine::Vector2 pointer;
    std::vector<engine::Input::Button> held;
    std::deque<std::string> trail;
};

}  // namespace mirelane::soak
