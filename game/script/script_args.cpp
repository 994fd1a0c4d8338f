/*
 * Reads a built-in's arguments from one of two places: from the code, where reading moves the
 * thread's position on, or from the stack, where only the index moves and the values stay. Results
 * go onto the stack in either case.
 */
#include "game/script/script_args.h"

#include "engine/base/utf8.h"
#include "game/script/script_interpreter.h"

namespace mirelane {

std::int32_t ScriptArgs::ReadInt() {
    if (inCode) return thread.code.Read<std::int32_t>();
    // The first argument lies at Top() itself, the second at Top() + 1. A slot that can't be read
    // counts as 0, and the index still moves on.
    return thread.stack.Read(thread.stack.Top() + index++).value_or(0);
}

// The same 32 bits taken as a float: 0x3F800000 gives 1.
float ScriptArgs::ReadFloat() { return std::bit_cast<float>(ReadInt()); }

std::optional<std::string> ScriptArgs::ReadString() {
    if (inCode) return {};
    const auto reference = thread.stack.Read(thread.stack.Top() + index++);
    return reference ? ResolveString(*reference, false) : std::nullopt;
}

std::optional<std::string> ScriptArgs::ResolveString(std::int32_t reference, bool drop) {
    const auto text = thread.ResolveString(reference, drop);
    return text ? std::optional<std::string>(*text) : std::nullopt;
}

std::string ScriptArgs::ReadJoinedString() {
    std::string text;
    for (;;) {
        const std::string_view character = thread.code.ReadCharacter();
        // The character that ends the text is not consumed.
        if (character.empty()) return ToUtf8(CodePoints(text));
        text += character;
    }
}

void ScriptArgs::PushInt(std::int32_t value) { thread.stack.Push(value); }
void ScriptArgs::PushFloat(float value) { thread.stack.Push(value); }
void ScriptArgs::PushString(std::string_view value) { thread.stack.PushString(value); }

void ScriptArgs::Rewind() { thread.RewindInstruction(); }

int ScriptArgs::ThreadId() const { return thread.Id(); }
bool ScriptArgs::IsShadow() const { return thread.Is(ScriptInterpreter::Status::Shadow); }
bool ScriptArgs::IsFastForward() const { return thread.Is(ScriptInterpreter::Status::FastForward); }

}  // namespace mirelane
