/*
 * Turns wishes about named things into input events and frames of the game. A name is looked up
 * among the active objects; pointer and finger then go to a point that a hit test confirms, while
 * keys and pad press arrows until the menu's cursor is there. Posted input only counts once frames
 * have been stepped, so most actions step some after it. Waiting for a condition goes through
 * Await, which raises an error in the end, while Settle just stops waiting.
 */
#include "tests/support/walker.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "engine/app/language.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/interface/image.h"
#include "engine/interface/raycaster.h"
#include "engine/interface/rectangle.h"
#include "engine/pictures/display.h"
#include "engine/text/text_label.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/ui/menus/ui_menu_item.h"
#include "game/ui/ui_page_manager.h"
#include "game/ui/windows/window_registry.h"
#include "tests/support/cursor_search.h"
#include "tests/support/keep_picture.h"

namespace mirelane {
namespace {

constexpr int longestWait = 3600;  // frames

// One button as each hand presses it. Directions have no mouse button, and ButtonFor relies on
// that gap to refuse them.
struct Control {
    InputButton button;
    Key key;
    PadButton pad;
    std::optional<MouseButton> mouse = {};
};
constexpr Control controls[] = {
    {InputButton::South, Key::Enter, PadButton::A, MouseButton::Left},
    {InputButton::East, Key::Escape, PadButton::B, MouseButton::Right},
    {InputButton::Up, Key::UpArrow, PadButton::Up},
    {InputButton::Down, Key::DownArrow, PadButton::Down},
    {InputButton::Left, Key::LeftArrow, PadButton::Left},
    {InputButton::Right, Key::RightArrow, PadButton::Right},
};

// A finger gets the mouse's button, which Change later turns into a touch. Up is `PadButton::Up`
// for the pad, but raises an error for pointer and finger, as does a button that the table lacks.
Input::Button ButtonFor(InputButton button, Hand hand) {
    const auto control = std::ranges::find(controls, button, &Control::button);
    const bool points = hand == Hand::Pointer || hand == Hand::Finger;
    if (control == std::end(controls) || (points && !control->mouse))
        throw Error("this hand has no such button; name the one to hold");
    if (points) return *control->mouse;
    return hand == Hand::Pad ? Input::Button(control->pad) : Input::Button(control->key);
}

bool IsNamed(const GameObject& object, std::string_view path) {
    const std::size_t slash = path.rfind('/');
    if (object.name != path.substr(slash + 1)) return false;
    if (slash == std::string_view::npos) return true;
    // Any ancestor may carry the next part, not just the parent: "buttons/yes" fits a "yes" two
    // levels below "buttons". The search goes on past an ancestor whose own ancestors don't fit
    // the rest.
    for (const GameObject* above = object.Parent(); above; above = above->Parent())
        if (IsNamed(*above, path.substr(0, slash))) return true;
    return false;
}

/// Of the active objects the last one that fits, as it is drawn over the others.
Ref<GameObject> FindTopMost(const std::function<bool(GameObject&)>& fits) {
    Ref<GameObject> found;
    for (Transform* root : Scene::Roots())
        root->gameObject->Walk(false, [&](GameObject& object) {
            if (object.IsActive() && fits(object)) found = &object;
            return false;
        });
    return found;
}

/// A place in its rectangle, from 0 to 1, on the screen.
Vector2 PointOf(const GameObject& object, Vector2 part = {0.5f, 0.5f}) {
    const auto* rectangle = dynamic_cast<const RectTransform*>(&object.GetTransform());
    const Rect rect = rectangle ? rectangle->GetRect() : Rect();
    const Vector3 point =
        object.GetTransform().ToWorld({rect.x + rect.width * part.x, rect.y + rect.height * part.y, 0});
    return CanvasToScreen({point.x, point.y});
}

// Climbs from what was hit, so a hit on a label inside a button counts as one on the button, but
// not the other way round.
bool IsHitAt(const GameObject& object, Vector2 point) {
    for (const GameObject* hit = Raycaster::HitTest(point).object.Get(); hit; hit = hit->Parent())
        if (hit == &object) return true;
    return false;
}

/// Its middle, unless something covers that or its outline leaves it out.
std::optional<Vector2> FindReachablePoint(const GameObject& object) {
    // Tries up to 25 points, the middle first, then along the middle row at 0.3, 0.7, 0.1 and 0.9,
    // then the other rows in the same order.
    constexpr float parts[] = {0.5f, 0.3f, 0.7f, 0.1f, 0.9f};
    for (const float y : parts)
        for (const float x : parts)
            if (const Vector2 point = PointOf(object, {x, y}); IsHitAt(object, point)) return point;
    return {};
}

/// The current items of a window, the innermost last.
CursorSearch::Place PlaceOfCursor(const GameObject& window) {
    CursorSearch::Place place;
    for (const auto& item : window.FindAllBelow<UiMenuItem>())
        if (item->IsCurrent()) place.push_back(&*item->gameObject);
    return place;
}

}  // namespace

// The base is built before `options`, so the setup can still read `wanted`, which is moved away
// only afterwards.
Walker::Walker(WalkerOptions wanted)
    : GameRun(wanted.lateFrames,
              [&] {
                  application.systemLanguage = Language::OfLocale(wanted.locale);
                  SeedRandom(1);
                  Clock::SetDate(wanted.date);
                  if (wanted.takesPictures) Display::Open();
              }),
      options(std::move(wanted)) {
    Display::SkipFrames(true);
    if (options.hand != Hand::Finger) Input::Post(Input::MouseMove{pointer});
}

// Skipping is a setting of Display and not of this walker, so it would outlast it.
Walker::~Walker() {
    Display::SkipFrames(false);
    if (options.takesPictures) Display::Close();
}

void Walker::Await(const std::function<bool()>& condition, const std::string& what) {
    // The condition is asked before the first step, so what is already true costs no frame. It is
    // asked a last time after 3600 steps, before the error.
    for (int frames = 0; !condition(); ++frames) {
        if (frames == longestWait) throw Error("waited in vain " + what);
        Step();
    }
}

void Walker::OpenScene(std::string_view scene) {
    WaitForTitle();
    MenuBackdrop::ShowFixed(0.1f);
    StepUntil([] { return !MenuBackdrop::IsTransitioning(); });
    MarkerMenuScreen::OpenStory(std::string(scene));
    WaitForLine();
    // A line alone isn't enough: the scene counts as open when the backdrop has gone too, and no
    // page covers the screen or is busy.
    StepUntil([] { return MenuBackdrop::State() == BackdropState::None; });
    StepUntil([] { return !UiPageManager::IsScreenCovered() && !UiPageManager::IsBusy(); });
    Step(5);
}

// Windows.

Ref<UiItemGroup> Walker::FindWindow(std::string_view window) {
    for (Transform* root : Scene::Roots())
        for (const auto& group : root->gameObject->FindAllBelow<UiItemGroup>(true)) {
            if (group->gameObject->name != window) continue;
            // A group can carry the name without being open, so its page decides. The comparison
            // leans on the order of the states, and a window that is closing still counts;
            // WaitUntilClosed therefore waits until that is over.
            const auto page = UiPageManager::FindPageByOwner(group);
            if (page && page->State() >= UiPageState::Open && page->State() <= UiPageState::Closing)
                return group;
        }
    return {};
}

Ref<UiItemGroup> Walker::WaitForWindow(std::string_view window) {
    Await([&] { return static_cast<bool>(FindWindow(window)); }, Format("for the window {0}", window));
    // No frame passes between the last check and this second look, so it finds the window again.
    return FindWindow(window);
}

void Walker::WaitUntilClosed(std::string_view window) {
    Await([&] { return !FindWindow(window); }, Format("for the window {0} to close", window));
}

Ref<UiItemGroup> Walker::Open(std::string_view window) {
    constexpr int sortOrder = 11;
    Await([] { return SystemManager::Instance()->started; }, "for the game to start");
    Settle();
    if (!WindowRegistry::Open(window, sortOrder)) throw Error(Format("no window has the name {0}", window));
    return WaitForWindow(window);
}

void Walker::Settle() {
    constexpr int moment = 30, longEnough = 600;
    // Only frames at rest in a row count. If a fade starts after 29 of them, the count falls to 0
    // and 30 more are needed. After 600 frames it returns without an error, so callers can't take
    // rest for granted.
    for (int frames = 0, atRest = 0; atRest < moment && frames < longEnough; ++frames) {
        Step();
        const bool rests = UiPageManager::IsMenuInputEnabled() && !UiPageManager::IsBusy() &&
                           !UiPageManager::IsScreenCovered() && !UiPageManager::HasPendingPages() &&
                           !WindowRegistry::FindOpenWindow("UiScreenG");  // something is being saved
        atRest = rests ? atRest + 1 : 0;
    }
}

// Things.

Ref<GameObject> Walker::Find(std::string_view thing) {
    return FindTopMost([&](GameObject& object) { return IsNamed(object, thing); });
}

Ref<GameObject> Walker::WaitFor(std::string_view thing) {
    Await([&] { return static_cast<bool>(Find(thing)); }, Format("for something named {0}", thing));
    return Find(thing);
}

std::string Walker::TextOf(std::string_view thing) {
    const auto label = WaitFor(thing)->FindBelow<TextLabel>();
    if (!label) throw Error(Format("{0} has no label", thing));
    return label->Text();
}

// The walker's own hand.

void Walker::GoTo(std::string_view thing) { Points() ? Hover(thing) : SteerTo(thing); }

void Walker::Choose(std::string_view thing) {
    if (Points()) return Click(thing);
    SteerTo(thing);
    Press(InputButton::South);
}

void Walker::Press(InputButton button) {
    // ButtonFor would give the finger the right mouse button here, and Change would post that as a
    // press of the mouse, not as a touch.
    if (options.hand == Hand::Finger && button == InputButton::East) return TouchWayBack();
    Hold(ButtonFor(button, options.hand));
}

/// The sign of it looks alike everywhere, though some only lie on what takes the touch. The start menu has an
/// entry instead.
void Walker::TouchWayBack() {
    Settle();
    const auto sign = FindTopMost([](GameObject& object) {
        const auto image = object.GetComponent<Image>();
        return image && image->sprite && image->sprite->name == "back-button";
    });
    if (!sign) return Click("back");
    // Not by way of Hover, whose hit test climbs only to parents: where the sign merely lies on
    // what takes the touch, it would never count as hit.
    MovePointer(PointOf(*sign));
    Hold(MouseButton::Left);
}

// A certain hand.

void Walker::Change(Input::Button button, bool down) {
    // A touch keeps the number 1 from beginning to end, so the game sees one finger. It begins at
    // `pointer`, so the pointer has to be moved there first. `fingerIsDown` tells MovePointer
    // whether there is a touch to move.
    if (options.hand == Hand::Finger && button == Input::Button(MouseButton::Left)) {
        fingerIsDown = down;
        Input::Post(Input::TouchChange{1, down ? TouchPhase::Began : TouchPhase::Ended, pointer});
    } else if (down) {
        Input::Post(Input::Press{button});
    } else {
        Input::Post(Input::Release{button});
    }
}

// Unlike Hold, neither this nor LetGo settles first, so a drag isn't held up by the wait for rest.
void Walker::PutDown(Input::Button button) {
    Change(button, true);
    Step(NextMoment());
}

void Walker::LetGo(Input::Button button) {
    Change(button, false);
    Step(NextMoment());
}

void Walker::Hold(Input::Button button, int frames) {
    Settle();
    Change(button, true);
    // Zero or less stands for the usual moment.
    Step(frames > 0 ? frames : NextMoment());
    Change(button, false);
    Step(2);
}

/// Others move the mouse, too.
Vector2 Walker::PlaceOfPointer() const {
    const auto& mouse = Input::Now().mouse;
    return mouse && options.hand != Hand::Finger ? mouse->position : pointer;
}

/// A finger that isn't down moves unseen.
void Walker::MovePointer(Vector2 to, int frames) {
    const Vector2 from = PlaceOfPointer();
    for (int i = 1; i <= frames; ++i) {
        // Equal steps from the start, with five frames at 0.2, 0.4 and so on to 1, so the last one
        // lands on `to`. The place is kept even when nothing is posted, as a finger's next touch
        // begins there.
        pointer = Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames));
        if (fingerIsDown)
            Input::Post(Input::TouchChange{1, TouchPhase::Moved, pointer});
        else if (options.hand != Hand::Finger)
            Input::Post(Input::MouseMove{pointer});
        Step();
    }
}

