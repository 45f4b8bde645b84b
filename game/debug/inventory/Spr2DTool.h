#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/widgets/Pictures.h"

#include <string>
#include <vector>

// Replaces sprites in the whole current scene: each sprite of one list by the corresponding one of the other.
class Spr2DTool : public Component {
public:
    struct RightClickToSort {};
    struct RightClickToFindAll {};
    struct RightClickToReplaceAll {};

    std::vector<Ref<Sprite2DWidget>> l_spr2D;
    std::vector<Ref<SpriteRenderer>> l_sprRend;
    std::vector<std::string> l_replaceFrom, l_replaceTo;  // "ATLAS/SPRITE"; empty: no sprite
    RightClickToSort RClickToSortList;
    RightClickToFindAll RClickToFindAll;
    RightClickToReplaceAll RClickToReplaceAll;

    void _FindAll();
    void _Sort();
    void _ReplaceAll();

    void Bind(Binder& binder) override;

private:
    const std::string* Replacement(const std::string& sprite) const;  // null: no replacement
};
