#pragma once

#include "engine/interface/raycaster.h"
#include "game/foundation/update_dispatcher.h"
#include "game/ui/click_series.h"
#include "game/ui/ui_item_group.h"
#include "game/ui/ui_modal_handler.h"
#include "game/ui/ui_page.h"
#include "game/ui/ui_page_stack.h"

namespace mirelane {

class WindowRegistry;

/// The cover that fades lay over the whole screen.
struct UiFadeSettings {
    UiPageOptions overlay;
    int overlaySortOrder = -1;
    Color color = Color::Black();
    float defaultDuration = 0;

    static void Describe(auto& v) {
        v.Field("overlay", &UiFadeSettings::overlay);
        v.Field("overlaySortOrder", &UiFadeSettings::overlaySortOrder);
        v.Field("color", &UiFadeSettings::color);
        v.Field("defaultDuration", &UiFadeSettings::defaultDuration);
    }
};

/// Plays the interface's sounds; sits beside the page manager.
struct IUiSoundPlayer {
    virtual ~IUiSoundPlayer() = default;
    virtual void PlayCue(const std::string& name) = 0;
};

/// Makes the pages of the interface and keeps them in order: which one lies above which, who is seen, who
/// hears the pointers and the keys, and when a page may come or go. Everybody addresses a page by its owner,
/// the group that it shows. The static entries do nothing, or answer the plain default, while there is no
/// manager.
class UiPageManager final : public SingletonBehaviour<UiPageManager>,
                            public IUpdateHandler,
                            public ILateUpdateHandler {
public:
    // Set by the scene. Pages whose content consists of renderers lie under `altRoot`.
    Ref<GameObject> mainRoot, altRoot;
    std::vector<Ref<GameObject>> canvasObjects;
    UiFadeSettings fadeSettings;

    // Pages.

    /// The page is built in the following frames. Menu input goes off; whoever opens a page turns it on again
    /// once it has settled.
    static Ref<UiPage> OpenPage(int sortOrder, const UiPageOptions& options = {});
    static void ClosePage(const Ref<UiItemGroup>& owner);
    /// It was built and shown, and has not gone yet.
    static bool IsPageOpen(const Ref<UiPage>& page);
    static bool HasPendingPages();
    static Ref<UiPage> FindPageByOwner(const Ref<const UiItemGroup>& owner);
    /// The class name of what the top page of that order shows; empty when there is none.
    static std::string GetTopContentName(int sortOrder);
    /// Those that were shown, the top one first.
    static std::vector<Ref<UiPage>> GetPagesWithSortOrder(int sortOrder);
    /// Gives the keys to an item of the owner's page, or to nobody.
    static void SetPageFocus(const Ref<UiItemGroup>& owner, const Ref<UiMenuItem>& item);
    static Ref<UiMenuItem> GetPageFocus(const Ref<UiItemGroup>& owner);
    static void SetPageFallbackItem(const Ref<UiItemGroup>& owner, const Ref<UiMenuItem>& item);
    /// Off keeps the pointers away from all pages, until every page that asked for it has taken it back.
    static void SetPageInputEnabled(const Ref<UiPage>& page, bool enabled);
    static void SetPageInputEnabled(const Ref<UiItemGroup>& owner, bool enabled);
    /// No page keeps the pointers away.
    static bool AreRaycastersEnabled();
    /// The raycaster of a canvas; an error for a number that isn't there.
    static Ref<Raycaster> GetRaycaster(int index);
    /// What the page with that content lies under.
    static Ref<GameObject> GetRootFor(const Ref<UiItemGroup>& content);
    /// Where an object of the scene is seen, from the middle of the canvas.
    static Vector3 WorldToPageLocal(const Ref<GameObject>& object);
    static std::string_view LayerToName(int layer);
    /// -1 for a name that no layer has.
    static int NameToLayer(std::string_view name);
    /// Whatever one screen leaves for another to find.
    static Ref<Object> GetUserObject();
    static void SetUserObject(const Ref<Object>& object);

    // Input. Keys and pointers reach the items only while menu input is enabled, which it never is while a
    // window is coming.

    static bool IsMenuInputEnabled();
    static void SetMenuInputEnabled(bool enabled);
    /// A real pointer holds an item down.
    static bool IsPointerHeld();
    /// An item is being dragged in this frame.
    static bool HasCapturedEvent();
    static void PostItemEvent(UiPageOwner& owner, UiEventKind kind, const PointerEvent& pointer);
    /// A text that is read has taken the confirm key. Until that has rested for a second, or another one was
    /// pressed, it is meant for nothing else: whoever reads on and on hasn't seen what comes.
    static void KeepConfirmForReading();
    /// What comes now is a surprise: clicks that are under way aren't meant for it.
    static void CloseClickSeries();
    /// Reaches the contents of all open pages in the next frame.
    static void Broadcast(const Ref<Object>& first, const Ref<Object>& second);

    // Sounds of presses. Of those asked for in one frame, the one with the highest code is played.

    static void RequestItemSound(const Ref<IUiPressHandler>& handler);
    static void RequestCodeSound(int code);
    static std::string GetDefaultCueName(int code);

    // Fades of the whole screen. A negative duration is the default one, 0 is at once.

    static void FadeOut(float duration);
    static void FadeIn(float duration);
    static void FadeOutDefault() { FadeOut(-1); }
    /// Leaves a cover alone that has not begun to come up.
    static void FadeInDefault();
    static void StartFadeOut(Color color, float duration);
    static void StartFadeIn(Color color, float duration);
    /// Also while the screen is covered: then the cover changes its colour.
    static void FadeOutToColour(Color color, float duration);
    /// A fade is going on.
    static bool IsBusy();
    /// From the start of a fade-out to the start of the fade-in.
    static bool IsFadeOverlayActive();
    static bool IsFadeComingUp();
    /// The screen is being covered, by another page than this.
    static bool MustWaitForFade(const UiPage& page);
    static bool IsScreenCovered();
    static Color GetFadeColour();
    static void SetFadeColour(Color color);
    static float GetFadeDuration();
    static void SetFadeDuration(float duration);
    static int GetOverlaySortOrder();
    static void SetOverlaySortOrder(int sortOrder);

    void Awake() override;
    void Start() override;
    void OnDestroy() override;
    void OnUpdate(int group) override;
    void OnLateUpdate(int group) override;

    static void Describe(auto& v) {
        v.Field("mainRoot", &UiPageManager::mainRoot);
        v.Field("altRoot", &UiPageManager::altRoot);
        v.Field("canvasObjects", &UiPageManager::canvasObjects);
        v.Field("fadeSettings", &UiPageManager::fadeSettings);
    }

private:
    struct EventRecord {
        Ref<UiPageOwner> owner;
        UiItemEventRecord event;
        bool captures;  // the frame's other events lose to it
    };
    struct UiBroadcast {
        Ref<Object> first, second;
    };
    struct UiSoundRequest {
        int priority;
        std::string cueName;
    };

    Ref<UiPage> CreatePage(int sortOrder, const UiPageOptions& options);
    void Close(UiPage& page);
    // Whether a page was shown, and whether one was destroyed.
    bool ProcessPendingPages();
    bool ProcessClosingPages();
    void UpdateLayering();

    void RouteInput();
    void FollowClicks();
    void FollowClick(Vector2 place);
    void FollowConfirms();
    void DispatchEvents();
    /// Whether nobody has meant it for its item.
    bool IsUnmeant(const EventRecord& record) const;
    bool Reaches(const EventRecord& record) const;
    void RequestSound(int priority, const std::string& cueName);
    void PlaySound();

    void StepFade();
    float FadeDuration(float duration) const {
        return duration < 0 ? fadeSettings.defaultDuration : duration;
    }

    UiPageStack pageStack;
    std::vector<Ref<UiPage>> pendingPages;  // not yet shown
    std::vector<Ref<UiPage>> closingPages;  // also in the stack, if they were ever shown
    bool fadeInWanted = false;              // by a page that was closed
    std::vector<Ref<Raycaster>> raycasters;
    int raycasterDisableCount = 0;  // the holds of all pages
    Ref<Object> userObject;

    bool menuInputEnabled = true;
    bool pointerHeld = false;
    ClickSeries clicks;
    bool confirmsReading = false;
    float confirmedAt = -1;  // when the confirm key was last down
    std::vector<EventRecord> itemEvents;
    bool captureDispatched = false;  // until the menus have had their turn in this frame
    std::vector<UiBroadcast> broadcasts;
    Ref<IUiPressHandler> defaultPressHandler;
    Ref<IUiSoundPlayer> soundPlayer;
    std::optional<UiSoundRequest> pendingSound;
    Ref<WindowRegistry> windowRegistry;

    Ref<UiPage> fadeOverlay;
    Ref<IUiModalHandler> fadeHandler;          // the overlay's, once it opens
    Ref<IUiModalHandler> outgoingFadeHandler;  // that of the overlay before, until it is gone
    Color pendingFadeColor;
    float pendingFadeDuration = 0;
};

}  // namespace mirelane
