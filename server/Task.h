#pragma once

#include "engine/base/Log.h"

#include <coroutine>
#include <exception>
#include <optional>
#include <type_traits>
#include <utility>

// A coroutine on the loop's thread:
//
//   Task<int> Accounts::CountEvent() {
//       co_return co_await database.Run([](soci::session& sql) { ... });
//   }
//
// It runs immediately until it first waits. To get the result, await the task once; a task that isn't kept continues by
// itself, and its exceptions are logged. Take parameters by value: references to the caller's local variables are
// invalid after the first wait. Never write a task as a lambda with captures: the lambda is destroyed before the
// coroutine ends.
//
// Store objects passed within a co_await in a variable: GCC 12 destroys temporary objects with strings twice there.
// Write "co_await Answer(request)", not "co_await Answer({path, body})".
template <class T = void>
class Task;

namespace TaskDetail {

struct PromiseBase {
    std::coroutine_handle<> m_waiting;
    std::exception_ptr m_exception;
    bool b_isDetached = false;  // the task object was destroyed

    struct FinalAwaiter {
        bool await_ready() noexcept { return false; }
        template <class P>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<P> self) noexcept {
            PromiseBase& promise = self.promise();
            if (promise.m_waiting) return promise.m_waiting;
            if (promise.b_isDetached) {
                promise.Report();
                self.destroy();
            }
            return std::noop_coroutine();
        }
        void await_resume() noexcept {}
    };

    std::suspend_never initial_suspend() noexcept { return {}; }
    FinalAwaiter final_suspend() noexcept { return {}; }
    void unhandled_exception() { m_exception = std::current_exception(); }

    void Report() noexcept {
        if (!m_exception) return;
        try {
            std::rethrow_exception(m_exception);
        } catch (const std::exception& error) {
            Log::Error("server: a task failed: {}", error.what());
        } catch (...) {
            Log::Error("server: a task failed");
        }
    }
};

template <class T>
struct ValuePromise : PromiseBase {
    std::optional<T> m_value;
    Task<T> get_return_object();
    void return_value(T value) { m_value.emplace(std::move(value)); }
    T Take() { return std::move(*m_value); }
};

template <>
struct ValuePromise<void> : PromiseBase {
    Task<void> get_return_object();
    void return_void() {}
    void Take() {}
};

}  // namespace TaskDetail

template <class T>
class Task {
public:
    using promise_type = TaskDetail::ValuePromise<T>;
    using Handle = std::coroutine_handle<promise_type>;

    explicit Task(Handle handle) : m_handle(handle) {}
    Task(Task&& other) noexcept : m_handle(std::exchange(other.m_handle, {})) {}
    Task& operator=(Task&&) = delete;
    ~Task() {
        if (!m_handle) return;
        if (!m_handle.done()) {
            m_handle.promise().b_isDetached = true;
            return;
        }
        if (!b_isTaken) m_handle.promise().Report();
        m_handle.destroy();
    }

    bool await_ready() const { return m_handle.done(); }
    void await_suspend(std::coroutine_handle<> waiting) { m_handle.promise().m_waiting = waiting; }
    T await_resume() {
        b_isTaken = true;
        if (m_handle.promise().m_exception) std::rethrow_exception(m_handle.promise().m_exception);
        return m_handle.promise().Take();
    }

private:
    Handle m_handle;
    bool b_isTaken = false;
};

namespace TaskDetail {
template <class T>
Task<T> ValuePromise<T>::get_return_object() {
    return Task<T>(std::coroutine_handle<ValuePromise>::from_promise(*this));
}
inline Task<void> ValuePromise<void>::get_return_object() {
    return Task<void>(std::coroutine_handle<ValuePromise>::from_promise(*this));
}
}  // namespace TaskDetail
