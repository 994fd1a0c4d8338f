#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "tools/scene_compiler/code_writer.h"
#include "tools/scene_compiler/scene_compiler.h"

namespace mirelane {

/// Reads one scene and writes its code as it goes.
class SceneParser {
public:
    SceneParser(SceneCompiler& compiler, SceneTokens& tokens, std::string_view sceneName)
        : compiler(compiler), tokens(tokens), sceneName(sceneName), firstText(compiler.TextCount()) {}

    /// Up to the next scene, what is shared, or the end of the file.
    Bytes Parse();

private:
    using Kind = SceneTokens::Kind;
    using Label = CodeWriter::Label;
    using AssetNames = SceneCompiler::AssetNames;

    /// What an expression leaves on the stack. All take one slot but BuiltinText: that brings the block it
    /// lies in, which has to be taken off again. Only a Text lasts, and can be kept or returned.
    enum class Type { None, Int, Float, Text, ParamText, BuiltinText };

    struct Variable {
        Type type = Type::Int;
        std::int32_t slot = 0;
        std::uint32_t base = 0;  // FrameRelative for a function's own
        bool isArray = false;
    };
    struct Function {
        Type result = Type::None;
        std::vector<Type> params;
        Label entry = 0;
        std::map<std::size_t, const AssetNames*> assetParams = {};  // those that name something
        std::set<std::size_t> numberParams = {};                    // those that take `sceneNumber` alone
    };
    struct SceneLabel {
        Label place = 0;
        std::size_t firstUse = 0;  // the word
        bool isPlaced = false;
    };
    struct Loop {
        Label test = 0, end = 0;
    };
    /// An argument that is worked out before its turn.
    struct KeptText {
        Variable reference;
        std::size_t end = 0;  // the word behind it
    };
    template <class T>
    using Names = std::map<std::string, T, std::less<>>;

    // Statements
    void Block();
    void Statement();
    void DeclareVariable(Type type);
    void DeclareFunction();
    Type Assignment(UnitKind store);
    void Use();
    void If();
    void While();
    void LeaveLoop(Label Loop::*to);
    void Switch();
    void Return();
    void StoryLine();
    void NoteLinePlace(int line);
    void Choose(int line);
    void Print();
    void RawUnit();

    /// With these numbers, behind those that lie on the stack already.
    void CallBuiltin(std::string_view name, std::initializer_list<std::int32_t> arguments);
    SceneLabel& TakeLabel();
    void TakeIndex();
    void EmitReturn(Type result);

    // Expressions
    /// Leaves a value of this type on the stack, or fails.
    void Value(Type wanted);
    Type Expression(int level = 0);
    Type Operand();
    std::int32_t SceneNumber() const;
    /// Such as +=
    UnitKind TakeAssigningOperator();
    Type Operate(UnitKind operation, Type left, Type right);
    Type Call(const std::string& name);
    void CheckAssetName(const AssetNames& known);
    std::map<std::size_t, KeptText> KeepBuiltinTexts();
    void WriteTextKeeper();
    void DropBuiltinText();
    /// A number that stands in the source.
    std::int32_t TakeConstant(Type type);
    void Convert(Type from, Type to, std::size_t expressionStart);

    // Names
    std::optional<Type> AcceptType();
    Variable AddVariable(Type type, std::int32_t size = 1);
    const Variable* FindVariable(std::string_view name) const;
    const ScriptBuiltin* FindBuiltin(std::string_view name) const;
    void EmitLoad(const Variable& variable) { code.Emit(UnitKind::Load, variable.base, variable.slot); }
    void EmitAddress(const Variable& variable) {
        code.Emit(UnitKind::LoadAddress, variable.base, variable.slot);
    }
    void EmitParam(Type type, std::int32_t offset, std::string_view name);

    SceneCompiler& compiler;
    SceneTokens& tokens;
    const std::string_view sceneName;
    const int firstText;

    CodeWriter code;
    Names<Variable> variables, ownVariables;  // of the scene, and of the function being declared
    std::int32_t slotCount = 0, ownSlotCount = 0;
    Names<Function> functions;
    const Function* function = nullptr;      // the one being declared
    Names<const AssetNames*> ownAssetNames;  // the variables that it hands on as such a name
    Names<SceneLabel> labels;
    std::vector<std::pair<std::string, int>> linePlaces;
    std::vector<Loop> loops;
    std::optional<Label> textKeeper;
};

}  // namespace mirelane
