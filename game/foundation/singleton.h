#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <utility>

#include "engine/scene/scene.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Says that a manager is missing, unless the game is on its way out.
void WarnOfMissing(const std::type_info& manager);
/// Says that a manager is there twice, unless the first is about to go.
void WarnOfTwo(const Component& first, const Component& second);

/// Base of the managers: one component of its class stands in the scene, and everybody reaches it by
/// `Instance`. A subclass begins its `Awake` with `CheckInstance`, and its `OnDestroy` with that of this
/// base.
template <class T>
class SingletonBehaviour : public Component {
public:
    /// Null, with a warning, when there is none.
    static Ref<T> Instance() {
        if (!HasInstance()) WarnOfMissing(typeid(T));
        return instance;
    }
    static bool HasInstance() {
        if (instance) return true;
        if (missedAt == Scene::Arrivals()) return false;  // many ask every frame, and the scene is large
        instance = Scene::Find<T>();
        if (instance)
            warned = false;
        else
            missedAt = Scene::Arrivals();
        return static_cast<bool>(instance);
    }
    /// As `Instance`, for those who ask every frame: one warning tells of the whole absence.
    static T* Reach() {
        if (HasInstance()) return instance.Get();
        if (!std::exchange(warned, true)) WarnOfMissing(typeid(T));
        return nullptr;
    }

    void OnDestroy() override {
        if (instance == Ref<T>(static_cast<T*>(this))) instance = {};
    }

protected:
    /// A second one of its class destroys itself, once somebody has asked for the first. False then, though
    /// it may go on setting itself up. Before that both stay, and the log tells of the scene's mistake.
    bool CheckInstance() {
        T* const self = static_cast<T*>(this);
        if (instance && instance.Get() != self) {
            Destroy(this);
            return false;
        }
        const Ref<T> before = std::exchange(lastAwake, Ref<T>(self));
        if (before && before.Get() != self) WarnOfTwo(*before, *this);
        return true;
    }

private:
    static inline Ref<T> instance, lastAwake;
    static inline std::uint64_t missedAt = 0;
    static inline bool warned = false;
};

/// What `call` answers on the manager T, or `fallback` and a warning when there is none. The game's static
/// entries are built of it: `return With<SoundManager>(0.0f, &SoundManager::GetVolume, kind);`
/// Of a manager that a scene may well do without, ask `HasInstance` first.
template <class T, class Result, class Call, class... Arguments>
requires std::invocable<Call, T&, Arguments...> Result With(Result fallback, Call&& call,
                                                            Arguments&&... arguments) {
    T* const manager = SingletonBehaviour<T>::Reach();
    if (!manager) return fallback;
    return std::invoke(std::forward<Call>(call), *manager, std::forward<Arguments>(arguments)...);
}
template <class T, class Call, class... Arguments>
requires std::invocable<Call, T&, Arguments...>
void With(Call&& call, Arguments&&... arguments) {
    if (T* const manager = SingletonBehaviour<T>::Reach())
        std::invoke(std::forward<Call>(call), *manager, std::forward<Arguments>(arguments)...);
}

/// Holds the one instance of a plain class, set and cleared by whoever owns it. Any thread may ask.
template <class T>
class StaticSingleton {
public:
    static T* Instance() { return instance; }
    static void SetInstance(T* object) { instance = object; }
    /// One that is no T raises an ArgumentError, and changes nothing.
    static void SetInstanceTyped(auto* object) {
        T* const typed = dynamic_cast<T*>(object);
        if (object && !typed) throw ArgumentError("that is no " + std::string(NameOfType(typeid(T))));
        instance = typed;
    }
    static bool HasInstance() { return instance != nullptr; }
    static void Clear() { instance = nullptr; }
    static void ClearIfCurrent(const T* object) {
        if (instance == object) instance = nullptr;
    }

private:
    static inline std::atomic<T*> instance = nullptr;
};

/// A component that is looked up on its object when first used.
template <class T>
class ComponentRef {
public:
    void Bind(Ref<GameObject> object) {
        component = object ? object->GetComponent<T>() : Ref<T>();
        target = component ? object : Ref<GameObject>();
    }
    void Clear() { *this = {}; }

    /// Null when nothing is bound; an error when the bound object has no T any more.
    Ref<T> Get() {
        if (target && !component) component = target->GetComponent<T>();
        if (target && !component)
            throw NullReference("the object " + target->name + " has no " +
                                std::string(NameOfType(typeid(T))));
        return component;
    }

private:
    Ref<GameObject> target;
    Ref<T> component;
};

/// The component that a class can't do without; its message names the object.
template <class T>
Ref<T> RequireComponent(const Component& on) {
    if (const auto found = on.GetComponent<T>()) return found;
    throw NullReference(on.ToText() + " needs a " + std::string(NameOfType(typeid(T))));
}
/// The same for a field that the scene must set.
template <class T>
const Ref<T>& Require(const Ref<T>& field, const Component& on, std::string_view fieldName) {
    if (field) return field;
    throw NullReference(on.ToText() + " has nothing for " + std::string(fieldName));
}

}  // namespace mirelane
