#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component.h"

namespace engine {

/// A thing in the scene: a name, a layer, an active flag, a transform and components.
class GameObject final : public Object {
public:
    std::string name;
    int layer = 0;  // this object's alone, not its children's

    enum class Kind { Plain, Rect };
    /// A new, active object at the end of `parent`'s children, or of the scene.
    static GameObject& New(std::string name, Transform* parent = nullptr, Kind kind = Kind::Plain);
    /// One that stands outside of the scene until it is given a place by `EnterScene` or a parent in the
    /// scene.
    static GameObject& NewAsleep(std::string name, Kind kind = Kind::Plain);
    void EnterScene();
    ~GameObject() override;

    std::string_view Name() const override { return name; }
    Transform& GetTransform() const { return *transform; }

    /// The object's own flag, and whether it and all above it are active in the scene.
    bool IsActiveSelf() const { return activeSelf; }
    bool IsActive() const { return active; }
    void SetActive(bool on);
    /// Changes each time the object becomes active; what must end when it is switched off remembers the
    /// number.
    std::uint32_t Activation() const { return activation; }

    template <class T>
    T& AddComponent() {
        return static_cast<T&>(AddComponent(TypeOf<T>()));
    }
    Component& AddComponent(const ComponentType& type);

    /// By class, base class or interface; null when there is none. Disabled components count, doomed ones
    /// don't.
    template <class T>
    Ref<T> GetComponent() const;
    template <class T>
    T& GetOrAddComponent();
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

    /// Depth first, this object itself first. Inactive objects are left out unless asked for.
    template <class T>
    Ref<T> FindBelow(bool inactiveToo = false) const;
    template <class T>
    std::vector<Ref<T>> FindAllBelow(bool inactiveToo = false) const;
    /// This object itself first, then upwards.
    template <class T>
    Ref<T> FindAbove() const;

    /// Calls `visit` on this object and all below, depth first; where it answers true, the walk ends with
    /// true.
    bool Walk(bool inactiveToo, const std::function<bool(GameObject&)>& visit);
    /// The object of the transform's parent, or null.
    GameObject* Parent() const;

private:
    friend class Component;
    friend class Transform;
    friend class Departures;

    explicit GameObject(std::string name) : name(std::move(name)) {}
    void RefreshActive();  // after a change of the flag, the parent or the scene

    Transform* transform = nullptr;
    std::vector<std::unique_ptr<Component>> components;
    bool activeSelf = true;
    bool active = false;
    bool inScene = false;  // only told of objects without a parent
    std::uint32_t activation = 0;
};

template <class T>
Ref<T> GameObject::GetComponent() const {
    for (const auto& component : components)
        if (!component->IsDoomed())
            if (T* found = dynamic_cast<T*>(component.get())) return Ref<T>(found);
    return {};
}

template <class T>
T& GameObject::GetOrAddComponent() {
    if (const auto found = GetComponent<T>()) return *found;
    return AddComponent<T>();
}

template <class T>
Ref<T> GameObject::FindBelow(bool inactiveToo) const {
    Ref<T> found;
    const_cast<GameObject*>(this)->Walk(inactiveToo, [&](GameObject& object) {
        found = object.GetComponent<T>();
        return static_cast<bool>(found);
    });
    return found;
}

template <class T>
std::vector<Ref<T>> GameObject::FindAllBelow(bool inactiveToo) const {
    std::vector<Ref<T>> found;
    const_cast<GameObject*>(this)->Walk(inactiveToo, [&](GameObject& object) {
        for (const auto& component : object.components)
            if (!component->IsDoomed())
                if (T* one = dynamic_cast<T*>(component.get())) found.emplace_back(one);
        return false;
    });
    return found;
}

template <class T>
Ref<T> GameObject::FindAbove() const {
    for (const GameObject* at = this; at; at = at->Parent())
        if (const auto found = at->GetComponent<T>()) return found;
    return {};
}

template <class T>
Ref<T> Component::GetComponent() const {
    return gameObject->GetComponent<T>();
}
template <class T>
Ref<T> Component::FindBelow(bool inactiveToo) const {
    return gameObject->FindBelow<T>(inactiveToo);
}
template <class T>
std::vector<Ref<T>> Component::FindAllBelow(bool inactiveToo) const {
    return gameObject->FindAllBelow<T>(inactiveToo);
}
template <class T>
Ref<T> Component::FindAbove() const {
    return gameObject->FindAbove<T>();
}

template <class T>
const ComponentType& TypeOf() {
    // A class takes a message when it, or a class between it and Component, has a method of its own for it.
    static const ComponentType type = [] {
        ComponentType t;
        t.name = NameOfType(typeid(T));
        if constexpr (!requires { requires std::same_as<decltype(&T::Start), void (Component::*)()>; })
            t.messages |= ComponentType::Start;
        if constexpr (!requires { requires std::same_as<decltype(&T::FixedUpdate), void (Component::*)()>; })
            t.messages |= ComponentType::FixedUpdate;
        if constexpr (!requires { requires std::same_as<decltype(&T::Update), void (Component::*)()>; })
            t.messages |= ComponentType::Update;
        if constexpr (!requires { requires std::same_as<decltype(&T::LateUpdate), void (Component::*)()>; })
            t.messages |= ComponentType::LateUpdate;
        if constexpr (!requires {
                          requires std::same_as<decltype(&T::OnApplicationQuit), bool (Component::*)()>;
                      })
            t.messages |= ComponentType::Quit;
        if constexpr (requires { T::startNumber; }) t.startNumber = T::startNumber;
        if constexpr (std::is_default_constructible_v<T>)
            t.create = +[]() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
        t.description = +[]() -> const Description& {
            static const Description description(+[]([[maybe_unused]] Description& d) {
                if constexpr (requires { T::Describe(d); }) T::Describe(d);
            });
            return description;
        };
        return t;
    }();
    return type;
}

}  // namespace engine
