// The start menu's life, from the title to its end, and where presses go.
#include "game/screens/start_menu/start_menu_screen.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/motion/transform_tweens.h"
#include "game/animation/looks/view_component.h"
#include "game/audio/audio_system.h"
#include "game/core/game_main.h"
#include "game/input/input_manager.h"
#include "game/message/history/entry_store.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/start_menu/window_opener.h"
#include "game/ui/menus/menu_column.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {
namespace {

const Registered<StartMenuScreen> registeredStartMenuScreen;
const Registered<UiScreenE> registeredUiScreenE;

struct DecorationPath {
    Vector2 end, start;
    float seconds, delay;
};
// One path per decoration, in the same order. The first starts where it ends and so stands still;
// the second sinks 1600 units in 20 seconds, 80 a second.
constexpr std::array<DecorationPath, StartMenuScreen::decorationCount> decorationPaths{{
    {{0, 0}, {0, 0}, 20, 0},
    {{-578, -800}, {-578, 800}, 20, 0},
    {{800, -860}, {800, 860}, 25, 10},
    {{500, -660}, {500, 660}, 25, 5},
    {{-700, -750}, {-700, 750}, 30, 15},
}};

constexpr float followTime = 0.2f;

// The sub-steps of waiting for the start.
enum StartPhase { notRung, ringing, rung };

}  // namespace

void StartMenuScreen::Describe(Description& d) {
    d.Field("startButton", &StartMenuScreen::startButton);
    d.Field("titleScaleTarget", &StartMenuScreen::titleScaleTarget);
    d.Field("titleFadeTarget", &StartMenuScreen::titleFadeTarget);
    d.Field("decorations", &StartMenuScreen::decorations);
    d.Field("menuAnimatorHost", &StartMenuScreen::menuAnimatorHost);
    d.Field("pages", &StartMenuScreen::pages);
    d.Field("pageGroups", &StartMenuScreen::pageGroups);
    d.Field("pageMarkers", &StartMenuScreen::pageMarkers);
    d.Field("selectedEntry", &StartMenuScreen::selectedEntry);
    d.Field("cursor", &StartMenuScreen::cursor);
    d.Field("extraButtons", &StartMenuScreen::extraButtons);
    d.Field("sequenceHost", &StartMenuScreen::sequenceHost);
    d.Field("themeToggle", &StartMenuScreen::themeToggle);
    d.Field("themeToggleIcons", &StartMenuScreen::themeToggleIcons);
    d.Field("togglePositions", &StartMenuScreen::togglePositions);
    d.Field("staticButtons", &StartMenuScreen::staticButtons);
    d.Field("focusSwitch", &StartMenuScreen::focusSwitch);
    d.Field("themeBlocker", &StartMenuScreen::themeBlocker);
    d.Field("themePanel", &StartMenuScreen::themePanel);
    d.Field("themePanelStops", &StartMenuScreen::themePanelStops);
    d.Field("themeItems", &StartMenuScreen::themeItems);
    d.Field("launchVelocity", &StartMenuScreen::launchVelocity);
    d.Field("themeMarkerSource", &StartMenuScreen::themeMarkerSource);
    d.Field("chosenThemeMark", &StartMenuScreen::chosenThemeMark);
    d.Method("ChooseEntry", &StartMenuScreen::ChooseEntry);
    d.Method("AskToLeave", &StartMenuScreen::AskToLeave);
    d.Method("SetResumeAtEntryOne", &StartMenuScreen::SetResumeAtEntryOne);
    d.Method("ApplyScreenCurve", &StartMenuScreen::ApplyScreenCurve);
    d.Method("EnablePageMenuItems", &StartMenuScreen::EnablePageMenuItems);
    d.Method("EnableThemeMenuItems", &StartMenuScreen::EnableThemeMenuItems);
}

Ref<StartMenuScreen> StartMenuScreen::FindOpen() {
    const auto window = WindowRegistry::FindOpenWindow("UiScreenE").As<UiScreenE>();
    return window ? window->Screen() : nullptr;
}

void StartMenuScreen::Dismiss() {
    // Does nothing when no start menu is open, as `FindOpen` then gives null.
    if (const auto menu = FindOpen()) menu->Finish();
}

void StartMenuScreen::ResumeIntoEntryFour(std::shared_ptr<ParameterStore> payload) {
    // Only notes the wish. `Intro` acts on the flag, so this has to be called before that stage
    // has run.
    resumePayload = std::move(payload);
    resumeIntoEntryFour = true;
}

void StartMenuScreen::ApplyScreenCurve() {
    // The pointer doubles as the flag that the curve is on, so further calls change nothing.
    if (screenCurve) return;
    screenCurve = std::make_shared<ScreenEffectParams>();
    GameMain::SetCurveForAll(true, screenCurve);
}

