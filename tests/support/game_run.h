#pragma once

#include <algorithm>
#include <filesystem>
#include <functional>
#include <string>

#include "engine/app/application.h"
#include "engine/app/plugin.h"
#include "engine/base/errors.h"
#include "engine/frame.h"
#include "engine/input/input.h"
#include "engine/prefab/first_scene.h"
#include "game/core/advance_controller.h"
#include "game/message/history/entry_store.h"
#include "game/message/notice/notice_widget.h"
#include "game/screens/porch/marker_menu_screen.h"
#include "game/screens/start_menu/start_menu_screen.h"
#include "game/ui/windows/window_registry.h"

namespace mirelane {

/// The whole game with its real content, from its start to its end, and somebody who plays it. What is kept
/// lies in the current folder. It passes over boot and logo, unless it is told to `BeginWith` them.
class GameRun {
public:
    /// What loads comes that many frames late, on any machine. `prepare` sets what the game finds at its
    /// start.
    explicit GameRun(int lateFrames = 0, const std::function<void()>& prepare = {}) {
        application = {};
        MakeRunRepeatable(lateFrames);
        if (prepare) prepare();
        OpenFirstScene();
        bootRecord = Record("boot");
        BeginWith("start-menu");
    }
    ~GameRun() {
        EndGame();
        application = {};
    }

    /// Before the first step: this window opens in place of the boot's.
    void BeginWith(const std::string& window) {
        static_cast<UiPageOptions&>(Record("boot")) = window == "boot" ? bootRecord : Record(window);
    }
    static WindowRecord& Record(const std::string& window) {
        auto& records = WindowRegistry::Instance()->records;
        const auto found = std::ranges::find(records, window, &WindowRecord::name);
        if (found == records.end()) throw Error("no window has the name " + window);
        return *found;
    }

    void Step(int frames = 1) {
        while (frames-- > 0) runFrame();
    }
    /// A benchmark puts its clock around it.
    std::function<void()> runFrame = [] { RunFrame(1.0f / 60); };
    /// Raises an error when that doesn't come.
    void StepUntil(const std::function<bool()>& condition) {
        for (int i = 0; !condition(); ++i) {
            if (i == 5000) throw Error("the game hangs");
            Step();
        }
    }
    void Tap(Key key) {
        Input::Post(Input::Press{key});
        Step(NextMoment());
        Input::Post(Input::Release{key});
        Step(2);
    }

    /// Until it can be answered.
    Ref<NoticeWidgetController> WaitForNotice() {
        Ref<NoticeWidgetController> notice;
        StepUntil([&] {
            notice = Scene::Find<NoticeWidgetController>();
            return notice && notice->IsWaiting() && UiPageManager::IsMenuInputEnabled() &&
                   UiPageManager::AreRaycastersEnabled();
        });
        Step(2);
        return notice;
    }
    /// To the question that comes. The keys begin on "no".
    void SayYes() {
        WaitForNotice();
        Tap(Key::RightArrow);
        Tap(Key::Enter);
    }
    /// Closes the notice that comes, and answers what it said.
    std::string ReadNotice() {
        const auto notice = WaitForNotice();
        const std::string text = notice->label->RawText();
        Tap(Key::Enter);
        StepUntil([&] { return !notice; });
        return text;
    }

    /// Until the start menu hears the player: its lantern, or its entries.
    void WaitForTitle() {
        StepUntil([] {
            const auto menu = StartMenuScreen::FindOpen();
            return menu && (menu->WaitsForStart() || menu->IsMenuIdle()) &&
                   UiPageManager::IsMenuInputEnabled() && !UiPageManager::IsBusy();
        });
    }
    /// From the start menu into the story, as the porch does it: it begins, or goes on from the save that was
    /// read.
    void OpenStory() {
        WaitForTitle();
        UiPageManager::FadeOut(0);
        StepUntil([] { return !UiPageManager::IsBusy(); });
        MarkerMenuScreen::OpenStory("evening");
        WaitForLine();
        StepUntil([] { return !UiPageManager::IsScreenCovered() && !UiPageManager::IsBusy(); });
        Step(5);  // the cover goes
    }
    void WaitForLine() {
        StepUntil([] {
            const auto line = Story::messages ? Story::messages->CurrentLine() : nullptr;
            return line && EntryStore::GetRecordCount() > 0 && !line->IsRevealing();
        });
    }
    /// Until all answers to a line are there.
    void WaitForAnswers() {
        StepUntil(&Story::AreChoicesOpen);
        Step(60);
    }
    /// To the next line, shown to its end.
    void GoOn() {
        const int lines = EntryStore::GetRecordCount();
        for (int i = 0; EntryStore::GetRecordCount() == lines; ++i) {
            if (i == 100) throw Error("the story hangs");
            Tap(Key::Enter);
            Step(5);
        }
        WaitForLine();
    }
    static std::string CurrentText() { return EntryStore::GetEntryAt(EntryStore::GetRecordCount() - 1).text; }

protected:
    /// For how many frames a person holds what he taps: never quite the same.
    int NextMoment() { return 5 + ++moments % 5; }

private:
    int moments = 0;
    Plugin plugin{"vemo"};
    WindowRecord bootRecord;
};

}  // namespace mirelane
