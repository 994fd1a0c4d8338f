#include "game/message/window/message_panel_text.h"

#include "game/core/game_main.h"
#include "game/core/system_api.h"
#include "game/foundation/parameters.h"

namespace mirelane {

static const Registered<MessagePanelText> registeredMessagePanelText;

void TakeStyleTexts(RichTextLabel& label) {
    const SettingKeys* const keys = GameMain::GetConfigStore();
    label.styleTextA = keys ? Parameters::GetString(keys->styleTextAKey) : "";
    label.styleTextB = keys ? Parameters::GetString(keys->styleTextBKey) : "";
}

void MessagePanelText::Start() {
    if (text.empty()) SetText("");  // prefabs may have a sample there
}

void MessagePanelText::SetText(std::string newText) {
    text = std::move(newText);
    if (SystemApi::IsFastForward()) return;
    TakeStyleTexts(*view->label);
    view->SetText(text);
}

}  // namespace mirelane
