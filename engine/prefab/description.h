#pragma once

#include <bit>

#include "engine/prefab/value_type.h"

namespace engine {

class Component;

/// A field that prefabs set, by name.
struct FieldRecord {
    std::string_view name;
    const ValueType* type;
    std::ptrdiff_t offset;           // from the component, or from the start of a record
    const class Property* property;  // in place of the offset, for a value that changes through a method

    void Read(Component& owner, const Json& from, PrefabScope& scope) const;
    void Copy(Component& to, Component& from, const Twins& twins) const;
    // The same for a field of a record; records have no properties.
    void ReadAt(void* record, const Json& from, PrefabScope& scope) const;
    void CopyAt(void* to, const void* from, const Twins& twins) const;

    /// For those who change fields while the game runs; T must be the field's own type.
    template <class T>
    T Get(Component& owner) const;
    template <class T>
    void Set(Component& owner, const T& value) const;
};

/// A method that prefabs may wire to an event.
struct MethodRecord {
    struct Parameter {
        const std::type_info* type;
        const ValueType* value;  // null when a prefab can't state it: only numbers, flags and enum members

        template <class T>
        static Parameter Of() {
            if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>)
                return {&typeid(T), &ValueTypeOf<T>()};
            else
                return {&typeid(T), nullptr};
        }
    };
    using Pointer = std::array<std::byte, sizeof(void (Component::*)())>;

    std::string_view name;
    std::vector<Parameter> parameters;
    Pointer pointer;
    void (*invoke)(const Pointer&, Component&, const void* const* arguments);
};

/// What a class tells of itself, once, for prefabs, clones and wired events:
///
///     static void Describe(auto& v) {
///         ScreenBase::Describe(v);  // the base first, if it has one
///         v.Field("confirmButton", &QuitConfirmPanel::confirmButton);
///         v.Method("Confirm", &QuitConfirmPanel::Confirm);
///     }
///
/// A long one, or one whose fields refer to classes that the header only declares, is better declared as
/// `static void Describe(Description& v);` and written in the class's source. Names must be literals.
class Description {
public:
    explicit Description(void (*describe)(Description&)) { describe(*this); }
    Description(const Description&) = delete;
    ~Description();

    /// Private fields may be listed too; `Describe` itself must be public.
    template <class Class, class T>
    requires(!std::is_function_v<T>) void Field(std::string_view name, T Class::*member) {
        // With g++ such a pointer is the distance of the field from the start of the object.
        if constexpr (std::derived_from<Class, Component>)
            Add(name, ValueTypeOf<T>(), std::bit_cast<std::ptrdiff_t>(static_cast<T Component::*>(member)));
        else
            Add(name, ValueTypeOf<T>(), std::bit_cast<std::ptrdiff_t>(member));
    }
    /// For a component's value that must go through a method when it changes.
    template <class Class, class Result, class Other, class Argument>
    void Field(std::string_view name, Result (Class::*get)() const, void (Other::*set)(Argument));

    template <class Class, class Result, class... Arguments>
    void Method(std::string_view name, Result (Class::*method)(Arguments...));

    const std::vector<FieldRecord>& Fields() const { return fields; }
    /// Null for a name that the class did not list. What a subclass lists again hides the base's.
    const FieldRecord* FindField(std::string_view name) const;
    const MethodRecord* FindMethod(std::string_view name) const;

private:
    void Add(std::string_view name, const ValueType& type, std::ptrdiff_t offset);
    void Add(std::string_view name, const ValueType& type, std::unique_ptr<Property> property);

    std::vector<FieldRecord> fields;
    std::vector<MethodRecord> methods;
    std::vector<std::unique_ptr<Property>> properties;
};

/// Calls a method that was made one of Component. Where a class has an interface as its first base, the
/// sanitizer takes the adjusted pointer for a wrong one.
template <class Method, class... Arguments>
[[gnu::no_sanitize("vptr")]] decltype(auto) CallOn(Component& component, Method method,
                                                   Arguments&&... arguments) {
    return (component.*method)(std::forward<Arguments>(arguments)...);
}

/// A value behind a getter and a setter.
class Property {
public:
    virtual ~Property() = default;
    virtual void Read(Component& owner, const Json& from, PrefabScope& scope) const = 0;
    virtual void Copy(Component& to, Component& from, const Twins& twins) const = 0;
    virtual void Get(Component& owner, void* value) const = 0;
    virtual void Set(Component& owner, const void* value) const = 0;
};

template <class Result, class Argument>
class PropertyOf final : public Property {
public:
    using T = std::remove_cvref_t<Result>;
    using Getter = Result (Component::*)() const;
    using Setter = void (Component::*)(Argument);

    PropertyOf(Getter get, Setter set) : get(get), set(set) {}

    void Read(Component& owner, const Json& from, PrefabScope& scope) const override {
        T value = CallOn(owner, get);
        ValueTypeOf<T>().Read(&value, from, scope);
        CallOn(owner, set, value);
    }
    void Copy(Component& to, Component& from, const Twins& twins) const override {
        const T original = CallOn(from, get);
        T value{};
        ValueTypeOf<T>().Copy(&value, &original, twins);
        CallOn(to, set, value);
    }
    void Get(Component& owner, void* value) const override { *static_cast<T*>(value) = CallOn(owner, get); }
    void Set(Component& owner, const void* value) const override {
        CallOn(owner, set, *static_cast<const T*>(value));
    }

private:
    Getter get;
    Setter set;
};

template <class Class, class Result, class Other, class Argument>
void Description::Field(std::string_view name, Result (Class::*get)() const, void (Other::*set)(Argument)) {
    using Kind = PropertyOf<Result, Argument>;
    Add(name, ValueTypeOf<typename Kind::T>(),
        std::make_unique<Kind>(static_cast<typename Kind::Getter>(get),
                               static_cast<typename Kind::Setter>(set)));
}

template <class Class, class Result, class... Arguments>
void Description::Method(std::string_view name, Result (Class::*method)(Arguments...)) {
    // As a method of Component, so that classes share the code for each list of parameters.
    using General = Result (Component::*)(Arguments...);
    methods.push_back({name,
                       {MethodRecord::Parameter::Of<std::remove_cvref_t<Arguments>>()...},
                       std::bit_cast<MethodRecord::Pointer>(static_cast<General>(method)),
                       +[](const MethodRecord::Pointer& pointer, Component& component,
                           [[maybe_unused]] const void* const* arguments) {
                           const auto call = std::bit_cast<General>(pointer);
                           [&]<std::size_t... i>(std::index_sequence<i...>) {
                               CallOn(component, call,
                                      *static_cast<const std::remove_cvref_t<Arguments>*>(arguments[i])...);
                           }
                           (std::index_sequence_for<Arguments...>());
                       }});
}

template <class T>
T FieldRecord::Get(Component& owner) const {
    if (!property) return *reinterpret_cast<const T*>(reinterpret_cast<const std::byte*>(&owner) + offset);
    T value{};
    property->Get(owner, &value);
    return value;
}

template <class T>
void FieldRecord::Set(Component& owner, const T& value) const {
    if (property)
        property->Set(owner, &value);
    else
        *reinterpret_cast<T*>(reinterpret_cast<std::byte*>(&owner) + offset) = value;
}

}  // namespace engine
