#pragma once

#include "engine/scene/Component.h"

#include <atomic>
#include <functional>
#include <utility>

// Runs on the main thread what other threads hand over, and what is to happen a little later. Game code
// mostly uses Tarvik::Utils::Callback (Callback.h), which queues only where it must.
//
// Once a frame the waiting actions run in the order in which they came, then the delayed ones that are
// due, the latest first. One that fails is logged and the others run; what is queued meanwhile waits for
// the next frame. The queues outlive the component, but only it empties them.
class MainThreadCall : public Component {
public:
    using Action = std::function<void()>;

    static inline std::atomic<int> MainThreadID = 0;  // 0 until the component wakes: all is queued
    static int CurrentThreadID();                     // never 0

    // From any thread. Arguments are kept as they are now.
    static void AddCall(Action action);
    template <class Call, class... Args>
    static void SafeCallback(Call call, Args... args) {
        AddCall([call = std::move(call), ... args = std::move(args)]() mutable { call(args...); });
    }

    // Those that wait, now: before the game goes on after a film that has covered it.
    static void RunCalls();

    // From the main thread. Seconds of game time, never in the same frame.
    static void SafeWaitCallback(Action action, float waittime);

    void OnCreate() override { MainThreadID = CurrentThreadID(); }
    void OnFrame() override;
};
