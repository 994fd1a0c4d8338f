#include "game/actors/sorted_entry_list.h"

#include <algorithm>

namespace mirelane {
namespace {

const Registered<SortedEntryList> registeredSortedEntryList;

}  // namespace

void SortedEntryList::Awake() {
    if (CheckInstance()) Story::drawOrder = this;
}

void SortedEntryList::AddEntry(int index, const Ref<ISortedEntry>& entry) {
    const auto liesAbove = [&](const Ref<ISortedEntry>& other) {
        return other && other->SortingOrder() > entry->SortingOrder();
    };
    With<SortedEntryList>([&](SortedEntryList& sorter) {
        for (int i = 0; i < listCount; ++i) {
            auto& list = At(sorter.lists, i);
            if (i != index)
                std::erase(list, entry);
            else if (std::ranges::find(list, entry) == list.end())
                list.insert(std::ranges::find_if(list, liesAbove), entry);
        }
    });
}

void SortedEntryList::LateStep() {
    const auto distance = [](const Ref<ISortedEntry>& entry) {
        const float d = entry->CameraDistance();
        return std::isnan(d) ? -std::numeric_limits<float>::infinity() : d;
    };
    int order = firstOrder;
    for (auto& list : lists) {
        std::erase(list, nullptr);  // destroyed
        if (sortByDepth)
            std::ranges::stable_sort(list, std::greater(), [](const auto& entry) { return entry->Depth(); });
        else
            std::ranges::stable_sort(list, std::greater(), distance);
        for (const auto& entry : list) entry->SetSortingOrder(order++);
    }
}

}  // namespace mirelane
