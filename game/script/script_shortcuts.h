#pragma once

#include <cstdint>

namespace mirelane {

class ScriptImage;

/// What the run loop can do quickly at one place of the code.
///
/// Most of a script's time goes into units that move whole numbers about, and those come in the same few
/// rows. A row is found when a thread first comes to it. The run loop does each in one go, without looking
/// for all that might go wrong: where something would, it leaves the row's first unit to the interpreter's
/// Step. Either way the thread ends up the same, down to what is left above the top of its stack.
struct Shortcut {
    enum class Kind : std::uint8_t {
        Unknown,
        None,
        Push,
        Load,
        LoadIndirect,
        LoadElement,  // the same, from a sum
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
        OnStack,    // is on the stack, or was just put there:
        OnValue,    // this value,
        OnSlot,     // or that of this variable.
        OnBoth,     // Its left one was as well: that of this variable, before a value.
        OnTexts,    // A comparison of texts.
        OnLiteral,  // The same, with this one on the right.
        Literal,    // Nothing to do, but a text of this length stands here.
    };

    Kind kind = Kind::Unknown;
    /// An operator's UnitKind; how many arguments a function has, or results; the small form of a literal's
    /// first letter when that is ASCII.
    std::uint8_t detail = 0;
    bool isFrameRelative = false;  // the operand is a slot that counts from the frame base
    std::int32_t operand = 0;
};

Shortcut FindShortcut(const ScriptImage& script, std::int32_t position);

}  // namespace mirelane
