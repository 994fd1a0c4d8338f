// The start menu's shelf of lanterns, and the toggle that lets it down.
#include <algorithm>
#include <cstddef>
#include <utility>

#include "engine/base/text.h"
#include "engine/interface/event_system.h"
#include "engine/motion/transform_tweens.h"
#include "engine/physics/rigidbody.h"
#include "game/audio/audio_system.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/common/fade_view.h"
#include "game/screens/start_menu/start_menu_screen.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

// Lets the player pick a theme, and passes the keys between page, toggle and lanterns. The choice
// itself is kept by EffectManager, and themeIndex is the place in themeItems where the selector
// begins. A press on the toggle lets the panel down and hides the page, and a second press brings
// both back. A press on a lantern applies its theme and then moves the mark. selectorOpen tells
// which way the panel was last sent, themePanelMoving holds off presses while it travels, and
// stripFocus says whether the keys are off the page.
void StartMenuScreen::ApplyTheme(const Component& owner, int index) {
    EffectManager::Select(index);
    EffectManager::PlaySelectedCue();
    EffectManager::ApplyTo(owner.transform);
}

// Turns a theme into a place in the list, as the two need not agree: with items whose indexes are
// 2, 0 and 1, theme 0 is at place 1.
int StartMenuScreen::PlaceOfTheme(int index) const {
    const auto found = std::ranges::find(themeItems, index, [](const auto& item) { return item->index; });
    return found == themeItems.end() ? -1 : static_cast<int>(found - themeItems.begin());
}

void StartMenuScreen::ResolveThemeIndex() {
    // A theme without an item gives -1, which would be no place to begin at, so the selector then
    // begins on the first lantern.
    themeIndex = std::max(0, PlaceOfTheme(EffectManager::IndexOfName()));
}

void StartMenuScreen::MarkChosenTheme() {
    const int place = PlaceOfTheme(EffectManager::IndexOfName());
    chosenThemeMark->gameObject->SetActive(place >= 0);
    // The x comes from the lantern's home and not from where it is now, since its body may have
    // swung or fallen away from there. The mark keeps its own height.
    if (place >= 0)
        chosenThemeMark->SetLocalPosition(
            {At(themeHomes, place).first.x, chosenThemeMark->LocalPosition().y, 0});
}

void StartMenuScreen::SelectThemeItem(const UiButtonItem& item, bool resolve) {
    UiPageManager::SetPageFocus(itemGroup, item.menuItem);
    item.menuItem->Select(true);
    // Without `resolve` the lantern is selected, but the selector still begins where it did
    // before.
    if (resolve) themeIndex = PlaceOfTheme(item.index);
    themeTransform = item.transform;
}

void StartMenuScreen::LaunchThemeItem(const UiButtonItem& item) const {
    RequireComponent<Rigidbody>(item)->AddForce(launchVelocity, ForceMode::VelocityChange);
}

// The selector.

void StartMenuScreen::UpdateVeil() {
    constexpr float seconds = 0.25f;
    const bool wanted = selectorOpen || WindowRegistry::FindOpen("NoticeWidget");
    // Stores the new state and leaves if it is the old one, so that repeated calls don't start the
    // fade over.
    if (std::exchange(isVeiled, wanted) == wanted) return;
    const auto view = RequireComponent<ViewComponent>(themeBlocker->GetTransform());
    Tweens::KillOn(view.Get());
    RequireComponent<Image>(*view)->raycastTarget = selectorOpen;  // as it goes, the entries can be clicked
    themeBlocker->SetActive(true);
    // Reads isVeiled when the fade ends. The blocker is switched on before either fade, and stays
    // on after it just when the veil is still wanted.
    FadeView(*view, isVeiled ? 1 : 0, seconds).OnComplete(Bind(this, [this] {
        themeBlocker->SetActive(isVeiled);
    }));
}

