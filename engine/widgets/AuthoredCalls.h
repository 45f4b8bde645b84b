#pragma once

#include "engine/base/EventDelegates.h"
#include "engine/scene/SceneObject.h"

#include <string>
#include <vector>

// A call to a component's method, defined in a scene file:
//   "onClick": [{"object": "Menu/Play", "component": "GenericMenuViewBtn", "method": "OnClick"}]
struct AuthoredCall {
    Ref<SceneObject> m_object;
    std::string s_component;  // empty: the first component with the method
    std::string s_method;     // as registered in its Bind()
    std::vector<std::string> l_arguments;

    void Run() const;  // logs an error if the method doesn't exist
    void Bind(Binder& binder);
    bool operator==(const AuthoredCall& other) const;
};

// A callback list filled by a scene file and changed by code. Set and Clear also remove the calls of the file.
class AuthoredEvent : public EventDelegates {
public:
    void Bind(const char* name, Binder& binder);
    // Adds the calls of the file. Call it after the fields were loaded.
    void AddAuthored(const Tracked& owner);

private:
    std::vector<AuthoredCall> l_authored;    // from the file
    std::vector<AuthoredCall> l_addedCalls;  // the calls that AddAuthored has added, and their ids
    std::vector<Id> l_addedIDs;
};
