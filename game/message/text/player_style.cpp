/*
 * Fills a label's replacement words from the stored parameters and gives it the current font.
 * Without a config store both words are empty, so {A} and {B} vanish from later texts.
 */
#include "game/message/text/player_style.h"

#include "game/core/game_main.h"
#include "game/foundation/parameters.h"
#include "game/resources/asset_bundle_manager.h"

namespace mirelane {

void ApplyPlayerWords(RichTextLabel& label) {
    const SettingKeys* const keys = GameMain::GetConfigStore();
    label.styleTextA = keys ? Parameters::GetString(keys->styleTextAKey) : "";
    label.styleTextB = keys ? Parameters::GetString(keys->styleTextBKey) : "";
}

void ApplyPlayerStyle(RichTextLabel& label) {
    // SetFont converts the present text at once, still with the old words.
    if (const auto font = AssetBundleManager::GetCurrentFontAsset()) label.SetFont(font);
    ApplyPlayerWords(label);
}

}  // namespace mirelane
