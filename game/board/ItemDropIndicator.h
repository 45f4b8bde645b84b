#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "game/records/PassState.h"

#include <string>
#include <vector>

// Marks a cell on which something will land. Each kind draws itself in its own way.
class ItemDropIndicator : public Component {
public:
    int tile = 0;  // the cell's number
    int ID = 0;    // of what will land

    void SetPosition(SceneObject& _parent, int _index);  // above those that the cell has already
    virtual void SetDepth(int /*_depth*/, int /*_index*/) {}
    virtual void SetIndex(const std::string& /*s_theme*/, int /*_index*/) {}  // the sender's seat
    virtual void SetType(const std::string& /*s_theme*/, IndicatorType /*_type*/) {}

    void Bind(Binder& binder) override;
};

// What will land: a picture in a bubble.
class ItemDropIndicator_Tag : public ItemDropIndicator {
public:
    Ref<SpriteRenderer> spr_tag, spr_type;

    void SetDepth(int _depth, int _index) override;
    void SetType(const std::string& s_theme, IndicatorType _type) override;
    void Bind(Binder& binder) override;
};

// Who sent the newest of it: a frame round the cell.
class ItemDropIndicator_Highlight : public ItemDropIndicator {
public:
    Ref<SpriteRenderer> spr_highlight;

    void SetDepth(int _depth, int _index) override;
    void SetIndex(const std::string& s_theme, int _index) override;
    void Bind(Binder& binder) override;
};

// Markers handed out one after the other, round and round: more are never shown at once.
struct IndicatorPool {
    std::vector<Ref<ItemDropIndicator>> items;
    Ref<ItemDropIndicator> m_template;
    Ref<SceneObject> parent;  // free ones wait below it
    int i_index = 0;          // the next one

    void Fill(int count);      // copies of the template
    ItemDropIndicator* Get();  // none only without any
    void Return(ItemDropIndicator& indicator);
    void Bind(Binder& binder);
};
