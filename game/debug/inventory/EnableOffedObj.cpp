/*
 * Activates the inactive objects in the tree of each root and remembers them, so that
 * DisableBackObj can switch them off again. The list go_disabledObject links the two steps: it
 * grows with each search and stays until clearUp empties it.
 */
#include "game/debug/inventory/EnableOffedObj.h"

#include "engine/data/Binder.h"

REGISTER_COMPONENT(EnableOffedObj);

namespace {

void AddSwitchedOff(SceneObject& object, std::vector<Ref<SceneObject>>& found) {
    // Tests the object's own switch, not the hierarchy: an active child of an inactive parent is
    // not recorded, so switching back leaves its own state alone.
    if (!object.IsActiveSelf()) found.push_back(&object);
    for (SceneObject* child : object.Children()) AddSwitchedOff(*child, found);
}

}  // namespace

void EnableOffedObj::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_root);
    FIELD(go_disabledObject);
    binder.Method("enableDisabledObj", this, &EnableOffedObj::enableDisabledObj);
    binder.Method("DisableBackObj", this, &EnableOffedObj::DisableBackObj);
    binder.Method("clearUp", this, &EnableOffedObj::clearUp);
}

// Finds all objects before it activates any.
void EnableOffedObj::enableDisabledObj() {
    // The copy keeps the loop valid if go_root changes while objects are activated.
    for (const auto& root : std::vector<Ref<SceneObject>>(go_root)) {
        std::vector<Ref<SceneObject>> found;
        if (root) AddSwitchedOff(*root, found);
        for (const auto& object : found) {
            if (object) object->SetActive(true);
        }
        go_disabledObject.insert(go_disabledObject.end(), found.begin(), found.end());
    }
}

void EnableOffedObj::DisableBackObj() {
    for (const auto& object : std::vector<Ref<SceneObject>>(go_disabledObject)) {
        if (object) object->SetActive(false);
    }
}
