/*
 * Turns random numbers into input for the game. PlayBurst picks a set of gestures, a tempo and a
 * frame rate; the gestures post events to Input and let frames pass in Wait. The choices come from
 * dice, so one more or one less draw changes all that follows for the same seed. Held buttons, the
 * pointer and the pad's number carry over from one gesture and burst to the next. What is done
 * goes into a short trail, to be read after a failure.
 */
#include "tests/soak/monkey.h"

#include <algorithm>
#include <variant>

#include "engine/app/application.h"
#include "engine/app/screen.h"
#include "engine/base/clock.h"
#include "engine/base/enum_names.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/frame.h"
#include "engine/interface/display_list.h"
#include "engine/interface/raycaster.h"

namespace mirelane::soak {
namespace {

using namespace engine;

constexpr std::size_t trailLength = 60;

std::string Spell(Key key) { return std::string(NameOf(key)); }
std::string Spell(MouseButton button) { return Format("Mouse.{0}", NameOf(button)); }
std::string Spell(PadButton button) { return Format("Pad.{0}", NameOf(button)); }
// Each kind of button needs its own overload above. One without would turn back into an
// Input::Button and call this function again without end.
std::string Spell(const Input::Button& button) {
    return std::visit([](auto which) { return Spell(which); }, button);
}

}  // namespace

void Monkey::PlayBurst() {
    using M = Monkey;
    // What stands twice comes twice as often.
    static const std::vector<Gesture> hands[] = {
        {&M::TapKey, &M::TapKey, &M::TapKey, &M::TapKey, &M::TapKey, &M::HoldKey, &M::ReleaseOne},
        {&M::TapPad, &M::TapPad, &M::TapPad, &M::TapPad, &M::TiltStick, &M::HoldPad, &M::ReleaseOne},
        {&M::Click, &M::Click, &M::Click, &M::ClickAgain, &M::Hover, &M::Drag, &M::TurnWheel,
         &M::LeaveWindow},
        {&M::Click, &M::Click, &M::Touch},
        {&M::Confirm, &M::Confirm, &M::Confirm, &M::ClickAgain, &M::TapKey, &M::Leaf},
        {&M::Confirm, &M::Leaf, &M::Agree, &M::Cancel},
        {&M::Click, &M::ClickAgain, &M::Hover, &M::Drag, &M::TapKey, &M::TapKey, &M::TapPad, &M::Touch},
    };
    constexpr int longestGaps[] = {0, 1, 2, 4, 10, 25, 60};
    constexpr int longestPauses[] = {0, 5, 30, 60, 120, 300};
    constexpr float frameRates[] = {60, 60, 60, 60, 30, 30, 20, 144};

    const auto& hand = dice.Among(hands);
    // Whole-number division: with a haste of 8, a gap of 60 becomes 7 and one of 4 becomes 0. The
    // waits inside the gestures aren't shortened.
    const int longestGap = dice.Among(longestGaps) / haste, errors = Log::ErrorCount();
    frameSeconds = 1 / dice.Among(frameRates);
    for (int gestures = dice.Between(1, 12); gestures > 0; --gestures) {
        (this->*(dice.OneIn(luck) ? &M::Mishap : dice.Among(hand)))();
        Wait(dice.Between(0, longestGap));
        // Leaves at once, without letting go, so that the trail ends close to what caused the
        // error.
        if (application.HasQuit() || Log::ErrorCount() > errors) return;
    }
    // After one burst in five, buttons and sticks stay as they are into the next.
    if (!dice.OneIn(5)) LetGo();
    Wait(dice.Between(0, dice.Among(longestPauses) / haste));
}

// Release takes its button by value and removes it from held, which is what ends the loop.
void Monkey::LetGo() {
    while (!held.empty()) Release(held.back());
    for (const Pad& each : Input::Now().pads)
        for (const PadStick stick : {PadStick::LeftStick, PadStick::RightStick})
            Input::Post(Input::StickMove{stick, {}, each.id});
    // Its own pad is centred too, even if it isn't among those that Input lists.
    Input::Post(Input::StickMove{PadStick::LeftStick, {}, pad});
    Input::Post(Input::StickMove{PadStick::RightStick, {}, pad});
}

void Monkey::Note(const std::string& what) {
    trail.push_back(Format("{0} {1}\n", Clock::Frame(), what));
    // The trail counts lines, not frames: a single drag can take up to 43 of the 60.
    if (trail.size() > trailLength) trail.pop_front();
}

std::string Monkey::Trail() const {
    std::string text;
    for (const std::string& line : trail) text += line;
    return text;
}

// Gestures.

/// "Yes", should there be a question.
void Monkey::Agree() {
    Tap(Key::RightArrow);
    Wait(2);
    Confirm();
}

/// Forwards or backwards through the story.
void Monkey::Leaf() {
    using enum Key;
    constexpr Key ways[] = {LeftCtrl, LeftCtrl, Backspace, Backspace, A, S, H, Tab, L, J};
    const Key key = dice.Among(ways);
    Press(key);
    Wait(dice.Between(1, 40));
    if (!dice.OneIn(4)) Release(key);
}

void Monkey::ReleaseOne() {
    // The drawn button is a reference into held; Release works on a copy, so it can erase the
    // original.
    if (!held.empty()) Release(dice.Among(held));
}

void Monkey::Click() {
    MoveTo(SomePoint());
    Wait(dice.Between(0, 3));
    ClickAgain();
}

void Monkey::LeaveWindow() {
    Note("the mouse leaves the window");
    Input::Post(Input::MouseLeave{});
}

void Monkey::ClickAgain() {
    // Of 56 clicks, on average 52 are left, 3 right and 1 middle.
    Tap(!dice.OneIn(14) ? MouseButton::Left : dice.OneIn(4) ? MouseButton::Middle : MouseButton::Right);
}

void Monkey::Drag() {
    MoveTo(SomePoint());
    Press(MouseButton::Left);
    const int steps = dice.Between(5, 40);
    // Drawn once for the whole drag, which therefore goes in a straight line. Nothing keeps it on
    // the screen: 40 steps of 100 end 4000 away.
    const Vector2 step = dice.Around(dice.OneIn(3) ? 100 : 15);
    for (int i = 0; i < steps; ++i) {
        Wait(1);
        MoveTo(pointer + step);
    }
    if (!dice.OneIn(4)) Release(MouseButton::Left);  // or it is held during what follows
}

void Monkey::TurnWheel() {
    const Vector2 notches = dice.OneIn(4) ? dice.Around(20) : Vector2(0, dice.OneIn(2) ? 1 : -1);
    for (int turns = dice.Between(1, 5); turns > 0; --turns) {
        Note(Format("wheel {0}", notches.y));
        Input::Post(Input::WheelTurn{notches});
        Wait(dice.Between(0, 3));
    }
}

void Monkey::TiltStick() {
    const PadStick stick = dice.OneIn(3) ? PadStick::RightStick : PadStick::LeftStick;
    // One time in three the stick goes back to the centre. Otherwise both axes are drawn apart, so
    // the tilt can be as long as 1.41. It stays until another move or LetGo.
    const Vector2 to = dice.OneIn(3) ? Vector2() : dice.Around(1);
    Note(Format("tilt {0} {1} {2}", NameOf(stick), to.x, to.y));
    Input::Post(Input::StickMove{stick, to, pad});
}

/// A tap, a swipe, or either with several fingers.
void Monkey::Touch() {
    struct Finger {
        Vector2 at, step;
    };
    std::vector<Finger> fingers(dice.OneIn(3) ? dice.Between(2, 3) : 1);
    for (Finger& finger : fingers) finger = {SomePoint(), dice.Around(20)};
    // Reports all fingers in one phase, then runs a frame. Numbers start at 0 each time, so a
    // finger keeps its own from phase to phase. Moves aren't noted, which spares the trail.
    const auto report = [&](TouchPhase phase) {
        for (int id = 0; Finger & finger : fingers) {
            if (phase == TouchPhase::Moved)
                finger.at += finger.step;
            else
                Note(Format("touch {0} {1} {2} {3}", id, NameOf(phase), finger.at.x, finger.at.y));
            Input::Post(Input::TouchChange{id++, phase, finger.at});
        }
        Wait(1);
    };
    report(TouchPhase::Began);
    Wait(dice.Between(0, 8));
    // No steps make it a tap. The end is posted in either case, so unlike a button, a finger is
    // never left down for LetGo.
    for (int steps = dice.OneIn(2) ? 0 : dice.Between(5, 25); steps > 0; --steps) report(TouchPhase::Moved);
    report(TouchPhase::Ended);
}

/// What happens to a player, more than what a player does.
void Monkey::Mishap() {
    switch (dice.Between(0, 5)) {
        case 0: Note("the focus is lost"); return LetGo();
        case 1:
            Note("another pad");
            // Must come before the change of number: Release posts with the current pad, and a
            // button pressed on pad 0 would otherwise be released on pad 1.
            LetGo();
            if (dice.OneIn(2)) Input::Post(Input::Unplug{Input::Device::Pad, pad});
            pad = 1 - pad;
            return;
        case 2: Note("the pad's cable slips"); return Input::Post(Input::Unplug{Input::Device::Pad, pad});
        case 3: {
            const std::int64_t date = dice.Date();
            Note(Format("the clock is set to {0}", date));
            return Clock::SetDate(date);
        }
        case 4:
            Note("the window's close button");
            application.Quit();
            // Ends at once if the application has quit; if not, Escape follows three times out of
            // four.
            Wait(dice.Between(0, 60));
            if (!dice.OneIn(4)) Cancel();
            return;
        // As long as twenty frames at 60 a second.
        default: Note("a long frame"); return RunFrame(1.0f / 3);
    }
}

// What it reaches for.

Key Monkey::SomeKey() {
    using enum Key;
    constexpr Key steering[] = {Enter,     Enter,     Space,      UpArrow,   DownArrow,
                                DownArrow, LeftArrow, RightArrow, RightArrow};
    constexpr Key others[] = {Escape, Escape, Escape,   H, L, A, S, Backspace, LeftCtrl, Home, End, M, M, M,
                              Tab,    PageUp, PageDown, K, O, T, J, Q,         E,        B,    Z,   X};
    // Any key at all, except the one with the value 0. The lists below serve the other eleven
    // times of twelve, so Enter comes about once in 7 keys and Escape once in 28.
    if (dice.OneIn(12)) return static_cast<Key>(dice.Between(1, keyCount - 1));
    return dice.OneIn(3) ? dice.Among(others) : dice.Among(steering);
}

PadButton Monkey::SomePadButton() {
    using enum PadButton;
    constexpr PadButton steering[] = {A, A, Up, Down, Left, Right};
    // The half that isn't steering reaches up to RightTrigger; a button placed after it in the
    // enum would not be drawn here.
    return dice.OneIn(2) ? dice.Among(steering)
                         : static_cast<PadButton>(dice.Between(0, static_cast<int>(RightTrigger)));
}

Input::Button Monkey::SomeButton() {
    switch (dice.Between(0, 2)) {
        case 0: return SomeKey();
        case 1: return SomePadButton();
        default: return dice.OneIn(3) ? MouseButton::Right : MouseButton::Left;
    }
}

/// Mostly on something that can be hit just now; otherwise anywhere, also beside the screen.
Vector2 Monkey::SomePoint() {
    const Rect screen{0, 0, Screen::Size().x, Screen::Size().y};
    // One time in six no targets are gathered, and the point falls through to the last line.
    const bool aims = !dice.OneIn(6);
    std::vector<Graphic*> targets;
    for (const DisplayList::Entry& entry : DisplayList::Entries())
        if (aims && entry.graphic->raycastTarget) targets.push_back(entry.graphic);
    for (int tries = 0; tries < 12 && !targets.empty(); ++tries) {
        Graphic& target = *dice.Among(targets);
        const Rect rect = target.GetRect();
        // Between 0.05 and 0.95 of the width and height, which keeps off the very edges.
        const Vector2 part = Vector2(0.5f, 0.5f) + dice.Around(0.45f);
        const Vector3 world =
            target.transform->ToWorld({rect.x + rect.width * part.x, rect.y + rect.height * part.y, 0});
        const Vector2 point = CanvasToScreen({world.x, world.y});
        // A point counts only if the topmost hit is the target's own object, so a covered one is
        // tried again elsewhere, up to 12 times in all.
        if (screen.Contains(point) && Raycaster::HitTest(point).object.Get() == &*target.gameObject)
            return point;
    }
    // Reaches from -0.03 to 1.03 of the screen: with a width of 1920, up to about 58 beyond either
    // side.
    return Screen::Size() * (Vector2(0.5f, 0.5f) + dice.Around(0.53f));
}

// Its fingers.

void Monkey::Tap(Input::Button button) {
    Press(button);
    // With 0 frames, press and release reach the game without a frame between them.
    Wait(dice.OneIn(4) ? dice.Between(0, 4) : dice.Between(5, 9));
    // May nest further, each level one time in eight, and the inner button is up before the outer
    // one.
    if (dice.OneIn(8)) Tap(SomeButton());  // before the first is up
    Release(button);
}

void Monkey::Press(Input::Button button) {
    Note("press " + Spell(button));
    // A button is listed once however often it is pressed, so one Release clears it. The press
    // itself is posted each time.
    if (std::ranges::find(held, button) == held.end()) held.push_back(button);
    Input::Post(Input::Press{button, pad});
}

void Monkey::Release(Input::Button button) {
    Note("release " + Spell(button));
    std::erase(held, button);
    Input::Post(Input::Release{button, pad});
}

void Monkey::MoveTo(Vector2 point) {
    // Looked up before the move is posted, so the trail names what lay under the point at that
    // moment.
    const auto hit = Raycaster::HitTest(point).object;
    Note(Format("move {0} {1}  # {2}", point.x, point.y, hit ? hit->name : "nothing"));
    // Also remembers the place, from which the next step of a drag goes on.
    Input::Post(Input::MouseMove{pointer = point});
}

// Runs nothing once the application has quit, so a gesture under way then finishes without further
// frames.
void Monkey::Wait(int frames) {
    while (frames-- > 0 && !application.HasQuit()) RunFrame(frameSeconds);
}

}  // namespace mirelane::soak
