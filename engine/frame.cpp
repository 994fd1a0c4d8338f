#include "engine/frame.h"

#include <algorithm>

#include "engine/animators/animator.h"
#include "engine/app/application.h"
#include "engine/base/clock.h"
#include "engine/input/input.h"
#include "engine/interface/event_system.h"
#include "engine/interface/layout.h"
#include "engine/motion/tween.h"
#include "engine/movies/video_player.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/physics.h"
#include "engine/pictures/display.h"
#include "engine/scene/scene.h"
#include "engine/sound/mixer.h"
#include "engine/tasks/wait_list.h"
#include "engine/tasks/workers.h"

namespace engine {
namespace {

float fixedTimeLeft = 0;

void RunFixedSteps() {
    // A long frame makes up for at most a third of a second; the rest of its time is lost to physics.
    constexpr float mostPerFrame = 1.0f / 3.0f;
    fixedTimeLeft += std::min(Clock::Delta(), mostPerFrame);
    for (; fixedTimeLeft >= Clock::fixedDelta; fixedTimeLeft -= Clock::fixedDelta) {
        Scene::SendFixedUpdate();
        Physics::Step();
    }
}

}  // namespace

void RunFrame(float delta) {
    Clock::Advance(delta);
    Workers::Step();
    Input::Step();
    VideoPlayer::StepAll(delta);
    EventSystem::Step();
    Mixer::Step(delta);
    WaitList::Of(Routine::Kind::Task).Step();
    RunFixedSteps();
    Scene::SendStart();
    Scene::SendUpdate();
    WaitList::Of(Routine::Kind::Coroutine).Step();
    Tweens::Step(delta);
    Animator::StepAll(delta);
    ParticleSystem::StepAll(delta);
    Scene::SendStart();  // what was made meanwhile is drawn in this frame, and may have to hide first
    Scene::SendLateUpdate();
    Scene::RemoveDestroyed();
    LayoutGroup::ArrangeAll();
    Display::DrawFrame();
    WaitList::EndOfFrame().Step();
    application.AnswerQuit();
}

void MakeRunRepeatable(int lateFrames) {
    Workers::KeepInStep(lateFrames);
    Clock::MakeUpRealTime();
}

static bool gameIsEnding = false;

bool IsGameEnding() { return gameIsEnding; }

void EndGame() {
    gameIsEnding = true;
    Scene::Clear();
    Workers::Join();
    Workers::KeepInStep({});
    for (WaitList* list : {&WaitList::Of(Routine::Kind::Task), &WaitList::Of(Routine::Kind::Coroutine),
                           &WaitList::EndOfFrame()})
        list->DropAll();
    Scene::Clear();  // frees what the waits still held
    Tweens::Clear();
    fixedTimeLeft = 0;
    Clock::Reset();
    Input::Reset();
    EventSystem::Clear();
    application = {};
    gameIsEnding = false;
}

}  // namespace engine
