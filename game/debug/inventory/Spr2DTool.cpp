/*
 * Exchanges the sprites of widgets and sprite renderers according to two lists paired by position.
 * _FindAll collects the pictures of the current scene, _Sort can line up the two lists by sprite
 * name, and _ReplaceAll looks up each collected picture. Exchanges are reported to SceneChanges
 * with the old and new name.
 */
#include "game/debug/inventory/Spr2DTool.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "game/debug/inventory/SceneChanges.h"
#include "game/debug/inventory/SceneSearch.h"
#include "game/debug/inventory/SpritePages.h"

REGISTER_COMPONENT(Spr2DTool);

namespace {

// Without a slash, rfind gives npos and npos + 1 is 0, so the whole name is returned.
std::string BaseName(const std::string& sprite) { return sprite.substr(sprite.rfind('/') + 1); }

template <class Picture>
void Replace(Picture& picture, const char* field, const std::string& name) {
    const std::string before = SpritePages::NameOf(picture.GetSprite());
    picture.SetSprite(Atlas::FindSprite(name));
    SceneChanges::Add(picture.Object(), field, before, name);
}

}  // namespace

void Spr2DTool::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_spr2D);
    FIELD(l_sprRend);
    FIELD(l_replaceFrom);
    FIELD(l_replaceTo);
    binder.Method("_FindAll", this, &Spr2DTool::_FindAll);
    binder.Method("_Sort", this, &Spr2DTool::_Sort);
    binder.Method("_ReplaceAll", this, &Spr2DTool::_ReplaceAll);
}

void Spr2DTool::_FindAll() {
    l_spr2D.clear();
    l_sprRend.clear();
    for (auto* widget : SceneSearch::FindInCurrentScene<Sprite2DWidget>()) l_spr2D.push_back(widget);
    for (auto* renderer : SceneSearch::FindInCurrentScene<SpriteRenderer>()) l_sprRend.push_back(renderer);
}

void Spr2DTool::_Sort() {
    // Ignores the atlas: OLD/b, OLD/a and NEW/a, NEW/b become the pairs a to a and b to b. Each
    // list is sorted on its own, so pairs arranged by hand are lost.
    std::ranges::sort(l_replaceFrom, {}, &BaseName);
    std::ranges::sort(l_replaceTo, {}, &BaseName);
}

const std::string* Spr2DTool::Replacement(const std::string& sprite) const {
    const auto found = std::ranges::find(l_replaceFrom, sprite);
    const auto place = static_cast<size_t>(found - l_replaceFrom.begin());
    // A sprite that isn't found has the place l_replaceFrom.size(), which fails this test just
    // like an entry without a partner. For duplicates the first one counts.
    return place < std::min(l_replaceFrom.size(), l_replaceTo.size()) ? &l_replaceTo[place] : nullptr;
}

void Spr2DTool::_ReplaceAll() {
    int count = 0;
    for (const auto& widget : l_spr2D) {
        // Looks up the current sprite once per list entry, so A to B and B to A together swap the
        // two.
        const std::string* to = widget ? Replacement(SpritePages::NameOf(widget->GetSprite())) : nullptr;
        if (!to) continue;
        Replace(*widget, "Sprite2DWidget.sprite", *to);
        widget->UseNaturalSize();
        ++count;
    }
    for (const auto& renderer : l_sprRend) {
        const std::string* to = renderer ? Replacement(SpritePages::NameOf(renderer->GetSprite())) : nullptr;
        if (!to) continue;
        Replace(*renderer, "SpriteRenderer.sprite", *to);
        ++count;
    }
    Log::Error("Replaced {} sprites", count);
}
