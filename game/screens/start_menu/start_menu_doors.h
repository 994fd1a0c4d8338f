#pragma once

#include <string_view>

namespace mirelane {

/// An entry of the start menu that leads to a window.
struct StartMenuDoor {
    /// What hides the change.
    enum class Cover { Fade, Shutters, Doors, Mist };
    /// What of the theme ends while the window is open.
    enum class Stops { Nothing, Weather, WeatherAndTune };
    /// What the window has to be told before it is shown.
    enum class Kind { Plain, Options, MenuScene };

    int page, entry;
    std::string_view window;
    Cover cover;
    Stops stops = Stops::Nothing;
    Kind kind = Kind::Plain;
};

namespace StartMenuDoors {

using enum StartMenuDoor::Cover;
using enum StartMenuDoor::Stops;
using enum StartMenuDoor::Kind;

// The entries of the top page.
enum TopEntry { village, hub, boathouse, afterDark, options, porch };

inline constexpr StartMenuDoor all[]{
    {0, hub, "hub", Mist, WeatherAndTune},
    {0, options, "options", Fade, Nothing, Options},
    {0, porch, "porch", Fade},
    {1, 0, "people", Shutters, Weather},
    {1, 1, "ties", Shutters},
    {1, 2, "places", Shutters},
    {2, 0, "lore", Doors, Weather},
    {2, 1, "sea-chest", Doors, Weather},
    {2, 2, "workshop", Doors, Weather},
    {2, 3, "almanac", Doors, Weather},
    {2, 4, "songs", Doors, Weather},
    {2, 5, "postcard", Doors},
    {3, 0, "panorama", Fade},
    {3, 1, "shadows-0", Fade, WeatherAndTune, MenuScene},
};

/// Null for an entry that only changes the page.
constexpr const StartMenuDoor* Find(int page, int entry) {
    for (const StartMenuDoor& door : all)
        if (door.page == page && door.entry == entry) return &door;
    return nullptr;
}

}  // namespace StartMenuDoors

}  // namespace mirelane
