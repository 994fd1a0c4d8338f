#pragma once

#include <filesystem>
#include <functional>

#include "engine/app/application.h"
#include "engine/app/plugin.h"
#include "engine/base/errors.h"
#include "engine/frame.h"
#include "engine/input/input.h"
#include "engine/prefab/first_scene.h"
#include "game/core/advance_controller.h"
#include "game/message/history/entry_store.h"
#include "game/message/notice/notice_widget.h"
#include "game/screens/opening/opening.h"

namespace mirelane {

/// The whole game with its real content, from its start to its end, and somebody who plays it. What is kept
/// lies in the current folder.
class GameRun {
public:
    /// What loads comes that many frames late, on any machine. `prepare` sets what the game finds at its
    /// start.
    explicit GameRun(int lateFrames = 0, const std::function<void()>& prepare = {}) {
        application = {};
        MakeRunRepeatable(lateFrames);
        if (prepare) prepare();
        OpenFirstScene();
    }
    ~GameRun() {
        EndGame();
        application = {};
    }

    void Step(int frames = 1) {
        while (frames-- > 0) RunFrame(1.0f / 60);
    }
    /// Raises an error when that doesn't come.
    void StepUntil(const std::function<bool()>& condition) {
        for (int i = 0; !condition(); ++i) {
            if (i == 5000) throw Error("the game hangs");
            Step();
        }
    }
    void Tap(Key key) {
        Input::Post(Input::Press{key});
        Input::Post(Input::Release{key});
        Step(2);
    }

    /// To the question that comes. The keys begin on "no".
    void SayYes() {
        StepUntil([] {
            const auto notice = Scene::Find<NoticeWidgetController>();
            return notice && notice->IsWaiting();
        });
        Step(2);
        Tap(Key::RightArrow);
        Tap(Key::Enter);
    }

    void WaitForTitle() {
        StepUntil([] {
            return Scene::Find<TitleScreen>() && !UiPageManager::IsScreenCovered() &&
                   UiPageManager::IsMenuInputEnabled() && !UiPageManager::IsBusy();
        });
    }
    /// From the title into the story, which begins, or goes on from the save that was read.
    void OpenStory() {
        WaitForTitle();
        Tap(Key::Enter);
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
        Step(30);
    }
    /// To the next line, shown to its end.
    void GoOn() {
        const int lines = EntryStore::GetRecordCount();
        for (int i = 0; EntryStore::GetRecordCount() == lines; ++i) {
            if (i == 100) throw Error("the story hangs");
            Tap(Key::Enter);
            Step(10);
        }
        WaitForLine();
    }
    static std::string CurrentText() { return EntryStore::GetEntryAt(EntryStore::GetRecordCount() - 1).text; }

private:
    Plugin plugin{"vemo"};
};

}  // namespace mirelane
