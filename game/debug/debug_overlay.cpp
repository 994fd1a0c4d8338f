/*
 * Rewrites a set of debugging texts every frame: frame rate and sizes, running loads, and input
 * with the lines logged since the last frame. The static entries forward to the single instance.
 * SetMessage and Update write to the same label, so a message lasts only until the next Update,
 * while log lines are gathered in FrameLog and shown once.
 */
#include "game/debug/debug_overlay.h"

#include <algorithm>

#include "engine/app/screen.h"
#include "engine/base/text.h"
#include "engine/input/input.h"
#include "game/input/input_manager.h"
#include "game/platform/loading_task_tracker.h"
#include "game/platform/system_manager.h"

namespace mirelane {
namespace {

const Registered<DebugOverlay> registeredDebugOverlay;

std::string PointerLines() {
    const auto& mouse = Input::Now().mouse;
    if (!mouse) return "";
    return Format("pointer {0}\nin the layout {1}\nmouse {0}\n", mouse->position,
                  mouse->position * SystemManager::GetScale());
}

}  // namespace

void DebugOverlay::Describe(Description& d) {
    d.Field("statusAnchor", &DebugOverlay::statusAnchor);
    d.Field("statusText", &DebugOverlay::statusText);
    d.Field("sparePanel", &DebugOverlay::sparePanel);
    d.Field("loadText", &DebugOverlay::loadText);
    d.Field("messagePanel", &DebugOverlay::messagePanel);
    d.Field("messageText", &DebugOverlay::messageText);
}

void DebugOverlay::SetMessage(const std::string& text) {
    if (HasInstance()) Instance()->ApplyMessage(text);
}

// An empty text hides the panel. Update writes to the label directly and so never shows or hides
// it.
void DebugOverlay::ApplyMessage(const std::string& text) {
    if (!messageText) return;
    messageText->SetText(text);
    messagePanel->gameObject->SetActive(!text.empty());
}

void DebugOverlay::AppendLog(std::string_view line) {
    if (HasInstance()) Instance()->AddLogLine(line);
}

void DebugOverlay::Awake() {
    CheckInstance();
    Require(statusAnchor, *this, "statusAnchor");
    Require(messagePanel, *this, "messagePanel");
    Require(sparePanel, *this, "sparePanel");
    Require(statusText, *this, "statusText");
    Require(loadText, *this, "loadText");
    Require(messageText, *this, "messageText");
}

void DebugOverlay::Start() {
    // It is the overlay's own rectangle that is placed here; statusAnchor only has to be present.
    if (const auto rectangle = GetComponent<RectTransform>(); rectangle && statusAnchor) {
        rectangle->SetAnchoredPosition({-960, 504});
        rectangle->SetSizeDelta({300, 36});
    }
    ApplyMessage("");
}

void DebugOverlay::Update() {
    // Advances before the texts are made, so both lines show the same spinner frame; after index 4
    // comes 0.
    indicatorFrame = (indicatorFrame + 1) % SpinnerFrames.size();
    if (statusText) statusText->SetText(StatusLine());
    // Without a tracker the label keeps its last text.
    if (loadText && LoadingTaskTracker::HasInstance()) loadText->SetText(LoadLine());
    if (messageText) messageText->SetText(InputStateText() + PointerLines() + FrameLog);
    // Cleared even when there is no label to show it, so the log can't grow without end.
    FrameLog.clear();
}

std::string DebugOverlay::StatusLine() const {
    const float seconds = GameTime::DeltaTime();
    const Vector2 screen = Screen::Size(), window = SystemManager::GetWindowSize();
    // A frame time of 0 shows 0 instead of dividing by it; 0.25 seconds shows 4.
    return Format("fps {0} [{1}] {2}\n{3} / {4}  window {5} x {6}", seconds > 0 ? ToInt(1 / seconds) : 0,
                  SystemManager::GetInfoText(), SpinnerFrames[indicatorFrame], ToInt(screen.x),
                  ToInt(screen.y), ToInt(window.x), ToInt(window.y));
}

std::string DebugOverlay::LoadLine() const {
    const auto tasks = LoadingTaskTracker::Tasks();
    // Whatever isn't a file counts as a load: five tasks with two files show 3 loads and 2 files.
    const auto files = std::ranges::count_if(tasks, &ILoadingTask::IsFile),
               others = std::ssize(tasks) - files;
    // The spinner turns only beside a count above zero, so an idle kind shows just its number.
    const auto indicator = [&](auto count) { return count > 0 ? SpinnerFrames[indicatorFrame] : ""; };
    return Format("{0}[loads {1}] {2}[files {3}] ", indicator(others), others, indicator(files), files);
}

std::string DebugOverlay::InputStateText() {
    constexpr std::array<std::string_view, 8> actions{
        "A", "B", "RightThumb", "X", "LeftShoulder", "RightShoulder", "Y", "Start"};
    std::string text = Format("sticks {0} {1} {2}\n", InputManager::GetStick0(0), InputManager::GetStick1(0),
                              InputManager::GetStick2(0));
    const auto state = [](bool on) { return on ? "on" : "off"; };
    // The first word tells whether the button is held, the second whether it counts as pressed.
    for (const std::string_view action : actions)
        text += Format("{0} {1} / {2}\n", action, state(InputManager::IsHeld(0, action)),
                       state(InputManager::IsPressed(0, action)));
    return text;
}

}  // namespace mirelane
