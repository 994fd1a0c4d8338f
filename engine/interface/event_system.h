#pragma once

#include "engine/base/log.h"
#include "engine/interface/event_handlers.h"
#include "engine/scene/game_object.h"

/// Brings what the pointers do to the objects under them, and knows which object is selected. Each event goes
/// to the nearest object, from the one that was hit upwards, that takes it.
namespace engine::EventSystem {

/// The loop's step, after that of the devices.
void Step();
/// Forgets every pointer and the selection, at the end of the game.
void Clear();

/// A pointer has entered it and is still there, be it on something that lies on it.
bool IsPointedAt(const Ref<GameObject>& object);

/// Null when nothing is selected.
Ref<GameObject> Selected();
/// Tells the old one, then the new one, before it returns. Null selects nothing.
void Select(const Ref<GameObject>& object);

enum class Reach { Running, SwitchedOffToo };

/// The components of an object that take events of a kind.
template <class Handler>
std::vector<Handler*> Takers(const GameObject& object, Reach reach = Reach::Running) {
    std::vector<Handler*> takers;
    for (const auto& component : object.Components())
        if (component->IsRunning() ||
            (reach == Reach::SwitchedOffToo && component->IsAwake() && component->IsEnabled()))
            if (auto* taker = dynamic_cast<Handler*>(component.get())) takers.push_back(taker);
    return takers;
}

/// Sends an event to an object by hand: `Send(target, &IDragHandler::OnEndDrag, event)`. False when nobody
/// there takes it. An error in a handler is logged and ends only that one.
template <Reach reach = Reach::Running, class Handler, class... Arguments>
bool Send(const Ref<GameObject>& object, void (Handler::*method)(Arguments...),
          const std::type_identity_t<std::remove_cvref_t<Arguments>>&... arguments) {
    if (!object) return false;
    const auto takers = Takers<Handler>(*object, reach);
    for (Handler* taker : takers)
        Guard(dynamic_cast<const Object*>(taker), [&] { (taker->*method)(arguments...); });
    return !takers.empty();
}

}  // namespace engine::EventSystem
