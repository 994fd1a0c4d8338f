/*
 * Asks a question in three labels and reports the answer once through a callback. Open stores the
 * callback, picks the texts by mode and turns on key reading; Update then sends either key to
 * Close. Close calls back and destroys the whole game object, so one dialog serves one question.
 */
#include "game/debug/debug_confirm_dialog.h"

#include <array>
#include <utility>

#include "game/core/input_command_map.h"

namespace mirelane {
namespace {

const Registered<DebugConfirmDialog> registeredDebugConfirmDialog;

struct DebugDialogTexts {
    const char *first, *second, *third;
};
constexpr std::array<DebugDialogTexts, 2> textsOfModes{{
    {"Apply the changes?", "Enter: apply", "Esc: not yet"},
    {"Drop the changes?", "Enter: drop", "Esc: keep"},
}};

}  // namespace

void DebugConfirmDialog::Describe(Description& d) {
    d.Field("firstLabel", &DebugConfirmDialog::firstLabel);
    d.Field("secondLabel", &DebugConfirmDialog::secondLabel);
    d.Field("thirdLabel", &DebugConfirmDialog::thirdLabel);
}

void DebugConfirmDialog::Open(int mode, std::function<void(bool)> callback) {
    answered = std::move(callback);
    if (mode >= 0 && mode < std::ssize(textsOfModes)) {
        const DebugDialogTexts& texts = textsOfModes[static_cast<std::size_t>(mode)];
        firstLabel->SetText(texts.first);
        secondLabel->SetText(texts.second);
        thirdLabel->SetText(texts.third);
    }
    isOpen = true;
    gameObject->SetActive(true);
}

void DebugConfirmDialog::Close(bool answer) {
    // The member is emptied before the call. When both keys are pressed in one frame, the second
    // Close finds no callback, and only the first answer, yes, counts.
    if (const auto callback = std::exchange(answered, {})) callback(answer);
    Destroy(gameObject);
}

void DebugConfirmDialog::Update() {
    if (!isOpen) return;
    if (InputCommandMap::IsPressed(InputCommandId::Confirm)) OnConfirm();
    if (InputCommandMap::IsPressed(InputCommandId::Cancel)) OnCancel();
}

}  // namespace mirelane
