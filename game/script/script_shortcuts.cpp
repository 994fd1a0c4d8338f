#include "game/script/script_shortcuts.h"

#include <algorithm>

#include "game/script/script_interpreter.h"
#include "game/script/script_runtime.h"

namespace mirelane {
namespace {

using Kind = Shortcut::Kind;

/// Units that are quick by themselves.
constexpr struct {
    UnitKind unit;
    int flags;
    Kind shortcut;
} singleUnits[] = {
    {UnitKind::LoadImmediate, HasImmediate, Kind::Push},
    {UnitKind::LoadImmediate, HasImmediate | FloatOp, Kind::Push},
    {UnitKind::LoadAddress, HasImmediate, Kind::Push},
    {UnitKind::LoadAddress, HasImmediate | FrameRelative, Kind::Push},
    {UnitKind::Load, HasImmediate, Kind::Load},
    {UnitKind::Load, HasImmediate | FrameRelative, Kind::Load},
    {UnitKind::LoadIndirect, NoFlags, Kind::LoadIndirect},
    {UnitKind::Store, NoFlags, Kind::Store},
    {UnitKind::Pop, NoFlags, Kind::Pop},
    {UnitKind::Reserve, HasImmediate | ZeroFill, Kind::Reserve},
    {UnitKind::Jump, HasImmediate, Kind::Jump},
    {UnitKind::JumpIfTrue, HasImmediate, Kind::JumpIfTrue},
    {UnitKind::JumpIfFalse, HasImmediate, Kind::JumpIfFalse},
    {UnitKind::Call, HasImmediate, Kind::Call},
    {UnitKind::Return, NoFlags, Kind::Return},
    {UnitKind::Return, FloatOp, Kind::Return},
    {UnitKind::Return, NoResult, Kind::Return},
};

constexpr bool IsComparison(UnitKind unit) { return unit >= UnitKind::Lt && unit <= UnitKind::Ne; }

/// Of whole numbers, and known to TakeShortcuts.
constexpr bool IsOperator(const ScriptUnit& unit) {
    const bool isArithmetic = unit.kind >= UnitKind::Add && unit.kind <= UnitKind::BitXor;
    return unit.flags == NoFlags && (isArithmetic || IsComparison(unit.kind));
}

/// For the units that `code` begins with.
Shortcut FindShortcut(std::span<const std::uint8_t> code) {
    const auto ahead = [&](std::size_t bytes) {
        return DecodeUnit(code.subspan(std::min(bytes, code.size())));
    };
    const ScriptUnit unit = ahead(0), next = ahead(8);
    Shortcut found{Kind::None, static_cast<std::uint8_t>(unit.kind), unit.Has(FrameRelative), unit.operand};
    const auto findOperator = [&](const ScriptUnit& operation, Kind kind) {
        if (!IsOperator(operation)) return;
        found.kind = kind;
        found.detail = static_cast<std::uint8_t>(operation.kind);
    };

    findOperator(unit, Kind::OnStack);
    if (IsComparison(unit.kind) && unit.flags == StringOp) found.kind = Kind::OnTexts;
    const auto single = std::ranges::find_if(
        singleUnits, [&](const auto& known) { return unit.Is(known.unit, known.flags); });
    if (single == std::end(singleUnits)) return found;
    found.kind = single->shortcut;
    if (unit.kind == UnitKind::Return) found.detail = !unit.Has(NoResult);
    if (unit.kind == UnitKind::LoadImmediate) findOperator(next, Kind::OnValue);
    if (unit.kind == UnitKind::Load) findOperator(next, Kind::OnSlot);
    if (unit.kind == UnitKind::Load && next.Is(UnitKind::LoadImmediate, HasImmediate))
        findOperator(ahead(16), Kind::OnBoth);
    if (unit.kind == UnitKind::LoadAddress && next.Is(UnitKind::IncRef) && ahead(12).Is(UnitKind::Pop))
        found.kind = Kind::Count;
    return found;
}

/// Whether all that it declares are its arguments, one slot for each. A text could have brought its block.
bool HasPlainArguments(const ScriptFunction& function) {
    auto offset = -3 - static_cast<std::int32_t>(function.params.size());
    return function.params.size() <= UINT8_MAX &&
           std::ranges::all_of(function.params, [&](const auto& param) {
               return param.kind != ScriptParamRecord::Kind::String && param.offset == offset++;
           });
}

std::int32_t SlotOf(const Shortcut& variable, std::int32_t frameBase) {
    return variable.isFrameRelative ? WrapAdd(variable.operand, frameBase) : variable.operand;
}

}  // namespace

std::vector<Shortcut> FindShortcuts(std::span<const std::uint8_t> code,
                                    std::span<const ScriptFunction> functions) {
    std::vector<Shortcut> shortcuts(code.size() + 1);
    std::size_t textEnd = code.size();  // the next 0 byte
    for (std::size_t i = code.size(); i-- > 0;) {
        if (code[i] == 0) textEnd = i;
        if (code[i] != 0xA0) continue;  // none of the units in question begins with anything else
        Shortcut found = FindShortcut(code.subspan(i));
        const bool isJump = found.kind >= Kind::Jump && found.kind <= Kind::Call;
        if (isJump && static_cast<std::size_t>(found.operand) > code.size()) found.kind = Kind::None;
        if (DecodeUnit(code.subspan(i)).Is(UnitKind::StringLiteral) && textEnd < code.size())
            found = {Kind::Literal, 0, false, static_cast<std::int32_t>(textEnd - i - 2)};
        shortcuts[i] = found;
    }
    for (const ScriptFunction& function : functions) {
        if (!HasPlainArguments(function)) continue;
        shortcuts[static_cast<std::size_t>(function.start)] = {
            Kind::Enter, static_cast<std::uint8_t>(function.params.size()), false, function.body};
    }
    return shortcuts;
}

void ScriptInterpreter::Leave(const Shortcut* next, std::int32_t top, std::int32_t base) {
    code.position = static_cast<std::int32_t>(next - code.image->Shortcuts().data());
    stack.SetTop(top);
    frameBase = base;
}

// Where the loop lies in memory makes a third of its speed.
[[gnu::aligned(64)]] void ScriptInterpreter::TakeShortcuts() {
    if (!code.image || owner.jumpListener) return;
    const auto has = [](const auto& list, std::int32_t i) {
        return static_cast<std::size_t>(i) < list.size();
    };
    const auto shortcuts = code.image->Shortcuts();
    if (!has(shortcuts, code.position)) return;

    // What the thread's own fields say, while nobody else can look at them.
    const Shortcut* const start = shortcuts.data();
    const Shortcut* next = start + code.position;
    std::int32_t top = stack.Top(), base = frameBase;
    const auto slots = stack.Slots();
    // The stack has been as high as this, so that up to here a push needs no further care.
    const std::int32_t room = stack.HighWater();

    for (;;) {
        const std::int32_t operand = next->operand;
        const auto operation = static_cast<UnitKind>(next->detail);
        std::int32_t left, right, result, slot;
        switch (next->kind) {
            case Kind::Push:
                slot = SlotOf(*next, base);
                if (top >= room) return Leave(next, top, base);
                slots[top++] = slot;
                next += 8;
                continue;
            case Kind::Load:
                slot = SlotOf(*next, base);
                if (top >= room || !has(slots, slot)) return Leave(next, top, base);
                slots[top++] = slots[slot];
                next += 8;
                continue;
            case Kind::LoadIndirect:
                if (top < 1 || !has(slots, slots[top - 1])) return Leave(next, top, base);
                slots[top - 1] = slots[slots[top - 1]];
                next += 4;
                continue;
            case Kind::Store:
                if (top < 2 || !has(slots, slots[top - 2])) return Leave(next, top, base);
                slots[slots[top - 2]] = slots[top - 1];
                top -= 2;
                next += 4;
                continue;
            case Kind::Pop:
                if (top < 1) return Leave(next, top, base);
                --top;
                next += 4;
                continue;
            case Kind::Reserve:
                if (operand < 0 || operand > room - top) return Leave(next, top, base);
                for (const std::int32_t end = top + operand; top < end; ++top) slots[top] = 0;
                next += 8;
                continue;
            case Kind::Count:
                slot = SlotOf(*next, base);
                if (top >= room || !has(slots, slot)) return Leave(next, top, base);
                slots[slot] = WrapAdd(slots[slot], 1);
                next += 16;
                continue;

            case Kind::Jump:
                next = start + operand;
                if (--jumpsLeft <= 0) return Leave(next, top, base);
                continue;
            case Kind::JumpIfTrue:
            case Kind::JumpIfFalse:
                if (top < 1) return Leave(next, top, base);
                if ((slots[--top] != 0) != (next->kind == Kind::JumpIfTrue)) {
                    next += 8;
                    continue;
                }
                next = start + operand;
                if (--jumpsLeft <= 0) return Leave(next, top, base);
                continue;

            case Kind::Call:
                if (top + 2 > room) return Leave(next, top, base);
                slots[top++] = base;
                slots[top++] = static_cast<std::int32_t>(next - start) + 8;
                base = top;
                next = start + operand;
                if (--jumpsLeft <= 0) return Leave(next, top, base);
                continue;
            case Kind::Enter: {
                const std::int32_t count = next->detail;
                if (base < count + 3 || base > top || top + count + 3 > room) return Leave(next, top, base);
                for (std::int32_t i = base - 3 - count; i < base - 3; ++i) slots[top++] = slots[i];
                slots[top++] = count;
                slots[top++] = base;
                slots[top++] = operand;
                base = top;
                next = start + operand;
                continue;
            }
            case Kind::Return: {
                // From the function's frame to that of its call, and on to the caller's.
                if (top < 1 || base < 3 || base > top) return Leave(next, top, base);
                const std::int32_t call = slots[base - 2];
                if (call < 3 || call > base) return Leave(next, top, base);
                const std::int32_t arguments = WrapSubtract(call - 3, slots[call - 3]),
                                   target = slots[call - 1];
                if (arguments < 0 || arguments >= call || !has(shortcuts, target))
                    return Leave(next, top, base);
                result = slots[top - 1];
                base = slots[call - 2];
                top = arguments;
                if (next->detail) slots[top++] = result;
                next = start + target;
                if (--jumpsLeft <= 0) return Leave(next, top, base);
                continue;
            }

            case Kind::OnStack:
                if (top < 2) return Leave(next, top, base);
                right = slots[--top];
                left = slots[top - 1];
                next += 4;
                break;
            case Kind::OnValue:
                if (top < 1 || top >= room) return Leave(next, top, base);
                right = operand;
                left = slots[top - 1];
                next += 12;
                break;
            case Kind::OnSlot:
                slot = SlotOf(*next, base);
                if (top < 1 || top >= room || !has(slots, slot)) return Leave(next, top, base);
                right = slots[slot];
                left = slots[top - 1];
                next += 12;
                break;
            case Kind::OnBoth:
                slot = SlotOf(*next, base);
                if (top + 2 > room || !has(slots, slot)) return Leave(next, top, base);
                right = next[8].operand;
                left = slots[slot];
                ++top;
                next += 20;
                break;
            case Kind::OnTexts:
                // Below 0, a text lies on the stack and has to be taken off.
                if (top < 2 || slots[top - 2] < 0 || slots[top - 1] < 0) return Leave(next, top, base);
                --top;
                left = slots[top - 1] == slots[top] ? 0
                                                    : CompareTexts(code.image->LiteralAt(slots[top - 1]),
                                                                   code.image->LiteralAt(slots[top]));
                right = 0;
                next += 4;
                break;
            case Kind::Literal:
            case Kind::None: return Leave(next, top, base);
            default: __builtin_unreachable();
        }

        bool holds = false;
        switch (operation) {
            case UnitKind::Add: slots[top - 1] = WrapAdd(left, right); continue;
            case UnitKind::Sub: slots[top - 1] = WrapSubtract(left, right); continue;
            case UnitKind::Mul: slots[top - 1] = WrapMultiply(left, right); continue;
            case UnitKind::Div: slots[top - 1] = WrapDivide(left, right == 0 ? 1 : right); continue;
            case UnitKind::Mod: slots[top - 1] = WrapRemainder(left, right == 0 ? 1 : right); continue;
            case UnitKind::BitAnd: slots[top - 1] = left & right; continue;
            case UnitKind::BitOr: slots[top - 1] = left | right; continue;
            case UnitKind::BitXor: slots[top - 1] = left ^ right; continue;
            case UnitKind::Lt: holds = left < right; break;
            case UnitKind::Le: holds = left <= right; break;
            case UnitKind::Gt: holds = left > right; break;
            case UnitKind::Ge: holds = left >= right; break;
            case UnitKind::Eq: holds = left == right; break;
            case UnitKind::Ne: holds = left != right; break;
            default: __builtin_unreachable();
        }
        if (next->kind == Kind::JumpIfTrue || next->kind == Kind::JumpIfFalse) {
            --top;
            if (holds != (next->kind == Kind::JumpIfTrue)) {
                next += 8;
                continue;
            }
            next = start + next->operand;
            if (--jumpsLeft <= 0) return Leave(next, top, base);
        } else {
            slots[top - 1] = holds;
        }
    }
}

}  // namespace mirelane