void StartMenuScreen::MovePanel(bool open) {
    constexpr int cueSource = 1;
    constexpr float seconds = 1;
    // Changes as the panel sets out, not when it arrives, so presses on the lanterns are turned
    // away from the start of the way up.
    selectorOpen = open;
    AudioSystem::PlayCue(cueSource, "page");
    Tweens::KillOn(themePanel.Get(), true);
    // Set after the earlier tween has been ended. The other way round, a completion callback run
    // by that call would clear the flag while the new move is under way.
    themePanelMoving = true;
    Tweens::AnchoredPosition(*themePanel, themePanelStops[open ? 0 : 1], seconds)
        .SetEase(Ease::OutQuart)
        .OnComplete(Bind(this, [this] { themePanelMoving = false; }))
        .LinkTo(gameObject);
    PunchToggle();
    // While the shelf is down, the toggle's links are off and the keys can't follow them away from
    // the lanterns.
    SetToggleItemParts(!open);
}

void StartMenuScreen::OpenSelector() {
    MovePanel(true);
    // The exchange gives false on the first opening alone, so the lanterns are put back to their
    // homes once and afterwards stay where they have come to rest.
    const bool isFirstTime = !std::exchange(lanternsHaveFallen, true);
    for (std::size_t i = 0; isFirstTime && i < themeItems.size(); ++i) {  // so that they are seen to tumble
        themeItems[i]->transform->SetLocalPosition(themeHomes[i].first);
        themeItems[i]->transform->SetLocalRotation(themeHomes[i].second);
    }
    // Is done at each opening, after any reset to the homes, so that the push isn't undone. The
    // list must not be empty.
    LaunchThemeItem(*themeItems.back());
    MarkChosenTheme();
    MoveCursorTo(*themeToggle, false);
    SelectThemeItem(*At(themeItems, themeIndex), true);
    FadeCursorOut();
    ShowToggleOpenImage();
}

void StartMenuScreen::CloseSelector() {
    MovePanel(false);
    FadeCursorIn(0);
    ShowToggleClosedImage();
}

void StartMenuScreen::CloseSelectorByCancel() {
    themeToggle->Press(PressCode::Cancel);
    CloseSelector();
    ShowPage(true);
    // The lanterns' group gives up its current item before the page's group takes the toggle, so
    // that two groups don't hold the keys at once.
    SetGroupCurrent(nullptr, *themeItems.front()->menuItem->ownerGroup);
    SetGroupCurrent(themeToggle->menuItem, *At(pageGroups, currentPage));
    themeToggle->HandleEvent({UiEventKind::Select, themeToggle->gameObject, {.type = PointerType::Mouse}});
}

// The toggle.

void StartMenuScreen::MoveToggle(Vector2 to) {
    constexpr float seconds = 0.2f;
    Tweens::AnchoredPosition(*RequireComponent<RectTransform>(*themeToggle), to, seconds)
        .SetEase(Ease::OutQuart)
        .LinkTo(gameObject);
}

void StartMenuScreen::ShowToggle() {
    Tweens::KillOn(themeToggle->transform, true);
    MoveToggle(togglePositions[0]);
}

void StartMenuScreen::PunchToggle() {
    constexpr float by = 0.1f, seconds = 0.4f;
    constexpr int vibrato = 8;
    // The new punch starts from the scale that the toggle has now, so an earlier one has to be
    // ended first.
    Tweens::KillOn(themeToggle->transform, true);
    Tweens::PunchScale(*themeToggle->transform, {by, by, by}, seconds, vibrato).LinkTo(gameObject);
}

void StartMenuScreen::ShowToggleImage(const Ref<Sprite>& icon) {
    // Without an icon the toggle keeps the sprite it has; its style is applied again either way.
    if (icon) themeToggle->defaultTheme.sprites.normal = icon;
    themeToggle->SetStyle(true, true, true);
}

