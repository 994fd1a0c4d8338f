#pragma once

#include <string_view>

/// Languages as saved settings and the store know them.
namespace engine::Language {

inline constexpr int unknown = 43;

/// The number of the language that the player's system speaks.
int OfSystem();
/// The same for a locale such as "ja_JP.UTF-8".
int OfLocale(std::string_view locale);
/// What the store client calls it; "english" for an unknown one.
std::string_view StoreName(int number);

}  // namespace engine::Language
