/*
 * Keeps the waits of suspended routines in lists, and sends each routine on or ends it. A wait
 * enlists itself as its routine suspends; Step asks it once a call, and GoOn takes it off the list
 * before the coroutine is resumed or destroyed. A wait that leaves makes its place null, and the
 * gaps are closed only after the step, so that indices hold while routines come and go.
 */
#include "engine/tasks/wait_list.h"

#include "engine/scene/game_object.h"

namespace engine {

Routine::Routine(Kind kind, Object* owner) : kind(kind), owner(owner), life(owner), pin(owner) {
    if (const auto* component = dynamic_cast<Component*>(owner))
        activation = component->gameObject->Activation();
}

bool Routine::IsOver() const {
    if (stopped || (owner && !life)) return true;
    if (kind == Kind::Task) return false;
    // An activation number other than the one taken at the start ends the coroutine, even if its
    // object is active again.
    const auto* component = dynamic_cast<Component*>(owner);
    return component &&
           !(component->gameObject->IsActive() && component->gameObject->Activation() == activation);
}

void Wait::Enlist(WaitList& toList, Routine& waiting, std::coroutine_handle<> resume) {
    list = &toList;
    routine = &waiting;
    handle = resume;
    place = list->waits.size();
    list->waits.push_back(this);
}

void Wait::Leave() {
    if (!list) return;
    list->waits[place] = nullptr;
    ++list->gaps;
    list = nullptr;
}

void Wait::GoOn() {
    Leave();
    const auto next = handle;  // this wait is gone as soon as the routine moves
    if (routine->IsOver())
        next.destroy();
    else
        next.resume();
}

WaitList& WaitList::Of(Routine::Kind kind) {
    static WaitList lists[2];
    return lists[static_cast<std::size_t>(kind)];
}

WaitList& WaitList::EndOfFrame() {
    static WaitList list;
    return list;
}

void WaitList::Step() {
    // Counted beforehand, so a wait enlisted during this step is first asked in the next.
    const std::size_t count = waits.size();
    for (std::size_t i = 0; i < count; ++i) {
        Wait* wait = waits[i];
        if (!wait) continue;
        if (wait->routine->IsOver()) {
            if (wait->MayEnd()) wait->GoOn();
            continue;
        }
        try {
            if (!wait->IsReady()) continue;
        } catch (...) {
            // Kept in the wait, which can throw it inside the routine once that resumes.
            wait->error = std::current_exception();
        }
        wait->GoOn();
    }
    if (gaps == 0) return;
    std::erase(waits, nullptr);
    for (std::size_t i = 0; i < waits.size(); ++i) waits[i]->place = i;
    gaps = 0;
}

void WaitList::DropAll() {
    for (std::size_t i = 0; i < waits.size(); ++i)
        if (Wait* wait = waits[i]) {
            wait->routine->stopped = true;
            wait->GoOn();
        }
    waits.clear();
    gaps = 0;
}

}  // namespace engine
