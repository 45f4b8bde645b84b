#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

// Marks a cell on which something will land. Each kind draws itself in its own way.
class ItemDropIndicator : public Component {
public:
    int tile = 0;  // the cell's number
    int ID = 0;    // of what will land

    void SetPosition(SceneObject& _parent, int _index);  // above those that the cell has already
    virtual void SetDepth(int /*_depth*/, int /*_index*/) {}

    void Bind(Binder& binder) override;
};

// Markers handed out one after the other, round and round: more are never shown at once.
struct IndicatorPool {
    std::vector<Ref<ItemDropIndicator>> items;
    Ref<SceneObject> parent;  // free ones wait below it
    int i_index = 0;          // the next one

    ItemDropIndicator* Get();  // none only without any
    void Return(ItemDropIndicator& indicator);
    void Bind(Binder& binder);
};
