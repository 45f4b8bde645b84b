#include "game/ui/Messages.h"

#include "engine/base/Log.h"
#include "engine/data/MethodFinder.h"
#include "engine/scene/SceneObject.h"

#include <stdexcept>

void SendMessage(SceneObject& receiver, std::string_view method, const std::string& argument) {
    for (Component* component : receiver.GetAll<Component>()) {
        MethodFinder finder(method);
        component->Bind(finder);
        if (!finder.m_call || finder.i_parameterCount > 1) continue;
        std::vector<std::string> arguments;
        if (finder.i_parameterCount == 1) arguments.push_back(argument);
        try {
            finder.m_call(arguments);
        } catch (const std::invalid_argument& error) {
            Log::Error("message '{}' to '{}': {}", method, receiver.Path(), error.what());
        }
    }
}
