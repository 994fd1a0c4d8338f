/*
 * Reads one scene's tokens and writes its script in a single pass. Parse repeats Statement, which
 * picks a method by the first words; those use Block for nested statements and the expression
 * methods for values. What is not known yet, such as the number of slots or the target of a jump,
 * is written as 0 and filled in later. While a function is read, variables and slots go into a
 * second set, chosen by whether function is set. Statements must leave the stack as they found it;
 * for raw units the scene has to see to that.
 */
#include "tools/scene_compiler/scene_parser.h"

#include <utility>

#include "engine/base/enum_names.h"
#include "game/script/builtins/messages.h"
#include "game/script/tables/table_data.h"
#include "tools/scene_compiler/table_writers.h"

// The scene as a whole, and its statements.
namespace mirelane {

Bytes SceneParser::Parse() {
    const std::int32_t reserve = code.Position();
    // The operand is filled in below, once all variables have been counted.
    code.Emit(UnitKind::Reserve, ZeroFill, 0);
    while (!tokens.IsAt("scene") && !tokens.IsAt("shared") && !tokens.IsAt(Kind::End)) Statement();
    code.Emit(UnitKind::Halt);
    // Behind Halt, so that the scene can't run into it.
    if (textKeeper) WriteTextKeeper();

    // The game can begin at a label, too. The variables need their slots then as well.
    std::vector<std::pair<std::string, int>> entries;
    for (const auto& [name, label] : labels) {
        if (!label.isPlaced) {
            tokens.next = label.firstUse;
            tokens.Fail("a label of this scene");
        }
        entries.emplace_back(name, code.Position());
        code.Emit(UnitKind::Reserve, ZeroFill, slotCount);
        code.EmitTo(UnitKind::Jump, label.place);
    }
    entries.insert(entries.end(), linePlaces.begin(), linePlaces.end());
    code.SetOperand(reserve, slotCount);
    return WriteScriptImage(code.Finish(), entries, static_cast<std::uint32_t>(firstText));
}

void SceneParser::Block() {
    tokens.Expect("{");
    while (!tokens.Accept("}")) Statement();
}

void SceneParser::Statement() {
    if (compiler.IsAtText(tokens)) return StoryLine();
    if (const auto type = AcceptType()) return DeclareVariable(*type);
    if (tokens.Accept("function")) return DeclareFunction();
    if (tokens.Accept("use")) return Use();
    if (tokens.Accept("if")) return If();
    if (tokens.Accept("while")) return While();
    if (tokens.Accept("break")) return LeaveLoop(&Loop::end);
    if (tokens.Accept("continue")) return LeaveLoop(&Loop::test);
    if (tokens.Accept("switch")) return Switch();
    if (tokens.Accept("return")) return Return();
    if (tokens.Accept("print")) return Print();
    if (tokens.Accept("unit")) return RawUnit();
    if (tokens.IsAt("choose")) tokens.Fail("a line that asks, and its answers behind it");
    if (tokens.Accept("stop")) return code.Emit(UnitKind::Halt);
    if (tokens.Accept("goto")) return code.EmitTo(UnitKind::Jump, TakeLabel().place);
    if (tokens.Accept("label")) {
        SceneLabel& label = TakeLabel();
        if (std::exchange(label.isPlaced, true)) {
            --tokens.next;
            tokens.Fail("a label that no other place has");
        }
        return code.Place(label.place);
    }

    const bool isCall = tokens.IsAt(Kind::Name) && tokens.IsAt("(", 1);
    const Type result = isCall ? Operand() : Assignment(UnitKind::Store);
    // A call may leave a result that nothing uses; it has to go, or the stack would grow with each
    // such statement.
    if (result == Type::BuiltinText) {
        DropBuiltinText();
    } else if (result != Type::None) {
        code.Emit(UnitKind::Pop);
    }
}

void SceneParser::Use() {
    auto shared = compiler.shared.extract(tokens.Word());  // for now, so that it can't use itself
    if (!shared) tokens.Fail("something that was shared before");
    ++tokens.next;
    // The node keeps its own copy, still at the brace, for the next use. The block is compiled
    // anew at each use, so its story texts get new numbers each time.
    SceneTokens own = std::exchange(tokens, shared.mapped());
    Block();
    tokens = std::move(own);
    compiler.shared.insert(std::move(shared));
}

// The name is entered only at the end: in a function, int x = x reads the scene's x. Without = no
// code is written, so a declaration in a loop keeps the value of the round before.
void SceneParser::DeclareVariable(Type type) {
    const std::string name = tokens.Take(Kind::Name, "the variable's name");
    Variable variable;
    if (tokens.Accept("[")) {
        variable = AddVariable(type, TakeConstant(Type::Int));
        variable.isArray = true;
        tokens.Expect("]");
    } else {
        variable = AddVariable(type);
        if (tokens.Accept("=")) {
            EmitAddress(variable);
            Value(type);
            code.Emit(UnitKind::Store);
        }
    }
    (function ? ownVariables : variables)[name] = variable;
}

void SceneParser::DeclareFunction() {
    if (function) tokens.Fail("a statement of this function");
    Function declared{AcceptType().value_or(Type::None), {}, code.NewLabel()};
    const std::string name = tokens.Take(Kind::Name, "the function's name");
    std::vector<std::string> paramNames;
    tokens.Expect("(");
    while (!tokens.Accept(")")) {
        if (!paramNames.empty()) tokens.Expect(",");
        const bool isSceneNumber = tokens.Accept("sceneNumber");
        if (isSceneNumber) declared.numberParams.insert(paramNames.size());
        const auto type = isSceneNumber ? Type::Int : AcceptType();
        if (!type) tokens.Fail("the type of a parameter");
        // The caller's text may not last, so the parameter can be read and passed on, but not
        // stored in a text variable.
        declared.params.push_back(type == Type::Text ? Type::ParamText : *type);
        paramNames.push_back(tokens.Take(Kind::Name, "the parameter's name"));
    }

    const Label behind = code.NewLabel();
    // The function's code lies in the midst of the scene's, which has to jump over it.
    code.EmitTo(UnitKind::Jump, behind);
    code.Place(declared.entry);
    // Below the frame base lie the place to return to, the caller's frame base and the number of arguments.
    std::int32_t offset = -3 - static_cast<std::int32_t>(paramNames.size());
    // With two parameters the first is at -5 and the second at -4, next to the number of arguments
    // at -3.
    for (std::size_t i = 0; i < paramNames.size(); ++i, ++offset) {
        EmitParam(declared.params[i], offset, paramNames[i]);
        ownVariables[paramNames[i]] = {declared.params[i], offset, FrameRelative, false};
    }
    code.Emit(UnitKind::ParamOrEnter);
    const std::int32_t reserve = code.Position();
    code.Emit(UnitKind::Reserve, ZeroFill, 0);

    // Keeps break and continue in the body from reaching a loop around the function.
    const auto outerLoops = std::exchange(loops, {});
    // Entered before the body is read, so that the function can call itself. Return finds the
    // result's type through the pointer.
    function = &(functions[name] = declared);
    ownAssetNames.clear();
    Block();
    const bool comesBack = !tokens.IsBehindLast("stop");
    // Lets later calls check the names that the body hands on through a parameter.
    for (std::size_t i = 0; i < paramNames.size(); ++i)
        if (const auto known = ownAssetNames.find(paramNames[i]); known != ownAssetNames.end())
            functions[name].assetParams.emplace(i, known->second);
    if (comesBack) {
        // Reached where the body runs to its end. The 0 is also the float 0.0 and the empty text
        // at the start of the code.
        if (declared.result != Type::None) code.Emit(UnitKind::LoadImmediate, 0, 0);
        EmitReturn(declared.result);
    }
    code.SetOperand(reserve, ownSlotCount);
    code.Place(behind);
    function = nullptr;
    ownVariables.clear();
    ownSlotCount = 0;
    loops = outerLoops;
}

// Puts the address first and the value on top, the order that Store expects. With StoreKeep the
// value stays on the stack and its type is returned, for the assignment around this one.
SceneParser::Type SceneParser::Assignment(UnitKind store) {
    const Variable* found = FindVariable(tokens.Word());
    if (!found || !tokens.IsAt(Kind::Name)) tokens.Fail("a statement");
    const Variable variable = *found;
    ++tokens.next;
    EmitAddress(variable);
    if (variable.isArray) TakeIndex();

    for (const auto& [symbol, unit] : {std::pair("++", UnitKind::IncRef), {"--", UnitKind::DecRef}}) {
        if (!tokens.Accept(symbol)) continue;
        code.Emit(unit, variable.type == Type::Float ? FloatOp : NoFlags);
        code.Emit(UnitKind::Pop);
        return Type::None;
    }
    const std::size_t start = tokens.next + 1;
    Type value;
    if (tokens.Accept("=")) {
        // In a = b = 3 the inner assignment stores 3 in b and leaves it for a. Only a plain name
        // right before the = continues a chain, not an array element.
        const bool isChain = tokens.IsAt(Kind::Name) && tokens.IsAt("=", 1);
        value = isChain ? Assignment(UnitKind::StoreKeep) : Expression();
    } else {
        const UnitKind operation = TakeAssigningOperator();
        if (variable.isArray) {
            code.Emit(UnitKind::Load, 0, -1);  // the address once more
            code.Emit(UnitKind::LoadIndirect);
        } else {
            EmitLoad(variable);
        }
        // For x += 2.5 with an int x, Operate gives a float, which Convert below refuses.
        value = Operate(operation, variable.type, Expression());
    }
    Convert(value, variable.type, start);
    code.Emit(store);
    return store == UnitKind::StoreKeep ? variable.type : Type::None;
}

// Expects the array's address on the stack and adds the index: element 2 of an array at slot 5 is
// slot 7.
void SceneParser::TakeIndex() {
    tokens.Expect("[");
    Value(Type::Int);
    tokens.Expect("]");
    code.Emit(UnitKind::Add);
}

void SceneParser::If() {
    const Label otherwise = code.NewLabel(), end = code.NewLabel();
    Value(Type::Int);
    code.EmitTo(UnitKind::JumpIfFalse, otherwise);
    Block();
    // Without else nothing jumps to end, so it can stay unplaced.
    if (!tokens.Accept("else")) return code.Place(otherwise);
    code.EmitTo(UnitKind::Jump, end);
    code.Place(otherwise);
    if (tokens.Accept("if")) {
        If();
    } else {
        Block();
    }
    code.Place(end);
}

void SceneParser::While() {
    // The condition goes behind the body, which saves a jump each time round.
    const Loop loop{code.NewLabel(), code.NewLabel()};
    const Label body = code.NewLabel();
    // The condition's tokens are only skipped here. They are compiled after the body, and then
    // reading goes on behind the body.
    const std::size_t condition = tokens.next;
    while (!tokens.IsAt("{") && !tokens.IsAt(Kind::End)) ++tokens.next;
    code.EmitTo(UnitKind::Jump, loop.test);
    code.Place(body);
    loops.push_back(loop);
    Block();
    loops.pop_back();
    const std::size_t behind = std::exchange(tokens.next, condition);
    code.Place(loop.test);
    Value(Type::Int);
    // What was skipped must be exactly one expression.
    if (!tokens.IsAt("{")) tokens.Fail("{");
    code.EmitTo(UnitKind::JumpIfTrue, body);
    code.Place(loop.end);
    tokens.next = behind;
}

void SceneParser::LeaveLoop(Label Loop::*to) {
    if (loops.empty()) {
        --tokens.next;
        tokens.Fail("a loop around this");
    }
    // Switch adds no loop, so a break in a case leaves the loop around the switch.
    code.EmitTo(UnitKind::Jump, loops.back().*to);
}

void SceneParser::Switch() {
    const Label end = code.NewLabel();
    Value(Type::Int);
    tokens.Expect("{");
    while (tokens.Accept("case")) {
        const Label body = code.NewLabel(), next = code.NewLabel();
        do {
            // Case leaves the value for the next comparison unless it fits; a hit takes it off.
            // For case 1, 2 both comparisons jump to the same body.
            code.Emit(UnitKind::Case, 0, TakeConstant(Type::Int));
            code.EmitTo(UnitKind::JumpIfTrue, body);
        } while (tokens.Accept(","));
        code.EmitTo(UnitKind::Jump, next);
        code.Place(body);  // the value is gone here
        Block();
        code.EmitTo(UnitKind::Jump, end);
        code.Place(next);
    }
    // Reached when no case fitted, with the value still there.
    code.Emit(UnitKind::Pop);
    if (tokens.Accept("else")) Block();
    tokens.Expect("}");
    code.Place(end);
}

void SceneParser::Return() {
    if (!function) {
        --tokens.next;
        tokens.Fail("a function around this");
    }
    if (function->result != Type::None) Value(function->result);
    EmitReturn(function->result);
}

void SceneParser::EmitReturn(Type result) {
    code.Emit(UnitKind::Return, result == Type::None ? NoResult : result == Type::Float ? FloatOp : NoFlags);
}

SceneParser::SceneLabel& SceneParser::TakeLabel() {
    if (function) tokens.Fail("a statement of this function");
    const std::size_t use = tokens.next;
    // A goto may come before its label: the first statement to name it creates the entry, and
    // Parse reports that place if the label is never set.
    const auto [entry, isNew] = labels.try_emplace(tokens.Take(Kind::Name, "the label's name"));
    if (isNew) entry->second = {code.NewLabel(), use, false};
    return entry->second;
}

void SceneParser::StoryLine() {
    const int text = compiler.TakeText(tokens), line = text - firstText;
    // The text that the window has makes way for this one.
    CallBuiltin("GetCurrentItemIndex", {});
    CallBuiltin("SetItemOptions", {0, 0});
    CallBuiltin("ShowMessageText", {line, text});
    if (tokens.Accept("choose")) return Choose(line);
    CallBuiltin("WaitInput", {});
    NoteLinePlace(line);
}

/// Where a thread stands that waits at the line: a save finds it again there when the scene has changed.
void SceneParser::NoteLinePlace(int line) {
    // The position can be noted as it is: Finish appends and fills in operands, but moves nothing.
    if (!function) linePlaces.emplace_back(LineLabel(line), code.Position());
}

/// What the player can answer to the line before. All answers must be known when they are offered, so that
/// happens behind their code.
void SceneParser::Choose(int line) {
    using enum ScriptWindowCommand;
    const std::int32_t flagBank = compiler.TakeFlagBank(tokens);
    const bool isTimed = !tokens.IsAt("{");
    const float seconds = isTimed ? std::bit_cast<float>(TakeConstant(Type::Float)) : 0;
    const Label question = code.NewLabel(), noAnswer = code.NewLabel(), end = code.NewLabel();
    const auto takeBlock = [&](Label start) {
        code.Place(start);
        Block();
        code.EmitTo(UnitKind::Jump, end);
    };
    std::vector<std::pair<int, Label>> answers;  // their texts and code
    code.EmitTo(UnitKind::Jump, question);
    tokens.Expect("{");
    do {
        answers.emplace_back(compiler.TakeText(tokens), code.NewLabel());
        takeBlock(answers.back().second);
    } while (compiler.IsAtText(tokens));
    const bool hasElse = isTimed && tokens.Accept("else");
    if (hasElse) takeBlock(noAnswer);
    tokens.Expect("}");

    const auto tellWindow = [&](ScriptWindowCommand command, std::int32_t value, std::int32_t frames = 0) {
        CallBuiltin("ScriptWindow", {static_cast<std::int32_t>(command), value, frames, 0, 0, 0});
    };
    constexpr std::int32_t textIsComplete = 4;
    code.Place(question);
    CallBuiltin("WaitThreadCondition", {textIsComplete});
    // 2.5 seconds are 150 frames; a question without a time gives 0.
    tellWindow(Open, flagBank, static_cast<std::int32_t>(seconds * 60));
    for (const auto& [text, start] : answers) tellWindow(AddTextById, text);
    tellWindow(Show, -1);
    NoteLinePlace(line);
    CallBuiltin("GetScriptWindowSelection", {});
    // Answers count from 0 in the order of the source, in which the window got them too. A hit
    // jumps to the answer's code, which then jumps to end.
    for (std::int32_t i = 0; const auto& [text, start] : answers) {
        code.Emit(UnitKind::Case, 0, i++);
        code.EmitTo(UnitKind::JumpIfTrue, start);
    }
    // No answer fitted. Without else the thread goes on at end, and noAnswer, to which nothing
    // jumps, stays unplaced.
    code.Emit(UnitKind::Pop);
    if (hasElse) code.EmitTo(UnitKind::Jump, noAnswer);
    code.Place(end);
}

// For calls that the parser makes itself. The count put on the stack is the built-in's own, so
// callers must give just as many arguments; a result is left for them to deal with.
void SceneParser::CallBuiltin(std::string_view name, std::initializer_list<std::int32_t> arguments) {
    const ScriptBuiltin* builtin = FindBuiltin(name);
    if (!builtin) tokens.Fail("a built-in " + std::string(name) + " for the line before");
    const bool inCode = builtin->form == ScriptBuiltin::Form::Code;
    if (inCode) code.Emit(UnitKind::CallCodeBuiltin, 0, builtin->id);
    for (const std::int32_t argument : arguments) {
        if (inCode)
            code.EmitNumber(argument);
        else
            code.Emit(UnitKind::LoadImmediate, 0, argument);
    }
    if (inCode) return;
    code.Emit(UnitKind::LoadImmediate, 0, static_cast<std::int32_t>(builtin->arguments.size()));
    code.Emit(UnitKind::CallStackBuiltin, 0, builtin->id);
}

void SceneParser::Print() {
    code.EmitText(tokens.Take(Kind::Text, "a text"));
    code.Emit(UnitKind::TextEnd);
}

void SceneParser::RawUnit() {
    static constexpr std::pair<std::string_view, UnitFlag> flagNames[] = {
        {"FrameRelative", FrameRelative}, {"ZeroFill", ZeroFill},
        {"IntParam", IntParam},           {"FloatOp", FloatOp},
        {"NoResult", NoResult},           {"StringOp", StringOp},
        {"CharacterUnit", CharacterUnit}};
    const auto kind = FindMember<UnitKind>(tokens.Word());
    if (!kind) tokens.Fail("the name of a unit");
    ++tokens.next;
    std::uint32_t flags = 0;
    // The list is gone through once, so flags must stand in its order: FrameRelative FloatOp is
    // read as two flags, FloatOp FrameRelative is not.
    for (const auto& [name, flag] : flagNames)
        if (tokens.Accept(name)) flags |= flag;
    if (tokens.IsAt(Kind::Int) || tokens.IsAt("-")) {
        code.Emit(*kind, flags, TakeConstant(Type::Int));
    } else {
        code.Emit(*kind, flags);
    }
}

}  // namespace mirelane
