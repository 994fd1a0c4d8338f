#pragma once

#include <functional>

#include "engine/prefab/description.h"

namespace engine {

/// One call of a wired event: a method of a component that the prefab names.
struct WiredCall {
    enum class Passes { Nothing, Given, EventArguments };

    Ref<Component> target;
    const MethodRecord* method = nullptr;
    Passes passes = Passes::Nothing;
    std::int64_t given = 0;  // the bytes of the number, flag or enum member that the prefab states

    /// Does nothing once the target is gone.
    void Invoke(const void* const* eventArguments) const;
};

/// What `Event` is for prefabs.
class EventType final : public ValueType {
public:
    explicit EventType(std::vector<const std::type_info*> arguments) : arguments(std::move(arguments)) {}
    void Read(void* value, const Json& from, PrefabScope& scope) const override;
    void Copy(void* to, const void* from, const Twins& twins) const override;

private:
    WiredCall ReadCall(const Json& from, PrefabScope& scope) const;

    std::vector<const std::type_info*> arguments;
};

/// Something a component has to tell. Prefabs wire it to methods of other components, code adds listeners;
/// they are called in order, the wired ones first. A method gets the event's arguments, a value that the
/// prefab states, or nothing.
template <class... Arguments>
class Event {
public:
    using Listener = std::function<void(Arguments...)>;

    /// Bind a listener to its object (`Bind(this, &T::OnClosed)`), so that it ends with it.
    void AddListener(Listener listener) { listeners.push_back(std::move(listener)); }
    void RemoveListeners() { listeners.clear(); }
    bool IsEmpty() const { return wired.empty() && listeners.empty(); }

    void Invoke(const Arguments&... arguments) const {
        // The extra entry is for an event without arguments.
        const void* const pointers[] = {static_cast<const void*>(&arguments)..., nullptr};
        // A call may change the lists, or end the event's owner.
        const auto wiredNow = wired;
        const auto listenersNow = listeners;
        for (const WiredCall& call : wiredNow) call.Invoke(pointers);
        for (const Listener& listener : listenersNow) listener(arguments...);
    }

    static const ValueType& PrefabValue() {
        static_assert(std::is_standard_layout_v<Event>);  // the wired calls are reached as the first field
        static const EventType type({&typeid(Arguments)...});
        return type;
    }

private:
    std::vector<WiredCall> wired;
    std::vector<Listener> listeners;
};

}  // namespace engine