void Walker::LeaveWindow() {
    // Only the left and right edges are considered. On a screen 1920 wide, a pointer at 1500 goes
    // to 1919 and one at 400 goes to 0, both at the same height.
    const bool toTheRight = pointer.x > Screen::Size().x / 2;
    MovePointer({toTheRight ? Screen::Size().x - 1 : 0, pointer.y});
    Input::Post(Input::MouseLeave{});
    Step();
}

void Walker::Hover(std::string_view thing) {
    Settle();
    // It may still slide in, or move away when the pointer comes.
    const auto follow = [&] {
        const auto object = Find(thing);
        const auto point = object ? FindReachablePoint(*object) : std::nullopt;
        if (!point) return false;
        if (PlaceOfPointer() == *point)
            MovePointer(*point + Vector2{20, 0}, 1);  // it stirs, as what comes waits for that
        MovePointer(*point);
        Step(7);
        // The thing may have gone or moved during those frames, so it is tested again where the
        // pointer is now.
        return object && IsHitAt(*object, pointer);
    };
    Await(follow, Format("for the pointer to reach {0}", thing));
}

void Walker::Brush(std::string_view thing) {
    Settle();
    // Goes to the middle without a hit test, since Hover would keep trying for as long as
    // something covers the thing.
    MovePointer(PointOf(*WaitFor(thing)));
    if (options.hand == Hand::Finger) return Hold(MouseButton::Left);
    Step(2);
}

