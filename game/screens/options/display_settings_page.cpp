/*
 * Connects two widgets to the window mode and picture size that SystemManager holds. A choice goes
 * to the system manager; RefreshAll goes the other way, reads both values back into the widgets
 * and applies the resolution. It runs at the start, on each Show, after a reset, and when
 * UpdatePage sees that the mode was changed elsewhere.
 */
#include "game/screens/options/display_settings_page.h"

#include <algorithm>

#include "game/platform/system_manager.h"
#include "game/screens/options/options_menu_screen.h"

namespace mirelane {

static const Registered<DisplaySettingsPage> registeredDisplaySettingsPage;

void DisplaySettingsPage::Describe(Description& d) {
    OptionRowsPage::Describe(d);
    d.Field("resolutionStepper", &DisplaySettingsPage::resolutionStepper);
    d.Field("windowModeSelector", &DisplaySettingsPage::windowModeSelector);
    d.Method("OnResolutionChosen", &DisplaySettingsPage::OnResolutionChosen);
    d.Method("OnWindowModeChosen", &DisplaySettingsPage::OnWindowModeChosen);
}

void DisplaySettingsPage::Awake() {
    OptionRowsPage::Awake();
    Require(resolutionStepper, *this, "resolutionStepper");
    Require(windowModeSelector, *this, "windowModeSelector");
    Require(panels, *this, "panels");
}

void DisplaySettingsPage::Start() {
    OptionRowsPage::Start();
    // The list has to be there before RefreshAll, which looks up the current size in it.
    BuildResolutionList();
    RefreshAll();
}

void DisplaySettingsPage::BuildResolutionList() {
    using enum ResolutionPreset;
    available = {Large, Medium, Small};  // whatever the display: it scales the picture
    std::vector<int> ids;
    for (const ResolutionPreset preset : available) ids.push_back(static_cast<int>(preset));
    resolutionStepper->SetIds(std::move(ids));
}

void DisplaySettingsPage::OnResolutionChosen(int preset) {
    const auto chosen = static_cast<ResolutionPreset>(preset);
    if (std::ranges::count(available, chosen)) SystemManager::SetRenderSize(SizeOf(chosen));
}

// The selector's value is 1 for a window and 0 for the full screen, so 0 turns into
// ChangeFullscreen(true). ResetToDefaults passes 0 for that reason.
void DisplaySettingsPage::OnWindowModeChosen(int windowed) {
    SystemManager::ChangeFullscreen(windowed == 0);
    ApplyNow();
}

void DisplaySettingsPage::ApplyNow() { With<SystemManager>(&SystemManager::ApplyResolution); }

// The selector's value is the opposite of IsFullscreen. UpdatePage relies on this: when the two
// are equal, they have come apart, and the page refreshes.
void DisplaySettingsPage::ShowWindowMode() { windowModeSelector->SetValue(!SystemManager::IsFullscreen()); }

void DisplaySettingsPage::ShowCurrentResolution() {
    const auto shown = std::ranges::find(available, PresetOf(SystemManager::GetRenderSize()));
    // The stepper wants a position in the list, not the preset's own value: Large is 0, Medium 1
    // and Small 2.
    resolutionStepper->SetPosition(static_cast<int>(shown - available.begin()));
}

void DisplaySettingsPage::RefreshAll() {
    ShowWindowMode();
    ShowCurrentResolution();
    ApplyNow();
}

void DisplaySettingsPage::Show(float seconds) {
    OptionRowsPage::Show(seconds);
    RefreshAll();
    if (const auto tab = menu->GetTab(tabIndex)) tab->MarkChosen(true);
    SetFocusItem(nullptr);
}

void DisplaySettingsPage::ResetToDefaults() {
    OnWindowModeChosen(0);
    SystemManager::SetRenderSize(SizeOf(ResolutionPreset::Large));
    // Brings the widgets in line with the values just set, and applies the new size, which
    // SetRenderSize came too late for in the first call.
    RefreshAll();
}

void DisplaySettingsPage::UpdatePage(float deltaTime) {
    OptionRowsPage::UpdatePage(deltaTime);
    // The mode has a key of its own, too.
    if (windowModeSelector->GetValue() == SystemManager::IsFullscreen()) RefreshAll();
    if (HasKeys(*windowModeSelector)) windowModeSelector->UpdateInput();
}

}  // namespace mirelane
