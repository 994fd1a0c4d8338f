#pragma once

#include <algorithm>
#include <array>

#include "game/foundation/keyed_table.h"
#include "game/foundation/singleton.h"

namespace mirelane {

// What the dispatcher calls; `group` is the one that is running, for objects that stand in several.
struct IUpdateHandler {
    virtual ~IUpdateHandler() = default;
    virtual void OnUpdate(int group) = 0;
};
struct ILateUpdateHandler {
    virtual ~ILateUpdateHandler() = default;
    virtual void OnLateUpdate(int group) = 0;
};
struct IFixedUpdateHandler {
    virtual ~IFixedUpdateHandler() = default;
    virtual void OnFixedUpdate(int group) = 0;
};

/// Handlers that are called together. Who joins or leaves does so at the next dispatch; joining and leaving
/// before it cancel each other.
template <class T>
class HandlerGroup {
public:
    void Add(Ref<T> handler) { Queue(handler, additions, removals); }
    void Remove(Ref<T> handler) { Queue(handler, removals, additions); }

    template <class Call>
    void Dispatch(Call&& call) {
        for (const auto& handler : additions)
            if (handler) handlers.TryAdd(handler, handler);
        for (const auto& handler : removals)
            if (handler) handlers.RemoveIfPresent(handler);
        additions.clear();
        removals.clear();
        // Some were destroyed without leaving.
        handlers.RemoveValuesWhere([](const Ref<T>& handler) { return !handler; });
        for (auto& [key, handler] : handlers) call(*handler);
    }

private:
    static void Queue(const Ref<T>& handler, std::vector<Ref<T>>& list, std::vector<Ref<T>>& opposite) {
        if (!handler) return;
        if (const auto found = std::find(opposite.begin(), opposite.end(), handler); found != opposite.end())
            opposite.erase(found);
        else
            list.push_back(handler);
    }

    KeyedTable<Ref<T>, Ref<T>> handlers;
    std::vector<Ref<T>> additions, removals;
};

/// The game's own frame: ten groups each for updates, late updates and fixed steps, run in order. The system
/// manager drives it. Each system's place in the frame is the group that it registers under:
///
/// | group | update | late update |
/// |---|---|---|
/// | 0 | clock, pages, input, gestures, saves, movies, drawing cameras | pages, screen fade |
/// | 1 | | view colours |
/// | 2 | tween presets | |
/// | 3 | the cover between scenes | texts, backdrops |
/// | 4 | sound | sound |
/// | 6 | the story and its managers | the same |
/// | 8 | camera rigs | camera rigs |
/// | 9 | | actors' views |
class UpdateDispatcher final : public SingletonBehaviour<UpdateDispatcher> {
public:
    static constexpr int groupCount = 10;

    /// With `callNow` the handler is also called at once.
    static void AddUpdateHandler(int group, Ref<IUpdateHandler> handler, bool callNow = false) {
        Add(&UpdateDispatcher::updates, &IUpdateHandler::OnUpdate, group, handler, callNow);
    }
    static void AddLateUpdateHandler(int group, Ref<ILateUpdateHandler> handler, bool callNow = false) {
        Add(&UpdateDispatcher::lateUpdates, &ILateUpdateHandler::OnLateUpdate, group, handler, callNow);
    }
    static void AddFixedUpdateHandler(int group, Ref<IFixedUpdateHandler> handler, bool callNow = false) {
        Add(&UpdateDispatcher::fixedUpdates, &IFixedUpdateHandler::OnFixedUpdate, group, handler, callNow);
    }
    static void RemoveUpdateHandler(int group, Ref<IUpdateHandler> handler) {
        Remove(&UpdateDispatcher::updates, group, handler);
    }
    static void RemoveLateUpdateHandler(int group, Ref<ILateUpdateHandler> handler) {
        Remove(&UpdateDispatcher::lateUpdates, group, handler);
    }
    static void RemoveFixedUpdateHandler(int group, Ref<IFixedUpdateHandler> handler) {
        Remove(&UpdateDispatcher::fixedUpdates, group, handler);
    }
    static void AddToUpdateGroupZero(Ref<IUpdateHandler> handler) {
        if (HasInstance()) AddUpdateHandler(0, handler);
    }

    // An error in a handler ends the pass.
    void RunUpdate() { Run(updates, &IUpdateHandler::OnUpdate); }
    void RunLateUpdate() { Run(lateUpdates, &ILateUpdateHandler::OnLateUpdate); }
    void RunFixedUpdate() { Run(fixedUpdates, &IFixedUpdateHandler::OnFixedUpdate); }

    void Awake() override { CheckInstance(); }

private:
    template <class T>
    using Groups = std::array<HandlerGroup<T>, groupCount>;

    template <class T>
    static void Add(Groups<T> UpdateDispatcher::*groups, void (T::*method)(int), int group,
                    const Ref<T>& handler, bool callNow) {
        CheckGroup(group);
        if (const auto dispatcher = Instance()) At((*dispatcher).*groups, group).Add(handler);
        if (callNow) ((*handler).*method)(group);
    }
    template <class T>
    static void Remove(Groups<T> UpdateDispatcher::*groups, int group, const Ref<T>& handler) {
        CheckGroup(group);
        if (HasInstance()) At((*Instance()).*groups, group).Remove(handler);
    }
    static void CheckGroup(int group) {
        if (group < 0 || group >= groupCount) ThrowIndex(group, groupCount);
    }
    template <class T>
    static void Run(Groups<T>& groups, void (T::*method)(int)) {
        for (int i = 0; i < groupCount; ++i)
            At(groups, i).Dispatch([&](T& handler) { (handler.*method)(i); });
    }

    Groups<IUpdateHandler> updates;
    Groups<ILateUpdateHandler> lateUpdates;
    Groups<IFixedUpdateHandler> fixedUpdates;
};

}  // namespace mirelane
