#include "game/screens/opening/opening.h"

#include "engine/tasks/waits.h"
#include "game/input/input_manager.h"
#include "game/message/history/entry_store.h"
#include "game/platform/system_manager.h"
#include "game/ui/window_registry.h"

namespace mirelane {
namespace {

const Registered<TitleScreen> registeredTitle;
const Registered<TitleScreenGroup> registeredGroup;
const Registered<Opening> registeredOpening;

constexpr int sortOrder = 0;
constexpr float fadeSeconds = 0.8f;

}  // namespace

void TitleScreen::Step(float) {
    if (UiPageManager::IsMenuInputEnabled() && CanAcceptInput() &&
        InputManager::IsPressedButton(0, InputButton::South))
        Begin();
}

void Opening::Describe(Description& d) {
    d.Field("title", &Opening::title);
    d.Field("story", &Opening::story);
}

Task<> Opening::Run() {
    co_await Until([] { return SystemManager::Instance()->started; });
    while (true) {
        EntryStore::Initialise();  // nobody goes back from one story into another
        const auto titlePage = WindowRegistry::OpenWindow(title, sortOrder);
        co_await Until([&] { return !titlePage || UiPageManager::IsPageOpen(titlePage); });
        UiPageManager::FadeIn(fadeSeconds);
        UiPageManager::SetMenuInputEnabled(true);
        const auto screen = titlePage ? titlePage->content->GetComponent<TitleScreen>() : nullptr;
        co_await Until([&] { return !screen || !screen->IsOpen(); });

        UiPageManager::FadeOut(fadeSeconds);
        co_await Until([] { return !UiPageManager::IsBusy(); });
        const auto storyPage = WindowRegistry::OpenWindow(story, sortOrder);
        co_await Until([&] { return !storyPage; });
    }
}

}  // namespace mirelane