void StartMenuScreen::SetToggleItemParts(bool on) {
    for (UiNavLink& link : themeToggle->menuItem->bindings) link.enabled = on;
    // Switching the links back on doesn't bring the highlight back.
    if (!on) DropHighlight(themeToggle->menuItem);
}

// Who has the keys.

void StartMenuScreen::SetGroupCurrent(const Ref<UiMenuItem>& item, UiMenuItemGroup& group) {
    GiveKeysTo(group, item);
}

// Makes an item from outside the page the current one of the page's group. The selected entry
// loses its light but stays remembered, which is how RestorePageFocus finds the way back.
void StartMenuScreen::FocusBesidePage(UiButtonItem& item) {
    DropHighlight(SelectedItem().menuItem);
    SetGroupCurrent(item.menuItem, *At(pageGroups, currentPage));
    MoveCursorTo(item, false);
}

void StartMenuScreen::FocusStrip() {
    FocusBesidePage(*themeToggle);
    PunchToggle();
    Log::Info(Format("the keys leave entry {1} of page {0}", currentPage, selectedEntry), this);
}

void StartMenuScreen::RestorePageFocus() {
    DropHighlight(At(themeItems, themeIndex)->menuItem);
    SelectedItem().OnMenuSelect();
}

void StartMenuScreen::EnableMenuItems(bool ofPages) {
    // Entries and lanterns are set to opposite states in one go, so the keys can't wander from one
    // set into the other.
    for (const auto& item : allListItems) item->menuItem->SetEnabled(ofPages);
    for (const auto& item : themeItems) item->menuItem->SetEnabled(!ofPages);
}

// Presses.

void StartMenuScreen::OnFocusSwitchPress(UiEventKind code) {
    if (code != UiEventKind::Select) return;
    EventSystem::Select(nullptr);
    DropHighlight(focusSwitch->menuItem);
    // The switch has no place of its own to rest on, so a selection of it just flips the side:
    // from the page to the toggle, and the next time back to the selected entry.
    stripFocus = !stripFocus;
    if (stripFocus)
        FocusStrip();
    else
        RestorePageFocus();
    Log::Info(stripFocus ? "the keys are on the themes" : "the keys are on the page", this);
}

void StartMenuScreen::OnTogglePress(UiEventKind code) {
    if (code == UiEventKind::PointerEnter || code == UiEventKind::Select) {
        FocusStrip();
        stripFocus = true;
        return;
    }
    const bool presses = code == UiEventKind::PointerDown || code == UiEventKind::Submit;
    // Click is not among the presses, so a mouse click, which also sends PointerDown, works the
    // toggle once and doesn't undo itself.
    if (!presses || IsAnySlideRunning() || themePanelMoving) return;
    if (selectorOpen) return CloseSelectorByCancel();
    OpenSelector();
    HidePage(true, -1);
    UiPageManager::SetMenuInputEnabled(true);
}

void StartMenuScreen::OnThemeItemPress(UiButtonItem& item, UiEventKind code) {
    if (!selectorOpen) {  // the shelf is on its way up, and would take the keys along
        if (IsApproach(code)) SetGroupCurrent(nullptr, *item.menuItem->ownerGroup);
        return;
    }
    switch (code) {
        case UiEventKind::PointerEnter: item.menuItem->Select(true); break;
        case UiEventKind::Select:
            SelectThemeItem(item, true);
            // The push belongs to the selection. PointerEnter merely asks the menu item to select
            // itself.
            LaunchThemeItem(item);
            break;
        case UiEventKind::PointerDown:
        case UiEventKind::Submit:
            SelectThemeItem(item, true);
            ApplyTheme(*this, item.index);
            // Has to follow ApplyTheme, because the mark is placed by what EffectManager holds as
            // chosen.
            MarkChosenTheme();
            break;
        case UiEventKind::Click: SelectThemeItem(item, true); break;
        default: break;
    }
}

}  // namespace mirelane
