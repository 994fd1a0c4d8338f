/*
 * Carries out decoded units for a script thread. Step picks the action by kind and works mainly on
 * the script's stack, while StepText hands story characters to the runtime. The operators share a
 * few templates that put the result where the left operand was. Call, EnterFunction and Return
 * must agree slot by slot, since Return takes apart what the other two pushed. The bool from Step,
 * StepText and CallBuiltin says whether the thread goes on in this frame.
 */
#include <functional>
#include <ranges>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/script/script_interpreter.h"
#include "game/script/script_runtime.h"

// What each instruction does. An error on the stack ends none of them early; the run loop looks for one
// before every unit.
namespace mirelane {
namespace {

/// After so many frames at the same call, whoever writes the story may want to know.
constexpr int longWait = 600;

// A zero divisor counts as 1, so that 7 / 0 gives 7 and the script runs on.
std::int32_t Quotient(std::int32_t left, std::int32_t right) {
    return WrapDivide(left, right == 0 ? 1 : right);
}
std::int32_t Remainder(std::int32_t left, std::int32_t right) {
    return WrapRemainder(left, right == 0 ? 1 : right);
}
float FloatQuotient(float left, float right) { return left / (right == 0 ? 1 : right); }
/// For floats, operators of whole numbers leave the left one as it is.
float Left(float left, float) { return left; }

}  // namespace

// With a text missing, the difference of the two flags decides: only the left one there gives 1,
// only the right one -1. Two missing texts give 0 and so count as equal.
int ScriptInterpreter::CompareTexts(std::optional<std::string_view> left,
                                    std::optional<std::string_view> right) {
    if (left && right) return CompareText(*left, *right);
    return int{left.has_value()} - int{right.has_value()};
}

// Works in place, so the stack keeps its height. The plus sign turns a bool into an int: Not on
// the float 0.0 writes the whole number 1, while a float result stays a float.
void ScriptInterpreter::Unary(const ScriptUnit& unit, auto onInt, auto onFloat) {
    const auto top = stack.Read(-1);
    if (!top) return;
    if (unit.Has(FloatOp)) {
        stack.Write(stack.Top() - 1, +onFloat(std::bit_cast<float>(*top)));
    } else {
        stack.Write(stack.Top() - 1, +onInt(*top));
    }
}

// With 7 and 2 on the stack, Sub pops the 2 and lets Unary turn the 7 into 5. Both operands are
// read as the same type; a mixed pair needs Convert first.
void ScriptInterpreter::Arithmetic(const ScriptUnit& unit, auto onInts, auto onFloats) {
    const auto right = stack.Pop();
    Unary(
        unit, [&](std::int32_t left) { return onInts(left, right); },
        [&](float left) { return onFloats(left, std::bit_cast<float>(right)); });
}

void ScriptInterpreter::CompareNumbers(const ScriptUnit& unit, auto holds) {
    const auto right = stack.Pop(), left = stack.Pop();
    const bool result = unit.Has(FloatOp) ? holds(std::bit_cast<float>(left), std::bit_cast<float>(right))
                                          : holds(left, right);
    stack.Push(std::int32_t{result});
}

// Floats win if a unit carries both flags. The right reference and its text, if that lies on the
// stack, must come off before the left reference can be reached. The texts are compared before the
// push, which may write over the place they were in.
void ScriptInterpreter::Compare(const ScriptUnit& unit, auto holds) {
    if (unit.Has(FloatOp) || !unit.Has(StringOp)) return CompareNumbers(unit, holds);
    const auto right = ResolveString(stack.Pop(), true);
    const auto left = ResolveString(stack.Pop(), true);
    stack.Push(std::int32_t{holds(CompareTexts(left, right), 0)});
}

void ScriptInterpreter::AddToSlot(const ScriptUnit& unit, int amount) {
    const auto slot = stack.Read(-1);
    const auto value = slot ? stack.Read(*slot) : std::nullopt;
    if (!value) return;
    if (unit.Has(FloatOp)) {
        stack.Write(*slot, std::bit_cast<float>(*value) + static_cast<float>(amount));
    } else {
        stack.Write(*slot, WrapAdd(*value, amount));
    }
}

// The operand counts from the top: -1 is the last value and -2 the one below, so a left operand
// can be converted after the right one was pushed. FloatOp names the type of the result, not of
// the value found.
void ScriptInterpreter::Convert(const ScriptUnit& unit) {
    const int slot = WrapAdd(stack.Top(), unit.operand);
    const auto value = stack.Read(slot);
    if (!value) return;
    if (unit.Has(FloatOp)) {
        stack.Write(slot, static_cast<float>(*value));
    } else {
        stack.Write(slot, ToInt(std::bit_cast<float>(*value)));
    }
}

bool ScriptInterpreter::Step(const ScriptUnit& unit) {
    const std::int32_t operand = unit.operand;
    const std::int32_t slot = unit.Has(FrameRelative) ? WrapAdd(operand, frameBase) : operand;

    switch (unit.kind) {
        case UnitKind::IncRef: AddToSlot(unit, 1); break;
        case UnitKind::DecRef: AddToSlot(unit, -1); break;

        case UnitKind::Neg: Unary(unit, WrapNegate, std::negate<>()); break;
        case UnitKind::Not: Unary(unit, std::logical_not<>(), std::logical_not<>()); break;
        case UnitKind::BitNot: Unary(unit, std::bit_not<>(), std::identity()); break;

        case UnitKind::Add: Arithmetic(unit, WrapAdd, std::plus<>()); break;
        case UnitKind::Sub: Arithmetic(unit, WrapSubtract, std::minus<>()); break;
        case UnitKind::Mul: Arithmetic(unit, WrapMultiply, std::multiplies<>()); break;
        case UnitKind::Div: Arithmetic(unit, Quotient, FloatQuotient); break;
        case UnitKind::Mod: Arithmetic(unit, Remainder, Left); break;
        case UnitKind::BitAnd: Arithmetic(unit, std::bit_and<>(), Left); break;
        case UnitKind::BitOr: Arithmetic(unit, std::bit_or<>(), Left); break;
        case UnitKind::BitXor: Arithmetic(unit, std::bit_xor<>(), Left); break;
        case UnitKind::Shl: Arithmetic(unit, ShiftLeft, Left); break;
        case UnitKind::Shr: Arithmetic(unit, ShiftRight, Left); break;

        case UnitKind::Lt: Compare(unit, std::less<>()); break;
        case UnitKind::Le: Compare(unit, std::less_equal<>()); break;
        case UnitKind::Gt: Compare(unit, std::greater<>()); break;
        case UnitKind::Ge: Compare(unit, std::greater_equal<>()); break;
        case UnitKind::Eq: Compare(unit, std::equal_to<>()); break;
        case UnitKind::Ne: Compare(unit, std::not_equal_to<>()); break;
        case UnitKind::LogicalAnd: CompareNumbers(unit, std::logical_and<>()); break;
        case UnitKind::LogicalOr: CompareNumbers(unit, std::logical_or<>()); break;
        case UnitKind::Convert: Convert(unit); break;

        case UnitKind::Call: Call(operand); break;
        case UnitKind::Return: Return(unit); break;
        case UnitKind::ParamOrEnter:
            if (unit.Has(FrameRelative)) {
                DeclareParam(unit);
            } else {
                EnterFunction();
            }
            break;
        case UnitKind::CallStackBuiltin: {
            // The number of arguments lies above them, and both go before the call. From a top of
            // 10, popping the count 3 leaves 9, then the top drops to 6, so what the built-in
            // pushes lands where its first argument was.
            const auto count = stack.Pop();
            stack.SetTop(WrapSubtract(stack.Top(), count));
            args.inCode = false;
            args.index = 0;
            return CallBuiltin(owner.registries.stack, operand);
        }
        case UnitKind::CallCodeBuiltin:
            args.inCode = true;
            return CallBuiltin(owner.registries.code, operand);

        case UnitKind::Jump: JumpTo(operand, UnitKind::Jump); break;
        case UnitKind::JumpIfTrue:
            if (stack.Pop() != 0) JumpTo(operand, UnitKind::JumpIfTrue);
            break;
        case UnitKind::JumpIfFalse:
            if (stack.Pop() == 0) JumpTo(operand, UnitKind::JumpIfTrue);
            break;
        case UnitKind::Case:
            // On a match 1 replaces the tested value; otherwise the value stays and 0 goes on top.
            // Once a conditional jump has popped the answer, a match has used the value up and a
            // miss has left it for the next Case.
            if (const auto value = stack.Read(-1); value == operand) {
                stack.Write(stack.Top() - 1, 1);
            } else if (value) {
                stack.Push(0);
            }
            break;

        case UnitKind::Load: stack.Push(stack.Read(slot).value_or(0)); break;
        case UnitKind::LoadAddress: stack.Push(slot); break;
        case UnitKind::LoadImmediate: stack.Push(operand); break;
        case UnitKind::LoadIndirect:
            if (const auto value = stack.Read(stack.Pop())) stack.Push(*value);
            break;
        case UnitKind::Store: {
            const auto value = stack.Pop();
            stack.Write(stack.Pop(), value);
            break;
        }
        case UnitKind::StoreKeep: {
            const auto value = stack.Pop();
            const auto target = stack.Read(-1);
            if (!target) break;
            stack.Write(*target, value);
            stack.Pop();
            stack.Push(value);
            break;
        }
        case UnitKind::Pop: stack.Pop(); break;
        case UnitKind::Reserve:
            if (unit.Has(ZeroFill) && operand >= 0) {
                for (int i = 0; i < operand && stack.GetError() == ScriptStack::Error::None; ++i)
                    stack.Push(0);
            } else {
                stack.SetTop(WrapAdd(stack.Top(), operand));
            }
            break;
        case UnitKind::AdjustFrame: frameBase = WrapAdd(frameBase, operand); break;
        case UnitKind::Nop: break;

        // Until the Nul, StepText passes over characters, so a literal that lies in the path of
        // the code is not printed as story text.
        case UnitKind::StringLiteral: Set(Status::InStringLiteral); break;
        case UnitKind::Nul: Set(Status::InStringLiteral, false); break;
        case UnitKind::TextEnd:
            if (!Is(Status::Shadow)) owner.EndText();
            break;

        // Unknown kinds end the thread as well. For RunUnits this is no breakdown, so a pending
        // script can still begin.
        case UnitKind::Halt:
        default:
            Set(Status::Running, false);
            Set(Status::Held, false);
            Set(Status::Paused, false);
            return false;
    }
    return true;
}

bool ScriptInterpreter::StepText() {
    const std::string_view character = code.image->CharacterAt(code.instructionStart);
    if (character.empty() || Is(Status::InStringLiteral) || Is(Status::Shadow)) return true;
    return owner.PutText(ToUtf8(CodePoints(character)));
}

// A number that is not registered is passed over. Retry ends the frame and counts up, and other
// answers start the count anew, so the message comes once per wait, at the 600th try in a row.
bool ScriptInterpreter::CallBuiltin(const BuiltinRegistry& builtins, std::int32_t number) {
    const ScriptBuiltin* builtin = builtins.Find(number);
    if (!builtin) return true;
    const std::string_view name = builtin->name;  // the call may end the story, and the registry with it
    const Flow flow = builtin->Run(args, Is(Status::Shadow));
    if (flow != Flow::Retry) {
        retries = 0;
        return flow == Flow::Next;
    }
    if (++retries == longWait && !Is(Status::Shadow))
        Log::Info("script thread " + std::to_string(id) + " still waits in " + std::string(name));
    return false;
}

void ScriptInterpreter::JumpTo(std::int32_t position, UnitKind reportedAs) {
    code.position = position;
    --jumpsLeft;
    owner.NotifyJump(reportedAs);
}

// A call leaves two frames on the stack: its own (the arguments and their number, the caller's frame base,
// where to go on) and the function's, which begins with copies of the arguments and ends alike.

void ScriptInterpreter::Call(std::int32_t function) {
    stack.Push(frameBase);
    stack.Push(code.position);
    frameBase = stack.Top();
    code.position = function;
    --jumpsLeft;
}

void ScriptInterpreter::Return(const ScriptUnit& unit) {
    const bool hasResult = unit.Has(FloatOp) || !unit.Has(NoResult);
    const auto result = hasResult ? stack.Pop() : 0;
    // Takes off the function's frame, then the call's. From a top of 10, two whole-number
    // arguments, their number, the base and the position put the call's base at 15; the copies and
    // their three values put the function's at 20. The first round goes from 20 to 15, the second
    // from 15 to 10. The result is popped before and pushed after, so it ends up in slot 10.
    for (int frame = 0; frame < 2; ++frame) {
        stack.SetTop(frameBase);
        code.position = stack.Pop();
        frameBase = stack.Pop();
        const auto count = stack.Pop();
        stack.SetTop(WrapSubtract(stack.Top(), count));
    }
    if (hasResult) stack.Push(result);
    PopFrame();
    --jumpsLeft;
}

void ScriptInterpreter::DeclareParam(const ScriptUnit& unit) {
    ScriptParamRecord param = ScriptParamRecord::DeclaredBy(unit);
    if (param.kind == ScriptParamRecord::Kind::None) return;
    // Read even if the list is full, since the code goes on behind the name. The list never
    // outgrows the number of stack slots, however many declarations follow each other.
    param.name = code.ReadString();
    if (declared.records.size() < stack.Slots().size()) declared.records.push_back(std::move(param));
}

void ScriptInterpreter::EnterFunction() {
    using Kind = ScriptParamRecord::Kind;
    ScriptParamList params = std::exchange(declared, {});
    params.SortBySlot();
    auto& records = params.records;
    const auto firstLocal = std::ranges::lower_bound(records, 0, {}, &ScriptParamRecord::offset);

    // Offsets count one slot for each argument. A text that was pushed for the call takes more, which moves
    // what lies below it.
    std::int32_t shift = frameBase;
    // Goes from the topmost parameter down, as each text moves those beneath it. With a base of
    // 18, a text at offset -4 has its reference in slot 14. A block of 3 slots under it lowers the
    // shift to 15, so a number at offset -5 is found in slot 10 instead of 13.
    for (ScriptParamRecord& param : records | std::views::reverse) {
        param.slot = WrapAdd(param.offset, shift);
        if (param.kind == Kind::String) shift = WrapSubtract(shift, stack.BlockUnder(param.slot));
    }

    const auto copy = [this](ScriptParamRecord& param) {
        const auto value = stack.Read(param.slot);
        if (!value) return;
        // The top is the slot that the push is about to fill, so the record now follows the copy.
        // A text's record stays with the original reference.
        if (param.kind != Kind::String) param.slot = stack.Top();
        stack.Push(*value);
    };
    std::for_each(records.begin(), firstLocal, copy);
    // These three go on in the reverse of the order in which Return pops them.
    stack.Push(static_cast<std::int32_t>(firstLocal - records.begin()));
    stack.Push(frameBase);
    stack.Push(code.position);
    frameBase = stack.Top();
    for (ScriptParamRecord& local : std::span(firstLocal, records.end()))
        if (local.kind != Kind::String) copy(local);

    // Quick frames lie above those in the table and must move there first, or this one would end
    // up beneath them.
    SettleFrames();
    frames.Push(std::move(params));
}

}  // namespace mirelane
