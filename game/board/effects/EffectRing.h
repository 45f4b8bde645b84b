#pragma once

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

#include <vector>

// A ring of reusable effect objects. If effects are played faster than they finish, the oldest one is restarted. Each
// use has a number, to ignore what was scheduled for an earlier one.
template <class VFX>
class EffectRing {
public:
    std::vector<Ref<VFX>> l_vfx;
    int i_index = 0;  // index of the next object

    struct Handle {
        VFX* m_vfx = nullptr;
        int i_index = 0, i_use = 0;
    };
    Handle Take() {
        if (l_vfx.empty()) return {};
        const int index = i_index;
        i_index = (i_index + 1) % static_cast<int>(l_vfx.size());
        return {l_vfx[static_cast<size_t>(index)].Get(), index, ++l_uses[static_cast<size_t>(index)]};
    }
    bool IsLatest(const Handle& handle) const { return l_uses[static_cast<size_t>(handle.i_index)] == handle.i_use; }

    // Creates copies of the template next to it, inactive until used.
    void Fill(bool active = false) {
        while (m_template && static_cast<int>(l_vfx.size()) < i_count) {
            SceneObject& copy = m_template->Copy(m_template->Parent(), true, active);
            l_vfx.push_back(copy.Get<VFX>());
        }
        l_uses.assign(l_vfx.size(), 0);
    }
    void Bind(Binder& binder) {
        FIELD(l_vfx);
        binder.Field("template", m_template);
        binder.Field("count", i_count);
    }

private:
    Ref<SceneObject> m_template;
    int i_count = 0;
    std::vector<int> l_uses;
};
