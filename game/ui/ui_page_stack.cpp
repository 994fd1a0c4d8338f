/*
 * Keeps the shown pages in one list with the top one in front, so a search from the front meets
 * the top-most match first. Nothing sorts the list later; Add has to find the right place. The
 * visits of open pages build on ForEach and share its copy and its guard.
 */
#include "game/ui/ui_page_stack.h"

#include <algorithm>

namespace mirelane {
namespace {

Ref<UiPage> FindIn(const std::vector<Ref<UiPage>>& pages, const auto& value, auto of) {
    const auto found = std::ranges::find(pages, value, of);
    return found == pages.end() ? nullptr : *found;
}

}  // namespace

void UiPageStack::Add(const Ref<UiPage>& page) {
    // With orders 9, 6, 6, 2 a new 6 gets index 1 and lies above its equals, while a new 1 finds
    // no place and goes to the end.
    const int index = IndexOfSortOrder(page->sortOrder);
    pages.insert(index < 0 ? pages.end() : pages.begin() + index, page);
}

void UiPageStack::DestroyAll() {
    // The list is emptied before the first Destroy, so whatever that sets off no longer finds
    // these pages here.
    for (const auto& page : std::exchange(pages, {}))
        if (page) page->Destroy();
}

Ref<UiPage> UiPageStack::FindByOwner(const Ref<const UiItemGroup>& owner) const {
    // Without this check a null owner would match a page that has no content.
    return owner ? FindIn(pages, owner, &UiPage::content) : nullptr;
}

Ref<UiPage> UiPageStack::FindPage(const Ref<UiPage>& page) const {
    return FindIn(pages, page, std::identity());
}

Ref<UiPage> UiPageStack::FindBySortOrder(int sortOrder) const {
    return FindIn(pages, sortOrder, &UiPage::sortOrder);
}

std::vector<Ref<UiPage>> UiPageStack::GetPagesWithSortOrder(int sortOrder) const {
    auto found = pages;
    std::erase_if(found, [&](const auto& page) { return page->sortOrder != sortOrder; });
    return found;
}

int UiPageStack::IndexOfSortOrder(int sortOrder) const {
    const auto found = std::ranges::find_if(
        pages, [&](int order) { return order >= 0 && order <= sortOrder; }, &UiPage::sortOrder);
    return found == pages.end() ? -1 : static_cast<int>(found - pages.begin());
}

void UiPageStack::ForEach(const std::function<void(UiPage&)>& visit) const {
    // Walking a copy keeps the loop valid when a visit adds or removes pages; one added meanwhile
    // is not visited in this round.
    for (const auto& page : std::vector(pages))
        if (page) Guard(page.Get(), [&] { visit(*page); });
}

void UiPageStack::ForEachOpen(const std::function<void(UiPage&)>& visit) const {
    ForEach([&](UiPage& page) {
        if (page.content && page.State() == UiPageState::Open) visit(page);
    });
}

void UiPageStack::ForEachOpenUntil(const std::function<bool(UiPage&)>& isLast) const {
    bool isOver = false;
    // The walk itself goes on to the end; once isLast has answered true, it is just not called
    // again.
    ForEachOpen([&](UiPage& page) { isOver = isOver || isLast(page); });
}

}  // namespace mirelane
