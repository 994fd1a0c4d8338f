/*
 * Fills the texts from the scene's description and refuses a list that is too short.
 */
#include "game/foundation/utilities/text_slot_list.h"

#include "engine/prefab/description.h"

namespace mirelane {

static const Registered<TextSlotList> registeredTextSlotList;

void TextSlotList::Validate() const {
    // Eight texts raise the error, nine pass.
    if (texts.size() < leastCount) throw ArgumentError(ToText() + " has too few texts");
}

void TextSlotList::Describe(Description& v) { v.Field("texts", &TextSlotList::texts); }

}  // namespace mirelane
