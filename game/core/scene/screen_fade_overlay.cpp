#include "game/core/scene/screen_fade_overlay.h"

#include "engine/tasks/waits.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {

void ScreenFadeOverlay::Open(int newLayer, UiPageOptions newOptions) {
    layer = newLayer;
    options = std::move(newOptions);
    OpenPage(fromColour.WithAlpha(0), toColour.WithAlpha(0), 0);
}

void ScreenFadeOverlay::OpenPage(Color from, Color to, float seconds) {
    if (!page) {
        // It is no menu: keys and pointers go on to where they went before.
        const bool menuInput = UiPageManager::IsMenuInputEnabled();
        page = UiPageManager::OpenPage(layer, options);
        UiPageManager::SetMenuInputEnabled(menuInput);
    }
    if (!page) throw StateError("there is no page for a colour over the screen");
    active = true;
    running.Stop();
    running = Build(from, to, seconds);
}

Task<> ScreenFadeOverlay::Build(Color from, Color to, float seconds) {
    co_await Until([this] { return !page || UiPageManager::IsPageOpen(page); });
    active = false;
    if (!page) co_return;
    content = RequireComponent<IUiModalHandler>(*page->content);
    wasBuilt = true;
    running = {};
    StartFade(from, to, seconds);
}

void ScreenFadeOverlay::StartFade(Color from, Color to, float seconds) {
    if (!wasBuilt) return;
    if (!page || !content) return OpenPage(from, to, seconds);
    fromColour = from;
    toColour = to;
    duration = seconds;
    content->SetActive(true);
    content->FadeColour(from, to, seconds);
    WatchFade();
}

void ScreenFadeOverlay::WatchFade() {
    active = true;
    running.Stop();
    running = AwaitEnd();
}

Task<> ScreenFadeOverlay::AwaitEnd() {
    co_await Until([this] { return !content || !content->IsBusy(); });
    active = false;
    fromColour = toColour;
    if (content && toColour.a == 0) content->SetActive(false);
}

void ScreenFadeOverlay::Stop() {
    if (!page || !content) return;
    active = false;
    duration = 0;
    running.Stop();
    content->Stop();
}

void ScreenFadeOverlay::Close() {
    Stop();
    fromColour = toColour = Color::Clear();
    if (content) {
        content->FadeColour(fromColour, toColour, 0);
        content->SetActive(false);
    } else if (page) {
        OpenPage(fromColour, toColour, 0);  // in place of a fade that waits for the page
    }
}

void ScreenFadeOverlay::Detach() {
    page = {};
    content = {};
    wasBuilt = false;
}

void ScreenFadeOverlay::WriteState(ByteStreamWriter& writer) {
    writer.Value(content->IsActive(), active, fromColour, toColour, duration);
    if (active) content->WriteState(writer);
}

void ScreenFadeOverlay::ReadState(ByteStreamReader& reader) {
    Stop();
    content->SetActive(reader.Read<bool>());
    const bool fades = reader.Read<bool>();
    reader.Value(fromColour, toColour, duration);
    if (!fades) return;
    content->ReadState(reader);
    WatchFade();
}

}  // namespace mirelane
