#include "game/ui/framework/Messages.h"

#include "engine/base/Log.h"
#include "engine/data/BinderCopy.h"
#include "engine/scene/SceneObject.h"

#include <stdexcept>

namespace {

class MethodFinder : public FieldTape {
public:
    explicit MethodFinder(std::string_view name) : s_name(name) {}
    MethodCall m_call;
    int i_parameters = 0;

protected:
    bool BeginField(const char*, const FieldOptions&) override { return false; }
    bool WantsMethods() const override { return true; }
    void AddMethod(const char* name, MethodCall call, int parameters) override {
        if (s_name != name) return;
        m_call = std::move(call);
        i_parameters = parameters;
    }

private:
    std::string_view s_name;
};

}  // namespace

void SendMessage(SceneObject& receiver, std::string_view method, const std::string& argument) {
    for (Component* component : receiver.GetAll<Component>()) {
        MethodFinder finder(method);
        component->Bind(finder);
        if (!finder.m_call || finder.i_parameters > 1) continue;
        std::vector<std::string> arguments;
        if (finder.i_parameters == 1) arguments.push_back(argument);
        try {
            finder.m_call(arguments);
        } catch (const std::invalid_argument& error) {
            Log::Error("message '{}' to '{}': {}", method, receiver.Path(), error.what());
        }
    }
}
