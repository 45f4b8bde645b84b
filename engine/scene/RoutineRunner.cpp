/*
 * Runs coroutines and delayed calls on behalf of components. Each co_await leaves a description of
 * its wait in the promise; the passes compare it with the clock and resume what is due, the
 * innermost routine first. Routine code and callbacks may start or stop others while a list is
 * being walked. Loops therefore count themselves in i_activeLoops, entries are only marked or
 * emptied meanwhile, and Tidy erases them after the outermost loop.
 */
#include "engine/scene/RoutineRunner.h"

#include "engine/base/Clock.h"
#include "engine/scene/Guard.h"

#include <algorithm>
#include <string>

// Tolerance for rounding errors in the sum of frame times; otherwise a wait of one second would sometimes take 61
// frames.
constexpr double TIME_SLACK = 1e-6;

// The frame number is stored because IsOver compares it: a wait for the next frame begun in frame
// 10 ends in frame 11 at the earliest.
std::suspend_always Routine::promise_type::await_transform(NextFrame) {
    m_wait = {RoutineWait::Kind::NextFrame, Clock::FrameCount(), 0, nullptr};
    return {};
}

std::suspend_always Routine::promise_type::await_transform(EndOfFrame) {
    m_wait = {RoutineWait::Kind::EndOfFrame, Clock::FrameCount(), 0, nullptr};
    return {};
}

// The due time is absolute: at game time 12, a wait of 1.5 seconds is due at 13.5. A wait of zero
// or less still lasts until the next frame.
std::suspend_always Routine::promise_type::await_transform(Seconds wait) {
    m_wait = {RoutineWait::Kind::GameTime, Clock::FrameCount(), Clock::GameTime() + wait.d_seconds, nullptr};
    return {};
}

std::suspend_always Routine::promise_type::await_transform(RealSeconds wait) {
    m_wait = {RoutineWait::Kind::RealTime, Clock::FrameCount(), Clock::RealTime() + wait.d_seconds, nullptr};
    return {};
}

std::suspend_always Routine::promise_type::await_transform(Until wait) {
    m_wait = {RoutineWait::Kind::Condition, Clock::FrameCount(), 0, std::move(wait.m_condition)};
    return {};
}

// The promise takes over the inner routine, but Resume starts it only after the outer one has
// suspended.
std::suspend_always Routine::promise_type::await_transform(Routine inner) {
    m_wait = {RoutineWait::Kind::Inner, Clock::FrameCount(), 0, nullptr};
    m_inner = std::move(inner);
    return {};
}

namespace RoutineRunner {
namespace {

struct Run : Tracked {
    Ref<Component> m_owner;
    Routine m_routine;
    std::string s_name;
    bool b_isExecuting = false;  // its code is on the call stack
    bool b_isDropped = false;

