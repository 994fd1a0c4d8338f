#pragma once

#include "game/message/text/rich_text_label.h"

namespace mirelane {

/// Gives a label the font of the player's language, and the words that the player has chosen.
void ApplyPlayerStyle(RichTextLabel& label);

}  // namespace mirelane
