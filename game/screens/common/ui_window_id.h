#pragma once

#include "game/foundation/utilities/enum_text.h"

namespace mirelane {

/// No windows, but the system variables: first one for each scene that was seen, then what the screens keep.
/// Those of later scenes follow behind the last mark of the lore (see schedule_name_table.h).
// clang-format off
enum class UiWindowId {
    Mira1, Mira2, Mira3, Mira4, Mira5,
    Teo1, Teo2, Teo3, Teo4,
    Oda1, Oda2, Oda3, Oda4,
    Brann1, Brann2, Brann3, Brann4,
    Ilse1, Ilse2, Ilse3, Ilse4,
    Pim1, Pim2, Pim3, Pim4,
    MiraBirthday, LanternNight, TeoBirthday, OdaBirthday, BrannBirthday, IlseBirthday, PimBirthday,
    MiraYearOn, TeoYearOn, OdaYearOn, BrannYearOn, IlseYearOn, PimYearOn,
    NewYear, IceBreaks, Heron, Evening, Morning,

    FirstRoutine = 43, FirstBirthday = 50, FirstSpecialDay = 56,
    CardVariable = 60, CardValue, LanguageChosen, ThemeName, FirstLoreMark,
};
// clang-format on

using UiWindowIdText = EnumText<UiWindowId, 252>;

}  // namespace mirelane
