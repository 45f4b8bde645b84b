#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "game/records/PassState.h"

#include <string>
#include <vector>

// Marks a cell on which something will land. Base of the different types.
class ItemDropIndicator : public Component {
public:
    int tile = 0;  // cell number
    int ID = 0;    // id of the object

    void SetPosition(SceneObject& _parent, int _index);  // above the existing indicators of the cell
    virtual void SetDepth(int /*_depth*/, int /*_index*/) {}
    virtual void SetIndex(const std::string& /*s_theme*/, int /*_index*/) {}  // the sender's seat
    virtual void SetType(const std::string& /*s_theme*/, IndicatorType /*_type*/) {}

    void Bind(Binder& binder) override;
};

// Shows the object in a bubble.
class ItemDropIndicator_Tag : public ItemDropIndicator {
public:
    Ref<SpriteRenderer> spr_tag, spr_type;

    void SetDepth(int _depth, int _index) override;
    void SetType(const std::string& s_theme, IndicatorType _type) override;
    void Bind(Binder& binder) override;
};

// Shows the sender of the newest object as a frame around the cell.
class ItemDropIndicator_Highlight : public ItemDropIndicator {
public:
    Ref<SpriteRenderer> spr_highlight;

    void SetDepth(int _depth, int _index) override;
    void SetIndex(const std::string& s_theme, int _index) override;
    void Bind(Binder& binder) override;
};

// A ring of indicators that is large enough for all visible ones.
struct IndicatorPool {
    std::vector<Ref<ItemDropIndicator>> items;
    Ref<ItemDropIndicator> m_template;
    Ref<SceneObject> parent;  // parent of unused indicators
    int i_index = 0;          // the next one

    void Fill(int count);      // creates copies of the template
    ItemDropIndicator* Get();  // null only if the pool is empty
    void Return(ItemDropIndicator& indicator);
    void Bind(Binder& binder);
};
