#pragma once

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

#include <exception>

// Catches exceptions from hooks, routines and delayed calls, so that one broken screen doesn't end the game. Logs them
// with the object's path. Returns true if the call succeeded.
template <class Call>
bool RunGuarded(const Component& component, const char* what, Call&& call) {
    try {
        call();
        return true;
    } catch (const std::exception& error) {
        Log::Error("scene: {} of {} at '{}': {}", what, component.ClassName(), component.Object().Path(), error.what());
    } catch (...) {
        Log::Error("scene: {} of {} at '{}': unknown exception", what, component.ClassName(),
                   component.Object().Path());
    }
    return false;
}
