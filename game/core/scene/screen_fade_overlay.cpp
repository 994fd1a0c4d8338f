/*
 * Runs a colour fade on a page of its own. Opening only asks for the page; Update waits until it
 * is built, takes its handler and starts the fade that the stored colours and duration describe.
 * Enter is the one place that changes the step, and it keeps the frame updates registered exactly
 * while the step is not Idle.
 */
#include "game/core/scene/screen_fade_overlay.h"

#include "game/ui/ui_page_manager.h"

namespace mirelane {

void ScreenFadeOverlay::Open(int newLayer, UiPageOptions newOptions) {
    layer = newLayer;
    options = std::move(newOptions);
    // With both colours transparent and no duration, the first fade after building ends by hiding
    // the content.
    fromColour.a = toColour.a = duration = 0;
    OpenPage();
}

void ScreenFadeOverlay::OpenPage() {
    if (!page) {
        // It is no menu: keys and pointers go on to where they went before.
        const bool menuInput = UiPageManager::IsMenuInputEnabled();
        page = UiPageManager::OpenPage(layer, options);
        // Put back to what it was before the page was opened.
        UiPageManager::SetMenuInputEnabled(menuInput);
    }
    if (!page) throw StateError("there is no page for a colour over the screen");
    Enter(Step::Building);
}

void ScreenFadeOverlay::Enter(Step next) {
    constexpr int updateGroup = 3;
    const bool wasActive = IsActive();
    step = next;
    // Added only on the way out of Idle. A new fade during a running one goes from Fading to
    // Fading and is not registered twice.
    if (IsActive() && !wasActive) UpdateDispatcher::AddUpdateHandler(updateGroup, this);
    if (wasActive && !IsActive()) UpdateDispatcher::RemoveUpdateHandler(updateGroup, this);
}

void ScreenFadeOverlay::Update() {
    // In the other branch, content that has gone counts as finished, so the fade ends without it.
    if (step == Step::Building && UiPageManager::IsPageOpen(page))
        TakeContent();
    else if (step == Step::Fading && wasBuilt && !(content && content->IsBusy()))
        EndFade();
}

void ScreenFadeOverlay::TakeContent() {
    Enter(Step::Idle);  // a page without a handler is told once, not in each frame
    content = RequireComponent<IUiModalHandler>(*page->content);
    wasBuilt = true;
    StartFade(fromColour, toColour, duration);
}

void ScreenFadeOverlay::StartFade(Color from, Color to, float seconds) {
    if (!wasBuilt) return;
    fromColour = from;
    toColour = to;
    duration = seconds;
    // The page has gone since it was built. The fade was stored above, and TakeContent starts it
    // once the new page is there.
    if (!page || !content) return OpenPage();
    content->SetActive(true);
    content->FadeColour(from, to, seconds);
    Enter(Step::Fading);
}

void ScreenFadeOverlay::EndFade() {
    fromColour = toColour;
    if (content && toColour.a == 0) content->SetActive(false);
    Enter(Step::Idle);
}

void ScreenFadeOverlay::Stop() {
    if (!page || !content) return;
    duration = 0;
    content->Stop();
    Enter(Step::Idle);
}

void ScreenFadeOverlay::Close() {
    Stop();
    fromColour = toColour = Color::Clear();
    duration = 0;  // also of a fade that waits for the page
    if (!content) return;
    content->FadeColour(fromColour, toColour, 0);
    content->SetActive(false);
}

void ScreenFadeOverlay::Detach() {
    page = {};
    content = {};
    // From here on StartFade does nothing until a page has been opened and built again.
    wasBuilt = false;
}

void ScreenFadeOverlay::WriteState(ByteStreamWriter& writer) {
    // ReadState takes these in the same order, and reads the handler's own part only when the
    // second flag is true. Change both together.
    writer.Value(content->IsActive(), IsActive(), fromColour, toColour, duration);
    if (IsActive()) content->WriteState(writer);
}

void ScreenFadeOverlay::ReadState(ByteStreamReader& reader) {
    // Has to come before the values are read, because it sets the duration to 0.
    Stop();
    content->SetActive(reader.Read<bool>());
    const bool fades = reader.Read<bool>();
    reader.Value(fromColour, toColour, duration);
    if (!fades) return;
    content->ReadState(reader);
    Enter(Step::Fading);
}

}  // namespace mirelane
