#include "game/core/scene/screen_fade_overlay.h"

#include "engine/tasks/waits.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

ScreenFadeOverlay::ScreenFadeOverlay(int layer, UiPageOptions options)
    : layer(layer), options(std::move(options)) {
    StartFade(Color::Clear(), Color::Clear(), 0);
}

void ScreenFadeOverlay::StartFade(Color from, Color to, float duration) {
    if (!page) {
        // It is no menu: keys and pointers go on to where they went before.
        const bool menuInput = UiPageManager::IsMenuInputEnabled();
        page = UiPageManager::OpenPage(layer, options);
        UiPageManager::SetMenuInputEnabled(menuInput);
    }
    running.Stop();
    running = Fade(from, to, duration);
}

void ScreenFadeOverlay::Close() {
    if (page) StartFade(Color::Clear(), Color::Clear(), 0);
}

Task<> ScreenFadeOverlay::Fade(Color from, Color to, float duration) {
    const auto isOpen = [this] { return !page || UiPageManager::IsPageOpen(page); };
    if (!isOpen()) co_await Until(isOpen);
    if (!page) co_return;
    const auto cover = RequireComponent<IUiModalHandler>(*page->content);
    cover->SetActive(true);
    cover->FadeColour(from, to, duration);
    co_await Until([&] { return !cover || !cover->IsBusy(); });
    if (cover && to.a == 0) cover->SetActive(false);
}

}  // namespace mirelane