    void ClearHandles() { Expire(); }  // clears all handles
};

struct Call {
    Ref<Component> m_owner;
    std::string s_name;
    double d_due = 0;
    // Negative means once; zero repeats the call each time RunCalls runs.
    double d_interval = -1;
    std::function<void()> m_call;
};

std::vector<std::unique_ptr<Run>> l_runs;
std::vector<std::shared_ptr<Call>> l_calls;  // shared, because a call may stop itself while running
int i_activeLoops = 0;  // number of active loops over the lists; entries are only cleared, not removed, meanwhile

// Destroys the local variables of the routine. Their destructors may stop other routines.
void Drop(Run& run) {
    run.b_isDropped = true;
    run.ClearHandles();
    // A coroutine can't be destroyed while its code is on the stack. RunStep calls Drop again when
    // that code has returned.
    if (run.b_isExecuting) return;
    // Moved out first, so that a destructor that gets back to this run no longer finds a routine
    // in it.
    Routine ending = std::move(run.m_routine);
}

void Tidy() {
    // Erasing in a nested call would shift the indices of the loops further up the stack.
    if (i_activeLoops > 0) return;
    std::erase_if(l_runs, [](const auto& run) { return run->b_isDropped; });
    std::erase_if(l_calls, [](const auto& call) { return !call; });
}

bool IsOver(const RoutineWait& wait, bool atEndOfFrame) {
    // These waits end only in the end-of-frame pass, even if they began in the same frame. All
    // other kinds end only in the normal pass.
    if (wait.m_kind == RoutineWait::Kind::EndOfFrame) return atEndOfFrame;
    if (atEndOfFrame || Clock::FrameCount() <= wait.i_sinceFrame) return false;
    switch (wait.m_kind) {
        case RoutineWait::Kind::GameTime: return Clock::GameTime() + TIME_SLACK >= wait.d_dueTime;
        case RoutineWait::Kind::RealTime: return Clock::RealTime() + TIME_SLACK >= wait.d_dueTime;
        case RoutineWait::Kind::Condition: return wait.m_condition();
        default: return true;
    }
}

void Resume(const Run& run, Routine::Handle routine) {
    Routine::promise_type& promise = routine.promise();
    promise.m_wait.m_kind = RoutineWait::Kind::None;
    routine.resume();
    // An exception from an inner routine is rethrown here, outside the outer coroutine, so the
    // outer one can't catch it around its co_await. It goes up to the guard in RunStep instead.
    if (promise.m_exception) std::rethrow_exception(promise.m_exception);
    if (routine.done() || run.b_isDropped) return;
    // The inner routine starts immediately, like any other.
    const bool hasInner = promise.m_wait.m_kind == RoutineWait::Kind::Inner;
    if (hasInner && !promise.m_inner.IsDone()) Resume(run, promise.m_inner.GetHandle());
}

// Follows the chain of inner routines down to the one that really waits. An outer routine goes on
// in the same pass in which its inner one ends, but not in the frame in which it began to wait: if
// the inner one started in frame 5 and ends in frame 7, the outer one resumes in 7; if it ended at
// once in frame 5, the outer one resumes in 6.
void Advance(const Run& run, Routine::Handle routine, bool atEndOfFrame) {
    Routine::promise_type& promise = routine.promise();
    if (promise.m_wait.m_kind == RoutineWait::Kind::Inner) {
        if (!promise.m_inner.IsDone()) Advance(run, promise.m_inner.GetHandle(), atEndOfFrame);
        if (!promise.m_inner.IsDone() || Clock::FrameCount() <= promise.m_wait.i_sinceFrame) return;
        // Destroys the inner routine with its local variables before the outer code continues.
        promise.m_inner = {};
        Resume(run, routine);
    } else if (IsOver(promise.m_wait, atEndOfFrame)) {
        Resume(run, routine);
    }
}

// Executes one step under guard. The owner must exist when this is called. The executing flag
// makes a Drop from within the step leave the coroutine alone; the last line then finishes the
// job, and also ends routines that failed or are done.
template <class Step>
void RunStep(Run& run, Step step) {
    Component* owner = run.m_owner.Get();
    run.b_isExecuting = true;
    const bool isSound = RunGuarded(*owner, run.s_name.empty() ? "a routine" : run.s_name.c_str(),
                                    [&] { step(run.m_routine.GetHandle()); });
    run.b_isExecuting = false;
    if (!isSound || run.b_isDropped || run.m_routine.IsDone()) Drop(run);
}

void AdvanceAll(bool atEndOfFrame) {
    ++i_activeLoops;
    const size_t count = l_runs.size();  // routines started meanwhile have already run up to their first wait
    for (size_t i = 0; i < count; ++i) {
        Run& run = *l_runs[i];
        // Resuming a coroutine that is already running is undefined behaviour, so a pass started
        // from within a routine has to skip it.
        if (run.b_isDropped || run.b_isExecuting) continue;
        if (!run.m_owner) {
            Drop(run);
            continue;
        }
        RunStep(run, [&](Routine::Handle routine) { Advance(run, routine, atEndOfFrame); });
    }
    --i_activeLoops;
    Tidy();
}

template <class Match>
void StopWhere(const Component& owner, Match match) {
    ++i_activeLoops;
    // Uses an index and reads the size anew, because destructors run by Drop may start routines
    // and so reallocate the list.
    for (size_t i = 0; i < l_runs.size(); ++i) {
        Run& run = *l_runs[i];
        if (!run.b_isDropped && run.m_owner.Get() == &owner && match(run)) Drop(run);
    }
    --i_activeLoops;
    Tidy();
}

}  // namespace

Ref<Tracked> Start(Component& owner, Routine routine, const char* name) {
    if (routine.IsDone()) return {};
    if (!owner.Object().IsActiveInHierarchy()) {
        Log::Warning("scene: routine '{}' of {} not started: '{}' is switched off", name, owner.ClassName(),
                     owner.Object().Path());
        return {};
    }
    // Keeps Tidy from erasing the new run during its first step, because its flag is still read
    // below.
    ++i_activeLoops;
    Run& run = *l_runs.emplace_back(std::make_unique<Run>());
    run.m_owner = &owner;
    run.m_routine = std::move(routine);
    run.s_name = name;
    RunStep(run, [&](Routine::Handle handle) { Resume(run, handle); });
    Ref<Tracked> handle = run.b_isDropped ? nullptr : &run;
    --i_activeLoops;
    Tidy();
    return handle;
}

void Stop(Component& owner, const char* name) {
    StopWhere(owner, [name](const Run& run) { return run.s_name == name; });
}

void Stop(Component& owner, const Tracked* handle) {
    if (handle) StopWhere(owner, [handle](const Run& run) { return &run == handle; });
}

void StopAll(Component& owner) {
    StopWhere(owner, [](const Run&) { return true; });
}

void RunRoutines() { AdvanceAll(false); }
void RunEndOfFrame() { AdvanceAll(true); }

// --- delayed calls

void CallLater(Component& owner, const char* name, double seconds, double interval, std::function<void()> call) {
    // Negative delays count as zero, so such a call is due the next time RunCalls runs.
    l_calls.push_back(std::make_shared<Call>(
        Call{&owner, name, Clock::GameTime() + std::max(seconds, 0.0), interval, std::move(call)}));
}

void StopCalls(Component& owner, const char* name) {
    for (auto& call : l_calls) {
        if (call && call->m_owner.Get() == &owner && (!name || call->s_name == name)) call.reset();
    }
    Tidy();
}

// A call that runs once is already removed while it executes, so it doesn't count as pending in
// its own code; a repeating one does.
bool IsCallPending(const Component& owner, const char* name) {
    return std::any_of(l_calls.begin(), l_calls.end(),
                       [&](const auto& call) { return call && call->m_owner.Get() == &owner && call->s_name == name; });
}

void RunCalls() {
    ++i_activeLoops;
    const size_t count = l_calls.size();  // calls added meanwhile wait for the next frame
    for (size_t i = 0; i < count; ++i) {
        // This copy keeps the function alive if the entry is reset below or by the call itself,
        // and if the list is reallocated.
        const std::shared_ptr<Call> call = l_calls[i];
        if (!call) continue;
        Component* owner = call->m_owner.Get();
        // A call whose owner is gone isn't held back here, but removed below without running, even
        // before it is due.
        if (owner && Clock::GameTime() + TIME_SLACK < call->d_due) continue;
        if (!owner || call->d_interval < 0) l_calls[i].reset();
        if (!owner) continue;
        // At most once per frame, however short the interval.
        call->d_due = std::max(call->d_due + call->d_interval, Clock::GameTime());
        // The result is ignored: unlike a routine, a repeating call isn't removed here when it
        // fails.
        RunGuarded(*owner, call->s_name.c_str(), [&] { call->m_call(); });
    }
    --i_activeLoops;
    Tidy();
}

void Clear() {
    ++i_activeLoops;
    for (size_t i = 0; i < l_runs.size(); ++i) Drop(*l_runs[i]);
    --i_activeLoops;
    // Comes after the routines, so that calls added by their destructors are cleared as well.
    for (auto& call : l_calls) call.reset();
    Tidy();
}

}  // namespace RoutineRunner
