#pragma once

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"

#include <vector>

// Effect objects that are made once and taken in turn. Nobody asks whether one is still busy: when plays
// come faster than the effect lasts, the oldest begins anew. What was planned for the end of its former
// use must then be dropped, so each taking has a number.
template <class VFX>
class EffectRing {
public:
    std::vector<Ref<VFX>> l_vfx;
    int i_index = 0;  // whose turn it is

    struct Taken {
        VFX* m_vfx = nullptr;
        int i_index = 0, i_use = 0;
    };
    Taken Take() {
        if (l_vfx.empty()) return {};
        const int index = i_index;
        i_index = (i_index + 1) % static_cast<int>(l_vfx.size());
        return {l_vfx[static_cast<size_t>(index)].Get(), index, ++l_uses[static_cast<size_t>(index)]};
    }
    bool IsLatest(const Taken& taken) const { return l_uses[static_cast<size_t>(taken.i_index)] == taken.i_use; }

    // Copies of the template, beside it. They sleep until they are first played.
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
