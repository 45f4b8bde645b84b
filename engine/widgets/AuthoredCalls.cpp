/*
 * Runs method calls that are stored as text in scene files. AuthoredEvent reads them as a field
 * and adds them as callbacks; when one fires, Run() searches the object's components for the named
 * method.
 */
#include "engine/widgets/AuthoredCalls.h"

#include "engine/base/Log.h"
#include "engine/data/MethodFinder.h"

#include <stdexcept>

void AuthoredCall::Bind(Binder& binder) {
    binder.Field("object", m_object);
    binder.Field("component", s_component);
    binder.Field("method", s_method);
    binder.Field("arguments", l_arguments);
}

bool AuthoredCall::operator==(const AuthoredCall& other) const {
    return m_object.Get() == other.m_object.Get() && s_component == other.s_component && s_method == other.s_method &&
           l_arguments == other.l_arguments;
}

void AuthoredCall::Run() const {
    SceneObject* object = m_object.Get();
    if (!object) return;
    for (const auto& component : object->Components()) {
        if (component->IsDestroyed() || (!s_component.empty() && s_component != component->ClassName())) continue;
        // The finder goes through the component's own Bind(), so only methods registered there can
        // be called.
        MethodFinder finder(s_method);
        component->Bind(finder);
        if (!finder.m_call) continue;
        try {
            finder.m_call(l_arguments);
        } catch (const std::invalid_argument& error) {
            Log::Error("widgets: call of '{}' at '{}': {}", s_method, object->Path(), error.what());
        }
        // Stops at the first component that has the method, even if its arguments were rejected.
        return;
    }
    Log::Error("widgets: '{}' has no method '{}'", object->Path(), s_method);
}

void AuthoredEvent::Bind(const char* name, Binder& binder) { binder.Field(name, l_authored); }

void AuthoredEvent::AddAuthored(const Tracked& owner) {
    if (l_addedCalls == l_authored) return;  // another field was changed; don't restore calls that code has removed
    l_addedCalls = l_authored;
    for (const Id id : l_addedIDs) Remove(id);
    l_addedIDs.clear();
    // Each callback holds its own copy of the call, so a later change of l_authored doesn't affect
    // it.
    for (const AuthoredCall& call : l_authored) l_addedIDs.push_back(Add(&owner, [call] { call.Run(); }));
}
