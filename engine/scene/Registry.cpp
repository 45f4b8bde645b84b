/*
 * Keeps the registered component classes in a table sorted by name, which owns the entries, and a
 * second one by type that points into it.
 */
#include "engine/scene/Registry.h"

#include "engine/base/Log.h"

#include <typeindex>

namespace ComponentClasses {
namespace {

struct Tables {
    std::map<std::string, ComponentClass, std::less<>> d_byName;
    std::unordered_map<std::type_index, const ComponentClass*> d_byType;
};

// Classes are registered before main(), in any order.
Tables& Get() {
    // Created on first use, so registration works during static initialisation, and never deleted,
    // so it outlasts static destructors.
    static auto* tables = new Tables;
    return *tables;
}

}  // namespace

void Register(const ComponentClass& entry) {
    auto [place, isNew] = Get().d_byName.try_emplace(entry.s_name, entry);
    // The first class keeps the name; the second enters neither table, so finding it by type fails
    // too.
    if (!isNew) {
        Log::Error("scene: two component classes are called '{}'", entry.s_name);
        return;
    }
    // Map entries don't move when others are inserted, so this pointer stays valid.
    Get().d_byType[*entry.m_type] = &place->second;
}

const ComponentClass* Find(std::string_view name) {
    auto found = Get().d_byName.find(name);
    return found == Get().d_byName.end() ? nullptr : &found->second;
}

const ComponentClass* Find(const std::type_info& type) {
    auto found = Get().d_byType.find(type);
    return found == Get().d_byType.end() ? nullptr : found->second;
}

std::vector<const ComponentClass*> All() {
    std::vector<const ComponentClass*> all;
    for (const auto& [name, entry] : Get().d_byName) all.push_back(&entry);
    return all;
}

}  // namespace ComponentClasses
