#pragma once

#include <set>
#include <tuple>
#include <vector>

#include "engine/scene/component.h"

namespace engine {

/// The running components that take one kind of message, in wake order. Who joins during a pass is in the
/// next one.
class Roster {
public:
    void Join(Component& component, std::uint32_t number) { joining.push_back({number, &component}); }
    void Leave(Component& component, std::uint32_t number);

    /// Until a call answers false.
    template <class Call>
    bool ForEach(Call&& call) {
        TakeIn();
        for (std::size_t i = 0; i < entries.size(); ++i)
            if (Component* component = entries[i].component)
                if (!call(*component)) return false;
        return true;
    }

private:
    struct Entry {
        std::uint32_t number;
        Component* component;  // null once it left
        bool operator<(const Entry& other) const { return number < other.number; }
    };

    void TakeIn();

    std::vector<Entry> entries, joining;
    bool hasGaps = false;
};

/// Who gets which of the frame's messages.
class SceneMessages {
public:
    static std::uint32_t NextWakeNumber() {
        ++arrivals;
        return ++lastWakeNumber;
    }
    static std::uint64_t Arrivals() { return arrivals; }
    static void Join(Component& component);
    static void Leave(Component& component);

    static void SendStarts();
    static void Send(ComponentType::Message message);
    static bool AskToQuit();

private:
    static void JoinRosters(Component& component);

    static std::uint32_t lastWakeNumber;
    static std::uint64_t arrivals;
    static std::set<std::tuple<int, std::uint32_t, Component*>> waitingToStart;
    static Roster fixedUpdates, updates, lateUpdates, quits;
};

}  // namespace engine
