#pragma once

#include <string_view>

#include "game/ui/windows/window_registry.h"

// The ways between the hub, the album and their scenes. The mist is closed on all of them.
namespace mirelane::LaneWindows {

inline constexpr std::string_view hub = "hub", album = "album";
inline constexpr float mistSeconds = 0.8f;

Ref<UiPage> Open(std::string_view window, WindowRegistry::Callback built = {});
/// For when the story's screen closes: opens that window, unless the player has left for somewhere else.
WindowRegistry::Callback AfterScene(std::string_view windowAfter, WindowRegistry::Callback built = {});
/// Begins a scene afresh. When it is over that window opens.
void PlayScene(std::string_view scene, std::string_view windowAfter, WindowRegistry::Callback built = {});

}  // namespace mirelane::LaneWindows
