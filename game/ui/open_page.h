#pragma once

#include "engine/tasks/waits.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

/// What a page shows, as soon as it is open: an error when that is no `Content`, null when the page was
/// closed before.
template <class Content>
Task<Ref<Content>> OpenedContent(Ref<UiPage> page) {
    co_await Until([&] { return !page || UiPageManager::IsPageOpen(page); });
    if (!page) co_return nullptr;
    const auto content = page->content.template As<Content>();
    if (!content) throw StateError(page->ToText() + " shows no " + std::string(NameOfType(typeid(Content))));
    co_return content;
}

/// The component that a window is about, as soon as it is there, which is before the window shows. Null when
/// the window went first.
template <class View>
Task<Ref<View>> BuiltView(Ref<UiPage> page) {
    co_await Until([&] { return !page || page->content; });
    co_return page ? RequireComponent<View>(*page->content) : nullptr;
}

/// Whether it is open or still being built.
inline void ClosePage(const Ref<UiPage>& page) {
    if (UiPageManager::IsPageOpen(page))
        UiPageManager::ClosePage(page->content);
    else if (page)
        page->Close();
}

}  // namespace mirelane
