#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/prefab/description.h"
#include "engine/scene/component.h"
#include "game/foundation/prelude.h"
#include "game/platform/i_async_progress.h"

namespace mirelane {

/// The keys of the texts that stand first in the game's text tables.
class SystemTexts final : public Component, public IAsyncProgress {
public:
    std::vector<std::string> keys;

    /// -1, which no text has, for an empty key; an unknown one is logged as well.
    std::int32_t FindTextId(std::string_view key) override {
        const auto found = std::ranges::find(keys, key);
        if (found != keys.end()) return static_cast<std::int32_t>(found - keys.begin());
        if (!key.empty()) Log::Error("there is no text with the key " + std::string(key), this);
        return -1;
    }

    static void Describe(auto& v) { v.Field("keys", &SystemTexts::keys); }
};

static const Registered<SystemTexts> registeredSystemTexts;

}  // namespace mirelane