void StartMenuScreen::Awake() {
    MenuScreen::Awake();
    startAnimator = RequireComponent<Animator>(*Require(startButton, *this, "startButton"));
    menuAnimator =
        RequireComponent<Animator>(Require(menuAnimatorHost, *this, "menuAnimatorHost")->GetTransform());
    // Stays off until `ShowStartButton` or `RestStartButton` turns it on.
    startAnimator->SetEnabled(false);
}

void StartMenuScreen::Start() {
    EntryStore::Initialise();  // nobody goes back from one story into another
    for (const MenuPage& page : pages)
        for (const auto& button : page.buttons) {
            // Buttons of all pages go into one list, because `FollowUp` advances them and
            // `IsAnySlideRunning` asks them, whichever page is current.
            allSlideButtons.push_back(button);
            allListItems.push_back(button->listItem);
        }
    // Keeps where the theme items lie at the start, at the same indices as `themeItems`.
    for (const auto& item : themeItems)
        themeHomes.emplace_back(item->transform->LocalPosition(), item->transform->LocalRotation());
    LinkItems();

    startButton->view->SetAlphaFactor(0);
    SetStartInteractable(false);
    RequireComponent<RectTransform>(*themeToggle)->SetAnchoredPosition(togglePositions[1]);
    ResolveThemeIndex();
    DriftDecorations();
    themeBlocker->SetActive(false);
}

void StartMenuScreen::LinkItems() {
    for (const auto& group : pageGroups) {
        // A copy, so that sorting leaves the group's own order alone.
        std::vector<Ref<UiMenuItem>> column = group->items;
        // Greatest height first, which is top to bottom: 120, 40, -40.
        std::ranges::sort(column, std::greater(),
                          [](auto& item) { return item->transform->LocalPosition().y; });
        LinkColumn(column);
        for (const auto& item : column) Lead(*item, InputButton::Left, focusSwitch->menuItem);
    }
    const int count = static_cast<int>(themeItems.size());
    // Joins the theme items into a ring: of five, Left from item 0 leads to item 4, and Right from
    // item 4 to item 0.
    for (int i = 0; i < count; ++i)
        for (const auto& [button, way] : {std::pair{InputButton::Left, -1}, {InputButton::Right, 1}})
            Lead(*At(themeItems, i)->menuItem, button, At(themeItems, WrapIndex(i + way, count))->menuItem);
}

void StartMenuScreen::DriftDecorations() {
    for (std::size_t i = 0; i < decorations.size(); ++i) {
        // Taken by index, so there may be no more decorations than `decorationCount`.
        const DecorationPath& path = decorationPaths[i];
        Tweens::AnchoredPosition(*decorations[i], path.end, path.seconds)
            .From(path.start)
            .SetDelay(path.delay)
            .SetEase(Ease::Linear)
            .SetLoops(-1)
            .LinkTo(gameObject);
    }
}

// Steps.

void StartMenuScreen::Tick(float) {
    // One step per frame. A step that is not ready returns without changing the stage, and so is
    // tried again on the next tick; none of them blocks.
    switch (Current<Stage>()) {
        case Stage::Intro: Intro(); break;
        case Stage::ShowStartButton: ShowStartButton(); break;
        case Stage::WaitForStart: WaitForStart(); break;
        case Stage::Idle: Idle(); break;
        case Stage::Perform: PerformSelectedEntry(); break;
        case Stage::Leaving:
            if (!MenuBackdrop::IsShown()) OpenWindow(*door);
            break;
        case Stage::WindowComing: WaitForWindow(); break;
        case Stage::WindowFailed:
            // The fade and the return wait until the backdrop is gone and the page manager is
            // idle.
            if (MenuBackdrop::IsShown() || UiPageManager::IsBusy()) break;
            UiPageManager::FadeIn(-1);
            Return();
            break;
        case Stage::Finish: Finish(); break;
        case Stage::WindowOpen:
        case Stage::Finished: break;
    }
    // After the step, so that a target chosen in this tick is followed in the same frame. It also
    // runs in the stages that do nothing else.
    FollowUp();
}

void StartMenuScreen::Intro() {
    if (MenuBackdrop::IsShown()) return;
    MenuBackdrop::Hide(backdropTime);
    ResumeTheme();
    // The theme at the start counts as known, so `HidePage` shows its message only after a change.
    lastThemeIndex = EffectManager::IndexOfName();
    // Coming back skips the title and the start button's wait. If both flags are set, entry four
    // wins.
    if (resumeIntoEntryFour) {
        RestStartButton();
        Entry(0, StartMenuDoors::options).OnMenuSelect();
        OpenWindow(*StartMenuDoors::Find(0, StartMenuDoors::options), true);
    } else if (resumeAtEntryOne) {
        ReturnToEntryOne();
    } else {
        UiPageManager::FadeIn(-1);
        PopTitleIn();
        GoTo(Stage::ShowStartButton);
    }
}

