#pragma once

#include <cstdint>
#include <span>

namespace mirelane {

/// What a unit of compiled code does. Any higher number stops the thread, like Halt.
enum class UnitKind : std::uint16_t {
    Nul,  // ends a text literal
    IncRef,
    DecRef,
    Neg,
    Not,
    Add,
    Sub,
    Mul,
    Div,
    Mod,
    BitAnd,
    BitOr,
    BitXor,
    BitNot,
    Shl,
    Shr,
    Lt,
    Le,
    Gt,
    Ge,
    Eq,
    Ne,
    LogicalAnd,
    LogicalOr,
    Convert,
    Call,
    CallStackBuiltin,
    CallCodeBuiltin,
    Pop,
    Jump,
    JumpIfTrue,
    JumpIfFalse,
    Case,
    Load,
    LoadAddress,
    LoadImmediate,
    Nop,
    AdjustFrame,
    Reserve,
    Return,
    Store,
    StoreKeep,
    LoadIndirect,
    Halt,
    TextEnd,
    StringLiteral,
    ParamOrEnter,
};

/// What changes a unit's meaning. The types of numbers are those of declared parameters, too.
enum UnitFlag : std::uint16_t {
    NoFlags = 0,
    HasImmediate = 0x8000,   // four bytes of operand follow
    FrameRelative = 0x4000,  // a slot counts from the frame base; a parameter is declared
    ZeroFill = 0x2000,
    IntParam = 0x1000,
    FloatOp = 0x0800,
    NoResult = 0x0400,
    StringOp = 0x0200,
    CharacterUnit = 0x0080,
};

/// One piece of a script's code: an instruction, or a character of the story's text.
///
/// The code is UTF-8 text with instructions between. An instruction begins with a byte from 0xA0 to 0xBF,
/// which no character begins with: five bits and the next byte give its kind, then come two bytes of flags
/// and, when they say so, four of operand. TextEnd and StringLiteral have neither.
struct ScriptUnit {
    UnitKind kind = UnitKind::Nul;
    std::uint16_t flags = 0;
    std::int32_t operand = 0;  // of a character, its length
    std::int32_t length = 0;   // in bytes; 0 where nothing can be read

    bool Has(UnitFlag flag) const { return flags & flag; }
    bool Is(UnitKind thisKind, int theseFlags = NoFlags) const {
        return kind == thisKind && flags == theseFlags;
    }
};

/// The unit that `code` begins with. Two bytes must be there, even for a unit of one.
ScriptUnit DecodeUnit(std::span<const std::uint8_t> code);

}  // namespace mirelane
