/*
 * Marking only queues an object or component; DestroyMarked later runs the end hooks, clears
 * references and frees the memory. In between, dead things wait in m_dead, so a hook still on the
 * call stack returns into valid memory. DestroyNow on an object skips the queue but leaves the
 * freeing to the next DestroyMarked.
 */
#include "engine/scene/Destruction.h"

#include "engine/scene/ComponentPasses.h"

#include <algorithm>

namespace {

std::vector<Ref<SceneObject>> l_markedObjects;
std::vector<Ref<Component>> l_markedComponents;

struct Dead {
    std::vector<SceneObject*> l_objects;  // including everything below
    std::vector<std::unique_ptr<Component>> l_components;
    bool IsEmpty() const { return l_objects.empty() && l_components.empty(); }
};
Dead m_dead;

}  // namespace

void Destruction::Mark(SceneObject& object) {
    if (object.b_isDestroyed) return;
    object.b_isDestroyed = true;
    l_markedObjects.push_back(&object);
}

void Destruction::Mark(Component& component) {
    if (component.b_isDestroyed) return;
    component.b_isDestroyed = true;
    l_markedComponents.push_back(&component);
}

void Destruction::DestroyNow(SceneObject& object) {
    if (object.b_isEnding) return;  // one of its own hooks destroys it again
    object.b_isDestroyed = true;
    object.b_isEnding = true;
    // The hooks run before Detach and Expire, so they still find the object in its tree and can
    // reach it through references.
    ComponentPasses::EndTree(object);
    object.Detach();
    Expire(object);
    m_dead.l_objects.push_back(&object);
}

void Destruction::Expire(SceneObject& object) {
    for (const auto& component : object.l_components) component->Expire();
    for (SceneObject* child : object.Children()) {
        // EndTree has covered the whole subtree and the root entry in m_dead stands for it, so a
        // later DestroyNow on a child must return at once.
        child->b_isEnding = true;
        Expire(*child);
    }
    object.Tracked::Expire();
}

void Destruction::DestroyNow(Component& component) {
    SceneObject& object = component.Object();
    ComponentPasses::End(component);
    auto place = std::find_if(object.l_components.begin(), object.l_components.end(),
                              [&](const auto& one) { return one.get() == &component; });
    if (place == object.l_components.end()) return;
    component.Expire();
    m_dead.l_components.push_back(std::move(*place));
    object.l_components.erase(place);
}

void Destruction::DestroyMarked() {
    // Hooks may mark more objects.
    while (!l_markedComponents.empty() || !l_markedObjects.empty()) {
        std::vector<Ref<Component>> components;
        std::vector<Ref<SceneObject>> objects;
        components.swap(l_markedComponents);
        objects.swap(l_markedObjects);
        for (const auto& marked : components) {
            if (Component* component = marked.Get()) DestroyNow(*component);
        }
        // If a parent and its child are both marked and the parent comes first, expiring it also
        // clears the child's reference, which is then skipped.
        for (const auto& marked : objects) {
            if (SceneObject* object = marked.Get()) DestroyNow(*object);
        }
    }
    FreeMemory();
}

void Destruction::FreeMemory() {
    while (!m_dead.IsEmpty()) {
        Dead dead;
        // Destructors may add to m_dead, so each round frees a separate batch and the loop repeats
        // until nothing is left.
        std::swap(dead, m_dead);
        for (SceneObject* object : dead.l_objects) delete object;
    }
}
