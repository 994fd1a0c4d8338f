#pragma once

#include "game/foundation/utilities/enum_text.h"

namespace mirelane {

/// No windows, but the system variables that the screens keep. The marks of the lore follow the last one, and
/// those of the scenes lie before and behind them all (see schedule_name_table.h).
enum class UiWindowId {
    FirstRoutine = 43,
    FirstBirthday = 50,
    FirstSpecialDay = 56,
    CardVariable = 60,
    CardValue,
    LanguageChosen,
    ThemeName,
    FirstLoreMark,
};

using UiWindowIdText = EnumText<UiWindowId, 252>;

}  // namespace mirelane