void StartMenuScreen::PopTitleIn() {
    constexpr float seconds = 1, wordsDelay = 0.5f;
    const auto pop = [&](Transform& target, float from, float delay) {
        Tweens::Scale(target, {1, 1, 1}, seconds)
            .From({from, from, from})
            .SetEase(Ease::OutQuart)
            .SetDelay(delay)
            .LinkTo(gameObject);
    };
    pop(*titleScaleTarget, 1.01f, 0);
    // The words start half a second after the title and shrink from 1.02 to full size, so the
    // whole is done after 1.5 seconds.
    pop(*titleFadeTarget->transform, 1.02f, wordsDelay);
    // Captured by value below, since the tween goes on after this function has returned.
    const Ref<ViewComponent> words = titleFadeTarget;
    Tweens::Float([words] { return words->alphaFactor; }, [words](float now) { words->SetAlphaFactor(now); },
                  1, seconds)
        .From(0)
        .SetDelay(wordsDelay)
        .LinkTo(gameObject);
}

void StartMenuScreen::ShowStartButton() {
    // Input and the button come only when the fade begun in `Intro` is over.
    if (UiPageManager::IsBusy()) return;
    UiPageManager::SetMenuInputEnabled(true);
    startButton->transform->SetLocalScale({1, 1, 1});
    startButton->view->SetAlphaFactor(1);
    startAnimator->SetTrigger("show");
    SetStartInteractable(true);
    startAnimator->SetEnabled(true);
    GoTo(Stage::WaitForStart);
}

void StartMenuScreen::SetStartInteractable(bool on) {
    startButton->SetInteractable(on);
    startButton->menuItem->interactable = on;  // else it would go on taking the key that confirms
}

/// As if it had been rung.
void StartMenuScreen::RestStartButton() {
    startButton->view->SetAlphaFactor(1);
    startButton->SendCode(UiEventKind::Submit);
    startAnimator->SetEnabled(true);
    // This way passes over `WaitForStart`, so the trigger is not the "start" that a real press
    // sets.
    startAnimator->SetTrigger("resume");
    SetStartInteractable(false);
}

void StartMenuScreen::WaitForStart() {
    // `steps[1]` goes from `notRung` to `ringing` in `OnStartPress`, and to `rung` here once the
    // animation's state time has reached 1. The page is shown on a later tick than that.
    if (IsAnySlideRunning() || steps[1] == notRung) return;
    if (steps[1] == ringing) {
        if (startAnimator->StateTime() < 1) return;
        UiPageManager::SetMenuInputEnabled(false);
        steps[1] = rung;
        return;
    }
    ShowPage(true);
    ShowToggle();
    FocusStrip();
    // The focus begins beside the page, so a cancel key pressed now is not taken as one for the
    // page.
    stripFocus = true;
    FadeCursorIn(0);
    GoTo(Stage::Idle);
}

void StartMenuScreen::Idle() {
    if (IsAnySlideRunning() || !IsOwnerPageHidden()) return;  // a question above it has the keys
    UiPageManager::SetMenuInputEnabled(true);
    // Input is read back after it was turned on, and the key counts only if it really is on.
    if (!UiPageManager::IsMenuInputEnabled() || !InputManager::IsPressed(0, "Cancel")) return;
    // With the focus on the strip, the key closes an open selector and otherwise does nothing. On
    // a page it leads back, unless a pointer is held down.
    if (stripFocus && selectorOpen) CloseSelectorByCancel();
    if (!stripFocus && !UiPageManager::IsPointerHeld()) Cancel();
}

void StartMenuScreen::Finish() {
    EffectManager::StopEffect();  // its object goes with ours
    EndIn(Stage::Finished);
}

bool StartMenuScreen::Follower::Retarget(Vector3 from, Vector3 to) {
    constexpr float near = 1e-5f;
    // While a tween runs, only a new goal counts; else it would be restarted each frame and never
    // arrive. At rest the distance decides. True means that the old tween is dead and the caller
    // must start one to `goal`.
    if (tween.IsPlaying() ? goal == to : Length(to - from) < near) return false;
    tween.Kill();
    goal = to;
    return true;
}

