/*
 * Carries out the script calls for the player's input, for what the player may do, for name
 * entries, changes of scene, chance and the shared curve. Numbers from scripts that pick from a
 * list are checked against its length first, and others do nothing or give 0. Scene names and
 * labels become ids before they are passed on. The returned `Flow` decides whether the thread goes
 * on, ends its frame or makes the same call again.
 */
#include "game/script/builtins/control.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/core/advance_api.h"
#include "game/core/game_api.h"
#include "game/core/story/name_registry.h"
#include "game/core/system_api.h"
#include "game/foundation/crc32.h"
#include "game/input/input_manager.h"
#include "game/message/window/object_display_manager.h"

namespace mirelane {
namespace {

// clang-format off
/// The buttons in the order of their bits, the lowest first.
constexpr std::array buttonBits = [] {
    using enum InputButton;
    // The place is the bit that scripts test: Start is 1, Select 2, Up 4. A button put in between
    // would shift all that follow. The 28 buttons fit into an int.
    return std::array{Start,       Select,        Up,           Right,      Down,    Left,
                      LeftShoulder, LeftTrigger,  LeftThumb,    RightShoulder, RightTrigger, RightThumb,
                      North,       East,          South,        West,
                      PadUp,       PadRight,      PadDown,      PadLeft,
                      StickUp,     StickRight,    StickDown,    StickLeft,
                      LookUp,      LookRight,     LookDown,     LookLeft};
}();
// clang-format on

/// As that of a scene, but the filter for the scenes' names takes nothing out of it.
std::uint32_t LabelId(std::string_view label) { return Crc32::OfString(Lower(label)); }

}  // namespace

int GetInputButtons::Execute(int player, int question) {
    constexpr std::array tests{&InputManager::IsHeldButton, &InputManager::IsPressedButton,
                               &InputManager::IsRepeatButton, &InputManager::IsReleasedButton,
                               &InputManager::IsChangedButton};
    // The question picks the test by its place in the list. With Start and Up just pressed,
    // question 1 gives 1 + 4 = 5.
    if (question < 0 || question >= std::ssize(tests)) return 0;
    int bits = 0;
    for (std::size_t i = 0; i < buttonBits.size(); ++i)
        if (At(tests, question)(player, buttonBits[i])) bits |= 1 << i;
    return bits;
}

bool GetAdvanceModeActive::Execute() { return AdvanceApi::IsAdvanceModeActive(); }

void SetAdvanceOption::Execute(int option, bool disable) {
    constexpr std::array setters{&AdvanceApi::SetScriptOptionFirst,  &AdvanceApi::SetScriptOptionSecond,
                                 &AdvanceApi::SetBacklogEnabled,     &AdvanceApi::SetAutoEnabled,
                                 &AdvanceApi::SetInputEnabled,       &AdvanceApi::SetMenuWindow2Enabled,
                                 &AdvanceApi::SetMenuWindow1Enabled, &AdvanceApi::SetReturnHoldEnabled};
    // Scripts say what to disable, the setters want what is enabled, hence the negation. The order
    // of the setters is the scripts' numbering.
    if (option >= 0 && option < std::ssize(setters)) At(setters, option)(!disable);
}

void SetAdvanceMode::Execute(int mode) {
    switch (mode) {
        case 0: return AdvanceApi::StopModes(true);
        case 1: return AdvanceApi::SetInputEnabled(false);
        case 2: return AdvanceApi::SetInputEnabled(true);
    }
}

Flow SetWindowKeyLock::Execute(bool lock) {
    GameApi::SetMenuLock(lock);
    if (!SystemApi::IsFastForward()) return Flow::Next;
    GameApi::SetSkipBlocked(true);
    return Flow::EndFrame;
}

Flow StartNameEntry::Execute(int kind, const std::string& name, int value, bool flag, int mode) {
    GameApi::MarkCurrentLineRead();
    const bool unseen = SystemApi::IsFastForward();
    // In mode 1 no entry is made while the fast run lasts: the call repeats until that is over,
    // and then goes on below with the flag off.
    if (unseen && mode == 1) {
        GameApi::SetSkipBlocked(false);
        return Flow::Retry;
    }
    // Tried again until the registry accepts the entry, so the line above is marked as read at
    // each try too.
    return NameRegistry::CreateEntry(kind, name, value, flag && unseen) ? Flow::Next : Flow::Retry;
}

void ApplyRecordToSlot::Execute(int thread, const std::string& scene, const std::string& label) {
    // The label's case doesn't matter, as `LabelId` lowers it before hashing: "Door" and "door"
    // give the same id.
    if (!scene.empty()) SystemApi::ApplyRecordToSlot(thread, SystemApi::NameToId(scene), LabelId(label));
}

Flow ChangeScriptRecord::Execute(ScriptArgs& args, const std::string& scene, const std::string& label,
                                 bool clearStage) {
    GameApi::MarkCurrentLineRead();
    // Without a scene the thread stays where it is and only its frame ends; the stage isn't
    // cleared then, even if that was asked for.
    if (scene.empty()) return Flow::EndFrame;
    // The stage is emptied before the new scene is applied, so that nothing of the new one is
    // cleared with it.
    if (clearStage) {
        if (Story::objects) Story::objects->Clear();
        ObjectDisplayManager::ClearItemName(-1);
        ObjectDisplayManager::ClearItem(-1, true, true);
        ObjectDisplayManager::HideItem(-1, 0);
    }
    SystemApi::ApplyRecord(args.ThreadId(), SystemApi::NameToId(scene), LabelId(label));
    return Flow::EndFrame;
}

void SetLookAheadHold::Execute(bool hold) { GameApi::SetShadowPaused(hold); }

float RandomFloat::Execute(float, float) { return RandomRange(0.0f, 1.0f); }
int RandomInt::Execute(int, int) { return RandomRange(0, std::numeric_limits<int>::max()); }

Flow SetSharedCurve::Execute(int curve, int mode, float duration, float delay, float parameter, float) {
    IEasing easing = ValueAnimation::CreateCurve(curve, mode, 0, 1, parameter);
    // The curve runs from 0 to 1, a share of the way that fits any animation. If the first
    // alternative comes back, the shared curve is taken away instead of set.
    GameApi::SetSharedCurve(
        easing.index() == 0 ? std::nullopt : std::optional(ValueCurve(std::move(easing), duration, delay)));
    return Flow::EndFrame;
}

}  // namespace mirelane
