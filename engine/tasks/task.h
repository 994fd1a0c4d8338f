#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/log.h"
#include "engine/tasks/wait_list.h"

namespace engine {

/// What a routine leaves behind for whoever awaits it.
struct OutcomeBase {
    ~OutcomeBase() {
        if (error && !observed) Log::Error(about + MessageOf(error));  // nobody asked, so the log hears it
    }

    std::exception_ptr error;
    std::string about;
    Routine* routine = nullptr;  // null once it has ended, one way or another
    bool done = false;           // false for one that was stopped or ended with its object
    bool observed = false;
    Wait* waiter = nullptr;
};
template <class T>
struct Outcome : OutcomeBase {
    std::optional<T> value;
};
template <>
struct Outcome<void> : OutcomeBase {};

/// Work that waits now and then. It starts at once and runs to its first real wait inside the call; from
/// there the frame loop sends it on. As a method of an object it ends, silently, with that object. Its handle
/// may be awaited once, or dropped: it runs on by itself, and the log hears of an error that nobody awaited.
///
/// Take parameters by value, and never write one as a lambda with captures: the lambda would be gone at the
/// first wait.
template <class T, Routine::Kind kind>
class RoutineHandle {
public:
    class promise_type;

    RoutineHandle() = default;

    /// Still has a way to go.
    bool IsRunning() const { return outcome && outcome->routine && !outcome->routine->stopped; }
    /// Went to its end, or into an error.
    bool IsDone() const { return outcome && outcome->done; }
    /// It ends at its wait: no further step, no error.
    void Stop() {
        if (outcome && outcome->routine) outcome->routine->stopped = true;
    }

    auto operator co_await() const { return Awaiter(outcome); }

private:
    class Awaiter : public Wait {
    public:
        explicit Awaiter(std::shared_ptr<Outcome<T>> outcome) : outcome(std::move(outcome)) {
            if (!this->outcome) throw StateError("a task that was never started is awaited");
        }
        ~Awaiter() override {
            if (outcome && outcome->waiter == this) outcome->waiter = nullptr;
        }

        bool await_ready() const { return outcome->done; }
        template <class Promise>
        void await_suspend(std::coroutine_handle<Promise> handle) {
            if (outcome->waiter) throw StateError("a task is awaited twice");
            Enlist(WaitList::Of(handle.promise().kind), handle.promise(), handle);
            outcome->waiter = this;
            if (!outcome->routine) Abandon();
        }
        T await_resume() {
            outcome->observed = true;
            if (outcome->error) std::rethrow_exception(outcome->error);
            if constexpr (!std::is_void_v<T>) return std::move(*outcome->value);
        }

    private:
        bool IsReady() override { return false; }  // its end wakes the waiter, in the same frame

        std::shared_ptr<Outcome<T>> outcome;
    };

    explicit RoutineHandle(std::shared_ptr<Outcome<T>> outcome) : outcome(std::move(outcome)) {}

    std::shared_ptr<Outcome<T>> outcome;
};

/// Goes on in the task step, before updates.
template <class T = void>
using Task = RoutineHandle<T, Routine::Kind::Task>;
/// Goes on after updates, and ends also when its object is switched off.
using Coroutine = RoutineHandle<void, Routine::Kind::Coroutine>;

namespace detail {

// On whose behalf a coroutine function runs: the object whose method it is, or its first argument.
inline Object* OwnerOf() { return nullptr; }
template <class First, class... Rest>
Object* OwnerOf(First& first, Rest&... rest) {
    using Plain = std::remove_cvref_t<First>;
    if constexpr (std::derived_from<Plain, Object>)
        return const_cast<Object*>(static_cast<const Object*>(std::addressof(first)));
    else if constexpr (requires { &Plain::operator(); })
        return OwnerOf(rest...);  // a lambda speaks for the object that it is given
    else
        return nullptr;
}

template <class T>
struct PromiseResult {
    std::shared_ptr<Outcome<T>> outcome = std::make_shared<Outcome<T>>();
    template <class U>
    void return_value(U&& value) {
        outcome->value.emplace(std::forward<U>(value));
    }
};
template <>
struct PromiseResult<void> {
    std::shared_ptr<Outcome<void>> outcome = std::make_shared<Outcome<void>>();
    void return_void() {}
};

}  // namespace detail

template <class T, Routine::Kind routineKind>
class RoutineHandle<T, routineKind>::promise_type : public Routine, public detail::PromiseResult<T> {
public:
    // g++ 12 hands `*this` over as an rvalue, hence the forwarding references.
    template <class... Arguments>
    explicit promise_type(Arguments&&... arguments) : Routine(routineKind, detail::OwnerOf(arguments...)) {
        this->outcome->routine = this;
    }
    ~promise_type() {
        this->outcome->routine = nullptr;
        if (!this->outcome->done && this->outcome->waiter) this->outcome->waiter->Abandon();
    }

    RoutineHandle get_return_object() { return RoutineHandle(this->outcome); }
    std::suspend_never initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
        struct End {
            bool await_ready() noexcept { return false; }
            void await_suspend(std::coroutine_handle<promise_type> handle) noexcept {
                const auto outcome = handle.promise().outcome;
                outcome->done = true;
                handle.destroy();
                if (Wait* waiter = std::exchange(outcome->waiter, nullptr)) waiter->GoOn();
            }
            void await_resume() noexcept {}
        };
        return End{};
    }
    void unhandled_exception() {
        this->outcome->error = std::current_exception();
        if (this->owner) this->outcome->about = this->owner->ToText() + ": ";
    }
};

}  // namespace engine
