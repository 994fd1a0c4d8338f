/*
 * Delivers the frame's messages to running components in wake order. Join puts a component that
 * hasn't started into `waitingToStart`; SendStarts moves it to the rosters of the messages its
 * class takes, and Send and AskToQuit then walk those. Quit is apart from this: its roster is
 * joined at once, started or not. Rosters may change during a pass, because newcomers wait in
 * `joining` and leavers only blank their entry until the next TakeIn.
 */
#include "engine/scene/messages.h"

#include <algorithm>

#include "engine/base/log.h"

namespace engine {

// A component that joined since the last TakeIn is simply dropped from `joining`. Otherwise its
// wake number finds it in the sorted entries, where it is blanked and not erased: erasing would
// shift the rest under a running ForEach and make it skip one.
void Roster::Leave(Component& component, std::uint32_t number) {
    if (std::erase_if(joining, [&](const Entry& entry) { return entry.component == &component; })) return;
    const auto at = std::lower_bound(entries.begin(), entries.end(), Entry{number, nullptr});
    if (at == entries.end() || at->component != &component) return;
    at->component = nullptr;
    hasGaps = true;
}

// With entries 2, 5, 9, where 5 has left, and 7 and 3 joining, this gives 2, 3, 7, 9. Gaps go
// first because a component that left and came back has the same number twice, and Leave must not
// find the blank one.
void Roster::TakeIn() {
    if (std::exchange(hasGaps, false))
        std::erase_if(entries, [](const Entry& entry) { return !entry.component; });
    if (joining.empty()) return;
    std::sort(joining.begin(), joining.end());
    const auto middle = entries.insert(entries.end(), joining.begin(), joining.end());
    std::inplace_merge(entries.begin(), middle, entries.end());
    joining.clear();
}

std::uint32_t SceneMessages::lastWakeNumber = 0;
std::uint64_t SceneMessages::arrivals = 0;
// Ordered by start number, then wake number: start number -10 with wake number 7 goes before 0
// with 3.
std::set<std::tuple<int, std::uint32_t, Component*>> SceneMessages::waitingToStart;
Roster SceneMessages::fixedUpdates, SceneMessages::updates, SceneMessages::lateUpdates, SceneMessages::quits;

void SceneMessages::Join(Component& component) {
    ++arrivals;
    const ComponentType& type = component.Type();
    if (type.messages & ComponentType::Quit) quits.Join(component, component.wakeNumber);
    // A class that takes only Quit, or nothing, never waits for a start. Update with Quit is 4 +
    // 16 = 20, which leaves 4 here, so it does.
    if (!(type.messages & ~ComponentType::Quit)) return;
    if (component.started)
        JoinRosters(component);
    else
        waitingToStart.emplace(type.startNumber, component.wakeNumber, &component);
}

void SceneMessages::JoinRosters(Component& component) {
    const unsigned messages = component.Type().messages;
    if (messages & ComponentType::FixedUpdate) fixedUpdates.Join(component, component.wakeNumber);
    if (messages & ComponentType::Update) updates.Join(component, component.wakeNumber);
    if (messages & ComponentType::LateUpdate) lateUpdates.Join(component, component.wakeNumber);
}

void SceneMessages::Leave(Component& component) {
    const ComponentType& type = component.Type();
    if (type.messages & ComponentType::Quit) quits.Leave(component, component.wakeNumber);
    if (!component.started) {
        waitingToStart.erase({type.startNumber, component.wakeNumber, &component});
        return;
    }
    if (type.messages & ComponentType::FixedUpdate) fixedUpdates.Leave(component, component.wakeNumber);
    if (type.messages & ComponentType::Update) updates.Leave(component, component.wakeNumber);
    if (type.messages & ComponentType::LateUpdate) lateUpdates.Leave(component, component.wakeNumber);
}

void SceneMessages::SendStarts() {
    // Takes the front anew each time, so components that a Start brings to life are started in
    // this same call, in their proper order.
    while (!waitingToStart.empty()) {
        Component& component = *std::get<2>(*waitingToStart.begin());
        waitingToStart.erase(waitingToStart.begin());
        // Set, and the rosters joined, before Start runs: if Start disables the component, Leave
        // then looks in the rosters and finds it. A Start that fails is not repeated.
        component.started = true;
        JoinRosters(component);
        Guard(&component, [&] { component.Start(); });
    }
}

void SceneMessages::Send(ComponentType::Message message) {
    const auto send = [](Roster& roster, void (Component::*method)()) {
        roster.ForEach([&](Component& component) {
            Guard(&component, [&] { (component.*method)(); });
            return true;
        });
    };
    switch (message) {
        case ComponentType::FixedUpdate: return send(fixedUpdates, &Component::FixedUpdate);
        case ComponentType::Update: return send(updates, &Component::Update);
        case ComponentType::LateUpdate: return send(lateUpdates, &Component::LateUpdate);
        default: return;
    }
}

bool SceneMessages::AskToQuit() {
    return quits.ForEach([](Component& component) {
        // Stays true when OnApplicationQuit ends in an error, so a failing component can't block
        // the quit.
        bool goesAhead = true;
        Guard(&component, [&] { goesAhead = component.OnApplicationQuit(); });
        return goesAhead;
    });
}

}  // namespace engine
