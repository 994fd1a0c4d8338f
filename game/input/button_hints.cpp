/*
 * Replaces the button marks in a text by names or, for pads, by numbered picture tags. Fill walks
 * through the text and hands the pad half of each mark to NamesOnPad, which prefers a glyph from
 * the store's client and falls back on a fixed name. The glyphs found on the way collect in a
 * member, so Pictures belongs to the latest Fill and has to be asked after it.
 */
#include "game/input/button_hints.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/base/enum_names.h"
#include "engine/base/text.h"
#include "game/input/controller_glyph_cache.h"
#include "game/input/steam_input_controller.h"
#include "game/platform/steam/steam_launch_bootstrap.h"

namespace mirelane {
namespace {

/// As the players' actions have them.
constexpr std::pair<std::string_view, std::string_view> padNames[]{
    {"South", "A"},
    {"East", "B"},
    {"West", "X"},
    {"North", "Y"},
    {"PreviousTab", "LB"},
    {"NextTab", "RB"},
    {"Start", "Start"},
    {"ToggleBar", "Back"},
    {"RightThumb", "RS"},
    {"Jump", "X"},
    {"RightStick", "RS ↑ ↓"},
};

/// Null without the client, and for what it has no picture of.
Owned<Texture> FindGlyph(std::string_view button) {
    if (!SteamLaunchBootstrap::IsSteamEnabled()) return {};
    using Action = SteamInputController::Action;
    // The first action that lists the button decides. If the cache has no picture for that one, no
    // other is tried and the caller writes the name.
    for (const auto& [name, number] : MembersOf<Action>())
        if (std::ranges::count(SteamInputController::GetActionNames(static_cast<Action>(number)), button) > 0)
            return ControllerGlyphCache::GetGlyphForAction(name, 0);
    return {};
}

}  // namespace

std::string ButtonHints::Fill(std::string_view text, bool forPad) {
    glyphs.clear();
    std::string filled;
    while (!text.empty()) {
        // In "{Enter|South}" these are 0, 6 and 12, so the keyboard gets the five characters from
        // 1 and the pad the five from 7.
        const std::size_t begin = text.find('{'), middle = text.find('|', begin), end = text.find('}', begin);
        filled += text.substr(0, begin);
        if (begin == text.npos) break;
        // Also true without any bar, as npos is greater than every position. Only the brace itself
        // is copied and passed over, so a proper mark further on is still found.
        if (end == text.npos || middle > end) {  // braces of another kind
            filled += '{';
            text.remove_prefix(begin + 1);
            continue;
        }
        if (forPad)
            filled += NamesOnPad(text.substr(middle + 1, end - middle - 1));
        else
            filled += text.substr(begin + 1, middle - begin - 1);
        text.remove_prefix(end + 1);
    }
    return filled;
}

std::string ButtonHints::NamesOnPad(std::string_view buttons) {
    std::string names;
    for (const auto part : buttons | std::views::split(' ')) {
        const std::string_view button(part.begin(), part.end());
        if (!names.empty()) names += ' ';
        if (auto texture = FindGlyph(button)) {
            // Taken before the glyph is added, so the number is the picture's index in Pictures():
            // the first tag is 0.
            names += Format("<picture={0}>", glyphs.size());
            const Vector2 size{static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
            auto sprite = MakeOwned<Sprite>(texture, Rect{0, 0, size.x, size.y}, Vector2(0, 0));
            glyphs.push_back({std::move(texture), std::move(sprite)});
        } else {
            const auto name =
                std::ranges::find(padNames, button, [](const auto& entry) { return entry.first; });
            // Reached only without a picture, so a button missing from padNames may pass with the
            // client and throw without it.
            if (name == std::end(padNames)) throw ArgumentError("no pad has " + std::string(button));
            names += name->second;
        }
    }
    return names;
}

std::vector<Ref<Sprite>> ButtonHints::Pictures() const {
    std::vector<Ref<Sprite>> pictures;
    for (const auto& glyph : glyphs) pictures.push_back(glyph.sprite);
    return pictures;
}

}  // namespace mirelane
