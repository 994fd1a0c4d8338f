/*
 * Sorts the units at a code position into a shortcut and runs such shortcuts in one tight loop.
 * FindShortcut tells function entries, texts and rows of units apart. TakeShortcuts walks the
 * image's table of shortcuts, has entries filled in when it first meets them, and keeps position,
 * stack top and frame base in local variables. Leave writes these back whenever the interpreter
 * has to go on. Functions entered in the loop are noted briefly in quickFrames, until SettleFrames
 * makes full frames of them.
 */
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
    // Both ranges rest on the order of UnitKind. Whatever lies in them needs a case in the
    // operator switch of TakeShortcuts, whose default is declared unreachable.
    const bool isArithmetic = unit.kind >= UnitKind::Add && unit.kind <= UnitKind::BitXor;
    return unit.flags == NoFlags && (isArithmetic || IsComparison(unit.kind));
}

constexpr bool ComparesTexts(const ScriptUnit& unit) {
    return IsComparison(unit.kind) && unit.flags == StringOp;
}

/// Among the units that compute and jump.
Shortcut FindRow(const ScriptImage& script, std::int32_t position) {
    // Counts in bytes. A unit with an operand takes 8 and a plain operator 4, so the operator
    // behind a variable and a value stands 16 bytes on.
    const auto ahead = [&](std::int32_t bytes) { return script.UnitAt(position + bytes); };
    const ScriptUnit unit = ahead(0), next = ahead(unit.length);
    Shortcut found{Kind::None, 0, unit.Has(FrameRelative), unit.operand};
    const auto fold = [&](Kind kind, const ScriptUnit& operation) {
        found.kind = kind;
        found.detail = static_cast<std::uint8_t>(operation.kind);
        return found;
    };

    // Has to come before IsOperator, which would take the Add alone.
    if (unit.Is(UnitKind::Add) && next.Is(UnitKind::LoadIndirect)) return {Kind::LoadElement};
    if (IsOperator(unit)) return fold(Kind::OnStack, unit);
    if (ComparesTexts(unit)) return fold(Kind::OnTexts, unit);
    const auto single = std::ranges::find_if(
        singleUnits, [&](const auto& known) { return unit.Is(known.unit, known.flags); });
    // A unit that is not in the table keeps None, so the loop leaves it to the interpreter.
    if (single == std::end(singleUnits)) return found;
    found.kind = single->shortcut;

    // A longer row now replaces the single unit's kind. The operand stays that of the first unit:
    // loading 5 before a Sub becomes OnValue with operand 5 and detail Sub.
    if (unit.kind == UnitKind::LoadImmediate && IsOperator(next)) return fold(Kind::OnValue, next);
    if (unit.kind == UnitKind::LoadImmediate && ComparesTexts(next)) return fold(Kind::OnLiteral, next);
    if (unit.kind == UnitKind::Load && IsOperator(next)) return fold(Kind::OnSlot, next);
    if (unit.kind == UnitKind::Load && next.Is(UnitKind::LoadImmediate, HasImmediate) &&
        IsOperator(ahead(16))) {
        // The row's own operand is the variable's slot, which leaves no room for the value.
        // TakeShortcuts reads it from the entry 8 places on without looking at that entry's kind,
        // so it must be filled by now.
        script.ShortcutAt(static_cast<std::size_t>(position) + 8);  // the value is taken from there
        return fold(Kind::OnBoth, ahead(16));
    }
    // 8 bytes of address and 4 of IncRef put the Pop at 12. The whole row is 16 bytes long.
    if (unit.kind == UnitKind::LoadAddress && next.Is(UnitKind::IncRef) && ahead(12).Is(UnitKind::Pop))
        found.kind = Kind::Count;
    if (unit.kind == UnitKind::Return) found.detail = !unit.Has(NoResult);
    const bool isJump = found.kind >= Kind::Jump && found.kind <= Kind::Call;
    // The loop jumps to the operand without a check of its own. A negative target becomes a huge
    // number here and is refused like one beyond the code; one equal to the code's size passes.
    if (isJump && static_cast<std::size_t>(found.operand) > script.Code().size()) found.kind = Kind::None;
    return found;
}

