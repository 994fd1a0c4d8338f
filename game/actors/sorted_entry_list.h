#pragma once

#include <compare>

#include "game/core/story/story.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// Something whose place in the drawing order is worked out.
struct ISortedEntry {
    virtual ~ISortedEntry() = default;

    // The greater these are, the further behind the entry is drawn.
    virtual float CameraDistance() const = 0;
    virtual int Depth() const = 0;

    virtual int SortingOrder() const = 0;
    virtual void SetSortingOrder(int order) = 0;
};

/// Puts the actors in their drawing order, in each frame. There are twenty lists, one behind the other, and
/// an actor stands in one of them or in none; there it keeps the order that it had last. Who comes into a
/// list keeps it, too, towards those who lie just as far behind; a new actor comes in front of them.
class SortedEntryList final : public SingletonBehaviour<SortedEntryList>, public IStoryPart {
public:
    static constexpr int listCount = 20, firstOrder = -100;

    /// Whether the depth decides who lies behind whom; otherwise the distance from the camera does.
    bool sortByDepth = false;

    /// Takes the entry out of every other list. An index that no list has leaves it in none.
    static void AddEntry(int index, const Ref<ISortedEntry>& entry);
    static void RemoveEntry(int index, const Ref<ISortedEntry>& entry);
    static void RemoveFromAll(const Ref<ISortedEntry>& entry) { AddEntry(-1, entry); }

    // These compare by depth, and by the distance from the camera. What is less is drawn earlier.
    static std::weak_ordering CompareByIntKey(const ISortedEntry& x, const ISortedEntry& y);
    static std::weak_ordering CompareByFloatKey(const ISortedEntry& x, const ISortedEntry& y);

    void LateStep() override;

    void Awake() override;
    static void Describe(auto& v) { v.Field("sortByDepth", &SortedEntryList::sortByDepth); }

private:
    std::array<std::vector<Ref<ISortedEntry>>, listCount> lists;
};

}  // namespace mirelane
