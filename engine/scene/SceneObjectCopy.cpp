/*
 * Duplicates an object with everything below it. Run creates the top copy asleep, CopyTree
 * recurses and records each original with its copy, and CopyValues passes the fields of one
 * component after another through a shared tape. The map of copies must be complete before the
 * first values are copied, because a field may refer to any place in the tree.
 */
#include "engine/data/BinderCopy.h"
#include "engine/scene/Guard.h"
#include "engine/scene/SceneObject.h"

// Copies a tree in three steps, so that no hook sees an incomplete tree: objects and components, then values, then
// hooks.
class TreeCopier {
public:
    explicit TreeCopier(SceneObject& source) : m_source(source) {}

    SceneObject& Run(SceneObject* parent, bool keepPose, bool active) {
        SceneObject& copy = SceneObject::MakeAsleep(m_source.Name() + "(Clone)", parent, active);
        CopyTree(m_source, copy);
        // CopyTree has already given the copy the source's local pose, so the reset has to come
        // after it. Descendants keep their poses.
        if (!keepPose) {
            copy.SetLocalPosition({});
            copy.SetLocalRotation({});
            copy.SetLocalScale(1);
        }
        for (const auto& [from, to] : l_components) CopyValues(*from, *to);
        for (const auto& [from, to] : l_components) {
            RunGuarded(*to, "OnFieldsChanged", [component = to] { component->OnFieldsChanged(); });
        }
        copy.WakeUp();
        return copy;
    }

private:
    void CopyTree(SceneObject& from, SceneObject& to) {
        d_copies[&from] = &to;
        to.SetTag(from.Tag());
        to.SetLayer(from.Layer());
        to.SetLocalPosition(from.LocalPosition());
        to.SetLocalRotation(from.LocalRotation());
        to.SetLocalScale(from.LocalScale());
        for (const auto& component : from.l_components) {
            if (component->IsDestroyed()) continue;
            Component& copy = to.AddAsleep(*component->m_class);
            copy.b_isEnabled = component->b_isEnabled;
            d_copies[component.get()] = &copy;
            l_components.emplace_back(component.get(), &copy);
        }
        for (SceneObject* child : from.Children()) {
            // Following the copy here would copy it into itself, without end if the parent is the
            // source.
            if (child == d_copies[&m_source]) continue;  // the copy is placed inside the original
            CopyTree(*child, SceneObject::MakeAsleep(child->Name(), &to, child->IsActiveSelf()));
        }
    }

    void CopyValues(Component& from, Component& to) {
        m_tape.Clear();
        from.Bind(m_tape);
        // References within the tree are redirected to the copies. Whatever has no entry in the
        // map, such as an object outside the tree or a component skipped as destroyed, stays the
        // target.
        m_tape.Rewind([this](Tracked* object) {
            auto copy = d_copies.find(object);
            return copy == d_copies.end() ? object : copy->second;
        });
        to.Bind(m_tape);
    }

    SceneObject& m_source;
    std::unordered_map<Tracked*, Tracked*> d_copies;
    std::vector<std::pair<Component*, Component*>> l_components;
    FieldTape m_tape;
};

SceneObject& SceneObject::Copy(SceneObject* parent, bool keepPose) { return Copy(parent, keepPose, b_isActive); }

SceneObject& SceneObject::Copy(SceneObject* parent, bool keepPose, bool active) {
    return TreeCopier(*this).Run(parent, keepPose, active);
}
