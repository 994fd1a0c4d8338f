#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

/// A value of a content file. It remembers its place, so that whoever reads it can name the line that is
/// wrong.
class Json {
public:
    enum class Kind { Null, Bool, Number, String, Array, Object };
    using Member = std::pair<std::string, Json>;

    Json() = default;
    /// Takes standard JSON with `//` comments and trailing commas. `source` names the file in errors; what
    /// does not parse raises a FormatError "source:line:column: what was expected".
    static Json Parse(std::string_view text, std::string_view source);

    Kind Type() const { return static_cast<Kind>(value.index()); }
    bool Is(Kind kind) const { return Type() == kind; }
    int Line() const { return line; }
    /// Raises a FormatError "source:line: what".
    [[noreturn]] void Fail(std::string_view what) const;

    using Value =
        std::variant<std::monostate, bool, double, std::string, std::vector<Json>, std::vector<Member>>;
    /// Another value at the same place.
    Json With(Value other) const;
    /// What `text` means where it stands alone: a number, true, false, or else a text.
    Json Meaning(std::string_view text) const;

    // Another kind of value fails.
    bool AsBool() const;
    double AsNumber() const;
    /// A fraction, or what an int cannot hold, fails.
    std::int32_t AsInt() const;
    float AsFloat() const;
    const std::string& AsString() const;

    /// What an array holds.
    const std::vector<Json>& Items() const;
    /// What an object holds, in the file's order. No key stands twice.
    const std::vector<Member>& Members() const;
    /// The member of an object, or none.
    const Json* Find(std::string_view key) const;
    /// The member of an object; a missing one fails.
    const Json& operator[](std::string_view key) const;

private:
    friend class JsonParser;

    template <Kind kind>
    const auto& As(std::string_view expected) const;

    Value value;  // in the order of Kind
    std::shared_ptr<const std::string> source;
    int line = 0;
};

}  // namespace engine
