#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace mirelane {

struct ScriptFunction;

/// What the run loop can do quickly at one place of the code.
///
/// Most of a script's time goes into units that move whole numbers about, and those come in the same few
/// rows. The rows are found when the script is loaded. The run loop does each in one go, without looking for
/// all that might go wrong: where something would, it leaves the row's first unit to the interpreter's Step.
struct Shortcut {
    enum class Kind : std::uint8_t {
        None,
        Push,
        Load,
        LoadIndirect,
        Store,
        Pop,
        Reserve,
        Count,  // a variable up by one
        Jump,
        JumpIfTrue,
        JumpIfFalse,
        Call,
        Enter,
        Return,
        // An operator whose right operand
        OnStack,  // is on the stack, or was just put there:
        OnValue,  // this value,
        OnSlot,   // or that of this variable.
        OnBoth,   // Its left one was as well: that of this variable, before a value.
        OnTexts,  // A comparison of texts.
        Literal,  // Nothing to do, but a text of this length stands here.
    };

    Kind kind = Kind::None;
    std::uint8_t detail = 0;       // an operator's UnitKind; how many arguments a function has, or results
    bool isFrameRelative = false;  // the operand is a slot that counts from the frame base
    std::int32_t operand = 0;
};

/// One for each byte of the code, and one behind it.
std::vector<Shortcut> FindShortcuts(std::span<const std::uint8_t> code,
                                    std::span<const ScriptFunction> functions);

}  // namespace mirelane
