/*
 * Lists the texture widgets of the current scene and, separately, the distinct textures they use.
 * FindAllInScene rebuilds both lists and sorts them by size; the sort methods can then reorder
 * both together.
 */
#include "game/debug/inventory/TextureTool.h"

#include "engine/data/Binder.h"
#include "game/debug/inventory/SceneSearch.h"

REGISTER_COMPONENT(TextureTool);

void TextureTool::TextureInfo::Bind(Binder& binder) {
    FIELD(s_name);
    FIELD(v2_size);
}
void TextureTool::TextureEntry::Bind(Binder& binder) {
    FIELD(l_texes);
    FIELD(l_infos);
}

void TextureTool::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(entry);
    binder.Method("FindAllInScene", this, &TextureTool::FindAllInScene);
    binder.Method("SortBySize", this, &TextureTool::SortBySize);
    binder.Method("SortByName", this, &TextureTool::SortByName);
    binder.Method("RemoveTexRef", this, &TextureTool::RemoveTexRef);
}

void TextureTool::FindAllInScene() {
    entry = {};
    for (auto* widget : SceneSearch::FindInCurrentScene<TextureWidget>()) {
        entry.l_texes.push_back(widget);
        const TexturePtr& texture = widget->GetTexture();
        // Widgets without a texture stay in l_texes but get no info. Textures are told apart by
        // name, so one shared by five widgets is listed once.
        if (!texture || std::ranges::count(entry.l_infos, texture->Name(), &TextureInfo::s_name) > 0) continue;
        entry.l_infos.push_back({texture, texture->Name(), texture->Size()});
    }
    SortBySize();
}

namespace {

// Ranks sizes by diagonal, not area; a comparison doesn't need the root. 1000 x 10 gives 1000100
// and so counts as larger than 700 x 700 with 980000.
float SquaredLength(Vec2 size) { return size.x * size.x + size.y * size.y; }

// Entries without a texture come last.
template <class KeyOf>
void SortWidgets(std::vector<Ref<TextureWidget>>& widgets, KeyOf keyOf) {
    std::ranges::stable_sort(widgets, [&](const auto& a, const auto& b) {
        // Keys are compared only if both have a texture. If neither has, they count as equal and
        // the stable sort keeps their order.
        const bool hasA = a && a->GetTexture(), hasB = b && b->GetTexture();
        return hasA && hasB ? keyOf(*a->GetTexture()) < keyOf(*b->GetTexture()) : hasA && !hasB;
    });
}

}  // namespace

void TextureTool::SortBySize() {
    // Negated so that the ascending sort puts the largest first, as std::greater does for the
    // infos.
    SortWidgets(entry.l_texes, [](const Texture& texture) { return -SquaredLength(texture.Size()); });
    std::ranges::stable_sort(entry.l_infos, std::greater(),
                             [](const TextureInfo& info) { return SquaredLength(info.v2_size); });
}

void TextureTool::SortByName() {
    SortWidgets(entry.l_texes, [](const Texture& texture) { return texture.Name(); });
    std::ranges::stable_sort(entry.l_infos, {}, &TextureInfo::s_name);
}

void TextureTool::RemoveTexRef() {
    // Clears only the infos' texture pointers. Name and size are stored separately, so the infos
    // can still be sorted.
    for (TextureInfo& info : entry.l_infos) info.tex = nullptr;
}
