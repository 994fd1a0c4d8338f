/*
 * Compiles expressions in one pass into units for a stack machine: the code emitted for a value
 * leaves it on the stack, and the method returns its type. Expression joins operands by
 * precedence, Operand reads a single value, Call a call, and Operate and Convert add conversions.
 * A wrong type shows only after reading, so tokens.next is set back for the message. Texts from
 * built-ins lie on the stack in a size unknown here; Call computes them before its other arguments
 * and drops them afterwards.
 */
#include <algorithm>

#include "engine/base/text.h"
#include "tools/scene_compiler/scene_parser.h"

// Expressions, calls and the names they use.
namespace mirelane {
namespace {

struct Operator {
    std::string_view symbol;
    int level;  // a higher one binds tighter
    UnitKind unit;
};
constexpr Operator operators[] = {
    {"||", 1, UnitKind::LogicalOr}, {"&&", 2, UnitKind::LogicalAnd}, {"|", 3, UnitKind::BitOr},
    {"^", 4, UnitKind::BitXor},     {"&", 5, UnitKind::BitAnd},      {"==", 6, UnitKind::Eq},
    {"!=", 6, UnitKind::Ne},        {"<", 7, UnitKind::Lt},          {"<=", 7, UnitKind::Le},
    {">", 7, UnitKind::Gt},         {">=", 7, UnitKind::Ge},         {"<<", 8, UnitKind::Shl},
    {">>", 8, UnitKind::Shr},       {"+", 9, UnitKind::Add},         {"-", 9, UnitKind::Sub},
    {"*", 10, UnitKind::Mul},       {"/", 10, UnitKind::Div},        {"%", 10, UnitKind::Mod},
};

// Both tests rest on the order of UnitKind: a unit put between Lt and Ne, or between Add and Div,
// would count as one of the group.
constexpr bool IsComparison(UnitKind unit) { return unit >= UnitKind::Lt && unit <= UnitKind::Ne; }
constexpr bool TakesFloats(UnitKind unit) {
    return IsComparison(unit) || (unit >= UnitKind::Add && unit <= UnitKind::Div);
}

}  // namespace

void SceneParser::Value(Type wanted) {
    const std::size_t start = tokens.next;
    Convert(Expression(), wanted, start);
}

void SceneParser::Convert(Type from, Type to, std::size_t expressionStart) {
    if (from == to || (from == Type::Text && to == Type::ParamText)) return;
    // The operand counts from the top of the stack: -1 is the value just computed, -2 the one
    // below it. This is the only conversion made unasked; a float becomes an int only by int(x).
    if (from == Type::Int && to == Type::Float) return code.Emit(UnitKind::Convert, FloatOp, -1);
    tokens.next = expressionStart;
    tokens.Fail(to == Type::Int     ? "an int"
                : to == Type::Float ? "a float"
                : to == Type::Text  ? "a text that lasts"
                                    : "a text");
}

// Takes operators of this level or higher. The right side asks for one level more, so equal ones
// group from the left: in a - b - c the right side of the first stops at the second, while in a +
// b * c it takes b * c whole.
SceneParser::Type SceneParser::Expression(int level) {
    Type left = Operand();
    for (;;) {
        const auto found = std::ranges::find_if(
            operators, [&](const Operator& o) { return o.level >= level && tokens.IsAt(o.symbol); });
        if (found == std::end(operators)) return left;
        ++tokens.next;
        // Both sides are computed, for || and && too: a && f() calls f even when a is 0.
        left = Operate(found->unit, left, Expression(found->level + 1));
    }
}

UnitKind SceneParser::TakeAssigningOperator() {
    // Comparisons are left out, since < with a = behind it is the comparison <=.
    for (const Operator& o : operators)
        if (!IsComparison(o.unit) && tokens.Accept(std::string(o.symbol) + "=")) return o.unit;
    tokens.Fail("=");
}

SceneParser::Type SceneParser::Operate(UnitKind operation, Type left, Type right) {
    const auto fail = [&](std::string_view expected) {
        --tokens.next;
        tokens.Fail(expected);
    };
    if (left == Type::None || right == Type::None) fail("a value");
    if (left >= Type::Text && right >= Type::Text) {
        if (!IsComparison(operation)) fail("a comparison of texts");
        code.Emit(operation, StringOp);
        return Type::Int;
    }
    if (left >= Type::Text || right >= Type::Text) fail("two numbers or two texts");

    const bool areFloats = left == Type::Float || right == Type::Float;
    if (areFloats && !TakesFloats(operation)) fail("whole numbers");
    // In 1 + 2.5 the left value lies under the right one and is converted there, at -2; Add then
    // gives a float. A comparison of floats gives an int.
    if (areFloats && left == Type::Int) code.Emit(UnitKind::Convert, FloatOp, -2);
    if (areFloats && right == Type::Int) code.Emit(UnitKind::Convert, FloatOp, -1);
    code.Emit(operation, areFloats ? FloatOp : NoFlags);
    return areFloats && !IsComparison(operation) ? Type::Float : Type::Int;
}

SceneParser::Type SceneParser::Operand() {
    if (compiler.IsAtText(tokens)) {
        code.Emit(UnitKind::LoadImmediate, 0, compiler.TakeText(tokens));
        return Type::Int;
    }
    if (tokens.IsAt(Kind::Text)) {
        code.EmitLiteral(tokens.Take(Kind::Text, ""));
        return Type::Text;
    }
    for (const auto& [kind, type] : {std::pair(Kind::Int, Type::Int), {Kind::Float, Type::Float}}) {
        // The bool serves as the distance to look ahead: behind a minus sign the number is the
        // next token. So -5 becomes one constant, without a Neg.
        if (!tokens.IsAt(kind, tokens.IsAt("-"))) continue;
        code.Emit(UnitKind::LoadImmediate, type == Type::Float ? FloatOp : NoFlags, TakeConstant(type));
        return type;
    }
    for (const auto& [symbol, unit] :
         {std::pair("-", UnitKind::Neg), {"!", UnitKind::Not}, {"~", UnitKind::BitNot}}) {
        if (!tokens.Accept(symbol)) continue;
        const std::size_t start = tokens.next;
        // Operand and not Expression, so that -a * b is (-a) * b.
        const Type type = Operand();
        if (type != Type::Float || unit == UnitKind::BitNot) Convert(type, Type::Int, start);
        code.Emit(unit, type == Type::Float ? FloatOp : NoFlags);
        return unit == UnitKind::Not ? Type::Int : type;
    }
    if (tokens.Accept("(")) {
        const Type type = Expression();
        tokens.Expect(")");
        return type;
    }
    if (const auto wanted = AcceptType()) {  // int(x), float(x)
        tokens.Expect("(");
        const std::size_t start = tokens.next;
        const Type type = Expression();
        if (type == Type::Float && wanted == Type::Int) {
            code.Emit(UnitKind::Convert, 0, -1);
        } else {
            Convert(type, *wanted, start);
        }
        tokens.Expect(")");
        return *wanted;
    }
    if (tokens.IsAt(Kind::Name) && tokens.IsAt("(", 1)) return Call(tokens.Take(Kind::Name, ""));

    if (tokens.IsAt("sceneNumber")) {
        code.Emit(UnitKind::LoadImmediate, 0, SceneNumber());
        ++tokens.next;
        return Type::Int;
    }
    const Variable* variable = FindVariable(tokens.Word());
    if (!variable || !tokens.IsAt(Kind::Name)) tokens.Fail("a value");
    ++tokens.next;
    if (variable->isArray) {
        EmitAddress(*variable);
        TakeIndex();
        code.Emit(UnitKind::LoadIndirect);
    } else {
        EmitLoad(*variable);
    }
    return variable->type;
}

std::int32_t SceneParser::SceneNumber() const {
    const auto found = compiler.sceneNumbers.find(sceneName);
    if (found == compiler.sceneNumbers.end())
        tokens.Fail("a scene that has a number in schedule_name_table.h");
    return found->second;
}

// Reads a value that goes into the code as an operand, and emits nothing itself. A float travels
// as its bits: 1.0 gives 0x3F800000. A whole number will do where a float is wanted.
std::int32_t SceneParser::TakeConstant(Type type) {
    if (compiler.IsAtText(tokens)) return compiler.TakeText(tokens);
    const std::size_t start = tokens.next;
    std::string digits = tokens.Accept("-") ? "-" : "";
    if (tokens.IsAt(Kind::Int) || tokens.IsAt(Kind::Float)) {
        digits += tokens.Word();
        ++tokens.next;
        const auto whole = ParseInt(digits);
        const auto number = ParseFloat(digits);
        if (type == Type::Int && whole) return *whole;
        if (type == Type::Float && number) return std::bit_cast<std::int32_t>(*number);
    }
    tokens.next = start;
    tokens.Fail(type == Type::Int ? "a whole number" : "a number");
}

// Calls

/// The built-ins to which scenes give the name of something, and as which argument.
static constexpr struct {
    std::string_view builtin;
    std::size_t argument;
    SceneCompiler::AssetNames SceneCompiler::*known = &SceneCompiler::picturesAndSounds;
} assetArguments[] = {
    {"ReplaceObject", 2},
    {"SetObjectMaterial", 1},
    {"StartScreenTransition", 1},
    {"PlayBgm", 1},
    {"PlaySe", 1},
    {"PlayVoice", 3},
    {"PrepareMovie", 1, &SceneCompiler::movies},
};

SceneParser::Type SceneParser::Call(const std::string& name) {
    Function callee;
    // Built-ins are looked up first, so a scene's function of the same name can't be called.
    const ScriptBuiltin* builtin = FindBuiltin(name);
    if (builtin) {
        // Except for texts, the two enumerations must number their types alike, as the casts rely
        // on it.
        for (ScriptType type : builtin->arguments)
            callee.params.push_back(type == ScriptType::Text ? Type::ParamText : static_cast<Type>(type));
        callee.result =
            builtin->result == ScriptType::Text ? Type::BuiltinText : static_cast<Type>(builtin->result);
        for (const auto& [taker, argument, known] : assetArguments)
            if (taker == name) callee.assetParams.emplace(argument, &(compiler.*known));
    } else if (const auto known = functions.find(name); known != functions.end()) {
        callee = known->second;
    } else {
        --tokens.next;
        tokens.Fail("a function or a built-in");
    }

    tokens.Expect("(");
    const auto takeArguments = [&](auto take) {
        for (std::size_t i = 0; i < callee.params.size(); ++i) {
            if (i > 0) tokens.Expect(",");
            if (const auto named = callee.assetParams.find(i); named != callee.assetParams.end())
                CheckAssetName(*named->second);
            // Outside a function only sceneNumber itself will do here; inside one, the value may
            // have come in as a parameter.
            if (callee.numberParams.contains(i) && !function && !tokens.IsAt("sceneNumber"))
                tokens.Fail("sceneNumber");
            take(callee.params[i]);
        }
        tokens.Expect(")");
    };
    if (builtin && builtin->form == ScriptBuiltin::Form::Code) {
        // Such a call has its arguments in the code behind the unit, so they must be constants,
        // and none go on the stack.
        code.Emit(UnitKind::CallCodeBuiltin, 0, builtin->id);
        takeArguments([&](Type type) { code.EmitNumber(TakeConstant(type)); });
        return callee.result;
    }

    // The texts that built-ins gave lie under the arguments. A result must get out of their way.
    const auto keptTexts = KeepBuiltinTexts();
    std::optional<Variable> result;
    // A result on top of the kept texts would stop them from being dropped. So it gets a slot,
    // whose address goes under the arguments now; after the call Store puts the result there, the
    // texts are dropped, and the result is loaded again. A built-in's text can't move to a slot
    // like this, so f(g()) is refused where both give one.
    if (!keptTexts.empty() && callee.result != Type::None) {
        if (callee.result == Type::BuiltinText) tokens.Fail("a text that lasts");
        EmitAddress(result.emplace(AddVariable(callee.result)));
    }
    takeArguments([&](Type type) {
        // Kept texts are found by the token at which their argument begins. Their code exists
        // already, so only the reference is loaded and the tokens are skipped.
        const auto kept = keptTexts.find(tokens.next);
        if (kept == keptTexts.end()) return Value(type);
        Convert(Type::ParamText, type, tokens.next);
        EmitLoad(kept->second.reference);
        tokens.next = kept->second.end;
    });
    code.Emit(UnitKind::LoadImmediate, 0, static_cast<std::int32_t>(callee.params.size()));
    if (builtin) {
        code.Emit(UnitKind::CallStackBuiltin, 0, builtin->id);
    } else {
        code.EmitTo(UnitKind::Call, callee.entry);
    }
    if (result) code.Emit(UnitKind::Store);
    for (std::size_t i = 0; i < keptTexts.size(); ++i) DropBuiltinText();
    if (result) EmitLoad(*result);
    return callee.result;
}

/// That of a function's own parameter is checked where the function is called.
void SceneParser::CheckAssetName(const AssetNames& known) {
    const std::string name = Lower(tokens.Word());
    // The name may be a parameter of the function being read. DeclareFunction then ties the list
    // to that parameter, so that later calls are checked.
    if (tokens.IsAt(Kind::Name)) ownAssetNames.emplace(tokens.Word(), &known);
    if (!tokens.IsAt(Kind::Text) || name.empty() || known.names.empty()) return;
    if (!known.names.contains(name)) tokens.Fail(known.kind);
}

std::map<std::size_t, SceneParser::KeptText> SceneParser::KeepBuiltinTexts() {
    // Goes through the arguments before any is emitted, and computes those that are nothing but a
    // call of a built-in that returns a text. These then lie under all other arguments. The tokens
    // are set back at the end, and the map tells Call which arguments are done.
    std::map<std::size_t, KeptText> kept;
    const std::size_t firstArgument = tokens.next;
    while (!tokens.IsAt(")") && !tokens.IsAt(Kind::End)) {
        const std::size_t start = tokens.next;
        const ScriptBuiltin* builtin = FindBuiltin(tokens.Word());
        if (tokens.IsAt(Kind::Name)) ++tokens.next;
        if (tokens.IsAt("(")) tokens.SkipGroup();
        const std::size_t behindCall = tokens.next;
        while (!tokens.IsAt(",") && !tokens.IsAt(")") && !tokens.IsAt(Kind::End)) tokens.SkipGroup();
        const std::size_t end = tokens.next;

        // With more behind the call, as in f() == "a", the argument is an ordinary expression, and
        // the comparison uses up the text.
        if (builtin && builtin->result == ScriptType::Text && behindCall == end) {
            tokens.next = start;
            Operand();
            // Its size is not known, so only here its reference can be reached.
            const Variable reference = AddVariable(Type::ParamText);
            // Copies the top of the stack, the text's reference. Store wants the address under the
            // value, but the slot's address can only go on top now. So both are handed to the text
            // keeper as its 2 arguments, and it loads them in the other order.
            code.Emit(UnitKind::Load, 0, -1);
            EmitAddress(reference);
            code.Emit(UnitKind::LoadImmediate, 0, 2);
            if (!textKeeper) textKeeper = code.NewLabel();
            code.EmitTo(UnitKind::Call, *textKeeper);
            kept[start] = {reference, end};
        }
        tokens.next = end;
        tokens.Accept(",");
    }
    tokens.next = firstArgument;
    return kept;
}

// A small function, written at most once per script and only if a call needs it. Of its two
// arguments the first lies at -5 and the second at -4; it stores text in slot.
void SceneParser::WriteTextKeeper() {
    code.Place(*textKeeper);
    EmitParam(Type::Int, -5, "text");
    EmitParam(Type::Int, -4, "slot");
    code.Emit(UnitKind::ParamOrEnter);
    code.Emit(UnitKind::Load, FrameRelative, -4);
    code.Emit(UnitKind::Load, FrameRelative, -5);
    code.Emit(UnitKind::Store);
    EmitReturn(Type::None);
}

void SceneParser::DropBuiltinText() {
    // A comparison takes its texts off the stack.
    code.EmitLiteral("");
    code.Emit(UnitKind::Eq, StringOp);
    code.Emit(UnitKind::Pop);
}

// Names

std::optional<SceneParser::Type> SceneParser::AcceptType() {
    if (tokens.Accept("int")) return Type::Int;
    if (tokens.Accept("float")) return Type::Float;
    if (tokens.Accept("text")) return Type::Text;
    return {};
}

// Gives the next free slots, in the function's frame or the scene's. An array of 10 at a count of
// 3 takes 3 to 12 and leaves the count at 13.
SceneParser::Variable SceneParser::AddVariable(Type type, std::int32_t size) {
    std::int32_t& count = function ? ownSlotCount : slotCount;
    return {type, std::exchange(count, count + size), function ? FrameRelative : NoFlags, false};
}

// A function's own names come first and hide the scene's.
const SceneParser::Variable* SceneParser::FindVariable(std::string_view name) const {
    for (const auto& names : {&ownVariables, &variables})
        if (const auto found = names->find(name); found != names->end()) return &found->second;
    return nullptr;
}

const ScriptBuiltin* SceneParser::FindBuiltin(std::string_view name) const {
    const auto found = std::ranges::find(compiler.builtins, name, &ScriptBuiltin::name);
    return found == compiler.builtins.end() ? nullptr : &*found;
}

void SceneParser::EmitParam(Type type, std::int32_t offset, std::string_view name) {
    const auto flag = type == Type::Int ? IntParam : type == Type::Float ? FloatOp : StringOp;
    code.Emit(UnitKind::ParamOrEnter, FrameRelative | flag, offset);
    code.EmitText(std::string(name) + '\0');
}

}  // namespace mirelane
