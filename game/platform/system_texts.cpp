#include "game/platform/system_manager.h"

namespace mirelane {

/// The keys of the texts that stand first in the game's text tables.
class SystemTexts final : public Component, public IAsyncProgress {
public:
    std::vector<std::string> keys;

    /// -1 for an unknown key, which no text has.
    std::int32_t FindTextId(std::string_view key) override {
        const auto found = std::ranges::find(keys, key);
        return found == keys.end() ? -1 : static_cast<std::int32_t>(found - keys.begin());
    }

    static void Describe(auto& v) { v.Field("keys", &SystemTexts::keys); }
};

static const Registered<SystemTexts> registeredSystemTexts;

}  // namespace mirelane
