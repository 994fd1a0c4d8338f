/*
 * Reads the calls that a prefab wires to an event, copies them for clones and carries them out.
 * ReadCall splits the text into path, method and stated value and checks them against the method's
 * parameters. Invoke depends on that check, as arguments travel as untyped pointers.
 */
#include "engine/prefab/event.h"

#include <charconv>

#include "engine/base/json.h"
#include "engine/prefab/prefab_scope.h"
#include "engine/prefab/twins.h"
#include "engine/scene/component.h"

namespace engine {

void WiredCall::Invoke(const void* const* eventArguments) const {
    // One entry is enough: ReadCall accepts a stated value only for a method with one parameter.
    const void* const stated[] = {&given};
    // Without a target the call does nothing. A method without parameters reads neither array.
    if (Component* component = target.Get())
        method->invoke(method->pointer, *component, passes == Passes::Given ? stated : eventArguments);
}

void EventType::Read(void* value, const Json& from, PrefabScope& scope) const {
    auto& calls = *static_cast<std::vector<WiredCall>*>(value);
    // The new list replaces what came with a prefab, so null leaves the event without calls.
    calls.clear();
    if (from.Is(Json::Kind::String))
        calls.push_back(ReadCall(from, scope));
    else if (!from.Is(Json::Kind::Null))
        for (const Json& call : from.Items()) calls.push_back(ReadCall(call, scope));
}

/// "Confirm", "window/panel.Show" or "pages.Open(3)".
WiredCall EventType::ReadCall(const Json& from, PrefabScope& scope) const {
    std::string_view text = from.AsString();
    std::optional<std::string_view> stated;
    if (const auto open = text.find('('); open != text.npos && text.ends_with(')')) {
        // In "pages.Open(3)" the bracket is at 10 and the size is 13, which leaves 13 - 10 - 2 = 1
        // character, "3".
        stated = text.substr(open + 1, text.size() - open - 2);
        text = text.substr(0, open);
    }
    // Searched after the value is cut off, or the dot in "Set(0.5)" would count.
    const std::size_t dot = text.rfind('.');
    const std::string_view path = dot == text.npos ? std::string_view() : text.substr(0, dot);
    const std::string_view name = text.substr(dot == text.npos ? 0 : dot + 1);

    WiredCall call;
    // The first component that has the method wins, and its method is noted in the call on the
    // way.
    const auto pick = [&](GameObject& object) -> Object* {
        for (const auto& component : object.Components())
            if ((call.method = component->Type().description().FindMethod(name))) return component.get();
        return nullptr;
    };
    call.target = static_cast<Component*>(
        &scope.Find(from, path, pick, "a component with the method " + std::string(name)));

    const auto& parameters = call.method->parameters;
    if (stated) {
        if (parameters.size() != 1 || !parameters[0].value)
            from.Fail("\"" + std::string(name) + "\" does not take one value");
        parameters[0].value->Read(&call.given, from.Meaning(*stated), scope);
        call.passes = WiredCall::Passes::Given;
    } else if (!parameters.empty()) {
        // Types must match exactly, since nothing converts them: an event that passes an int can't
        // call a method that takes a float.
        const bool same = std::equal(parameters.begin(), parameters.end(), arguments.begin(), arguments.end(),
                                     [](const auto& a, const auto* b) { return *a.type == *b; });
        if (!same) from.Fail("\"" + std::string(name) + "\" does not take what this event passes");
        call.passes = WiredCall::Passes::EventArguments;
    }
    return call;
}

void EventType::Copy(void* to, const void* from, const Twins& twins) const {
    auto& calls = *static_cast<std::vector<WiredCall>*>(to);
    calls = *static_cast<const std::vector<WiredCall>*>(from);
    // Targets inside the cloned tree move to their twins; those outside stay shared with the
    // original.
    for (WiredCall& call : calls)
        if (Object* twin = twins.Of(call.target.Get())) call.target = static_cast<Component*>(twin);
}

}  // namespace engine
