#pragma once

#include <memory>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

class Component;

// Component classes register themselves next to their code, without a central list:
//   REGISTER_COMPONENT(TileView);
//   REGISTER_COMPONENT_ORDERED(CloudConfig, -100);   // lower numbers run first in each pass
struct ComponentClass {
    const char* s_name;
    int i_order;
    std::unique_ptr<Component> (*m_make)();
    const std::type_info* m_type;
    // Which per-frame hooks the class overrides. Only those are called.
    bool b_overridesOnFirstFrame, b_overridesOnFrame, b_overridesOnLateFrame;
};

namespace ComponentClasses {
void Register(const ComponentClass& entry);
const ComponentClass* Find(std::string_view name);
const ComponentClass* Find(const std::type_info& type);
std::vector<const ComponentClass*> All();  // sorted by name
}  // namespace ComponentClasses

template <class T>
ComponentClass MakeComponentClass(const char* name, int order) {
    return {name,
            order,
            [] { return std::unique_ptr<Component>(new T()); },  // make_unique: slow to compile
            &typeid(T),
            !std::is_same_v<decltype(&T::OnFirstFrame), void (Component::*)()>,
            !std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>,
            !std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>};
}

#define REGISTER_COMPONENT_ORDERED(Class, order)                                      \
    namespace {                                                                       \
    [[maybe_unused]] const bool b_isRegistered_##Class =                              \
        (ComponentClasses::Register(MakeComponentClass<Class>(#Class, order)), true); \
    }
#define REGISTER_COMPONENT(Class) REGISTER_COMPONENT_ORDERED(Class, 0)
