#pragma once

#include "engine/base/Build.h"
#include "engine/base/Log.h"
#include "engine/scene/Component.h"
#include "game/model/shell/ResourceTables.h"

#include <map>
#include <string_view>

// Provides pictures by theme, level, owner or character, using the tables in config/resourceTables.json. Lookups never
// fail: an unknown theme is replaced by the first one, an index out of range by the nearest one, each with a log line.
//
//   renderer.SetSprite(ResourceController::Instance->GetBuildingSprite("US", 5));
//
// Nothing is copied, and nothing is allocated once a theme's atlas is loaded. Data that contains paths uses:
//   Resources::Load<Sprite>("SpritePrefabs/US/tile_building_05")
class ResourceController : public Component {
public:
    static inline Ref<ResourceController> Instance;

    std::vector<ThemeEntry> l_themes;  // the first one replaces unknown themes
    std::vector<CharEntry> l_chars;
    std::vector<YTEntry> l_ytEntries;
    std::vector<IAPBundleEntry> l_bundle;

    // --- themes. Levels start at 1; an empty theme means "US"
    const ThemeEntry* GetThemeEntry(std::string_view theme) const;
    const Sprite* GetTileSprite(std::string_view theme, int lvl) const;  // below 1: an empty cell
    const Sprite* GetTileBaseSprite(std::string_view theme) const;       // an empty cell
    const Sprite* GetBuildingSprite(std::string_view theme, int lvl) const;
    const Sprite* GetBuildingLightSprite(std::string_view theme, int lvl) const;
    const Sprite* GetSilhouetteSprite(std::string_view theme, int lvl) const;
    static std::string GetFlagName(std::string_view theme);  // name of a sprite in the atlas "icons"
    // Returns the theme's name in the player's language, or with end = "_desc" its description.
    static std::string GetThemeText(std::string_view theme, std::string_view end = {});
    // Returns a text about a building in the player's language. Kinds: "name", "region", "desc" and "info" (empty for
    // most buildings). Example of a key: building_desc_7_us.
    static std::string GetBuildingText(std::string_view kind, std::string_view theme, int lvl);
    static std::string GetBuildingName(std::string_view theme, int lvl) { return GetBuildingText("name", theme, lvl); }
    const Sprite* GetStarSprite(std::string_view theme) const;
    const Sprite* GetMapShadow(std::string_view theme) const;                // depends on the size of the board
    const Sprite* GetStoneSprite(std::string_view theme, int belong) const;  // -1: without owner
    const Sprite* GetBombSprite(std::string_view theme, int bID) const;
    const Sprite* GetIndicatorHighlight(std::string_view theme, int index) const;
    const Sprite* GetIndicatorTag(std::string_view theme, int index) const;
    Colour GetGemTrailColor(std::string_view theme) const;

    // --- matches and stages. Owners and indices start at 1
    const Sprite* GetFlaskASprite(int belong) const { return GetListItem(l_spr_flaskA.Get(), belong - 1); }
    const Sprite* GetFlaskBSprite(int belong) const { return GetListItem(l_spr_flaskB.Get(), belong - 1); }
    const Sprite* GetFlaskCSprite(int belong) const { return GetListItem(l_spr_flaskC.Get(), belong - 1); }
    const Sprite* GetRocketSprite(int index) const { return GetListItem(l_spr_rocket.Get(), index - 1); }
    const Sprite* GetRocketSpriteBig(int index) const { return GetListItem(l_spr_rocket_big.Get(), index - 1); }
    const Sprite* GetLevelModeSprite(int lvl) const { return GetListItem(L_spr_LevelMode.Get(), lvl - 1); }
    const Sprite* GetIceBlockSprite(int lvl) const { return GetListItem(L_spr_LevelMode_IceBlock.Get(), lvl - 1); }
    const Sprite* GetBuildingLightSpriteLevelMode() const;  // may be null

    // --- characters ("c1") and skins ("s1_2"). A white pixel if there is no picture. Pictures stay in memory while
    // they are in use.
    TexturePtr GetCharBasicImage(std::string_view id, std::string_view sID) const;
    TexturePtr GetCharSkinImage(std::string_view id, std::string_view sID) const;
    TexturePtr GetCharIcon(std::string_view id, std::string_view sID) const;
    TexturePtr GetCharCircleIcon(std::string_view id, std::string_view sID) const;
    TexturePtr GetCharPicture(const std::string& name) const;  // by file name: "c1_2_eyes", "plinth_grass_1"
    std::string GetCharName(std::string_view id, std::string_view sID) const;
    static int ConvertSID2Index(std::string_view sid);  // last digit of the id minus 1

    // --- editions, videos, bundles
    std::string GetGameStoreURL(std::string_view /*id*/) const { return s_us_url; }
    TexturePtr GetGameIcon(std::string_view id) const;
    std::string GetYTID(std::string_view cID, int index) const;  // empty if there is none
    const IAPBundleEntry* GetBundle(std::string_view ID) const;  // null if there is none

    void OnCreate() override;
    void OnEnable() override { Instance = this; }
    void OnFirstFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

    // Returns the nearest item, or a default value for an empty list.
    template <class T>
    static T GetListItem(const std::vector<T>& list, int index) {
        const int nearest = std::max(std::min(index, static_cast<int>(list.size()) - 1), 0);
        if (nearest != index || list.empty()) Log::Error("wrong index:{},count:{}", index, list.size());
        return list.empty() ? T{} : list[static_cast<size_t>(nearest)];
    }

private:
    // Returns the entry with the key, otherwise the first one; null if the list is empty.
    template <class Entry, class Key>
    static const Entry* GetDicValue(const std::vector<Entry>& entries, const Key& key, Key Entry::* keyOf);
    using Skins = std::vector<std::string> CharEntry::*;
    TexturePtr FindCharPicture(std::string_view id, std::string_view sID, Skins skins) const;
    static const Sprite* Find(const std::string& sprite) { return Atlas::FindSprite(sprite); }

    mutable std::map<std::string, std::weak_ptr<Texture>> d_charPictures;  // those in use
    std::string s_us_url;                                                  // page of the game in the store
    std::string tex_US, tex_UK;                                            // icons of the editions
    SpriteList l_spr_flaskA, l_spr_flaskB, l_spr_flaskC, l_spr_rocket, l_spr_rocket_big;
    SpriteList L_spr_LevelMode, L_spr_LevelMode_IceBlock;
};
