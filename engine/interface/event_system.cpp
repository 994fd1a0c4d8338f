#include "engine/interface/event_system.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "engine/input/input.h"
#include "engine/interface/raycaster.h"
#include "engine/interface/selectable.h"

namespace engine {
namespace {

const Registered<Selectable> registeredSelectable;

using EventSystem::Send;
constexpr auto SwitchedOffToo = EventSystem::Reach::SwitchedOffToo;

constexpr float dragDistance = 10;
constexpr float tapDistance = 60;        // a finger that went further has swiped
constexpr float doubleClickTime = 0.3f;  // between the beginnings of two clicks

/// The nearest object, from this one upwards, that takes events of a kind.
template <class Handler>
Ref<GameObject> Nearest(const Ref<GameObject>& from) {
    GameObject* at = from.Get();
    while (at && EventSystem::Takers<Handler>(*at).empty()) at = at->Parent();
    return at;
}

/// One button of one pointer.
class Press {
public:
    void Follow(const PointerEvent& now, bool isHeld);
    /// Lets go without a click.
    void Cancel();

private:
    void Begin(const PointerEvent& now);
    void Move(const PointerEvent& now);
    void End();

    bool held = false;
    PointerEvent event;
    Ref<GameObject> pressed;  // took the down
    Ref<GameObject> clicked;  // gets the click if the pointer is over it at the end
};

void Press::Follow(const PointerEvent& now, bool isHeld) {
    if (held) Move(now);
    if (held && !isHeld) End();
    if (!held && isHeld) Begin(now);
}

void Press::Begin(const PointerEvent& now) {
    // The other buttons have meanings of their own and leave the selection where it is.
    if (now.button == MouseButton::Left) EventSystem::Select(Nearest<Selectable>(now.hit.object));

    const PointerEvent last = std::exchange(event, now);
    const auto before = std::exchange(pressed, Nearest<IPointerPressHandler>(now.hit.object));
    clicked = Nearest<IPointerClickHandler>(now.hit.object);
    const bool again = pressed == before && Clock::Now() - last.clickTime < doubleClickTime;
    event.clickCount = again ? last.clickCount + 1 : 1;
    event.clickTime = Clock::Now();
    event.dragObject = Nearest<IDragHandler>(now.hit.object);
    held = true;
    Send(pressed, &IPointerPressHandler::OnPointerDown, event);
    Send(event.dragObject, &IDragHandler::OnBeforeDrag, event);
}

void Press::Move(const PointerEvent& now) {
    event.position = now.position;
    event.movement = now.movement;
    event.hit = now.hit;
    if (!event.dragObject || event.movement == Vector2{}) return;
    if (!event.dragging) {
        if (Length(event.position - event.pressPosition) < dragDistance) return;
        event.dragging = true;
        Send(event.dragObject, &IDragHandler::OnBeginDrag, event);
        if (pressed != event.dragObject) {  // it lost the pointer to the drag
            Send<SwitchedOffToo>(pressed, &IPointerPressHandler::OnPointerUp, event);
            pressed = clicked = nullptr;
        }
    }
    Send(event.dragObject, &IDragHandler::OnDrag, event);
}

void Press::End() {
    const bool isSwipe =
        event.type == PointerType::Touch && Length(event.position - event.pressPosition) > tapDistance;
    const bool isClick = !isSwipe && clicked && clicked == Nearest<IPointerClickHandler>(event.hit.object);
    Cancel();
    if (isClick) Send(clicked, &IPointerClickHandler::OnPointerClick, event);
}

void Press::Cancel() {
    if (!std::exchange(held, false)) return;
    Send<SwitchedOffToo>(pressed, &IPointerPressHandler::OnPointerUp, event);
    if (event.dragging) Send<SwitchedOffToo>(event.dragObject, &IDragHandler::OnEndDrag, event);
}

/// The mouse or a touch, as it is in one frame.
struct Pointer {
    PointerType type;
    int id;
    Vector2 position;
    std::array<bool, 3> held{};  // by MouseButton; a touch is the left one
    bool isInWindow = true;
};

std::vector<Pointer> PresentPointers() {
    const Devices& devices = Input::Now();
    std::vector<Pointer> pointers;
    if (devices.mouse) {
        Pointer& mouse = pointers.emplace_back(Pointer{PointerType::Mouse, 0, devices.mouse->position});
        mouse.isInWindow = devices.mouse->isInWindow;
        for (std::size_t i = 0; i < mouse.held.size(); ++i) mouse.held[i] = devices.mouse->buttons[i].held;
    }
    if (devices.touchscreen)
        for (const Touch& touch : devices.touchscreen->touches)
            if (touch.phase != TouchPhase::None)
                pointers.push_back(
                    {PointerType::Touch, touch.id, touch.position, {touch.phase != TouchPhase::Ended}});
    return pointers;
}

/// What is remembered of a pointer from frame to frame.
struct Track {
    explicit Track(const Pointer& pointer) : last(pointer) {}

