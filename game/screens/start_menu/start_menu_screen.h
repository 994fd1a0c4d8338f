#pragma once

#include <array>
#include <memory>
#include <utility>
#include <vector>

#include "engine/animators/animator.h"
#include "engine/motion/tween.h"
#include "game/animation/looks/screen_effect_params.h"
#include "game/screens/common/menu_screen.h"
#include "game/screens/common/widgets/slide_in_button.h"
#include "game/screens/start_menu/start_menu_doors.h"
#include "game/ui/menus/ui_menu_item_group.h"

namespace mirelane {

class ParameterStore;

/// Its buttons, by entry; each has its place as its index.
struct MenuPage {
    std::vector<Ref<SlideInButton>> buttons;

    static void Describe(auto& v) { v.Field("buttons", &MenuPage::buttons); }
};

/// The lane at dusk. Once its lantern has been rung, four pages of entries lead to all other windows
/// (`start_menu_doors.h`), and a shelf of seven lanterns chooses the theme.
class StartMenuScreen final : public MenuScreen {
public:
    static constexpr int pageCount = 4, decorationCount = 5;

    // Set by the prefab: the title,

    /// Sends its code when it has been rung.
    Ref<UiButtonItem> startButton;
    Ref<Transform> titleScaleTarget;
    Ref<ViewComponent> titleFadeTarget;
    std::array<Ref<RectTransform>, decorationCount> decorations;

    // the pages,

    Ref<GameObject> menuAnimatorHost;
    std::array<MenuPage, pageCount> pages;
    std::array<Ref<UiMenuItemGroup>, pageCount> pageGroups;
    std::array<Ref<Graphic>, pageCount - 1> pageMarkers;  // the top page has none
    /// Its parent takes the local position of the item that it is on.
    Ref<Graphic> cursor;
    std::vector<Ref<SlideInButton>> extraButtons;
    /// Is selected for a moment on the way back to the last page.
    Ref<UiButtonItem> sequenceHost;

    // and the themes.

    Ref<UiThemedButton> themeToggle;
    std::array<Ref<Sprite>, 2> themeToggleIcons;  // while the selector is closed, and open
    std::array<Vector2, 2> togglePositions{{{-883, -198}, {-1053, -198}}};  // shown, hidden
    /// Beside the toggle, and like it on no page. Their codes say what they do.
    std::vector<Ref<StaticSlideButton>> staticButtons;
    /// Is never seen: keys that lead to it lead from the page to the toggle, or back.
    Ref<UiButtonItem> focusSwitch;
    Ref<GameObject> themeBlocker;
    Ref<RectTransform> themePanel;
    std::array<Vector2, 2> themePanelStops{{{0, 0}, {0, 740}}};  // open, closed
    /// Each has a body, and its theme as its index. They fall from where the prefab has them.
    std::vector<Ref<UiThemedButton>> themeItems;
    Vector3 launchVelocity{5, -10, 0};
    /// Its parent follows the current item.
    Ref<Transform> themeMarkerSource;
    /// Stands below the chosen one.
    Ref<Transform> chosenThemeMark;

    int currentPage = 0, selectedEntry = 0;
    /// The keys are on the toggle or the themes, not on the page.
    bool stripFocus = false;
    bool selectorOpen = false;

    /// The screen of the open window; null when there is none.
    static Ref<StartMenuScreen> FindOpen();
    /// Closes that window at once, whatever it waits for.
    static void Dismiss();

    // For whoever opens it, before it is shown. With both, the options win.

    /// It begins with the menu, on the entry of the hub.
    void SetResumeAtEntryOne(bool on) { resumeAtEntryOne = on; }
    bool IsResumeAtEntryOne() const { return resumeAtEntryOne; }
    /// It goes straight on to the options, and hands them these settings.
    void ResumeIntoEntryFour(std::shared_ptr<ParameterStore> payload);

    void ApplyScreenCurve();
    /// The title has come, and waits for the player.
    bool WaitsForStart() const { return IsIn(Stage::WaitForStart) && steps[1] == 0; }
    bool IsMenuIdle() const { return IsIn(Stage::Idle) && !IsAnySlideRunning(); }

    // Pages (start_menu_pages.cpp).

    void ShowPage(bool playAnimation);
    /// -1 keeps no entry.
    void HidePage(bool playAnimation, int keepIndex);
    /// What the entries are wired to: the page slides away, and then the selected entry is performed.
    void ChooseEntry(int entry);
    void PerformSelectedEntry();
    void PerformPage1Entry() { PerformEntry(1); }
    void PerformPage2Entry() { PerformEntry(2); }
    void PerformPage3Entry() { PerformEntry(3); }
    void OpenSubPage1() { OpenSubPage(1); }
    void OpenSubPage2() { OpenSubPage(2); }
    void OpenSubPage3() { OpenSubPage(3); }
    void BackToTop();
    void Cancel();
    /// The question whether to quit.
    void AskToLeave();
    void ClearPageHighlights();
    bool IsAnySlideRunning() const;

    /// `remember` makes it the selected entry.
    void MoveCursorTo(const UiButtonItem& item, bool remember);
    void FadeCursorIn(float delay);
    void FadeCursorOut();
    void ShowPageMarker(int page) { FadePageMarker(page, 1); }
    void HidePageMarker(int page) { FadePageMarker(page, 0); }

    // Windows (start_menu_windows.cpp).

