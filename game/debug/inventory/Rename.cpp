/*
 * Gives the listed objects numbered names and reports each new name to SceneChanges.
 */
#include "game/debug/inventory/Rename.h"

#include "engine/data/Binder.h"
#include "game/debug/inventory/SceneChanges.h"

REGISTER_COMPONENT(Rename);

void Rename::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_go);
    binder.Method("d_debug", this, &Rename::d_debug);
}

void Rename::d_debug() {
    for (size_t i = 0; i < l_go.size(); ++i) {
        if (!l_go[i]) continue;
        // The number is the place in the list, so a null entry leaves a gap: with the second of
        // three null, the names are c_1 and c_3.
        const std::string name = fmt::format("c_{}", i + 1);
        SceneChanges::Add(*l_go[i], "name", l_go[i]->Name(), name);
        l_go[i]->SetName(name);
    }
}
