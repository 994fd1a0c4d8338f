#pragma once

#include <array>
#include <concepts>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/base/math.h"
#include "engine/scene/ref.h"

namespace engine {

class Description;
class GameObject;
class Json;
class PrefabScope;
class Twins;

/// How values of one type are read from a prefab and copied into a clone. There is one for each type, so two
/// types are the same if their addresses are.
class ValueType {
public:
    virtual void Read(void* value, const Json& from, PrefabScope& scope) const = 0;
    virtual void Copy(void* to, const void* from, const Twins& twins) const = 0;

protected:
    ~ValueType() = default;
};

/// Numbers, texts, vectors and colours; enums; records, which are structs with a `Describe` of their own;
/// handles; and lists, arrays and optional ones of all these. Another class says how it is read in a
/// `static const ValueType& PrefabValue()`.
template <class T>
const ValueType& ValueTypeOf();

/// The types whose values are read and copied as a whole.
using PlainTypes = std::tuple<bool, std::int8_t, std::uint8_t, std::int16_t, std::uint16_t, std::int32_t,
                              std::uint32_t, std::int64_t, float, double, std::string, Vector2, Vector3,
                              Vector4, Quaternion, Color, Color32, Rect, std::vector<bool>>;

/// Members by the names they have in the code.
class EnumType final : public ValueType {
public:
    EnumType(std::size_t size, const std::vector<EnumMember>& members) : size(size), members(members) {}
    void Read(void* value, const Json& from, PrefabScope& scope) const override;
    void Copy(void* to, const void* from, const Twins& twins) const override;

private:
    std::size_t size;
    const std::vector<EnumMember>& members;
};

class RecordType final : public ValueType {
public:
    explicit RecordType(void (*describe)(Description&));
    void Read(void* value, const Json& from, PrefabScope& scope) const override;
    void Copy(void* to, const void* from, const Twins& twins) const override;

private:
    std::unique_ptr<const Description> description;
};

/// A list or an array. What a prefab says takes the place of the whole list.
class SequenceType : public ValueType {
public:
    void Read(void* value, const Json& from, PrefabScope& scope) const override;
    void Copy(void* to, const void* from, const Twins& twins) const override;

protected:
    struct Span {
        std::byte* first;
        std::size_t count;
    };
    SequenceType(const ValueType& element, std::size_t stride) : element(element), stride(stride) {}
    ~SequenceType() = default;

    /// Empties it and makes room for `count` new entries; fewer fit into an array.
    virtual Span Renew(void* value, std::size_t count) const = 0;
    virtual Span Entries(void* value) const = 0;

private:
    const ValueType& element;
    std::size_t stride;
};

class OptionalType : public ValueType {
public:
    void Read(void* value, const Json& from, PrefabScope& scope) const override;
    void Copy(void* to, const void* from, const Twins& twins) const override;

protected:
    explicit OptionalType(const ValueType& content) : content(content) {}
    ~OptionalType() = default;

    virtual void* Renew(void* value) const = 0;
    virtual void Reset(void* value) const = 0;
    virtual const void* Content(const void* value) const = 0;

private:
    const ValueType& content;
};

/// A handle to an object, component, interface or asset: a name in the prefab's tree, or that of an asset. A
/// prefab is named with its extension ("list-row.json"), as its objects have names, too; "." is the nearest
/// fit, from the object itself upwards. An asset whose name ends with a question mark may be missing.
class ReferenceType : public ValueType {
public:
    void Read(void* value, const Json& from, PrefabScope& scope) const override;
    void Copy(void* to, const void* from, const Twins& twins) const override;

    /// All that a name with `*` leads to, for a list of handles.
    std::vector<Object*> FindAll(const Json& from, PrefabScope& scope) const;

    /// Null for what is not of the handle's class.
    virtual void Set(void* reference, Object* object) const = 0;
    virtual Object* Get(const void* reference) const = 0;
    virtual void Assign(void* to, const void* from) const = 0;
    virtual bool Fits(Object& object) const = 0;

