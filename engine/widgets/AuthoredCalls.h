#pragma once

#include "engine/base/EventDelegates.h"
#include "engine/scene/SceneObject.h"

#include <string>
#include <vector>

// A method of a component, named in a scene file:
//   "onClick": [{"object": "Menu/Play", "component": "GenericMenuViewBtn", "method": "OnClick"}]
struct AuthoredCall {
    Ref<SceneObject> m_object;
    std::string s_component;  // empty: the first that has the method
    std::string s_method;     // as its field table lists it
    std::vector<std::string> l_arguments;

    void Run() const;  // one log line when nobody has it
    void Bind(Binder& binder);
    bool operator==(const AuthoredCall& other) const;
};

// A callback list that a scene file can fill and code can change: Set and Clear drop the file's calls too.
class AuthoredEvent : public EventDelegates {
public:
    void Bind(const char* name, Binder& binder);
    // After the fields were read.
    void TakeAuthored(const Tracked& owner);

private:
    std::vector<AuthoredCall> l_authored, l_known;  // as the file says; as it did when taken
    std::vector<Id> l_taken;
};
