#pragma once

#include <string_view>

namespace engine {

// What never begins a line, and what never ends one.
inline constexpr std::u32string_view neverFirst =
    U",.!?:;)]}’”、。，．・：；？！）］｝〕〉》」』】…‥―ー々ゝゞヽヾ"
    U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ";
inline constexpr std::u32string_view neverLast = U"([{‘“（［｛〔〈《「『【";
// Where a reader pauses, in languages without spaces. The best place for a line to end.
inline constexpr std::u32string_view pauses = U"、。，！？：；\u3000";

}  // namespace engine
