/*
 * Keeps the last text given and passes it to the label's view, once the player's words have been
 * applied to the label.
 */
#include "game/message/window/message_panel_text.h"

#include "game/core/system_api.h"
#include "game/message/text/player_style.h"

namespace mirelane {

static const Registered<MessagePanelText> registeredMessagePanelText;

void MessagePanelText::Start() {
    if (text.empty()) SetText("");  // prefabs may have a sample there
}

void MessagePanelText::SetText(std::string newText) {
    text = std::move(newText);
    // The text is noted before this, so Text() stays right for a snapshot.
    if (SystemApi::IsFastForward()) return;
    ApplyPlayerWords(*view->label);
    view->SetText(text);
}

}  // namespace mirelane
