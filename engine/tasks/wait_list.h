#pragma once

#include <coroutine>
#include <exception>
#include <vector>

#include "engine/scene/ref.h"

namespace engine {

class WaitList;

/// What every running task or coroutine knows: on whose behalf it runs, and who sends it on.
class Routine {
public:
    enum class Kind { Task, Coroutine };

    Routine(Kind kind, Object* owner);

    /// It was stopped, or its object is destroyed; for a coroutine also: switched off. It ends at its wait.
    bool IsOver() const;

    const Kind kind;
    Object* const owner;  // null for a free one
    bool stopped = false;

private:
    Ref<Object> life;
    Pin pin;
    std::uint32_t activation = 0;
};

/// A place where a routine waits. It lives in the routine's own frame, so waiting needs no memory.
class Wait {
public:
    Wait() = default;
    Wait(const Wait&) = delete;
    virtual ~Wait() { Leave(); }

    /// The routine goes on at once, or ends when it is over.
    void GoOn();
    /// What is waited for will never come: the routine ends here.
    void Abandon() { routine->stopped = true; }

protected:
    friend class WaitList;

    /// Asked once a frame. An error in it is the routine's.
    virtual bool IsReady() = 0;
    /// Work that can't be broken off holds its routine until it is done, even one that is over.
    virtual bool MayEnd() { return true; }

    void Enlist(WaitList& list, Routine& routine, std::coroutine_handle<> handle);
    void RethrowError() const {
        if (error) std::rethrow_exception(error);
    }

private:
    void Leave();

    WaitList* list = nullptr;
    std::size_t place = 0;
    Routine* routine = nullptr;
    std::coroutine_handle<> handle;
    std::exception_ptr error;
};

/// Those who wait, oldest first.
class WaitList {
public:
    static WaitList& Of(Routine::Kind kind);
    static WaitList& EndOfFrame();

    /// Tests each wait that was there before; who is ready goes on at once, before the next one is tested.
    void Step();
    /// Ends every routine at its wait.
    void DropAll();
    std::size_t Count() const { return waits.size() - gaps; }

private:
    friend class Wait;
    std::vector<Wait*> waits;  // null where one has gone on
    std::size_t gaps = 0;
};

}  // namespace engine
