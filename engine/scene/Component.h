#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Registry.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Binder;
class SceneObject;

// What an object can do. Hooks run only while the object is active in the hierarchy; per-frame hooks
// need the component enabled too. The order of a frame stands in Frame.cpp.
class Component : public Tracked {
public:
    virtual void OnCreate() {}      // once, when first active in the hierarchy
    virtual void OnEnable() {}      // each time it becomes active and enabled
    virtual void OnFirstFrame() {}  // once, before its first OnFrame
    virtual void OnFrame() {}       // each frame; Clock::FrameTime() is the step
    virtual void OnLateFrame() {}   // each frame, after EVERY object's OnFrame
    virtual void OnDisable() {}
    virtual void OnDestroy() {}               // only when OnCreate ran
    virtual void OnPause(bool /*paused*/) {}  // minimised, restored
    virtual void OnFocus(bool /*focused*/) {}
    virtual void OnQuit() {}

    // The field table; call the base class's first.
    virtual void Bind(Binder& /*binder*/) {}
    // Fields were written from outside: by a scene file, a copy or the driver.
    virtual void OnFieldsChanged() {}

    SceneObject& Object() const { return *m_object; }
    const char* ClassName() const;

    bool IsEnabled() const { return b_isEnabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const;

    // Marked now, gone at the end of the frame.
    void Destroy();
    bool IsDestroyed() const { return b_isDestroyed; }

    // Routines run at once up to their first wait.
    Ref<Tracked> StartRoutine(Routine routine, const char* name = "");
    void StopRoutine(const char* name);
    void StopRoutine(const Ref<Tracked>& handle);
    void StopAllRoutines();
    bool IsRunning(const Ref<Tracked>& handle) const { return handle.Get() != nullptr; }

    // Delayed calls, in game time. They outlive switching off and end with the object.
    void CallLater(const char* name, double seconds, std::function<void()> call);
    void CallRepeatedly(const char* name, double firstAfter, double interval, std::function<void()> call);
    void StopCalls(const char* name);
    void StopCalls();
    bool IsCallPending(const char* name) const;

protected:
    // Hears a static event while it is enabled: a hidden game doesn't answer to what the shown one does. To be
    // said once, in OnCreate, OnEnable or later; saying it again changes nothing. Whoever has to hear while
    // hidden, too, adds himself to the event. Nobody needs to be taken off when the object dies.
    template <class Result, class... Args, class Class>
    void Listen(EventWithResult<Result, Args...>& event, Result (Class::*method)(Args...)) {
        Listen(event, event.ListenerOf(static_cast<Class*>(this), method));
    }
    template <class Result, class... Args, class Class>
        requires(sizeof...(Args) > 0)
    void Listen(EventWithResult<Result, Args...>& event, Result (Class::*method)()) {
        Listen(event, event.ListenerOf(static_cast<Class*>(this), method));
    }

private:
    friend class SceneObject;
    friend class ComponentPasses;
    friend class Destruction;
    friend class TreeBuilder;
    friend class TreeCopier;

    struct Heard {
        EventListeners* m_event;
        EventListeners::Listener m_listener;
    };
    void Listen(EventListeners& event, EventListeners::Listener listener);
    void StartListening();
    void StopListening();

    SceneObject* m_object = nullptr;
    const ComponentClass* m_class = nullptr;
    bool b_isEnabled = true;
    bool b_isCreated = false;
    bool b_isRunning = false;  // between OnEnable and OnDisable
    bool b_hadFirstFrame = false;
    bool b_isDestroyed = false;
    int i_age = 0;  // order of creation
    std::vector<Heard> l_heard;
};
