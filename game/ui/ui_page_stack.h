#pragma once

#include <functional>
#include <vector>

#include "game/ui/ui_item_group.h"
#include "game/ui/ui_page.h"

namespace mirelane {

/// The pages that were shown and have not gone yet, by falling sort order: the first is drawn on top.
class UiPageStack {
public:
    std::vector<Ref<UiPage>> pages;

    /// Puts the page on top of those of its own order. One that is lower than all others goes to the bottom.
    void Add(const Ref<UiPage>& page);
    void Remove(const Ref<UiPage>& page) { std::erase(pages, page); }
    void RemoveByOwner(const Ref<const UiItemGroup>& owner) { Remove(FindByOwner(owner)); }
    void DestroyAll();

    // These answer the top-most page that fits, or null.
    Ref<UiPage> FindByOwner(const Ref<const UiItemGroup>& owner) const;
    Ref<UiPage> FindPage(const Ref<UiPage>& page) const;
    Ref<UiPage> FindBySortOrder(int sortOrder) const;

    std::vector<Ref<UiPage>> GetPagesWithSortOrder(int sortOrder) const;
    /// The place of the top page of that order, or of the next lower one from 0 up; -1 when there is none.
    int IndexOfSortOrder(int sortOrder) const;

    // These go from the top. Pages may come and go meanwhile; an error ends the visit of its page alone.
    void ForEach(const std::function<void(UiPage&)>& visit) const;
    void ForEachOpen(const std::function<void(UiPage&)>& visit) const;
    void ForEachOpenUntil(const std::function<bool(UiPage&)>& isLast) const;
};

}  // namespace mirelane
