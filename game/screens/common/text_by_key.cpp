/*
 * Writes the text of a key into whichever label its object has, and writes it again when something
 * it depends on changes. `Show` records the state that it used, and `Update` compares this with
 * the present one in each frame.
 */
#include "game/screens/common/text_by_key.h"

#include "game/core/system_api.h"
#include "game/core/system_core.h"
#include "game/input/input_manager.h"
#include "game/message/text/line_wrapper.h"
#include "game/message/text/text_label_view.h"

namespace mirelane {

static const Registered<TextByKey> registeredTextByKey;

static int TextsChange() { return With<SystemCore>(0, &SystemCore::TextsChange); }

void TextByKey::SetKey(std::string newKey) {
    key = std::move(newKey);
    // An inactive object only keeps the key; `OnEnable` shows it later.
    if (gameObject->IsActive()) Show();
}

void TextByKey::Update() {
    // A change of input device matters only to a text that names buttons.
    if (shownChange != TextsChange() || (namesButtons && shownForPad != InputManager::IsPadInUse())) Show();
}

void TextByKey::Show() {
    shownChange = TextsChange();
    shownForPad = InputManager::IsPadInUse();
    const std::string plain = SystemApi::GetTextByKey(key), text = buttons.Fill(plain, shownForPad);
    // Filling in the buttons alters only a text that names some, so a difference is the sign of
    // it.
    namesButtons = text != plain;
    if (namesButtons) RequireComponent<TextLabel>(*this)->style.pictures = buttons.Pictures();
    // The first of these that is present gets the text; the plain label comes last.
    if (const auto view = GetComponent<TextLabelView>(); view && view->label)
        view->SetText(text);
    else if (const auto rich = GetComponent<RichTextLabel>())
        rich->SetText(text);
    else if (const auto wrapper = GetComponent<LineWrapper>())
        wrapper->SetText(text);
    else
        RequireComponent<TextLabel>(*this)->SetText(text);
}

}  // namespace mirelane
