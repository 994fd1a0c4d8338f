#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <optional>

#include "engine/base/clock.h"
#include "engine/tasks/task.h"
#include "engine/tasks/workers.h"

// What a task or a coroutine can wait for: `co_await Until([this] { return isOpen; });`
namespace engine {

/// The frame all waits share: suspended at once, asked once a frame.
class PlainWait : public Wait {
public:
    bool await_ready() const { return false; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> handle) {
        Enlist(WaitList::Of(handle.promise().kind), handle.promise(), handle);
    }
    void await_resume() const { RethrowError(); }
};

/// Until the condition holds. It is first asked in a later frame, even when it holds already.
template <class Condition>
class Until final : public PlainWait {
public:
    explicit Until(Condition condition) : condition(std::move(condition)) {}

private:
    bool IsReady() override { return condition(); }
    Condition condition;
};

class Frames final : public PlainWait {
public:
    explicit Frames(int count) : left(count) {}

private:
    bool IsReady() override { return --left <= 0; }
    int left;
};
inline Frames NextFrame() { return Frames(1); }

class Seconds final : public PlainWait {
public:
    explicit Seconds(float seconds) : left(seconds) {}

private:
    bool IsReady() override { return (left -= Clock::Delta()) <= 0; }
    float left;
};

/// Until this frame has been drawn.
class EndOfFrame final : public PlainWait {
public:
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> handle) {
        Enlist(WaitList::EndOfFrame(), handle.promise(), handle);
    }

private:
    bool IsReady() override { return true; }
};

/// Does `work` on a worker thread; gives its result, or throws its error, in the task step. The work must
/// touch no object. Once begun it is never broken off, and what it refers to in the waiting task stays until
/// it is done.
template <class Work>
class OnWorker final : public PlainWait {
    using Result = std::invoke_result_t<Work&>;

public:
    explicit OnWorker(Work work) : work(std::move(work)) {}

    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> handle) {
        PlainWait::await_suspend(handle);
        Workers::Add([this] {
            try {
                if constexpr (std::is_void_v<Result>)
                    work();
                else
                    result.emplace(work());
            } catch (...) {
                workError = std::current_exception();
            }
            done.store(true, std::memory_order_release);
        });
    }
    Result await_resume() {
        if (workError) std::rethrow_exception(workError);
        if constexpr (!std::is_void_v<Result>) return std::move(*result);
    }

private:
    bool IsReady() override { return done.load(std::memory_order_acquire); }
    bool MayEnd() override { return IsReady(); }

    Work work;
    std::optional<std::conditional_t<std::is_void_v<Result>, char, Result>> result;
    std::exception_ptr workError;
    std::atomic<bool> done = false;
};

}  // namespace engine
