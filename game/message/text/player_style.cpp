#include "game/message/text/player_style.h"

#include "game/core/game_main.h"
#include "game/foundation/parameters.h"
#include "game/resources/asset_bundle_manager.h"

namespace mirelane {

void ApplyPlayerStyle(RichTextLabel& label) {
    if (const auto font = AssetBundleManager::GetCurrentFontAsset()) label.SetFont(font);
    if (const SettingKeys* keys = GameMain::GetConfigStore()) {
        label.styleTextA = Parameters::GetString(keys->styleTextAKey);
        label.styleTextB = Parameters::GetString(keys->styleTextBKey);
    }
}

}  // namespace mirelane
