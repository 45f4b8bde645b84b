#pragma once

#include "engine/base/Tracked.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

// A routine is a coroutine owned by a component:
//
//   Routine Door::Open() {
//       co_await Seconds{1.5};            // game time
//       co_await NextFrame{};
//       co_await Until{[this] { return b_isUnlocked; }};
//       co_await SlideAside();            // another routine
//   }
//   StartRoutine(Open(), "Open");         // runs immediately up to the first wait
//
// Every wait except EndOfFrame lasts at least until the next frame. A routine ends when its object is deactivated or
// destroyed; the destructors of its local variables run.
// Pass parameters by value, because references to the caller's variables are invalid after the first wait. Never write
// a routine as a lambda with captures: the closure is destroyed before the coroutine ends.

struct NextFrame {};
struct EndOfFrame {};
struct Seconds {
    double d_seconds = 0;
};
struct RealSeconds {
    double d_seconds = 0;
};
struct Until {
    std::function<bool()> m_condition;
};

class Routine;

// The condition of a waiting routine, checked once per frame.
struct RoutineWait {
    enum class Kind { None, NextFrame, EndOfFrame, GameTime, RealTime, Condition, Inner };
    Kind m_kind = Kind::None;
    int i_sinceFrame = 0;
    double d_dueTime = 0;
    std::function<bool()> m_condition;
};

class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Handle handle) : m_handle(handle) {}
    Routine(Routine&& other) noexcept : m_handle(std::exchange(other.m_handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(m_handle, other.m_handle);
        return *this;
    }
    ~Routine() {
        if (m_handle) m_handle.destroy();
    }

    bool IsDone() const { return !m_handle || m_handle.done(); }
    Handle GetHandle() const { return m_handle; }

private:
    Handle m_handle;
};

struct Routine::promise_type {
    RoutineWait m_wait;
    Routine m_inner;  // the routine that this one is waiting for
    std::exception_ptr m_exception;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { m_exception = std::current_exception(); }

    std::suspend_always await_transform(NextFrame);
    std::suspend_always await_transform(EndOfFrame);
    std::suspend_always await_transform(Seconds wait);
    std::suspend_always await_transform(RealSeconds wait);
    std::suspend_always await_transform(Until wait);
    std::suspend_always await_transform(Routine inner);
    // Waits for anything with IsDone(), such as a load or a request. It is copied, so pass handles.
    template <class Operation>
        requires requires(const Operation& operation) { operation.IsDone(); }
    std::suspend_always await_transform(Operation operation) {
        return await_transform(Until{[operation] { return operation.IsDone(); }});
    }
};
