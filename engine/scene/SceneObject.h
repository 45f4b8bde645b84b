#pragma once

#include "engine/base/Maths.h"
#include "engine/base/Tracked.h"
#include "engine/scene/Component.h"
#include "engine/scene/ObjectList.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Scene;

// A node of a scene with a name, a transform, children and components. What the game code calls a transform is this
// class. Keep references as Ref<SceneObject>.
class SceneObject : public Tracked {
public:
    // Creates an object below a parent, or as a root of the current scene. Active by default.
    static SceneObject& Make(std::string name, SceneObject* parent = nullptr, bool active = true);
    // Copies the object with everything below it. References within the tree refer to the copy. The copy is named
    // "NAME(Clone)". Below a parent it gets position zero, no rotation and scale one unless keepPose is set.
    SceneObject& Copy(SceneObject* parent = nullptr, bool keepPose = true);
    // The same, with the given activity instead of the original's.
    SceneObject& Copy(SceneObject* parent, bool keepPose, bool active);

    ~SceneObject() override;

    // --- identity
    const std::string& Name() const { return s_name; }
    void SetName(std::string name) { s_name = std::move(name); }
    const std::string& Tag() const { return s_tag; }
    void SetTag(std::string tag) { s_tag = std::move(tag); }
    int Layer() const { return i_layer; }
    void SetLayer(int layer, bool withChildren = false);
    std::string Path() const;  // "Root/Child/Leaf"

    // --- activity
    bool IsActiveSelf() const { return b_isActive; }
    bool IsActiveInHierarchy() const { return b_isActiveInHierarchy; }
    void SetActive(bool active);

    // Destroys the object at the end of the frame; until then it can still be found.
    void Destroy();
    // Destroys the object now: runs its hooks and clears all references before returning.
    void DestroyNow();
    bool IsDestroyed() const { return b_isDestroyed; }

    // --- tree
    SceneObject* Parent() const { return m_parent; }
    void SetParent(SceneObject* parent, bool keepWorldPose = true);
    // A snapshot: safe to iterate while children are moved or destroyed.
    ObjectList Children() const { return l_children; }
    int ChildCount() const { return static_cast<int>(l_children.size()); }
    SceneObject* Child(int index) const;
    int SiblingIndex() const;
    SceneObject& Root();
    bool IsInTreeOf(const SceneObject& ancestor) const;  // true for the ancestor itself

    // Finds a descendant by path "a/b/c", including inactive ones; "b#2" is the second one named b.
    SceneObject* Find(std::string_view path) const;

    // --- components
    template <class T>
    T& Add() {
        return static_cast<T&>(AddComponent(typeid(T)));
    }
    Component& AddComponent(const std::type_info& type);
    Component* AddComponent(std::string_view className);  // null if the class is unknown
    template <class T>
    T* Get() const;  // the first match; T may be an interface
    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    template <class T>
    T* GetInParents() const;  // searches this object, then its ancestors
    template <class T>
    T* GetInChildren(bool inactiveToo = false) const;  // searches this object, then its descendants, depth first
    template <class T>
    std::vector<T*> GetAll() const;
    template <class T>
    std::vector<T*> GetAllInChildren(bool inactiveToo = false) const;
    const std::vector<std::unique_ptr<Component>>& Components() const { return l_components; }

    // --- transform
    Vec3 LocalPosition() const { return v3_position; }
    Quat LocalRotation() const { return q_rotation; }
    Vec3 LocalEuler() const { return q_rotation.ToEuler(); }
    Vec3 LocalScale() const { return v3_scale; }
    void SetLocalPosition(Vec3 position);
    void SetLocalRotation(Quat rotation);
    void SetLocalEuler(Vec3 degrees) { SetLocalRotation(Quat::FromEuler(degrees)); }
    void SetLocalScale(Vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale(Vec3{scale, scale, scale}); }

    Vec3 Position() const;
    Quat Rotation() const;
    Vec3 Scale() const;  // world scale along the object's own axes
    void SetPosition(Vec3 position);
    void SetRotation(Quat rotation);

    Vec3 PointToWorld(Vec3 point) const;
    Vec3 PointToLocal(Vec3 point) const;
    Vec3 VectorToWorld(Vec3 vector) const;
    Vec3 VectorToLocal(Vec3 vector) const;

    // The world matrix by columns: x axis, y axis, z axis, origin. Cached until the object or an ancestor moves.
    struct Matrix {
        Vec3 v3_x{1, 0, 0}, v3_y{0, 1, 0}, v3_z{0, 0, 1}, v3_origin;
    };
    const Matrix& WorldMatrix() const {
        if (b_isMoved) UpdateMatrix();
        return m_toWorld;
    }
    // A version number that changes whenever the world transform may have changed.
    uint32_t TransformVersion() const {
        if (b_isMoved) UpdateMatrix();  // the flag stays set until the matrix is needed
        return i_transformVersion;
    }

private:
    friend class Component;
    friend class Scenes;
    friend class ComponentPasses;
    friend class Destruction;
    friend class TreeBuilder;
    friend class TreeCopier;
    friend class Template;

    SceneObject() = default;
    // Adds a child without running hooks. Code that builds a tree wakes it when it is complete.
    static SceneObject& MakeAsleep(std::string name, SceneObject* parent, bool active);
    void WakeUp();
    Component& AddAsleep(const ComponentClass& entry);
    void MarkMoved();
    void Attach(SceneObject* parent, Scene* scene);
    void Detach();
    void SetScene(Scene* scene);
    ObjectList& Siblings() const;
    void UpdateMatrix() const;

    std::string s_name, s_tag;
    int i_layer = 0;
    bool b_isActive = true;
    bool b_isActiveInHierarchy = false;
    bool b_isDestroyed = false;
    bool b_isAsleep = false;  // the root of a tree that is still being built
    bool b_isEnding = false;  // its final hooks are running or have run
    Scene* m_scene = nullptr;
    SceneObject* m_parent = nullptr;
    ObjectList l_children;  // owned
    std::vector<std::unique_ptr<Component>> l_components;

    Vec3 v3_position, v3_scale{1, 1, 1};
    Quat q_rotation;
    mutable Matrix m_toWorld;
    mutable bool b_isMoved = true;
    uint32_t i_transformVersion = 1;
};

template <class T>
T* SceneObject::Get() const {
    for (const auto& component : l_components) {
        if (auto* found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
}

template <class T>
T* SceneObject::GetInParents() const {
    for (const SceneObject* object = this; object; object = object->m_parent) {
        if (T* found = object->Get<T>()) return found;
    }
    return nullptr;
}

template <class T>
T* SceneObject::GetInChildren(bool inactiveToo) const {
    if (!inactiveToo && !b_isActiveInHierarchy) return nullptr;
    if (T* found = Get<T>()) return found;
    for (const SceneObject* child : l_children) {
        if (T* found = child->GetInChildren<T>(inactiveToo)) return found;
    }
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAll() const {
    std::vector<T*> found;
    for (const auto& component : l_components) {
        if (auto* one = dynamic_cast<T*>(component.get())) found.push_back(one);
    }
    return found;
}

template <class T>
std::vector<T*> SceneObject::GetAllInChildren(bool inactiveToo) const {
    std::vector<T*> found;
    if (!inactiveToo && !b_isActiveInHierarchy) return found;
    found = GetAll<T>();
    for (const SceneObject* child : l_children) {
        const std::vector<T*> below = child->GetAllInChildren<T>(inactiveToo);
        found.insert(found.end(), below.begin(), below.end());
    }
    return found;
}
