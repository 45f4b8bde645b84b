#pragma once

#include "engine/scene/Component.h"

#include <atomic>
#include <functional>
#include <utility>

// Runs actions on the main thread: those queued by other threads, and delayed ones. Game code mostly uses
// Tarvik::Utils::Callback (Callback.h), which queues only when necessary.
//
// In each frame, the queued actions run in the order in which they were added, then the delayed ones that are due, the
// most recent first. An action that fails is logged and the others still run; actions queued meanwhile run in the next
// frame. The queues exist without the component, but only the component empties them.
class MainThreadCall : public Component {
public:
    using Action = std::function<void()>;

    // 0 until the component is created: until then, everything is queued
    static inline std::atomic<int> MainThreadID = 0;
    static int CurrentThreadID();  // never 0

    // Thread-safe. Copies the arguments.
    static void AddCall(Action action);
    template <class Call, class... Args>
    static void SafeCallback(Call call, Args... args) {
        AddCall([call = std::move(call), ... args = std::move(args)]() mutable { call(args...); });
    }

    // Runs the queued actions immediately: used when the game resumes after a full-screen video.
    static void RunCalls();

    // Main thread only. Waits for the given game time, and at least until the next frame.
    static void SafeWaitCallback(Action action, float waittime);

    void OnCreate() override { MainThreadID = CurrentThreadID(); }
    void OnFrame() override;
};