    /// For the hub, which takes its place.
    void Leave();
    /// The closed callback of every window of the shadow theatre.
    static void OnMenuSceneClosed(GameObject& window);
    /// The menu goes on without that callback.
    void ResumeAfterMenuScene();
    // Closed callbacks of the saves, and of the system screen.
    void ReturnFromExtraWindow(GameObject& window);
    static void OpenHookWindow(GameObject& window);

    // Themes (start_menu_themes.cpp).

    static void ApplyTheme(const Component& owner, int index);
    void ResolveThemeIndex();
    /// `resolve` has the selector begin on it next time.
    void SelectThemeItem(const UiButtonItem& item, bool resolve);
    void LaunchThemeItem(const UiButtonItem& item) const;
    void OpenSelector();
    void CloseSelector();
    void CloseSelectorByCancel();
    void FocusStrip();
    void RestorePageFocus();
    void ShowToggle();
    void HideToggle() { MoveToggle(togglePositions[1]); }
    void PunchToggle();
    void ShowToggleClosedImage() { ShowToggleImage(themeToggleIcons[0]); }
    void ShowToggleOpenImage() { ShowToggleImage(themeToggleIcons[1]); }
    /// Switches its links.
    void SetToggleItemParts(bool on);
    /// Also an item that isn't the group's, which then has the group's keys.
    static void SetGroupCurrent(const Ref<UiMenuItem>& item, UiMenuItemGroup& group);
    void EnablePageMenuItems() { EnableMenuItems(true); }
    void EnableThemeMenuItems() { EnableMenuItems(false); }

    void Awake() override;
    void Start() override;
    void Tick(float deltaTime) override;
    void OnPress(const UiItemEventRecord& event) override;
    static void Describe(Description& d);

private:
    enum class Stage {
        Intro,
        ShowStartButton,
        WaitForStart,
        Idle,
        Perform,
        Leaving,
        WindowComing,
        WindowOpen,
        WindowFailed,
        Finish,
        Finished,
    };
    /// After a window the cursor takes its time; a move of the player's brings it at once.
    static constexpr float lateCursor = 5.6f;
    static constexpr float backdropTime = 0.8f;

    /// Keeps something on its way to a place that may move.
    struct Follower {
        Tween tween;
        Vector3 goal;

        /// True when it needs a new tween to get there.
        bool Retarget(Vector3 from, Vector3 to);
    };

    void LinkItems();
    void DriftDecorations();
    void Intro();
    void PopTitleIn();
    void ShowStartButton();
    void SetStartInteractable(bool on);
    void RestStartButton();
    void WaitForStart();
    void Idle();
    void Finish();
    void FollowUp();
    void OnStartPress();
    void OnPageItemPress(UiButtonItem& item, UiEventKind code);
    void OnStaticButtonPress(UiButtonItem& item, UiEventKind code);

    UiThemedButton& Entry(int page, int entry) const { return *At(At(pages, page).buttons, entry)->listItem; }
    UiThemedButton& SelectedItem() const { return Entry(currentPage, selectedEntry); }
    void PerformEntry(int page);
    void OpenSubPage(int page);
    /// The selected entry is lit, and the cursor goes there.
    void PointAtSelectedEntry(float cursorDelay);
    void FadePageMarker(int page, float alpha);

    void OpenWindow(const StartMenuDoor& through, bool resumes = false);
    void WaitForWindow();
    void HandOver(GameObject& window);
    void OnWindowClosed(GameObject& window);
    void Return();
    void ReturnToEntryOne();
    void SelectDeferred(int entry);
    void ResumeTheme();

    void OnFocusSwitchPress(UiEventKind code);
    void OnTogglePress(UiEventKind code);
    void OnThemeItemPress(UiButtonItem& item, UiEventKind code);
    void FocusBesidePage(UiButtonItem& item);
    void MoveToggle(Vector2 to);
    /// It lies behind the shelf, and behind whatever question comes.
    void UpdateVeil();
    void MovePanel(bool open);
    void ShowToggleImage(const Ref<Sprite>& icon);
    void MarkChosenTheme();
    void EnableMenuItems(bool ofPages);
    /// The theme's place in `themeItems`; -1 for a theme that no item stands for.
    int PlaceOfTheme(int index) const;

    Ref<Animator> startAnimator, menuAnimator;
    std::vector<Ref<SlideInButton>> allSlideButtons;
    std::vector<Ref<UiThemedButton>> allListItems;
    int savedTopEntry = -1;
    Ref<Transform> selectedTransform;
    Follower cursorFollower, markerFollower;

    const StartMenuDoor* door = nullptr;  // the last one that was taken
    Ref<UiPage> openWindow;
    bool resumeAtEntryOne = false, resumeIntoEntryFour = false;
    std::shared_ptr<ParameterStore> resumePayload;
    std::shared_ptr<ScreenEffectParams> screenCurve;

    int themeIndex = 0;
    int lastThemeIndex = -1;  // the theme as it was last saved
    bool themePanelMoving = false;
    bool lanternsHaveFallen = false;
    Ref<Transform> themeTransform;
    std::vector<std::pair<Vector3, Quaternion>> themeHomes;
    bool isVeiled = false;
};

/// The group of its window.
class UiScreenE final : public ControllerGroup<StartMenuScreen> {
public:
    Ref<StartMenuScreen> Screen() const { return controller; }
};

}  // namespace mirelane
