#include "engine/scene/Component.h"

#include "engine/scene/ComponentPasses.h"
#include "engine/scene/Destruction.h"
#include "engine/scene/RoutineRunner.h"

#include <algorithm>

const char* Component::ClassName() const { return m_class->s_name; }

bool Component::IsActiveAndEnabled() const { return b_isEnabled && m_object->IsActiveInHierarchy(); }

void Component::SetEnabled(bool enabled) {
    if (b_isEnabled == enabled) return;
    b_isEnabled = enabled;
    ComponentPasses::Refresh(*this);
}

void Component::Destroy() { Destruction::Mark(*this); }

// --- events

void Component::Listen(EventListeners& event, EventListeners::Listener listener) {
    const auto isSame = [&](const Subscription& subscription) {
        return subscription.m_event == &event && subscription.m_listener.m_key == listener.m_key;
    };
    if (std::ranges::any_of(l_subscriptions, isSame)) return;
    if (b_isRunning) event.Push(listener);
    l_subscriptions.push_back({&event, std::move(listener)});
}

void Component::StartListening() {
    for (const auto& [event, listener] : l_subscriptions) event->Push(listener);
}

void Component::StopListening() {
    for (const auto& [event, listener] : l_subscriptions) event->RemoveLast(listener.m_owner, listener.m_key);
}

// --- routines and delayed calls

Ref<Tracked> Component::StartRoutine(Routine routine, const char* name) {
    return RoutineRunner::Start(*this, std::move(routine), name);
}
void Component::StopRoutine(const char* name) { RoutineRunner::Stop(*this, name); }
void Component::StopRoutine(const Ref<Tracked>& handle) { RoutineRunner::Stop(*this, handle.Get()); }
void Component::StopAllRoutines() { RoutineRunner::StopAll(*this); }

void Component::CallLater(const char* name, double seconds, std::function<void()> call) {
    RoutineRunner::CallLater(*this, name, seconds, -1, std::move(call));
}
void Component::CallRepeatedly(const char* name, double firstAfter, double interval, std::function<void()> call) {
    RoutineRunner::CallLater(*this, name, firstAfter, std::max(interval, 0.0), std::move(call));
}
void Component::StopCalls(const char* name) { RoutineRunner::StopCalls(*this, name); }
void Component::StopCalls() { RoutineRunner::StopCalls(*this, nullptr); }
bool Component::IsCallPending(const char* name) const { return RoutineRunner::IsCallPending(*this, name); }