/// Only where all that the function declares are its arguments, one slot for each. A text could have brought
/// its block.
Shortcut FindEnter(const std::optional<ScriptFunction>& function) {
    // The count has to fit into detail, which is a single byte.
    if (!function || function->params.records.size() > UINT8_MAX) return {Kind::None};
    const auto count = static_cast<std::uint8_t>(function->params.records.size());
    // Below its base, an entered function has the copies of its arguments, then three slots that
    // Return needs. Two arguments must therefore be declared at -5 and -4, in this order.
    std::int32_t offset = -3 - count;
    for (const ScriptParamRecord& param : function->params.records)
        if (param.kind == ScriptParamRecord::Kind::String || param.offset != offset++) return {Kind::None};
    return {Kind::Enter, count, false, function->body};
}

// A text without a closing 0 gets no shortcut. The letter B (66) is kept as 98, its small form. An
// empty text and a first byte from 0x80 on give 0, which leaves the decision to the full
// comparison.
Shortcut FindLiteral(std::span<const std::uint8_t> text) {
    const auto end = std::ranges::find(text, 0);
    if (end == text.end()) return {Kind::None};
    const int first = text[0], initial = first >= 0x80                  ? 0
                                         : first >= 'A' && first <= 'Z' ? first - 'A' + 'a'
                                                                        : first;
    return {Kind::Literal, static_cast<std::uint8_t>(initial), false,
            static_cast<std::int32_t>(end - text.begin())};
}

/// Most texts differ in their first letters, which then decide their order. 0 when they don't tell.
int CompareInitials(std::span<const Shortcut> shortcuts, std::int32_t left, std::int32_t right) {
    const auto initial = [&](std::size_t position) {
        const bool isLiteral = position < shortcuts.size() && shortcuts[position].kind == Kind::Literal;
        return isLiteral ? int{shortcuts[position].detail} : 0;
    };
    // "Bag" and "cat" give 98 - 99 = -1 without a look at the texts. Equal letters give 0, as does
    // an entry that is not filled in yet.
    const int first = initial(static_cast<std::size_t>(left)),
              second = initial(static_cast<std::size_t>(right));
    return first != 0 && second != 0 ? first - second : 0;
}

std::int32_t SlotOf(const Shortcut& variable, std::int32_t frameBase) {
    return variable.isFrameRelative ? WrapAdd(variable.operand, frameBase) : variable.operand;
}

}  // namespace

Shortcut FindShortcut(const ScriptImage& script, std::int32_t position) {
    const ScriptUnit unit = script.UnitAt(position);
    if (unit.kind == UnitKind::ParamOrEnter) return FindEnter(script.FunctionAt(position));
    if (unit.kind == UnitKind::StringLiteral)
        return FindLiteral(script.Code().subspan(static_cast<std::size_t>(position + unit.length)));
    return FindRow(script, position);
}

// Enter notes just the function's position and its base, which spares it a copy of the parameter
// list. That copy is made here, oldest frame first to keep the nesting. With base 30, the
// parameter at offset -5 gets slot 25.
void ScriptInterpreter::SettleFrames() {
    for (const auto& [function, base] : quickFrames) {
        ScriptParamList params = code.image->FunctionAt(function)->params;
        for (ScriptParamRecord& param : params.records) param.slot = base + param.offset;  // of its copy
        frames.Push(std::move(params));
    }
    quickFrames.clear();
}

// The table is indexed by code position, so the distance from its start is the position itself.
// The high-water mark stays as it is, since no case of the loop goes above it.
void ScriptInterpreter::Leave(const Shortcut* next, std::int32_t top, std::int32_t base) {
    code.position = static_cast<std::int32_t>(next - code.image->Shortcuts().data());
    stack.SetTop(top);
    frameBase = base;
}