    const std::type_info& wanted;
    const bool isAsset;

protected:
    ReferenceType(const std::type_info& wanted, bool isAsset) : wanted(wanted), isAsset(isAsset) {}
    ~ReferenceType() = default;

private:
    Object* Pick(GameObject& object) const;  // the object itself or its first component that fits
};

namespace value_types {

const ValueType& Plain(std::size_t place);  // among the plain types

template <class T, class... All>
constexpr std::size_t PlaceAmong(std::type_identity<std::tuple<All...>>) {
    std::size_t place = 0;
    static_cast<void>(((std::same_as<T, All> || (++place, false)) || ...));
    return place;
}

template <class T>
class List final : public SequenceType {
public:
    List() : SequenceType(ValueTypeOf<T>(), sizeof(T)) {}

private:
    Span Renew(void* value, std::size_t count) const override {
        static_cast<std::vector<T>*>(value)->clear();
        static_cast<std::vector<T>*>(value)->resize(count);
        return Entries(value);
    }
    Span Entries(void* value) const override {
        auto& list = *static_cast<std::vector<T>*>(value);
        return {reinterpret_cast<std::byte*>(list.data()), list.size()};
    }
};

template <class T, std::size_t size>
class Array final : public SequenceType {
public:
    Array() : SequenceType(ValueTypeOf<T>(), sizeof(T)) {}

private:
    Span Renew(void* value, std::size_t) const override {
        *static_cast<std::array<T, size>*>(value) = {};
        return Entries(value);
    }
    Span Entries(void* value) const override { return {static_cast<std::byte*>(value), size}; }
};

template <class T>
class Optional final : public OptionalType {
public:
    Optional() : OptionalType(ValueTypeOf<T>()) {}

private:
    void* Renew(void* value) const override { return &static_cast<std::optional<T>*>(value)->emplace(); }
    void Reset(void* value) const override { static_cast<std::optional<T>*>(value)->reset(); }
    const void* Content(const void* value) const override {
        const auto& optional = *static_cast<const std::optional<T>*>(value);
        return optional ? &*optional : nullptr;
    }
};

template <class T>
class Reference final : public ReferenceType {
public:
    Reference() : ReferenceType(typeid(T), std::derived_from<T, Asset>) {}

private:
    void Set(void* reference, Object* object) const override {
        *static_cast<Ref<T>*>(reference) = Ref<T>(dynamic_cast<T*>(object));
    }
    bool Fits(Object& object) const override { return dynamic_cast<T*>(&object); }
    Object* Get(const void* reference) const override {
        return dynamic_cast<Object*>(static_cast<const Ref<T>*>(reference)->Get());
    }
    void Assign(void* to, const void* from) const override {
        *static_cast<Ref<T>*>(to) = *static_cast<const Ref<T>*>(from);
    }
};

template <class T>
struct Of;
template <class T>
struct Of<std::vector<T>> : std::type_identity<List<T>> {};
template <class T, std::size_t size>
struct Of<std::array<T, size>> : std::type_identity<Array<T, size>> {};
template <class T>
struct Of<std::optional<T>> : std::type_identity<Optional<T>> {};
template <class T>
struct Of<Ref<T>> : std::type_identity<Reference<T>> {};

}  // namespace value_types

template <class T>
const ValueType& ValueTypeOf() {
    constexpr std::size_t plain = value_types::PlaceAmong<T>(std::type_identity<PlainTypes>());
    if constexpr (plain < std::tuple_size_v<PlainTypes>) {
        return value_types::Plain(plain);
    } else if constexpr (requires { T::PrefabValue(); }) {
        return T::PrefabValue();
    } else if constexpr (std::is_enum_v<T>) {
        static const EnumType type(sizeof(T), MembersOf<T>());
        return type;
    } else if constexpr (requires(Description & d) { T::Describe(d); }) {
        static const RecordType type(+[](Description& d) { T::Describe(d); });
        return type;
    } else {
        static const typename value_types::Of<T>::type type;
        return type;
    }
}

}  // namespace engine
