/*
 * Looks up a place and a mask padding for the current language and applies them once at the start;
 * `Apply` can be called again for another language.
 */
#include "game/screens/common/widgets/language_placement.h"

#include "game/animation/transform_ext.h"
#include "game/platform/steam/steam_launch_bootstrap.h"
#include "game/platform/system_manager.h"
#include "game/screens/options/option_values.h"

namespace mirelane {

static const Registered<LanguagePlacement> registeredLanguagePlacement;

int LanguagePlacement::LayoutIndex(std::int32_t language) {
    constexpr int english = 1;
    const int index = OptionValues::IndexOf(language);
    // A language that the options don't list gives a negative index and would miss both lists.
    return index < 0 ? english : index;
}

void LanguagePlacement::Start() { Apply(SystemManager::GetLanguageIndex()); }

void LanguagePlacement::Apply(std::int32_t language) {
    if (!SteamLaunchBootstrap::HasInstance() || !target || !mask) return;
    const int index = LayoutIndex(language);
    // Each list is checked by itself: with three positions and four paddings, index 3 changes only
    // the padding.
    if (index < std::ssize(xPositions)) TransformExt::SetLocalPositionX(*target, At(xPositions, index));
    if (index < std::ssize(leftPaddings)) mask->padding.left = At(leftPaddings, index);
}

}  // namespace mirelane
