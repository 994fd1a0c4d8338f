// The page manager's fades of the whole screen.
#include "game/ui/ui_page_manager.h"

namespace mirelane {

void UiPageManager::FadeOut(float duration) { StartFadeOut(GetFadeColour(), duration); }
void UiPageManager::FadeIn(float duration) { StartFadeIn(GetFadeColour(), duration); }

void UiPageManager::FadeInDefault() {
    if (HasInstance() && Instance()->fadeHandler) FadeIn(-1);
}

// The overlay is a page that has yet to be built, so colour and duration wait in the pending
// fields until StepFade finds its handler. A second call while an overlay is set does nothing.
void UiPageManager::StartFadeOut(Color color, float duration) {
    With<UiPageManager>([&](UiPageManager& manager) {
        if (manager.fadeOverlay) return;
        const UiFadeSettings& settings = manager.fadeSettings;
        manager.fadeOverlay = manager.CreatePage(settings.overlaySortOrder, settings.overlay);
        manager.pendingFadeColor = color;
        manager.pendingFadeDuration = manager.FadeDuration(duration);
    });
}

void UiPageManager::StartFadeIn(Color color, float duration) {
    With<UiPageManager>([&](UiPageManager& manager) {
        // Cleared even without an overlay, so that a wish left by a closed page does not start
        // another fade in.
        manager.fadeInWanted = false;
        if (!manager.fadeOverlay) return;
        if (manager.fadeHandler) manager.fadeHandler->Uncover(color, manager.FadeDuration(duration));
        manager.Close(*manager.fadeOverlay);  // also one that is still being built
        manager.fadeOverlay = nullptr;
        // Kept so that IsBusy can go on reporting the uncovering; StepFade lets it go once its
        // fade is over.
        manager.outgoingFadeHandler = std::exchange(manager.fadeHandler, nullptr);
    });
}

void UiPageManager::FadeOutToColour(Color color, float duration) {
    With<UiPageManager>([&](UiPageManager& manager) {
        if (!manager.fadeOverlay) return StartFadeOut(color, duration);
        if (manager.fadeHandler) {
            // The last colour is the start of the new fade and is replaced by the target at once,
            // so a further call starts from there.
            Color& shown = manager.fadeSettings.color;
            manager.fadeHandler->FadeColour(std::exchange(shown, color), color,
                                            manager.FadeDuration(duration));
        } else {
            manager.pendingFadeColor = color;
            manager.pendingFadeDuration = manager.FadeDuration(duration);
        }
    });
}

void UiPageManager::StepFade() {
    if (outgoingFadeHandler && !outgoingFadeHandler->IsBusy()) outgoingFadeHandler = nullptr;
    // OnUpdate runs this before AdvanceTransition and shows pages after both. The overlay is thus
    // seen here as Opening before it can become Open; in another order it could slip past and
    // never get its cover.
    if (!fadeOverlay || fadeHandler || fadeOverlay->State() != UiPageState::Opening) return;
    fadeHandler = fadeOverlay->content->GetComponent<IUiModalHandler>();
    if (fadeHandler) fadeHandler->Cover(pendingFadeColor, pendingFadeDuration);
    fadeSettings.color = pendingFadeColor;
}

bool UiPageManager::IsBusy() {
    return With<UiPageManager>(false, [](UiPageManager& manager) {
        return IsFadeComingUp() || (manager.outgoingFadeHandler && manager.outgoingFadeHandler->IsBusy());
    });
}

bool UiPageManager::IsFadeOverlayActive() {
    return static_cast<bool>(With<UiPageManager>(Ref<UiPage>(), &UiPageManager::fadeOverlay));
}

bool UiPageManager::IsFadeComingUp() {
    return With<UiPageManager>(false, [](UiPageManager& manager) {
        // Building, Built and Opening all count; a cancelled overlay is past Open and does not.
        return manager.fadeOverlay && manager.fadeOverlay->State() < UiPageState::Open;
    });
}

bool UiPageManager::MustWaitForFade(const UiPage& page) {
    // The overlay is left out, or it would wait for itself. Instance is there whenever
    // IsFadeComingUp has answered true.
    return IsFadeComingUp() && Instance()->fadeOverlay.Get() != &page;
}

bool UiPageManager::IsScreenCovered() {
    return With<UiPageManager>(false, [](UiPageManager& manager) {
        return manager.fadeOverlay && manager.fadeOverlay->State() == UiPageState::Open;
    });
}

Color UiPageManager::GetFadeColour() {
    return With<UiPageManager>(Color::Black(),
                               [](UiPageManager& manager) { return manager.fadeSettings.color; });
}

void UiPageManager::SetFadeColour(Color color) {
    With<UiPageManager>([&](UiPageManager& manager) { manager.fadeSettings.color = color; });
}

// Without a manager this reads as 0, and the setter has no effect.
float UiPageManager::GetFadeDuration() {
    return HasInstance() ? Instance()->fadeSettings.defaultDuration : 0;
}
void UiPageManager::SetFadeDuration(float duration) {
    if (HasInstance()) Instance()->fadeSettings.defaultDuration = duration;
}

int UiPageManager::GetOverlaySortOrder() {
    return HasInstance() ? Instance()->fadeSettings.overlaySortOrder : 0;
}
void UiPageManager::SetOverlaySortOrder(int sortOrder) {
    if (HasInstance()) Instance()->fadeSettings.overlaySortOrder = sortOrder;
}

}  // namespace mirelane
