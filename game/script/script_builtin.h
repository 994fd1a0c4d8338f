#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <optional>
#include <source_location>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

#include "game/script/script_args.h"

// What scripts can call. A built-in is a struct whose function `Execute` takes what the script gives it and
// returns what the script gets back:
//
//     struct GetCameraProperty {
//         static float Execute(int property);
//     };
//
// Arguments are `int` or enumerations, `float`, `bool` (on for anything but 0) and `std::string` (or an
// optional one, where a missing text is not just empty). A first parameter `ScriptArgs&` is the calling
// thread.
//
// A result of `Flow` is none for the script but tells how its thread goes on. An `std::optional` result that
// is empty has the call made again in the next frame.
//
// A thread that only looks ahead must not change the game. Its dry run of a built-in takes the same arguments
// and gives 0 or an empty text. Where that is not right, the struct says so in one of these ways:
//
//     static constexpr int dryResult = -1;
//     static constexpr bool onlyReads = true;          // the dry run is the real one
//     static Flow DryRun(std::string materialName);    // in any form that Execute can have
namespace mirelane {

/// How a thread goes on after a built-in.
enum class Flow {
    Next,      // at once
    EndFrame,  // in the next frame
    Retry,     // in the next frame, with the same call: the thread is rewound for it (RewindArgs)
};

enum class ScriptType { None, Int, Float, Text };

/// A row of the table of built-ins.
struct ScriptBuiltin {
    enum class Form { Code, Stack };
    using Call = Flow (*)(ScriptArgs&);

    std::int32_t id;
    Form form;  // where the arguments lie
    std::string_view name;
    std::span<const ScriptType> arguments;
    ScriptType result;
    Call execute, dryRun;

    Flow Run(ScriptArgs& args, bool isDryRun) const {
        const Flow flow = (isDryRun ? dryRun : execute)(args);
        if (flow == Flow::Retry) args.Rewind();
        return flow;
    }
};

namespace builtin {

template <class T>
struct Plain {
    using Type = std::remove_cvref_t<T>;
};
template <class T>
struct Plain<std::optional<T>> {
    using Type = T;
};

template <class T>
constexpr ScriptType TypeOf() {
    using Value = typename Plain<std::remove_cvref_t<T>>::Type;
    if (std::is_void_v<Value> || std::is_same_v<Value, Flow>) return ScriptType::None;
    if (std::is_same_v<Value, float>) return ScriptType::Float;
    return std::is_same_v<Value, std::string> ? ScriptType::Text : ScriptType::Int;
}

/// As the code has it, without the namespace.
template <class T>
constexpr std::string_view TypeName() {
    std::string_view name =
        std::source_location::current().function_name();  // "... [with T = mirelane::Name; ...]"
    name.remove_prefix(name.find("T = ") + 4);
    name = name.substr(0, name.find_first_of(";]"));
    return name.substr(name.rfind(':') + 1);
}

/// Hands back what a built-in returned.
template <class T>
Flow Finish(ScriptArgs& args, const T& result) {
    if constexpr (std::is_same_v<T, Flow>) {
        return result;
    } else if constexpr (requires { result.has_value(); }) {
        return result ? Finish(args, *result) : Flow::Retry;
    } else {
        args.Push(result);
        return Flow::Next;
    }
}

/// Calls a function with what the script gave it.
template <class Function>
struct Call;

template <class R, class... Args>
struct Call<R(ScriptArgs&, Args...)> {
    using Result = R;
    static constexpr std::array<ScriptType, sizeof...(Args)> types{TypeOf<Args>()...};

    /// In braces, where the order is sure: from left to right.
    static auto Read(ScriptArgs& args) {
        return std::tuple<std::remove_cvref_t<Args>...>{args.Read<std::remove_cvref_t<Args>>()...};
    }
    static Flow Run(ScriptArgs& args, auto function) {
        const auto call = [&](auto&... values) -> R {
            if constexpr (std::is_invocable_v<decltype(function), ScriptArgs&, Args...>) {
                return function(args, std::move(values)...);
            } else {
                return function(std::move(values)...);
            }
        };
        auto values = Read(args);
        if constexpr (std::is_void_v<R>) {
            std::apply(call, values);
            return Flow::Next;
        } else {
            return Finish(args, std::apply(call, values));
        }
    }
};
template <class R, class... Args>
struct Call<R(Args...)> : Call<R(ScriptArgs&, Args...)> {};

template <class Builtin>
Flow Execute(ScriptArgs& args) {
    return Call<decltype(Builtin::Execute)>::Run(args, Builtin::Execute);
}

template <class Builtin>
Flow DryRun(ScriptArgs& args) {
    if constexpr (requires { Builtin::DryRun; }) {
        return Call<decltype(Builtin::DryRun)>::Run(args, Builtin::DryRun);
    } else if constexpr (requires { Builtin::onlyReads; }) {
        return Execute<Builtin>(args);
    } else {
        using Real = Call<decltype(Builtin::Execute)>;
        Real::Read(args);
        if constexpr (requires { Builtin::dryResult; }) {
            args.Push(Builtin::dryResult);
        } else if constexpr (TypeOf<typename Real::Result>() != ScriptType::None) {
            args.Push(typename Plain<typename Real::Result>::Type{});
        }
        return Flow::Next;
    }
}

template <class Builtin>
constexpr ScriptBuiltin Row(std::int32_t id, ScriptBuiltin::Form form) {
    using Real = Call<decltype(Builtin::Execute)>;
    return {id,
            form,
            TypeName<Builtin>(),
            Real::types,
            TypeOf<typename Real::Result>(),
            Execute<Builtin>,
            DryRun<Builtin>};
}

}  // namespace builtin

/// A built-in whose arguments lie on the stack.
template <class Builtin>
constexpr ScriptBuiltin StackBuiltin(std::int32_t id) {
    return builtin::Row<Builtin>(id, ScriptBuiltin::Form::Stack);
}

/// A built-in whose arguments stand in the code behind the call: fixed numbers.
template <class Builtin>
constexpr ScriptBuiltin CodeBuiltin(std::int32_t id) {
    constexpr ScriptBuiltin row = builtin::Row<Builtin>(0, ScriptBuiltin::Form::Code);
    static_assert(std::ranges::count(row.arguments, ScriptType::Text) == 0,
                  "a text cannot stand in the code");
    return builtin::Row<Builtin>(id, ScriptBuiltin::Form::Code);
}

}  // namespace mirelane