void StartMenuScreen::FollowUp() {
    UpdateVeil();
    // A button left out here would never end its slide, and `Idle`, `WaitForStart` and
    // `PerformSelectedEntry` all wait for the slides.
    for (const auto& button : allSlideButtons) button->Advance(frameTime);

    // The parent is moved, while the fades work on the cursor itself. Local positions are
    // compared, so it and the items must share one space.
    Transform& pointer = *cursor->transform->Parent();
    if (selectedTransform &&
        cursorFollower.Retarget(pointer.LocalPosition(), selectedTransform->LocalPosition()))
        cursorFollower.tween =
            Tweens::LocalPosition(pointer, cursorFollower.goal, followTime).LinkTo(gameObject);

    Transform& themeMarker = *themeMarkerSource->Parent();
    if (themeTransform && markerFollower.Retarget(themeMarker.Position(), themeTransform->Position())) {
        // The marker turns at once and only its place glides.
        themeMarker.SetRotation(themeTransform->Rotation());
        markerFollower.tween =
            Tweens::Position(themeMarker, markerFollower.goal, followTime).LinkTo(gameObject);
    }
}

// Presses.

void StartMenuScreen::OnPress(const UiItemEventRecord& event) {
    const UiEventKind code = event.kind;
    // On the start button a confirming code is needed; from anywhere else a tap will do. This
    // stands before the stage check because the start is awaited outside `Idle`. Later taps end
    // here too, dropped by `OnStartPress`.
    if (IsFrom(event, startButton) ? IsConfirm(code) : code == UiEventKind::Tap) return OnStartPress();
    if (!IsIn(Stage::Idle)) return;
    if (const auto entry = FindByObject(allListItems, event.sender)) return OnPageItemPress(*entry, code);
    if (const auto theme = FindByObject(themeItems, event.sender)) return OnThemeItemPress(*theme, code);
    if (const auto button = FindByObject(staticButtons, event.sender))
        return OnStaticButtonPress(*button->listItem, code);
    if (IsFrom(event, focusSwitch)) OnFocusSwitchPress(code);
    if (IsFrom(event, themeToggle)) OnTogglePress(code);
}

void StartMenuScreen::OnStartPress() {
    if (!WaitsForStart()) return;
    // Tells `WaitForStart` to begin watching the animation.
    steps[1] = ringing;
    startButton->Press(PressCode::Submitted);
    startButton->SendCode(UiEventKind::Submit);
    constexpr int bellSource = 1;  // the first one belongs to the sounds of presses
    AudioSystem::PlayCue(bellSource, "bell");
    startAnimator->SetTrigger("start");
    SetStartInteractable(false);
}

void StartMenuScreen::OnPageItemPress(UiButtonItem& item, UiEventKind code) {
    // The page takes no presses while the selector is open.
    if (selectorOpen || (!IsApproach(code) && !IsConfirm(code))) return;
    // The other pages wait beside the screen, where a pointer that is held down can reach them.
    const auto isIt = [&](const auto& button) { return button->listItem.Get() == &item; };
    if (std::ranges::none_of(At(pages, currentPage).buttons, isIt)) return;
    // The focus may come from the strip, whose highlights would otherwise stay beside the new one.
    DropHighlight(themeToggle->menuItem);
    for (const auto& button : staticButtons) DropHighlight(button->listItem->menuItem);

    // Confirming and cancelling by button both arrive as `Submit`; only the button tells South
    // from East.
    const InputButton button = item.pageOwner->lastBindingButton;
    if (code == UiEventKind::PointerEnter || code == UiEventKind::Select) {
        FadeCursorIn(0);
        // `Select` moves the cursor and records the entry. A pointer that enters just calls
        // `OnMenuSelect`.
        if (code == UiEventKind::Select)
            MoveCursorTo(item, true);
        else
            item.OnMenuSelect();
        stripFocus = false;
    } else if (code == UiEventKind::Click || (code == UiEventKind::Submit && button == InputButton::South)) {
        item.Press(PressCode::Confirm);
        item.SendCode(code);
        // Sets `selectedEntry`, which `PerformEntry` reads on a later tick. A click can come
        // without a `Select` before it.
        MoveCursorTo(item, true);
    } else if (code == UiEventKind::Submit && button == InputButton::East) {
        Cancel();
    }
}

void StartMenuScreen::OnStaticButtonPress(UiButtonItem& item, UiEventKind code) {
    if (selectorOpen) return;
    if (IsApproach(code)) {
        FocusBesidePage(item);
        // Keeps the cancel key in `Idle` from leaving the page while a button beside it has the
        // focus.
        stripFocus = true;
    } else if (IsConfirm(code)) {
        item.Press(PressCode::Confirm);
        item.SendCode(code);
        // Only a button that opens a window darkens the screen; the others act with the menu in
        // view.
        if (item.GetComponent<WindowOpener>()) UiPageManager::FadeOut(-1);
    }
}

}  // namespace mirelane
