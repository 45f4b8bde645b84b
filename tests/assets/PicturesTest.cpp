#include "engine/data/Resources.h"
#include "engine/draw/Atlas.h"
#include "game/records/Countries.h"
#include "game/screens/ads/clips/films/Films.h"

#include <gtest/gtest.h>

#include <set>

namespace {

void ExpectSprites(const std::string& atlas, std::initializer_list<const char*> names) {
    for (const char* name : names) EXPECT_TRUE(Atlas::FindSprite(atlas + "/" + name)) << atlas << "/" << name;
}

}  // namespace

// Sprite names that the code refers to. Those of plates must be stretchable.
TEST(Emojis, IncludeAllRequestedNames) {
    ExpectSprites("interface", {"toggle_on", "toggle_off", "ui_switch_buildingLv_on", "ui_switch_buildingLv_off",
                                "icon_home", "icon_back"});
    for (const char* plate : {"btn_gen_1_enable", "btn_gen_1_disable", "btn_gen_2_enable", "btn_gen_2_disable",
                              "btn_gen_3_1_enable", "btn_gen_3_2_enable", "btn_gen_3_disable"}) {
        const Sprite* sprite = Atlas::FindSprite(std::string("interface/") + plate);
        ASSERT_TRUE(sprite) << plate;
        EXPECT_NE(sprite->m_border, Insets{}) << plate;
    }
    ExpectSprites("icons",
                  {"currency", "icon_gem", "icon_doubleGem", "icon_ticket", "icon_rewind", "icon_remove",
                   "icon_removeminors", "icon_upgrade", "icon_swap", "icon_shuffle", "icon_buyBuilding_individual",
                   "icon_item_rewind", "icon_item_remove", "icon_item_removeminors", "icon_item_renew",
                   "icon_item_upgrade", "icon_item_swap", "icon_item_shuffle"});
}

TEST(Emojis, EachCountryIsComplete) {
    for (const std::string& code : Country::Codes()) {
        const std::string theme = "theme_" + code, key = Country::KeyOf(code);
        for (int level = 1; level <= 16; level++) {
            for (const char* kind : {"tile", "tile_building", "tile_buildingLight", "tile_silhouette"}) {
                const std::string path = fmt::format("{}/{}_{:02}", theme, kind, level);
                EXPECT_TRUE(Atlas::FindSprite(path)) << path;
            }
        }
        ExpectSprites(theme, {"tile_empty", "star", "shadow"});
        ExpectSprites("place_" + code, {"far", "near", "near_lights", "ground", "front_left", "front_right", "mist"});
        for (const std::string& path : {"icons/themeflag_" + key, "cards/card_" + code, "finest_buildings/" + code,
                                        "road/" + key + "_tree", "world/" + code + "_01"})
            EXPECT_TRUE(Atlas::FindSprite(path)) << path;
        EXPECT_TRUE(Resources::FindFile("world/map_" + code + ".png")) << code;
    }
}

// A picture without a transparent margin was larger than its canvas.
TEST(Emojis, ObjectsAreNotCutOff) {
    const std::set<std::string> hiddenEdges = {"clip_cloud_inn/inn", "clip_nine_cats/house_0", "clip_nine_cats/house_1",
                                               "clip_nine_cats/house_2", "clip_nine_cats/house_3"};
    std::vector<std::string> names{"world"};
    for (const std::string& code : Country::Codes()) names.push_back("theme_" + code);
    for (const FilmInfo& film : AllFilms()) names.push_back("clip_" + std::string(film.id));
    for (const std::string& name : names) {
        const Atlas* atlas = Atlas::Find(name);
        ASSERT_TRUE(atlas) << name;
        for (const Sprite* sprite : atlas->Sprites()) {
            const std::string path = name + "/" + sprite->s_name;
            const Insets& margin = sprite->m_pad;
            const float narrowest = std::min({margin.f_left, margin.f_bottom, margin.f_right, margin.f_top});
            EXPECT_TRUE(narrowest > 0 || hiddenEdges.contains(path)) << path;
        }
    }
}
