/*
 * Expands a child that is told once into its numbered copies. The constructor reads and checks the
 * settings; after that Fill makes the JSON of one copy and Offset its place, both from an index
 * below Count. The two Fill methods walk values and texts, and both ask Entry what a pair of
 * braces stands for. The object keeps a reference to the child's "repeat" value, so that JSON must
 * outlive it.
 */
#include "engine/prefab/repeat.h"

#include "engine/base/text.h"

namespace engine {
namespace {

constexpr int most = 1000;

std::string TextOf(const Json& json) {
    return json.Is(Json::Kind::Number) ? ToText(json.AsNumber()) : json.AsString();
}

}  // namespace

Repeat::Repeat(const Json& child) : repeat(child["repeat"]) {
    count = repeat.Is(Json::Kind::Array) ? static_cast<int>(repeat.Items().size()) : repeat.AsInt();
    if (count < 0 || count > most) repeat.Fail("expected at most " + std::to_string(most) + " of them");
    if (const Json* json = child.Find("columns")) {
        columns = json->AsInt();
        if (columns < 1) json->Fail("expected at least one column");
    }
    if (const Json* json = child.Find("step")) {
        const auto& axes = json->Items();
        if (axes.size() != 2 && axes.size() != 3) json->Fail("expected 2 or 3 numbers");
        step = {axes[0].AsFloat(), axes[1].AsFloat(), axes.size() == 3 ? axes[2].AsFloat() : 0};
    }
}

// With 5 columns and a step of [120, -80], index 7 is column 2 of row 1, which gives 240 and -80.
// The row also drives z.
Vector3 Repeat::Offset(int index) const {
    if (!columns) return step * static_cast<float>(index);
    const auto column = static_cast<float>(index % columns), row = static_cast<float>(index / columns);
    return step * Vector3{column, row, row};
}

Json Repeat::Fill(const Json& json, int index) const {
    switch (json.Type()) {
        case Json::Kind::String: {
            const std::string& text = json.AsString();
            // The first closing brace must be the last letter, so "{n}" passes and "{n}-{n}"
            // doesn't. At index 4 "{n+1}" becomes the number 5, but "row{n+1}" the text "row5".
            const bool isOnePlace = text.starts_with('{') && text.find('}') == text.size() - 1;
            if (!isOnePlace) return json.With(Fill(text, index));
            const Json entry = Entry(std::string_view(text).substr(1, text.size() - 2), index);
            return entry.Is(Json::Kind::Null) ? json : entry;
        }
        case Json::Kind::Array: {
            std::vector<Json> items;
            for (const Json& item : json.Items()) items.push_back(Fill(item, index));
            return json.With(std::move(items));
        }
        case Json::Kind::Object: {
            std::vector<Json::Member> members;
            for (const auto& [key, value] : json.Members()) {
                // A nested repeat keeps its key and value untouched; filling them here would use
                // up the braces meant for its own index.
                const bool countsItself = value.Is(Json::Kind::Object) && value.Find("repeat");
                members.emplace_back(countsItself ? key : Fill(key, index),
                                     countsItself || key == "repeat" ? value : Fill(value, index));
            }
            return json.With(std::move(members));
        }
        default: return json;
    }
}

std::string Repeat::Fill(std::string_view text, int index) const {
    std::string filled;
    while (true) {
        const std::size_t open = text.find('{'), close = text.find('}', open);
        // Without an opening brace the search for the closing one starts at npos and fails too, so
        // this one test ends both cases.
        if (close == text.npos) return filled.append(text);
        const Json entry = Entry(text.substr(open + 1, close - open - 1), index);
        filled.append(text.substr(0, open));
        filled.append(entry.Is(Json::Kind::Null) ? text.substr(open, close + 1 - open) : TextOf(entry));
        // Moves past what was filled in, so braces inside an inserted entry are not filled again.
        text.remove_prefix(close + 1);
    }
}

/// None for braces that mean something else.
Json Repeat::Entry(std::string_view name, int index) const {
    if (name == "it" && repeat.Is(Json::Kind::Array)) return repeat.Items()[static_cast<std::size_t>(index)];
    if (!name.starts_with('n')) return {};
    const auto shift = name.size() == 1 ? 0 : ParseInt(name.substr(1));
    // The shift is an optional, so the 0 of a plain "n" still counts as found, while a name like
    // "name" has no number after its n and yields null.
    return shift ? repeat.With(static_cast<double>(index + *shift)) : Json();
}

}  // namespace engine
