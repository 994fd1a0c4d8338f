#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/foundation/byte_stream.h"
#include "game/script/script_unit.h"

namespace mirelane {

/// Puts a script's units one behind the other.
class CodeWriter {
public:
    /// A place in the code that jumps can name before it is known.
    using Label = std::size_t;

    /// The code begins with an empty text, so that a text variable of 0 is one.
    CodeWriter();

    std::int32_t Position() const { return static_cast<std::int32_t>(code.size()); }
    Label NewLabel();
    void Place(Label label) { labels[label] = Position(); }
    std::int32_t PositionOf(Label label) const { return labels[label]; }

    void Emit(UnitKind kind, std::uint32_t flags = 0);
    void Emit(UnitKind kind, std::uint32_t flags, std::int32_t operand);
    /// The operand is a place in the code.
    void EmitTo(UnitKind kind, Label target);
    /// Puts the text's place on the stack. The text itself goes behind the code.
    void EmitLiteral(const std::string& text);
    /// Story text, or what belongs to the unit before: a parameter's name, an argument.
    void EmitText(std::string_view text);
    void EmitNumber(std::int32_t number);
    /// Replaces the operand of a unit that was written before.
    void SetOperand(std::int32_t unit, std::int32_t operand);

    Bytes Finish();

private:
    Bytes code;
    std::vector<std::int32_t> labels;
    std::vector<std::pair<std::int32_t, Label>> jumps;  // units that name a label
    std::map<std::string, Label> literals;
};

}  // namespace mirelane
