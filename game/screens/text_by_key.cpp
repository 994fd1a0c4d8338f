/*
 * Fetches the text whenever the component is enabled, and gives it to the label's view or, without
 * one, to the label, which must then exist.
 */
#include "game/screens/text_by_key.h"

#include "game/core/system_api.h"
#include "game/message/text/text_label_view.h"

namespace mirelane {

static const Registered<TextByKey> registeredTextByKey;

void TextByKey::OnEnable() {
    const std::string text = SystemApi::GetTextByKey(key);
    if (const auto view = GetComponent<TextLabelView>())
        view->SetText(text);
    else
        RequireComponent<TextLabel>(*this)->SetText(text);
}

}  // namespace mirelane
