/*
 * Works out anew who is drawn before whom. Entries join and leave the lists through static calls
 * that reach the one instance; LateStep then sorts each list and numbers all entries in one run.
 * It reads those numbers back the next time, to settle ties.
 */
#include "game/actors/sorted_entry_list.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace mirelane {
namespace {

const Registered<SortedEntryList> registeredSortedEntryList;

/// One that is no number lies in front of all: it couldn't be sorted otherwise.
float DistanceOf(const ISortedEntry& entry) {
    const float distance = entry.CameraDistance();
    return std::isnan(distance) ? -std::numeric_limits<float>::infinity() : distance;
}

}  // namespace

void SortedEntryList::Awake() {
    if (CheckInstance()) Story::drawOrder = this;
}

// One pass keeps an entry in at most one list. Adding it again to its own list leaves its place
// there alone.
void SortedEntryList::AddEntry(int index, const Ref<ISortedEntry>& entry) {
    With<SortedEntryList>([&](SortedEntryList& sorter) {
        for (int i = 0; i < listCount; ++i) {
            auto& list = At(sorter.lists, i);
            if (i != index)
                std::erase(list, entry);
            else if (std::ranges::find(list, entry) == list.end())
                list.push_back(entry);
        }
    });
}

void SortedEntryList::RemoveEntry(int index, const Ref<ISortedEntry>& entry) {
    if (index < 0 || index >= listCount) return;
    With<SortedEntryList>([&](SortedEntryList& sorter) { std::erase(At(sorter.lists, index), entry); });
}

// The operands are swapped, so the greater depth is the less: for depths 5 and 3 it compares 3
// with 5, and 5 is drawn earlier.
std::weak_ordering SortedEntryList::CompareByIntKey(const ISortedEntry& x, const ISortedEntry& y) {
    return y.Depth() <=> x.Depth();
}

std::weak_ordering SortedEntryList::CompareByFloatKey(const ISortedEntry& x, const ISortedEntry& y) {
    return std::weak_order(DistanceOf(y), DistanceOf(x));
}

void SortedEntryList::LateStep() {
    const auto liesBehind = [this](const Ref<ISortedEntry>& x, const Ref<ISortedEntry>& y) {
        const std::weak_ordering byKey = sortByDepth ? CompareByIntKey(*x, *y) : CompareByFloatKey(*x, *y);
        return std::is_neq(byKey) ? std::is_lt(byKey) : x->SortingOrder() < y->SortingOrder();
    };
    int order = firstOrder;
    for (auto& list : lists) {
        // This has to come before the sort, which dereferences the entries.
        std::erase(list, nullptr);  // destroyed
        std::ranges::stable_sort(list, liesBehind);
        // The count runs on from list to list: three entries in the first get -100 to -98, and the
        // next list starts at -97.
        for (const auto& entry : list) entry->SetSortingOrder(order++);
    }
}

}  // namespace mirelane
