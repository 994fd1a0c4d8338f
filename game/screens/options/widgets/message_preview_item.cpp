/*
 * Plays sample lines in a loop, driven by one step a frame. A rebuild takes the current font and
 * goes back to the first line; then each line is revealed, left to be read and followed by a
 * pause, until the last one leads to another rebuild. Changes of setting don't touch the running
 * line's timing but ask for a rebuild, which the next step carries out.
 */
#include "game/screens/options/widgets/message_preview_item.h"

#include "game/core/game_main.h"
#include "game/core/system_api.h"
#include "game/platform/system_manager.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/screens/options/options_menu_screen.h"

namespace mirelane {

static const Registered<MessagePreviewItem> registeredMessagePreviewItem;

void MessagePreviewItem::Describe(Description& d) {
    d.Field("listItem", &MessagePreviewItem::listItem);
    d.Field("panel", &MessagePreviewItem::panel);
}

void MessagePreviewItem::Awake() {
    owner = Require(FindAbove<OptionsMenuScreen>(), *this, "owner");
    Require(listItem, *this, "listItem");
    Require(panel, *this, "panel");
}

void MessagePreviewItem::Stop() {
    panel->Setup("");
    phase = Phase::Idle;
}

void MessagePreviewItem::ReadAutoWait() {
    // The interval is a copy, so a later change of the setting counts only after another call.
    interval = GameMain::SliderToScale(owner->workingStore->GetFloat(OptionsPage::Keys().autoWaitKey));
}

void MessagePreviewItem::SetTextColourFlag(bool on) {
    textColourFlag = on;
    panel->label->SetFaceColour(on ? SystemApi::GetTintColourB() : SystemApi::GetTintColourA());
    Restart();
}

void MessagePreviewItem::SetSecondFlag(bool on) {
    secondFlag = on;
    Restart();
}

void MessagePreviewItem::SetKeepMarkup(bool on) {
    panel->label->rubyShown = on;
    Restart();
}

void MessagePreviewItem::Step() {
    switch (phase) {
        case Phase::Rebuild: Rebuild(); break;
        case Phase::Revealing:
            timer -= GameTime::DeltaTime();
            // The line has to be fully revealed and its reading time over, whichever takes longer.
            // Then the same timer is used for the pause.
            if (panel->IsRevealing() || timer > 0) break;
            timer = interval;
            phase = Phase::CountingDown;
            break;
        case Phase::CountingDown:
            timer -= GameTime::DeltaTime();
            if (timer < 0) phase = ShowNextLine() ? Phase::Revealing : Phase::Rebuild;
            break;
        case Phase::Idle: break;
    }
}

void MessagePreviewItem::Rebuild() {
    // The phase stays at Rebuild, so each step tries again until the view is registered.
    if (!panel->view->IsRegistered()) return;
    if (const auto font = AssetBundleManager::GetCurrentFontAsset()) panel->label->SetFont(font);
    nextSample = 0;
    // With no time left to count, the first line comes at the next step in which time has passed,
    // without a pause before it.
    timer = 0;
    phase = Phase::CountingDown;
}

bool MessagePreviewItem::ShowNextLine() {
    if (nextSample == sampleTextIds.size()) return false;
    // Read anew for each line, so the speed holds from the start of a line to its end.
    const float speed = owner->workingStore->GetFloat(OptionsPage::Keys().messageSpeedKey);
    panel->SetAlternateLayout(HasReadings(SystemManager::GetLanguageIndex()));
    panel->Setup(SystemApi::GetTextByKey(sampleTextIds[nextSample++]));
    panel->StartReveal(GameMain::SliderToWaitTime(speed));
    timer = panel->ReadingTime(interval);
    return true;
}

}  // namespace mirelane
