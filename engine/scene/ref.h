#pragma once

#include <functional>
#include <utility>

#include "engine/scene/object.h"

namespace engine {

[[noreturn]] void ThrowNullReference(const std::type_info& type);

/// A handle to an object, or to an interface that an object has. It is null when the object is missing or
/// destroyed; two null handles are equal; using one throws a NullReference.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
    requires std::convertible_to<U*, T*> Ref(U* object) : pointer(object) {
        if (object) life = AsObject(object)->GetLife();
    }
    template <class U>
    requires std::convertible_to<U*, T*> &&(!std::same_as<U, T>)Ref(const Ref<U>& other)
        : pointer(other.pointer), life(other.life) {}

    /// The object, or a null pointer.
    T* Get() const { return life.IsOver() ? nullptr : pointer; }
    explicit operator bool() const { return !life.IsOver(); }
    T* operator->() const {
        if (life.IsOver()) ThrowNullReference(typeid(T));
        return pointer;
    }
    T& operator*() const { return *operator->(); }

    template <class U>
    bool operator==(const Ref<U>& other) const {
        return life == other.life || (life.IsOver() && other.life.IsOver());
    }
    bool operator==(std::nullptr_t) const { return life.IsOver(); }

    /// The same object seen as another class or interface; null when it is none.
    template <class U>
    Ref<U> As() const {
        return Ref<U>(dynamic_cast<U*>(Get()));
    }

    const Life& GetLife() const { return life; }

private:
    template <class>
    friend class Ref;

    template <class U>
    static const Object* AsObject(U* object) {
        if constexpr (std::derived_from<U, Object>)
            return object;
        else
            return dynamic_cast<const Object*>(object);
    }

    T* pointer = nullptr;
    Life life;
};

template <class T>
Ref(T*) -> Ref<T>;

template <class T>
void Destroy(const Ref<T>& object) {
    Destroy(dynamic_cast<Object*>(object.Get()));
}

/// Holds what was made at run time and belongs to nobody else, and destroys it with its holder.
template <class T>
class Owned {
public:
    Owned() = default;
    explicit Owned(T* made) : object(made) {}
    Owned(Owned&& other) noexcept : object(std::exchange(other.object, {})) {}
    Owned& operator=(Owned&& other) noexcept {
        if (this != &other) {
            Destroy(object);
            object = std::exchange(other.object, {});
        }
        return *this;
    }
    ~Owned() { Destroy(object); }

    void Reset() { *this = {}; }
    Ref<T> Release() { return std::exchange(object, {}); }

    T* Get() const { return object.Get(); }
    T* operator->() const { return object.operator->(); }
    T& operator*() const { return *object; }
    explicit operator bool() const { return static_cast<bool>(object); }
    operator Ref<T>() const { return object; }
    template <class U>
    requires(std::convertible_to<T*, U*> && !std::same_as<U, T>) operator Ref<U>() const { return object; }

private:
    Ref<T> object;
};

template <class T, class... Arguments>
Owned<T> MakeOwned(Arguments&&... arguments) {
    return Owned<T>(new T(std::forward<Arguments>(arguments)...));
}

/// A callback that does nothing once its object is gone.
template <class T, class Result, class Class, class... Arguments>
auto Bind(T* object, Result (Class::*method)(Arguments...)) {
    return [self = Ref<T>(object), method](Arguments... arguments) -> Result {
        if (T* target = self.Get()) return (target->*method)(std::forward<Arguments>(arguments)...);
        return Result();
    };
}
template <class T, class Call>
auto Bind(T* object, Call call) {
    return [self = Ref<T>(object), call = std::move(call)]<class... Arguments>(
               Arguments&&... arguments) mutable -> std::invoke_result_t<Call&, Arguments...> {
        if (self) return call(std::forward<Arguments>(arguments)...);
        return std::invoke_result_t<Call&, Arguments...>();
    };
}

}  // namespace engine

/// In tables a handle stands for one life of an object, whether that is over or not.
template <class T>
struct std::hash<engine::Ref<T>> {
    std::size_t operator()(const engine::Ref<T>& ref) const {
        return std::hash<std::uint64_t>()(std::uint64_t{ref.GetLife().generation} << 32 | ref.GetLife().slot);
    }
};
template <class T>
struct std::equal_to<engine::Ref<T>> {
    bool operator()(const engine::Ref<T>& a, const engine::Ref<T>& b) const {
        return a.GetLife() == b.GetLife();
    }
};
