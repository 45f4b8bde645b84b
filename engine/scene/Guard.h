#pragma once

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

#include <exception>

// One broken screen must not stop the game: what leaves a hook, a routine or a delayed call is caught
// here and logged with the object's path. True when the call ended well.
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
