#pragma once

#include <string_view>

#include "game/ui/windows/window_registry.h"

// How one menu screen leads to another.
namespace mirelane {

inline constexpr int menuSortOrder = 11;
inline constexpr std::string_view startMenuWindow = "start-menu";

enum class Arrival { Pending, Built, Failed };

/// What has become of a window that was asked for. Ask in every frame until it isn't pending: one that has
/// failed is withdrawn, and the cover stays as it is.
Arrival CheckArrival(const Ref<UiPage>& window);

/// Closes a window by the name of its record, if it is open.
void CloseMenuWindow(std::string_view name);

}  // namespace mirelane
