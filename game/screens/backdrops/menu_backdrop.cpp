/*
 * Opens a backdrop's window, moves its content frame by frame and closes it again. Show only opens
 * the window and notes what is wanted; the late update waits for the content, starts it and moves
 * it until it rests. Hide starts the content's way out, and the same update closes the window when
 * that is done. The step tells the update what work is left, while the state is the answer for
 * callers and stays Shown while the backdrop stands still.
 */
#include "game/screens/backdrops/menu_backdrop.h"

#include "game/foundation/date_time_value.h"
#include "game/foundation/game_time.h"
#include "game/ui/ui_item_group.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {
namespace {

const Registered<MenuBackdrop> registeredMenuBackdrop;

constexpr int backdropSortOrder = 14;
constexpr int backdropUpdateGroup = 3;
constexpr int dawnHour = 6, duskHour = 16, nightHour = 22;

}  // namespace

void MenuBackdrop::Show(int index, float fadeTime) {
    With<MenuBackdrop>([&](MenuBackdrop& backdrop) {
        if (backdrop.window) return;
        backdrop.window = WindowRegistry::Open(At(backdrop.windowNames, index), backdropSortOrder);
        // Kept for later, since the content that needs it comes only with the built window.
        backdrop.showTime = fadeTime;
        backdrop.state = BackdropState::Shown;
        backdrop.step = Step::Showing;
    });
}

void MenuBackdrop::ShowDayOrNight(float fadeTime) {
    const int hour = DateTimeValue().hour;
    // Hours 6 to 15 are day for the doors; 16 already counts as night.
    Show(hour >= dawnHour && hour < duskHour ? DoorsByDay : DoorsByNight, fadeTime);
}

// Hours 6 to 15 give day, 16 to 21 dusk, and 22 to 5 night.
void MenuBackdrop::ShowByTimeOfDay(float fadeTime) {
    const int hour = DateTimeValue().hour;
    if (hour < dawnHour || hour >= nightHour)
        Show(ShuttersByNight, fadeTime);
    else
        Show(hour < duskHour ? ShuttersByDay : ShuttersAtDusk, fadeTime);
}

void MenuBackdrop::Hide(float fadeTime) {
    With<MenuBackdrop>([&](MenuBackdrop& backdrop) {
        if (!backdrop.content) return;
        backdrop.content->Hide(fadeTime);
        backdrop.state = BackdropState::Hiding;
        backdrop.step = Step::Hiding;
    });
}

bool MenuBackdrop::IsTransitioning() {
    return With<MenuBackdrop>(false, [](const MenuBackdrop& backdrop) {
        // A window without content is still on its way, so callers have to wait for it too.
        return backdrop.content ? backdrop.content->IsBusy() : static_cast<bool>(backdrop.window);
    });
}

BackdropState MenuBackdrop::State() { return With<MenuBackdrop>(BackdropState::None, &MenuBackdrop::state); }

void MenuBackdrop::Start() { UpdateDispatcher::AddLateUpdateHandler(backdropUpdateGroup, this); }

void MenuBackdrop::OnDestroy() {
    SingletonBehaviour::OnDestroy();
    UpdateDispatcher::RemoveLateUpdateHandler(backdropUpdateGroup, this);
}

void MenuBackdrop::OnLateUpdate(int) {
    if (step == Step::Idle) return;
    if (step == Step::Showing && !content) return TakeUpContent();
    if (content && MoveContent()) return;
    if (step == Step::Hiding && content) {
        content->Close();
        window = {};
        content = {};
        state = BackdropState::None;
    }
    // A show that has ended comes here as well and keeps its window and content for a later Hide.
    step = Step::Idle;
}

void MenuBackdrop::TakeUpContent() {
    // A page that couldn't be built stays as long as another one builds, which may be waiting for this one.
    if (window && window->State() == UiPageState::Finished) window = {};
    // The step stays at Showing, so the next late update tries again.
    if (!window || !window->content) return;
    content = window->content.As<IBackdropContent>();
    if (content) content->Show(showTime);
}

bool MenuBackdrop::MoveContent() {
    content->Update(GameTime::FrameDeltaTime());
    return content->IsBusy();
}

}  // namespace mirelane
