#pragma once

#include "engine/base/clock.h"
#include "engine/pictures/camera.h"
#include "engine/prefab/event.h"
#include "game/ui/press_code.h"
#include "game/ui/ui_page_owner.h"

namespace engine {
class Animator;
}

namespace mirelane {

class UiItemGroup;
class UiMenuItem;
class ViewComponent;

/// Base of everything that can be pressed, and of the groups that hold such items. Subclasses override
/// `Initialise`, `BindCanvas` and `Release` and call those of their base first.
class UiButtonItem : public Component, public IPointerClickHandler {
public:
    // Set by prefabs, or by the screen that the item belongs to.
    Ref<IMenuItemHandler> menuHandler;
    /// Code that the item was given by its prefab; works on a locked item too.
    Event<UiEventKind> codeEvent;
    /// Its place in the list that made it, or what it stands for.
    int index = -1;
    /// 1 the left button, 2 the right one, 4 the middle one, or a sum of these.
    int acceptedButtons = 1;
    /// Without it the item's own events are no presses.
    bool autoPress = true;
    /// Pressed again and again, as an arrow is, or a page that is read. All others open, answer or write
    /// something, and take no click that was meant for what lay there before.
    bool repeats = false;
    /// Takes no click that begins before this running time: nobody can have read it yet.
    float clicksFrom = 0;
    /// It takes nothing of its present press, which was meant for what lay there before.
    bool isPressUnmeant = false;

    // What subclasses make of their events.
    bool interactable = true;
    bool hovered = false, pressed = false, highlighted = false;
    Vector2 pointerPosition;
    /// The highest of this frame; it decides how the item looks.
    UiEventKind pendingEvent = UiEventKind::None;

    /// Until the next frame the item takes no presses; a new item begins like that.
    bool locked = true;
    /// Until the next frame its own events are no presses.
    bool pressedThisFrame = false;

    /// On the same object. The first three are added when they are missing.
    Ref<ViewComponent> view;
    Ref<UiPageOwner> pageOwner;
    Ref<UiMenuItem> menuItem;
    Ref<IUiPressHandler> pressHandler;
    /// The one that hands events on to it.
    Ref<UiItemGroup> group;

    /// Hands a press to the press handler beside the item, else to the pages, which play its sound.
    void Press(int code);
    void PressIfEnabled(int code) {
        if (autoPress && !pressedThisFrame) Press(code);
    }
    /// For its own submits. The key that leads back submits too, and sounds like that.
    void PressSubmitted();
    void SendCode(UiEventKind code) { codeEvent.Invoke(code); }
    std::string GetHandlerCueName() const { return pressHandler ? pressHandler->GetCueName(0) : ""; }
    /// Has the object's menu handler hear of the item's events. Null: nobody.
    void BindMenuHandler(const Ref<GameObject>& object);
    Ref<GameObject> GetMenuHandlerObject() const;

    /// Plays a state on every animator, here and below, that has a ClipInfoCache beside it. `done` is called
    /// when all are through with it; they may be switched off then. False when there is none, and as long as
    /// an earlier state plays.
    bool PlayAnimatorState(const std::string& state, std::function<void()> done,
                           bool disableWhenDone = false);
    /// Whatever plays now, and without waiting for the end. Answers how many play it.
    int PlayOnAnimators(const std::string& state);

    bool AcceptsPointerButton(const PointerEvent& event) const;
    /// In this frame, also while menu input is off and it hears no event of that.
    bool WasClicked() const { return clickFrame == Clock::Frame(); }
    void OnPointerClick(const PointerEvent& event) override {
        if (AcceptsPointerButton(event)) clickFrame = Clock::Frame();
    }
    /// False for all events while it isn't interactable, and for those of pointer buttons that aren't its
    /// own.
    bool Takes(const UiItemEventRecord& event) const;
    /// A point of the screen as the item sees it; zero unless its canvas is drawn by a camera.
    Vector2 ScreenToLocal(Vector2 screenPoint) const;

    /// What happened to the item, or to one of a group's. True when it was taken.
    virtual bool HandleEvent(const UiItemEventRecord&) { return false; }
    virtual void SetInteractable(bool on) { interactable = on; }

    // What the menu item beside it has to say. `SetStyle` marks all members of a group whose current item has
    // just changed; `apply` shows it at once, `force` also when nothing seems to change.
    virtual void SetStyle(bool /*alternate*/, bool /*apply*/, bool /*force*/) {}
    virtual void OnMenuSelect() {}
    virtual void OnMenuDeselect() {}
    virtual void OnMenuChoose(bool /*chosen*/) {}
    virtual void ClearState(bool /*alsoUnchoose*/) {}
    /// Activates it at once, as if the player had.
    virtual void OnMenuSubmit() {}

    /// Once a frame: shows what became of it.
    virtual void ApplyPendingState() {}
    /// At the end of each frame.
    virtual void ResetState();

    /// When the object wakes up, when its canvas is there, and when it goes.
    virtual void Initialise();
    virtual void BindCanvas();
    virtual void Release() {}

    void Awake() final { Initialise(); }
    void Start() final { BindCanvas(); }
    void OnDestroy() final { Release(); }

    static void Describe(auto& v) {
        v.Field("menuHandler", &UiButtonItem::menuHandler);
        v.Field("codeEvent", &UiButtonItem::codeEvent);
        v.Field("index", &UiButtonItem::index);
        v.Field("acceptedButtons", &UiButtonItem::acceptedButtons);
        v.Field("autoPress", &UiButtonItem::autoPress);
        v.Field("repeats", &UiButtonItem::repeats);
    }

private:
    void OnAnimatorStateDone(Animator& animator);

    Ref<Camera> canvasCamera;
    std::int64_t clickFrame = -1;
    int playingAnimators = 0;
    std::function<void()> animatorsDone;
    bool disablesAnimators = false;
};

}  // namespace mirelane