void Walker::Click(std::string_view thing) {
    Hover(thing);
    Hold(MouseButton::Left);
}

void Walker::TurnWheel(int notches) {
    Settle();
    // Each notch is an event of its own with ten frames after it: -3 sends three turns of -1, and
    // 0 sends none.
    for (int i = 0; i < std::abs(notches); ++i) {
        Input::Post(Input::WheelTurn{{0, notches > 0 ? 1.0f : -1.0f}});
        Step(10);
    }
}

void Walker::Drag(std::string_view thing, Vector2 by, int frames) {
    Hover(thing);
    PutDown(MouseButton::Left);
    // Counted from the point that Hover found, which need not be the middle of the thing.
    MovePointer(pointer + by, frames);
    LetGo(MouseButton::Left);
}

void Walker::SteerTo(std::string_view thing) {
    Settle();
    const auto target = WaitFor(thing);
    const auto item = target->FindAbove<UiMenuItem>();
    if (!item || !item->pageOwner || !item->pageOwner->page)
        throw Error(Format("{0} is no item of a menu, so no cursor can be on it", thing));
    const auto window = item->pageOwner->page->root;

    // Lives outside the loop, so that one search sees all the places the cursor has come to.
    CursorSearch search;
    while (!item->IsCurrent()) {
        const CursorSearch::Place place = PlaceOfCursor(*window);
        const auto arrow =
            search.Next(place, place.empty() ? Vector2() : PointOf(*target) - PointOf(*place.back()));
        if (!arrow) throw Error(Format("no arrows lead to {0}", thing));
        // Pointer and finger use the keys here, as ButtonFor has no directions for them.
        Hold(ButtonFor(*arrow, options.hand == Hand::Pad ? Hand::Pad : Hand::Keys));
    }
}

Picture Walker::Look() {
    if (!options.takesPictures) throw StateError("this walker takes no pictures");
    // Drawing is on for these two frames only. The game moves on during them, so the picture shows
    // it slightly later than at the call.
    Display::SkipFrames(false);
    Step(2);  // what one camera draws, another may show a frame later
    Display::SkipFrames(true);
    return Display::Read();
}

Picture Walker::TakePicture(const std::string& name) {
    Picture picture = Look();
    const std::string language = SystemManager::GetLanguageCode();
    KeepPicture(language == "en" ? name : name + "-" + language, picture);
    return picture;
}

}  // namespace mirelane
