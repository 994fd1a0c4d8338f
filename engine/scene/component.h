#pragma once

#include <type_traits>

#include "engine/prefab/description.h"
#include "engine/scene/component_type.h"
#include "engine/scene/ref.h"

namespace engine {

class GameObject;
class Transform;

/// A part of a game object. Its class overrides the messages it wants, and only those cost anything; they
/// must be public. They come in wake order; an error in one of them is logged and ends only that one.
class Component : public Object {
public:
    /// Set before anything else runs; the transform is the object's own.
    GameObject* gameObject = nullptr;
    Transform* transform = nullptr;

    /// Once, inside the call that first makes the object active.
    virtual void Awake() {}
    /// In pairs, inside the call that changes the object's or the component's state.
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    /// Once, before the first of the messages below. `startNumber` of a class lets it go before others (lower
    /// first).
    virtual void Start() {}
    virtual void FixedUpdate() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnDestroy() {}
    /// False refuses the quit: who comes later hears nothing of it, and the game goes on.
    virtual bool OnApplicationQuit() { return true; }

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool on);
    /// Enabled, on an object that is active in the scene.
    bool IsRunning() const { return running; }
    /// False as long as `Awake` has not run, and for ever when it ended in an error.
    bool IsAwake() const { return awake; }

    const ComponentType& Type() const { return *type; }
    std::string_view Name() const override;
    std::string_view ClassName() const override { return type->name; }

    /// Like the same operations of GameObject.
    template <class T>
    Ref<T> GetComponent() const;
    template <class T>
    Ref<T> FindBelow(bool inactiveToo = false) const;
    template <class T>
    std::vector<Ref<T>> FindAllBelow(bool inactiveToo = false) const;
    template <class T>
    Ref<T> FindAbove() const;

private:
    friend class GameObject;
    friend class Departures;
    friend class SceneMessages;

    void Wake();
    void Refresh();  // brings `running` in line with the flags it follows from

    const ComponentType* type = nullptr;
    std::uint32_t wakeNumber = 0;
    bool enabled = true;
    bool wakingTried = false;
    bool awake = false;
    bool running = false;
    bool started = false;
};

}  // namespace engine

#include "engine/scene/game_object.h"  // what the short forms above stand on
