/*
 * Maps the system's locale to a language number, and that number to the store's name, through one
 * table.
 */
#include "engine/app/language.h"

#include <algorithm>
#include <cstdlib>

namespace engine {
namespace {

struct Known {
    int number;
    std::string_view locale, storeName;
};
// The first that fits counts.
constexpr Known languages[] = {
    {22, "ja", "japanese"},    {10, "en", "english"},     {14, "fr", "french"},   {15, "de", "german"},
    {34, "es", "spanish"},     {21, "it", "italian"},     {30, "ru", "russian"},  {41, "zh_TW", "tchinese"},
    {41, "zh_HK", "tchinese"}, {41, "zh_MO", "tchinese"}, {40, "zh", "schinese"}, {23, "ko", "koreana"}};

}  // namespace

int Language::OfSystem() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* locale = std::getenv(variable); locale && *locale) return OfLocale(locale);
    return unknown;
}

int Language::OfLocale(std::string_view locale) {
    for (const Known& known : languages) {
        // Cut to the locale's length, as substr throws beyond the end. "ja_JP.UTF-8" leaves
        // "_JP.UTF-8" and fits; "eng" leaves "g" and doesn't fit "en".
        const std::string_view rest = locale.substr(std::min(known.locale.size(), locale.size()));
        if (locale.starts_with(known.locale) && (rest.empty() || rest.find_first_of("_.@") == 0))
            return known.number;
    }
    return unknown;
}

std::string_view Language::StoreName(int number) {
    for (const Known& known : languages)
        if (known.number == number) return known.storeName;
    return "english";
}

}  // namespace engine
