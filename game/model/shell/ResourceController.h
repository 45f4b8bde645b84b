#pragma once

#include "engine/base/Build.h"
#include "engine/base/Log.h"
#include "engine/scene/Component.h"
#include "game/model/shell/ResourceTables.h"

#include <map>
#include <string_view>

// Who needs a picture asks here by theme, level, owner or character. The tables stand in
// config/resourceTables.json. A question never fails: an unknown theme is the first one, an index out of
// range the nearest, each with a line in the log.
//
//   renderer.SetSprite(ResourceController::Instance->GetBuildingSprite("US", 5));
//
// Nothing is copied and nothing allocated once a theme's atlas is there. By path, as records name them:
//   Resources::Load<Sprite>("SpritePrefabs/US/tile_building_05")
class ResourceController : public Component {
public:
    static inline Ref<ResourceController> Instance;

    std::vector<ThemeEntry> l_themes;  // the first one serves for unknown ones
    std::vector<CharEntry> l_chars;
    std::vector<YTEntry> l_ytEntries;
    std::vector<IAPBundleEntry> l_bundle;

    // --- themes; levels from 1, an empty theme is "US"
    const ThemeEntry* GetThemeEntry(std::string_view theme) const;
    const Sprite* GetTileSprite(std::string_view theme, int lvl) const;  // below 1: an empty cell
    const Sprite* GetTileBaseSprite(std::string_view theme) const;       // one of the empty cells
    const Sprite* GetBuildingSprite(std::string_view theme, int lvl) const;
    const Sprite* GetBuildingLightSprite(std::string_view theme, int lvl) const;
    static std::string GetFlagName(std::string_view theme);  // a sprite of the atlas icons
    // In the player's language: the name, or with "_desc" a sentence.
    static std::string GetThemeText(std::string_view theme, std::string_view end = {});
    // The same. Others than the name are "region", "desc" and "info"; most have no info: empty.
    // Their keys: building_desc_7_us.
    static std::string GetBuildingText(std::string_view kind, std::string_view theme, int lvl);
    static std::string GetBuildingName(std::string_view theme, int lvl) { return GetBuildingText("name", theme, lvl); }
    const Sprite* GetStarSprite(std::string_view theme) const;
    const Sprite* GetMapShadow(std::string_view theme) const;                // for boards of each size
    const Sprite* GetStoneSprite(std::string_view theme, int belong) const;  // -1: nobody's
    const Sprite* GetBombSprite(std::string_view theme, int bID) const;
    const Sprite* GetIndicatorHighlight(std::string_view theme, int index) const;
    const Sprite* GetIndicatorTag(std::string_view theme, int index) const;
    Colour GetGemTrailColor(std::string_view theme) const;

    // --- matches and stages; owners and indices from 1
    const Sprite* GetFlaskASprite(int belong) const { return GetListItem(l_spr_flaskA.Get(), belong - 1); }
    const Sprite* GetFlaskBSprite(int belong) const { return GetListItem(l_spr_flaskB.Get(), belong - 1); }
    const Sprite* GetFlaskCSprite(int belong) const { return GetListItem(l_spr_flaskC.Get(), belong - 1); }
    const Sprite* GetRocketSprite(int index) const { return GetListItem(l_spr_rocket.Get(), index - 1); }
    const Sprite* GetRocketSpriteBig(int index) const { return GetListItem(l_spr_rocket_big.Get(), index - 1); }
    const Sprite* GetLevelModeSprite(int lvl) const { return GetListItem(L_spr_LevelMode.Get(), lvl - 1); }
    const Sprite* GetIceBlockSprite(int lvl) const { return GetListItem(L_spr_LevelMode_IceBlock.Get(), lvl - 1); }
    const Sprite* GetBuildingLightSpriteLevelMode() const;  // or none

    // --- characters "c1" and so on, skins "s1_2"; one white pixel without a picture. They stay in memory while they
    // are shown.
    TexturePtr GetCharBasicImage(std::string_view id, std::string_view sID) const;
    TexturePtr GetCharSkinImage(std::string_view id, std::string_view sID) const;
    TexturePtr GetCharIcon(std::string_view id, std::string_view sID) const;
    TexturePtr GetCharCircleIcon(std::string_view id, std::string_view sID) const;
    TexturePtr GetCharPicture(const std::string& name) const;  // by its file's name: "c1_2_eyes", "plinth_grass_1"
    std::string GetCharName(std::string_view id, std::string_view sID) const;
    static int ConvertSID2Index(std::string_view sid);  // its last digit, from 0

    // --- editions, videos, bundles
    std::string GetGameStoreURL(std::string_view /*id*/) const { return s_us_url; }
    TexturePtr GetGameIcon(std::string_view id) const;
    std::string GetYTID(std::string_view cID, int index) const;  // empty: none
    const IAPBundleEntry* GetBundle(std::string_view ID) const;  // or none

    void OnCreate() override;
    void OnEnable() override { Instance = this; }
    void OnFirstFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

    // The nearest item; an empty one without any.
    template <class T>
    static T GetListItem(const std::vector<T>& list, int index) {
        const int nearest = std::max(std::min(index, static_cast<int>(list.size()) - 1), 0);
        if (nearest != index || list.empty()) Log::Error("wrong index:{},count:{}", index, list.size());
        return list.empty() ? T{} : list[static_cast<size_t>(nearest)];
    }

private:
    // The entry of that key, else the first one; none without any.
    template <class Entry, class Key>
    static const Entry* GetDicValue(const std::vector<Entry>& entries, const Key& key, Key Entry::*keyOf);
    using Skins = std::vector<std::string> CharEntry::*;
    TexturePtr FindCharPicture(std::string_view id, std::string_view sID, Skins skins) const;
    static const Sprite* Find(const std::string& sprite) { return Atlas::FindSprite(sprite); }

    mutable std::map<std::string, std::weak_ptr<Texture>> d_charPictures;  // those that somebody shows
    std::string s_us_url;                                                  // the game's page in the store
    std::string tex_US, tex_UK;                                            // icons of the editions
    SpriteList l_spr_flaskA, l_spr_flaskB, l_spr_flaskC, l_spr_rocket, l_spr_rocket_big;
    SpriteList L_spr_LevelMode, L_spr_LevelMode_IceBlock;
};
