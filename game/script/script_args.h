#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace mirelane {

class ScriptInterpreter;

/// The thread that calls a built-in, as the built-in sees it.
class ScriptArgs {
public:
    explicit ScriptArgs(ScriptInterpreter& thread) : thread(thread) {}
    ScriptArgs(const ScriptArgs&) = delete;

    /// The next argument: a number, an enumeration, a switch (on for anything but 0) or a text.
    template <class T>
    T Read() {
        if constexpr (std::is_same_v<T, bool>) {
            return ReadInt() != 0;
        } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
            return static_cast<T>(ReadInt());
        } else if constexpr (std::is_same_v<T, float>) {
            return ReadFloat();
        } else if constexpr (std::is_same_v<T, std::string>) {
            return ReadString().value_or(std::string());
        } else {
            return ReadString();
        }
    }
    std::int32_t ReadInt();
    float ReadFloat();
    /// None when there is no such text. Arguments in the code are never texts.
    std::optional<std::string> ReadString();

    /// A result. It takes the place of the first argument on the stack, so read all of them before.
    template <class T>
    void Push(const T& value) {
        if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
            PushInt(static_cast<std::int32_t>(value));
        } else if constexpr (std::is_same_v<T, float>) {
            PushFloat(value);
        } else {
            PushString(value);
        }
    }
    void PushInt(std::int32_t value);
    void PushFloat(float value);
    void PushString(std::string_view value);

    /// The story text that follows the call in the code. The thread goes on behind it.
    std::string ReadJoinedString();
    /// The text that a reference stands for, or none. `drop` takes it off the stack when it lies on top.
    std::optional<std::string> ResolveString(std::int32_t reference, bool drop);
    /// Back to where the call began.
    void Rewind();

    int ThreadId() const;
    /// The thread only looks ahead.
    bool IsShadow() const;
    bool IsFastForward() const;
    /// The player sees what happens.
    bool IsPresenting() const { return !IsShadow() && !IsFastForward(); }

private:
    friend class ScriptInterpreter;

    ScriptInterpreter& thread;
    std::int32_t index = 0;  // of the next argument on the stack
    bool inCode = false;
};

}  // namespace mirelane
