#pragma once

#include <string_view>

namespace engine {

// What never begins a line, and what never ends one.
inline constexpr std::u32string_view neverFirst =
    U",.!?:;)]}’”、。，．・：；？！）］｝〕〉》」』】…‥―ー々ゝゞヽヾ"
    U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ";
inline constexpr std::u32string_view neverLast = U"([{‘“（［｛〔〈《「『【";

}  // namespace engine
