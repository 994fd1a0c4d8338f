#pragma once

#include <string>
#include <string_view>

#include "engine/base/json.h"
#include "engine/base/math.h"

namespace engine {

/// A child that a prefab tells once and places several times:
///
///     "button{n}": {"repeat": 15, "columns": 5, "step": [120, -80], ...}
///
/// `{n}` counts from 0, `{n+1}` from 1. With a list in place of the number, `{it}` is the entry whose turn it
/// is. A text that is only `{n}` or `{it}` becomes the number or the entry itself. What is repeated inside
/// counts by itself.
class Repeat {
public:
    explicit Repeat(const Json& child);
    static bool IsKey(std::string_view key) { return key == "repeat" || key == "columns" || key == "step"; }

    int Count() const { return count; }
    Json Fill(const Json& json, int index) const;
    std::string Fill(std::string_view text, int index) const;
    /// What to add to the child's position.
    Vector3 Offset(int index) const;

private:
    Json Entry(std::string_view name, int index) const;

    const Json& repeat;
    int count = 0;
    int columns = 0;  // 0 for a plain row, which steps along both axes at once
    Vector3 step;
};

}  // namespace engine
