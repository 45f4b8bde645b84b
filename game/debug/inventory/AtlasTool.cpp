#include "game/debug/inventory/AtlasTool.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "game/debug/inventory/SceneSearch.h"

REGISTER_COMPONENT(AtlasTool);
REGISTER_COMPONENT(AtlasAnalyze);
REGISTER_COMPONENT(AtlasChanger);

namespace {

void AddOnce(std::vector<std::string>& names, const std::string& name) {
    if (std::ranges::find(names, name) == names.end()) names.push_back(name);
}

// The record with that name, created if missing.
template <class Record>
Record& FindOrAdd(std::vector<Record>& records, std::string Record::* nameOf, const std::string& name) {
    const auto found = std::ranges::find(records, name, nameOf);
    if (found != records.end()) return *found;
    records.emplace_back().*nameOf = name;
    return records.back();
}

}  // namespace

void AtlasTool::AtlasEntries::Bind(Binder& binder) {
    FIELD(atlas);
    FIELD(l_sprites);
    FIELD(l_spriteNames);
    FIELD(l_spritesWithMissingNames);
}
void AtlasTool::AtlasSpriteNameEntries::Bind(Binder& binder) {
    FIELD(s_atlasName);
    FIELD(l_spriteNames);
}

void AtlasTool::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_entries);
    FIELD(l_nameEntries);
    FIELD(_find_atlas);
    FIELD(_find_name);
    FIELD(_find_result);
    FIELD(transfer_from, {.onDemand = true});
    FIELD(transfer_to, {.onDemand = true});
    FIELD(base_object, {.onDemand = true});
    binder.Method("FindAll", this, &AtlasTool::FindAll);
}

void AtlasTool::AddWidget(SpriteWidget& widget) {
    const Sprite* sprite = widget.GetSprite();
    AtlasEntries& entry =
        FindOrAdd(l_entries, &AtlasEntries::atlas, sprite ? sprite->m_atlas->Name() : widget.AtlasName());
    entry.l_sprites.push_back(&widget);
    if (sprite)
        AddOnce(entry.l_spriteNames, sprite->s_name);
    else if (!widget.SpriteName().empty())
        entry.l_spritesWithMissingNames.push_back(&widget);
    if (sprite && sprite->s_name == _find_name && sprite->m_atlas->Name() == _find_atlas)
        _find_result.push_back(&widget);
}

void AtlasTool::AddName(const Sprite* sprite) {
    if (!sprite) return;
    AddOnce(FindOrAdd(l_nameEntries, &AtlasSpriteNameEntries::s_atlasName, sprite->m_atlas->Name()).l_spriteNames,
            sprite->s_name);
}

void AtlasTool::FindAll() {
    l_entries.clear();
    l_nameEntries.clear();
    _find_result.clear();
    for (auto* widget : SceneSearch::FindInCurrentScene<SpriteWidget>()) {
        AddWidget(*widget);
        AddName(widget->GetSprite());
    }
    for (const auto* widget : SceneSearch::FindInCurrentScene<Sprite2DWidget>()) AddName(widget->GetSprite());
    for (const auto* renderer : SceneSearch::FindInCurrentScene<SpriteRenderer>()) AddName(renderer->GetSprite());
    for (const auto* particles : SceneSearch::FindInCurrentScene<ParticleSystem>()) AddName(particles->GetSprite());
}

// --- comparing

void AtlasAnalyze::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(main);
    FIELD(all);
    FIELD(allAtlas);
    FIELD(l_unique);
    FIELD(l_unused);
    binder.Method("FindUnused", this, &AtlasAnalyze::FindUnused);
    binder.Method("FindUnique", this, &AtlasAnalyze::FindUnique);
    binder.Method("d_allAtlases", this, &AtlasAnalyze::d_allAtlases);
}

void AtlasAnalyze::d_allAtlases() {
    allAtlas.clear();
    for (const Atlas* atlas : Atlas::All()) allAtlas.push_back(atlas->Name());
}

bool AtlasAnalyze::Remove(Names& names, const AtlasTool::AtlasSpriteNameEntries& used) {
    const auto record = std::ranges::find(names, used.s_atlasName, &AtlasTool::AtlasSpriteNameEntries::s_atlasName);
    if (record == names.end()) return false;
    std::erase_if(record->l_spriteNames, [&used](const std::string& name) {
        return std::ranges::find(used.l_spriteNames, name) != used.l_spriteNames.end();
    });
    return true;
}

void AtlasAnalyze::FindUnused() {
    l_unused.clear();
    for (const std::string& name : allAtlas) {
        const Atlas* atlas = Atlas::Find(name);
        if (!atlas) continue;
        auto& record = l_unused.emplace_back();
        record.s_atlasName = name;
        for (const Sprite* sprite : atlas->Sprites()) record.l_spriteNames.push_back(sprite->s_name);
    }
    for (const auto& tool : all) {
        if (!tool) continue;
        for (const auto& used : tool->l_nameEntries) {
            if (!Remove(l_unused, used)) Log::Error("Atlat not found: {}", used.s_atlasName);
        }
    }
}

void AtlasAnalyze::FindUnique() {
    l_unique.clear();
    if (!main) return;
    l_unique = main->l_nameEntries;
    for (const auto& tool : all) {
        if (!tool || tool.Get() == main.Get()) continue;
        for (const auto& used : tool->l_nameEntries) Remove(l_unique, used);
    }
}

void AtlasChanger::AtlasEntry::Bind(Binder& binder) {
    FIELD(atlas);
    FIELD(l_textures);
}
void AtlasChanger::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_entries);
}
