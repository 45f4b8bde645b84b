#pragma once

#include "engine/widgets/Pictures.h"

#include <string>
#include <vector>

// Lists which sprites of each atlas the current scene uses. AtlasAnalyze compares several results.
class AtlasTool : public Component {
public:
    struct AtlasEntries {
        std::string atlas;
        std::vector<Ref<SpriteWidget>> l_sprites;
        std::vector<std::string> l_spriteNames;
        std::vector<Ref<SpriteWidget>> l_spritesWithMissingNames;
        void Bind(Binder& binder);
    };
    struct AtlasSpriteNameEntries {
        std::string s_atlasName;
        std::vector<std::string> l_spriteNames;
        void Bind(Binder& binder);
    };

    std::vector<AtlasEntries> l_entries;
    std::vector<AtlasSpriteNameEntries> l_nameEntries;  // counted as used in any case
    std::string _find_atlas, _find_name;
    std::vector<Ref<SpriteWidget>> _find_result;
    std::string transfer_from, transfer_to;
    Ref<SceneObject> base_object;

    void FindAll();  // fills all lists

    void Bind(Binder& binder) override;

private:
    void AddWidget(SpriteWidget& widget);
    void AddName(const Sprite* sprite);
};

// Finds sprites that are unused, or used in only one result.
class AtlasAnalyze : public Component {
public:
    using Names = std::vector<AtlasTool::AtlasSpriteNameEntries>;

    Ref<AtlasTool> main;
    std::vector<Ref<AtlasTool>> all;
    std::vector<std::string> allAtlas;
    Names l_unique, l_unused;

    void FindUnused();
    void FindUnique();
    void d_allAtlases();  // lists all loaded atlases

    void Bind(Binder& binder) override;

private:
    static bool Remove(Names& names, const AtlasTool::AtlasSpriteNameEntries& used);
};

class AtlasChanger : public Component {
public:
    struct AtlasEntry {
        std::string atlas;
        std::vector<std::string> l_textures;
        void Bind(Binder& binder);
    };
    std::vector<AtlasEntry> l_entries;
    void Bind(Binder& binder) override;
};