    Pointer last;
    bool isNew = true;
    std::vector<Ref<GameObject>> over;  // the object that it points at and all above that
    std::array<Press, 3> presses;
    bool present = true;

    void Follow(const Pointer& pointer);
    /// Nothing is under it any more, and nothing held.
    void Leave();

private:
    PointerEvent EventAt(const PointerHit& hit) const;
    /// What appears under a pointer that rests isn't meant, but what was meant may go.
    void Enter(const PointerEvent& event, bool rests);
};

PointerEvent Track::EventAt(const PointerHit& hit) const {
    PointerEvent event;
    event.position = event.pressPosition = last.position;
    event.pointerId = event.touchId = last.id;
    event.type = last.type;
    event.hit = hit;
    return event;
}

void Track::Enter(const PointerEvent& event, bool rests) {
    const auto isIn = [](const auto& objects, const Ref<GameObject>& object) {
        return std::ranges::find(objects, object) != objects.end();
    };
    std::vector<Ref<GameObject>> now;
    for (GameObject* at = event.hit.object.Get(); at; at = at->Parent())
        if (!rests || isIn(over, at)) now.emplace_back(at);
    if (now == over) return;
    const auto before = std::exchange(over, now);
    for (const auto& object : before)
        if (!isIn(now, object)) Send<SwitchedOffToo>(object, &IPointerOverHandler::OnPointerExit, event);
    for (const auto& object : now)
        if (!isIn(before, object)) Send(object, &IPointerOverHandler::OnPointerEnter, event);
}

void Track::Follow(const Pointer& pointer) {
    const Vector2 movement = pointer.position - last.position;
    const bool goesDown = pointer.held[0] && !last.held[0];
    const bool rests = !std::exchange(isNew, false) && movement == Vector2() && !goesDown;
    last = pointer;
    present = pointer.type != PointerType::Touch || pointer.held[0];  // a finger that was lifted is nowhere
    PointerEvent event = EventAt(pointer.isInWindow ? Raycaster::HitTest(pointer.position)
                                                    : PointerHit{nullptr, pointer.position});
    event.movement = movement;
    Enter(event, rests);
    for (std::size_t i = 0; i < presses.size(); ++i) {
        event.button = static_cast<MouseButton>(i);
        presses[i].Follow(event, pointer.held[i]);
    }
}

void Track::Leave() {
    for (Press& press : presses) press.Cancel();
    Enter(EventAt({nullptr, last.position}), false);
}

std::vector<std::unique_ptr<Track>> tracks;
Ref<GameObject> selected;

}  // namespace

void EventSystem::Step() {
    for (const auto& track : tracks) track->present = false;
    for (const Pointer& pointer : PresentPointers()) {
        auto at = std::ranges::find_if(tracks, [&](const auto& track) {
            return track->last.type == pointer.type && track->last.id == pointer.id;
        });
        if (at == tracks.end()) at = tracks.insert(at, std::make_unique<Track>(pointer));
        (*at)->Follow(pointer);
    }
    for (const auto& track : tracks)
        if (!track->present) track->Leave();
    std::erase_if(tracks, [](const auto& track) { return !track->present; });
}

void EventSystem::Clear() {
    tracks.clear();
    selected = nullptr;
}

bool EventSystem::IsPointedAt(const Ref<GameObject>& object) {
    return object && std::ranges::any_of(tracks, [&](const auto& track) {
               return std::ranges::find(track->over, object) != track->over.end();
           });
}

Ref<GameObject> EventSystem::Selected() { return selected; }

void EventSystem::Select(const Ref<GameObject>& object) {
    if (selected == object) return;
    const auto before = std::exchange(selected, object);
    Send(before, &ISelectHandler::OnDeselect);
    if (selected == object)
        Send(object, &ISelectHandler::OnSelect);  // unless it was told to take another one
}

}  // namespace engine