// Where the loop lies in memory makes a third of its speed.
[[gnu::aligned(64)]] void ScriptInterpreter::TakeShortcuts() {
    // The loop tells no listener about its jumps, so it must not run while there is one. Enter
    // does not look at declared either, which therefore has to be empty.
    if (!code.image || owner.jumpListener || jumpsLeft <= 0 || !declared.records.empty()) return;
    // A negative index turns into a huge one in the conversion, so one comparison covers both
    // ends.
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

    const auto compareLiterals = [&](std::int32_t left, std::int32_t right) __attribute__((always_inline)) {
        if (left == right) return 0;
        const int order = CompareInitials(shortcuts, left, right);
        return order != 0 ? order : CompareTexts(code.image->LiteralAt(left), code.image->LiteralAt(right));
    };

    for (;;) {
        const std::int32_t operand = next->operand;
        const auto operation = static_cast<UnitKind>(next->detail);
        std::int32_t left, right, result, slot;
        // A case makes its checks before it changes anything, because the interpreter then starts
        // again from the row's first unit. When the jumps are used up it is the other way round:
        // the work is done and next is already at the target.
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
            case Kind::LoadElement:
                if (top < 2) return Leave(next, top, base);
                slot = WrapAdd(slots[top - 2], slots[top - 1]);
                if (!has(slots, slot)) return Leave(next, top, base);
                // The sum is stored first because it may name this very slot. With 3 and 5 in
                // slots 8 and 9, the sum 8 is written to slot 8 and then loaded from there, as two
                // separate units would do.
                slots[--top - 1] = slot;
                slots[top - 1] = slots[slot];
                next += 8;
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
                // Compared with what is left, since top + operand could overflow for a large
                // operand.
                if (operand < 0 || operand > room - top) return Leave(next, top, base);
                for (const std::int32_t end = top + operand; top < end; ++top) slots[top] = 0;
                next += 8;
                continue;
            case Kind::Count:
                slot = SlotOf(*next, base);
                if (top >= room || !has(slots, slot)) return Leave(next, top, base);
                // The address goes above the top before the variable changes. If both are the same
                // slot, the address is what gets counted up, as in single steps.
                slots[top] = slot;
                slots[slot] = WrapAdd(slots[slot], 1);
                next += 16;
                continue;

            case Kind::Jump:
                next = start + operand;
                // Jumps that are taken, calls and returns each use up one of jumpsLeft, so that a
                // loop in the script gives control back.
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
                // Say two arguments are in slots 20 and 21 and their count in 22. The caller's
                // base then goes to 23, the position behind this unit to 24, and base becomes 25.
                slots[top++] = base;
                slots[top++] = static_cast<std::int32_t>(next - start) + 8;
                base = top;
                next = start + operand;
                if (--jumpsLeft <= 0) return Leave(next, top, base);
                continue;
            case Kind::Enter: {
                const std::int32_t count = next->detail;
                if (base < count + 3 || base > top || top + count + 3 > room) return Leave(next, top, base);
                // In the same example, the arguments are copied to 25 and 26. The count goes to
                // 27, the call's base 25 to 28, the body's position to 29, and base becomes 30.
                for (std::int32_t i = base - 3 - count; i < base - 3; ++i) slots[top++] = slots[i];
                slots[top++] = count;
                slots[top++] = base;
                slots[top++] = operand;
                base = top;
                quickFrames.push_back({static_cast<std::int32_t>(next - start), base});
                next = start + operand;
                continue;
            }
            case Kind::Return: {
                // From the function's frame to that of its call, and on to the caller's.
                if (top < 1 || base < 3 || base > top) return Leave(next, top, base);
                // Back from base 30: slot 28 gives the call's base 25, and slot 27 the 2 copies.
                // Slot 22 holds the count, so the arguments begin at 22 - 2 = 20. Store can
                // overwrite these slots, hence the checks before anything changes.
                const std::int32_t call = slots[base - 2];
                const std::int32_t copies = slots[base - 3];
                if (call < 3 || call > base || copies < 0 || copies > base - 3) return Leave(next, top, base);
                const std::int32_t arguments = WrapSubtract(call - 3, slots[call - 3]),
                                   target = slots[call - 1];
                if (arguments < 0 || arguments >= call || !has(shortcuts, target))
                    return Leave(next, top, base);
                // Has to be read before top drops to the first argument, whose slot the result
                // then takes.
                result = slots[top - 1];
                base = slots[call - 2];
                top = arguments;
                if (next->detail) slots[top++] = result;
                PopFrame();
                next = start + target;
                if (--jumpsLeft <= 0) return Leave(next, top, base);
                continue;
            }

            // The operator cases share the switch further down. They must leave the operands in
            // left and right, next behind the operator, and top just above the slot for the
            // result.
            case Kind::OnStack:
                if (top < 2) return Leave(next, top, base);
                right = slots[--top];
                left = slots[top - 1];
                next += 4;
                break;
            case Kind::OnValue:
                if (top < 1 || top >= room) return Leave(next, top, base);
                // The value is also written above the top, where a push and an operator would have
                // left it.
                right = slots[top] = operand;
                left = slots[top - 1];
                next += 12;
                break;
            case Kind::OnSlot:
                slot = SlotOf(*next, base);
                if (top < 1 || top >= room || !has(slots, slot)) return Leave(next, top, base);
                right = slots[top] = slots[slot];
                left = slots[top - 1];
                next += 12;
                break;
            case Kind::OnBoth:
                slot = SlotOf(*next, base);
                if (top + 2 > room || !has(slots, slot)) return Leave(next, top, base);
                left = slots[slot];
                // With top 5, a variable of 7 and a Sub of 3, the 3 goes to slot 6 and top becomes
                // 6. The result 4 then lands in slot 5, so the 7 need not be stored.
                right = slots[++top] = next[8].operand;
                next += 20;
                break;
            // Below 0, a text lies on the stack and has to be taken off.
            case Kind::OnTexts:
                if (top < 2 || slots[top - 2] < 0 || slots[top - 1] < 0) return Leave(next, top, base);
                --top;
                // The order takes the place of left and is compared with 0, so texts can use the
                // number comparisons below: -1 < 0 makes Lt hold.
                left = compareLiterals(slots[top - 1], slots[top]);
                right = 0;
                next += 4;
                break;
            case Kind::OnLiteral:
                if (top < 1 || top >= room || slots[top - 1] < 0 || operand < 0)
                    return Leave(next, top, base);
                slots[top] = operand;
                left = compareLiterals(slots[top - 1], operand);
                right = 0;
                next += 12;
                break;

            // The entry is filled in place and next stays, so the following round finds its kind
            // here.
            case Kind::Unknown: code.image->ShortcutAt(static_cast<std::size_t>(next - start)); continue;
            case Kind::Literal:
            case Kind::None: return Leave(next, top, base);
            default: __builtin_unreachable();
        }

        bool holds = false;
        switch (operation) {
            case UnitKind::Add: slots[top - 1] = WrapAdd(left, right); continue;
            case UnitKind::Sub: slots[top - 1] = WrapSubtract(left, right); continue;
            case UnitKind::Mul: slots[top - 1] = WrapMultiply(left, right); continue;
            // A divisor of 0 counts as 1: 7 divided by 0 gives 7, and Mod gives 0.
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
        // Stored even when a jump takes it off at once, so that the slot above the top looks the
        // same as after single steps.
        slots[top - 1] = holds;
        // A jump that nobody has come to yet is still Unknown. The loop then fills it in and takes
        // it as a step of its own.
        if (next->kind != Kind::JumpIfTrue && next->kind != Kind::JumpIfFalse) continue;
        --top;
        if (holds != (next->kind == Kind::JumpIfTrue)) {
            next += 8;
            continue;
        }
        next = start + next->operand;
        if (--jumpsLeft <= 0) return Leave(next, top, base);
    }
}

}  // namespace mirelane
