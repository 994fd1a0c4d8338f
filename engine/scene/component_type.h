#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeindex>

namespace engine {

class Component;
class Description;

/// What the engine knows of a class of components.
struct ComponentType {
    enum Message : unsigned { Start = 1, FixedUpdate = 2, Update = 4, LateUpdate = 8, Quit = 16 };

    std::string name;       // spelt as the class
    unsigned messages = 0;  // which of the frame's messages the class takes
    int startNumber = 0;
    std::unique_ptr<Component> (*create)() = nullptr;
    const Description& (*description)() = nullptr;  // its fields and methods; built when first asked for

    /// The class of that name, or null. Classes are known by name once they are registered.
    static const ComponentType* Find(std::string_view name);
    static void Register(const ComponentType& type);
};

/// One type record for each class, made when first asked for.
template <class T>
const ComponentType& TypeOf();

/// `static const Registered<QuitConfirmPanel> registeredQuitConfirmPanel;` in a class's source lets prefabs
/// name it.
template <class T>
struct Registered {
    Registered() { ComponentType::Register(TypeOf<T>()); }
};

}  // namespace engine
