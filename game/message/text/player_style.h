#pragma once

#include "game/message/text/rich_text_label.h"

namespace mirelane {

/// Gives a label the words that the player has chosen, such as a name, for the texts that follow.
void ApplyPlayerWords(RichTextLabel& label);
/// Gives a label the font of the player's language, and those words.
void ApplyPlayerStyle(RichTextLabel& label);

}  // namespace mirelane
