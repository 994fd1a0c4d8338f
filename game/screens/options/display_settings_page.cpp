#include "game/screens/options/display_settings_page.h"

#include <algorithm>

#include "engine/app/application.h"
#include "game/platform/system_manager.h"
#include "game/screens/options/options_menu_screen.h"

namespace mirelane {
namespace {

const Registered<DisplaySettingsPage> registeredDisplaySettingsPage;

constexpr std::array<Vector2, 3> presetSizes{{{1920, 1080}, {1600, 900}, {1280, 720}}};

Vector2 SizeOf(ResolutionPreset preset) { return At(presetSizes, static_cast<int>(preset)); }
Vector2 SizeOf(const DisplaySize& mode) {
    return {static_cast<float>(mode.width), static_cast<float>(mode.height)};
}

/// A full screen without a mode of its own shows any size that isn't too large for it.
bool FitsDisplay(Vector2 size) {
    const Vector2 desktop = SizeOf(application.display);
    if (SystemManager::IsBorderless() && size.x <= desktop.x && size.y <= desktop.y) return true;
    return std::ranges::any_of(application.displaySizes,
                               [&](const auto& mode) { return SizeOf(mode) == size; });
}

}  // namespace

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
    BuildResolutionList();
    resolutionStepper->Refresh(false);  // never a size that isn't offered
    RefreshAll();
}

void DisplaySettingsPage::BuildResolutionList() {
    available.clear();
    std::vector<int> ids;
    for (int id = 0; id < std::ssize(presetSizes); ++id) {
        if (!FitsDisplay(At(presetSizes, id))) continue;
        available.push_back(static_cast<ResolutionPreset>(id));
        ids.push_back(id);
    }
    resolutionStepper->SetIds(std::move(ids));
}

void DisplaySettingsPage::OnResolutionChosen(int preset) {
    const auto chosen = std::ranges::find(available, static_cast<ResolutionPreset>(preset));
    if (chosen != available.end()) SystemManager::SetRenderSize(SizeOf(*chosen));
}

void DisplaySettingsPage::OnWindowModeChosen(int windowed) {
    SystemManager::ChangeFullscreen(windowed == 0);
    ApplyNow();
}

void DisplaySettingsPage::ApplyNow() { With<SystemManager>(&SystemManager::ApplyResolution); }

void DisplaySettingsPage::ShowWindowMode() { windowModeSelector->SetValue(!SystemManager::IsFullscreen()); }

void DisplaySettingsPage::ShowCurrentResolution() {
    const auto shown = std::ranges::find(available, SystemManager::GetRenderSize(),
                                         [](ResolutionPreset preset) { return SizeOf(preset); });
    if (shown != available.end()) resolutionStepper->SetPosition(static_cast<int>(shown - available.begin()));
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
    // As at first: where the display hasn't that size, it keeps its own.
    SystemManager::SetRenderSize(SizeOf(ResolutionPreset::Large));
    resolutionStepper->SetPosition(0);
    RefreshAll();
}

void DisplaySettingsPage::UpdatePage(float deltaTime) {
    OptionRowsPage::UpdatePage(deltaTime);
    // The mode has a key of its own, too.
    if (windowModeSelector->GetValue() == SystemManager::IsFullscreen()) ShowWindowMode();
    if (HasKeys(*windowModeSelector)) windowModeSelector->UpdateInput();
}

}  // namespace mirelane
