#include "game/screens/text_by_key.h"

#include "game/core/system_api.h"

namespace mirelane {

static const Registered<TextByKey> registered;

void TextByKey::OnEnable() { RequireComponent<TextLabel>(*this)->SetText(SystemApi::GetTextByKey(key)); }

}  // namespace mirelane
