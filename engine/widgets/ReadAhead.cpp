/*
 * Collects the atlases behind the sprites of a tree, then has the texture of each read ahead.
 */
#include "engine/widgets/ReadAhead.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Pictures.h"

#include <set>

void ReadPicturesAhead(const SceneObject& tree) {
    constexpr bool HIDDEN_TOO = true;
    // A set, because sprites share atlases: fifty icons from two atlases lead to two reads, not
    // fifty.
    std::set<const Atlas*> atlases;
    const auto add = [&]<class Shows>(const std::vector<Shows*>& all) {
        for (const Shows* shows : all) {
            if (shows->GetSprite()) atlases.insert(shows->GetSprite()->m_atlas);
        }
    };
    add(tree.GetAllInChildren<SpriteWidget>(HIDDEN_TOO));
    add(tree.GetAllInChildren<Sprite2DWidget>(HIDDEN_TOO));
    add(tree.GetAllInChildren<SpriteRenderer>(HIDDEN_TOO));
    for (const Atlas* atlas : atlases) atlas->GetTexture()->ReadAhead();
}
