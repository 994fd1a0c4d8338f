/*
 * Turns one object on and its counterpart off. Start does this once, by the bootstrap's setting
 * and not by whether the client is up; without a bootstrap the variant without the client is
 * shown.
 */
#include "game/platform/steam/steam_variant_switch.h"

namespace mirelane {

static const Registered<SteamVariantSwitch> registeredSteamVariantSwitch;

void SteamVariantSwitch::SetMode(bool steam) const {
    if (withoutSteam) withoutSteam->SetActive(!steam);
    if (withSteam) withSteam->SetActive(steam);
}

void SteamVariantSwitch::Describe(Description& d) {
    d.Field("withoutSteam", &SteamVariantSwitch::withoutSteam);
    d.Field("withSteam", &SteamVariantSwitch::withSteam);
}

}  // namespace mirelane
