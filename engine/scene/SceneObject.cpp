/*
 * Maintains the object tree with its activity and components. An object hangs either in its
 * parent's children or in the roots of its scene, and Attach and Detach keep that list, the parent
 * and the scene consistent. Changes to activity, parent or components are completed first and only
 * then passed to ComponentPasses.
 */
#include "engine/scene/SceneObject.h"

#include "engine/base/Log.h"
#include "engine/scene/ComponentPasses.h"
#include "engine/scene/Destruction.h"
#include "engine/scene/ObjectPath.h"
#include "engine/scene/Scene.h"

#include <stdexcept>

SceneObject& SceneObject::Make(std::string name, SceneObject* parent, bool active) {
    SceneObject& object = MakeAsleep(std::move(name), parent, active);
    object.WakeUp();
    return object;
}

SceneObject& SceneObject::MakeAsleep(std::string name, SceneObject* parent, bool active) {
    auto* object = new SceneObject;
    object->s_name = std::move(name);
    object->b_isActive = active;
    // Set only if the object could become active on waking. A new parent isn't active in the
    // hierarchy yet, so in a tree being built only the topmost object gets the flag.
    object->b_isAsleep = !parent || parent->b_isActiveInHierarchy;
    object->Attach(parent, parent ? parent->m_scene : &Scene::Current());
    return *object;
}

void SceneObject::WakeUp() {
    b_isAsleep = false;
    ComponentPasses::RefreshActivity(*this);
}

// Deletes the descendants first; the object's own components follow as members. It doesn't remove
// itself from its sibling list, so it must be detached beforehand unless its parent is being
// deleted too.
SceneObject::~SceneObject() {
    for (SceneObject* child : l_children) delete child;
}

std::string SceneObject::Path() const { return m_parent ? m_parent->Path() + '/' + s_name : s_name; }

void SceneObject::SetLayer(int layer, bool withChildren) {
    i_layer = layer;
    if (!withChildren) return;
    for (SceneObject* child : l_children) child->SetLayer(layer, true);
}

void SceneObject::SetActive(bool active) {
    // Once the final hooks have begun, the activity no longer changes.
    if (b_isActive == active || b_isEnding) return;
    b_isActive = active;
    ComponentPasses::RefreshActivity(*this);
}

void SceneObject::Destroy() { Destruction::Mark(*this); }
void SceneObject::DestroyNow() { Destruction::DestroyNow(*this); }

// --- tree

ObjectList& SceneObject::Siblings() const { return m_parent ? m_parent->l_children : m_scene->l_roots; }

void SceneObject::Attach(SceneObject* parent, Scene* scene) {
    m_parent = parent;
    // Parent and scene must be set before Siblings is called, which chooses the list by them. The
    // whole subtree is walked only if the scene really changes.
    if (m_scene != scene) SetScene(scene);
    Siblings().Edit().push_back(this);
    MarkMoved();
}

void SceneObject::Detach() {
    // Has to come before the parent is cleared, or the object would be searched among the roots.
    // The scene is kept.
    std::erase(Siblings().Edit(), this);
    m_parent = nullptr;
}

void SceneObject::SetScene(Scene* scene) {
    m_scene = scene;
    for (SceneObject* child : l_children) child->SetScene(scene);
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPose) {
    if (parent == m_parent || b_isEnding) return;
    // Hanging an object below its own descendant would cut off a ring that no root reaches.
    if (parent && parent->IsInTreeOf(*this)) {
        Log::Error("scene: '{}' cannot hang below itself", Path());
        return;
    }
    // The world pose must be read while the old parent still applies.
    const Vec3 position = Position(), scale = Scale();
    const Quat rotation = Rotation();
    Detach();
    // Without a parent, the object becomes a root of its own scene, not of the current one.
    Attach(parent, parent ? parent->m_scene : m_scene);
    if (keepWorldPose) {
        const Vec3 outer = parent ? parent->Scale() : Vec3{1, 1, 1};
        const auto divide = [](float a, float b) { return b == 0 ? 0 : a / b; };
        SetPosition(position);
        SetRotation(rotation);
        // A world scale of 2 below a parent with scale 4 gives a local scale of 0.5. An axis on
        // which the parent has scale zero gets 0 instead of a division by zero.
        SetLocalScale({divide(scale.x, outer.x), divide(scale.y, outer.y), divide(scale.z, outer.z)});
    }
    ComponentPasses::RefreshActivity(*this);
}

SceneObject* SceneObject::Child(int index) const {
    return index >= 0 && index < ChildCount() ? l_children[static_cast<size_t>(index)] : nullptr;
}

int SceneObject::SiblingIndex() const {
    const ObjectList& siblings = Siblings();
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

SceneObject& SceneObject::Root() { return m_parent ? m_parent->Root() : *this; }

bool SceneObject::IsInTreeOf(const SceneObject& ancestor) const {
    for (const SceneObject* object = this; object; object = object->m_parent) {
        if (object == &ancestor) return true;
    }
    return false;
}

SceneObject* SceneObject::Find(std::string_view path) const { return FindByPath(l_children, path, false); }

// --- components

Component& SceneObject::AddAsleep(const ComponentClass& entry) {
    // Shared by all objects, so the numbers give the order of creation across the whole program,
    // starting with 1.
    static int i_lastAge = 0;
    std::unique_ptr<Component> made = entry.m_make();
    // Set only after construction, so a component's constructor can't use its object yet.
    made->m_object = this;
    made->m_class = &entry;
    made->i_creationNumber = ++i_lastAge;
    return *l_components.emplace_back(std::move(made));
}

Component& SceneObject::AddComponent(const std::type_info& type) {
    const ComponentClass* entry = ComponentClasses::Find(type);
    // An unregistered type is a programming error and throws; an unknown name in the overload
    // below only gives a warning and null.
    if (!entry) throw std::logic_error(fmt::format("scene: class {} lacks REGISTER_COMPONENT", type.name()));
    Component& component = AddAsleep(*entry);
    ComponentPasses::Refresh(component);
    return component;
}

Component* SceneObject::AddComponent(std::string_view className) {
    const ComponentClass* entry = ComponentClasses::Find(className);
    if (!entry) {
        Log::Warning("scene: no component class '{}'", className);
        return nullptr;
    }
    return &AddComponent(*entry->m_type);
}
