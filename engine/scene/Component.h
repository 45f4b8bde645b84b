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

// Base class of everything that gives an object behaviour. Hooks run only while the object is active in the hierarchy;
// per-frame hooks also need the component to be enabled. Frame.cpp shows the order of a frame.
class Component : public Tracked {
public:
    virtual void OnCreate() {}      // once, when first active in the hierarchy
    virtual void OnEnable() {}      // each time it becomes active and enabled
    virtual void OnFirstFrame() {}  // once, before its first OnFrame
    virtual void OnFrame() {}       // every frame; Clock::FrameTime() is the elapsed time
    virtual void OnLateFrame() {}   // every frame, after OnFrame of ALL objects
    virtual void OnDisable() {}
    virtual void OnDestroy() {}               // only if OnCreate has run
    virtual void OnPause(bool /*paused*/) {}  // the game was minimised or restored
    virtual void OnFocus(bool /*focused*/) {}
    virtual void OnQuit() {}

    // Lists the fields. Call the base class's Bind first.
    virtual void Bind(Binder& /*binder*/) {}
    // Called after fields were changed from outside: by a scene file, a copy or the driver.
    virtual void OnFieldsChanged() {}

    SceneObject& Object() const { return *m_object; }
    const char* ClassName() const;

    bool IsEnabled() const { return b_isEnabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const;

    // Destroys the component at the end of the frame.
    void Destroy();
    bool IsDestroyed() const { return b_isDestroyed; }

    // Starts a routine. It runs immediately up to its first wait.
    Ref<Tracked> StartRoutine(Routine routine, const char* name = "");
    void StopRoutine(const char* name);
    void StopRoutine(const Ref<Tracked>& handle);
    void StopAllRoutines();
    bool IsRunning(const Ref<Tracked>& handle) const { return handle.Get() != nullptr; }

    // Delayed calls, in game time. They continue while the component is disabled and end with the object.
    void CallLater(const char* name, double seconds, std::function<void()> call);
    void CallRepeatedly(const char* name, double firstAfter, double interval, std::function<void()> call);
    void StopCalls(const char* name);
    void StopCalls();
    bool IsCallPending(const char* name) const;

protected:
    // Subscribes to a static event while this component is enabled, so that a hidden game doesn't react to events of
    // the visible one. Call it in OnCreate, OnEnable or later; repeated calls have no effect. A component that must
    // listen while disabled adds itself to the event directly. Subscriptions end with the object.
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

    struct Subscription {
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
    int i_creationNumber = 0;  // order of creation
    std::vector<Subscription> l_subscriptions;
};
