/*
 * Shows PageCount pictures on one image by fading it out, changing its sprite and fading it in
 * again. Tick drives the stages: a page stays until the timer runs out, EndPage either fades it or
 * closes the cover after the last one, and ShowNextPage follows after a short gap. Behind the
 * cover the screen waits until windows can be opened, then opens the start menu and lets go of
 * busy.
 */
#include "game/screens/opening/logo_sequence_screen.h"

#include "game/animation/looks/view_component.h"
#include "game/platform/vemo_native.h"
#include "game/screens/common/menu_windows.h"
#include "game/screens/opening/window_launcher.h"

namespace mirelane {

static const Registered<LogoSequenceScreen> registeredLogoSequenceScreen;
static const Registered<LogoSequenceItems> registeredLogoSequenceItems;

void LogoSequenceScreen::Describe(Description& d) {
    d.Field("fadeAddon", &LogoSequenceScreen::fadeAddon);
    d.Field("imageAddon", &LogoSequenceScreen::imageAddon);
    d.Field("logoSprites", &LogoSequenceScreen::logoSprites);
    d.Field("fadeTime", &LogoSequenceScreen::fadeTime);
    d.Field("holdTime", &LogoSequenceScreen::holdTime);
    d.Field("gapTime", &LogoSequenceScreen::gapTime);
    d.Method("Skip", &LogoSequenceScreen::Skip);
}

void LogoSequenceScreen::Validate() {
    FindItemGroup();
    Require(fadeAddon, *this, "fadeAddon");
    Require(imageAddon, *this, "imageAddon");
    Require(logoSprites, *this, "logoSprites");
    CloseMenuWindow(startMenuWindow);
}

bool LogoSequenceScreen::Skip() {
    if (!IsRunning()) return false;
    // PageStays includes the fade-in of a later page. A tap during it empties the timer at once,
    // but Tick waits for the fade to end before it moves on. A key pressed during the fade is not
    // looked at.
    if (IsIn(Stage::PageStays)) timer = 0;
    return true;
}

void LogoSequenceScreen::Tick(float) {
    const bool isFading = ViewOf(fadeAddon).animating;
    switch (Current<Stage>()) {
        case Stage::Begin:
            UiPageManager::FadeIn(-1);
            imageAddon->image->SetNativeSize();
            return GoTo(Stage::Uncovering);
        case Stage::Uncovering:
            if (UiPageManager::IsBusy()) return;
            UiPageManager::SetMenuInputEnabled(true);
            timer = holdTime;
            return GoTo(Stage::PageStays);
        // The timer stands still during the fade, so a page has its whole holdTime at full
        // strength.
        case Stage::PageStays:
            if (isFading) return;
            if (IsSkipPressed()) timer = 0;
            if (CountDown()) EndPage();
            return;
        case Stage::PageGoes:
            if (isFading) return;
            timer = gapTime;
            return GoTo(Stage::Gap);
        case Stage::Gap:
            if (CountDown()) ShowNextPage();
            return;
        case Stage::Covering:
            if (!UiPageManager::IsBusy()) GoTo(Stage::Leave);
            return;
        case Stage::Leave:
            if (WindowLauncher::IsReadyToOpen()) Leave();
            return;
        case Stage::Done: return;
    }
}

void LogoSequenceScreen::EndPage() {
    // Counts the page that has just ended. With three pages, the first two make it 1 and 2 and
    // lead to a fade; the third makes it 3, and the cover closes.
    if (++pageIndex < PageCount) {
        DisplayAnim::PlayMaterialFade(ViewOf(fadeAddon), 0, fadeTime);
        GoTo(Stage::PageGoes);
    } else {
        UiPageManager::FadeOut(-1);
        GoTo(Stage::Covering);
    }
}

void LogoSequenceScreen::ShowNextPage() {
    DisplayAnim::PlayMaterialFade(ViewOf(fadeAddon), 1, fadeTime);
    timer = holdTime;
    GoTo(Stage::PageStays);
    // The index is 1 or 2 here. The sprite at 0 isn't read, as the first page shows what the image
    // already holds.
    imageAddon->image->sprite = At(logoSprites, pageIndex);
    imageAddon->image->SetNativeSize();
}

void LogoSequenceScreen::Leave() {
    VemoNative::ScreenShotEnable(true);
    UiPageManager::SetMenuInputEnabled(true);
    WindowLauncher::OpenOrGiveUp(startMenuWindow);
    busy = false;
    GoTo(Stage::Done);
}

}  // namespace mirelane
