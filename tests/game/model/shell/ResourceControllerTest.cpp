/*
 * Checks that the game's pictures can be found by theme or character and what is returned for
 * requests that can't be met. The fixture adds a ResourceController, whose getters choose from
 * l_themes and l_chars; some tests replace or empty these lists. Errors in the log are counted
 * before and after, since a fallback picture alone wouldn't show that something was missing.
 */
#include "game/model/shell/ResourceController.h"

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "game/records/Countries.h"
#include "tests/support/SceneFixture.h"

namespace {

// Makes an atlas with sprites "NAME01", "NAME02" and so on.
void MakeSprites(const char* atlas, const std::string& name, int count) {
    std::vector<Atlas::Part> parts;
    // Numbers have two digits, so the third is "03". The sprites share one pixel of the atlas, as
    // tests only look at their names.
    for (int i = 1; i <= count; ++i) parts.push_back({fmt::format("{}{:02}", name, i), Rect{0, 0, 1, 1}, {}});
    Atlas::Make(atlas, Image(4, 4), parts);
}

class ResourceTablesTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        m_resources = &SceneObject::Make("Resources").Add<ResourceController>();
    }
    // The count covers the whole log, so tests compare it with an earlier value, not with 0.
    static int Errors() { return Log::Count(Log::Level::Error); }
    ResourceController* m_resources = nullptr;
};

TEST_F(ResourceTablesTest, EveryThemeHasItsPictures) {
    // Must stop the test on failure, because back() on an empty list is undefined.
    ASSERT_EQ(m_resources->l_themes.size(), COUNTRIES.size());
    EXPECT_EQ(m_resources->l_themes.back().s_ID, COUNTRIES.back().code);
    const int errors = Errors();
    for (const char* kind : {"tile_", "tile_building_", "tile_buildingLight_"}) {
        // Picks the getter that belongs to the prefix. The three can share one expression because
        // they have the same signature.
        const auto& find = std::string(kind) == "tile_"            ? &ResourceController::GetTileSprite
                           : std::string(kind) == "tile_building_" ? &ResourceController::GetBuildingSprite
                                                                   : &ResourceController::GetBuildingLightSprite;
        // The first level, the last with a padded digit and the highest; the end of the test
        // confirms that there is no picture 17.
        for (const int level : {1, 9, 16}) {
            const Sprite* sprite = (m_resources->*find)("US", level);
            ASSERT_TRUE(sprite) << kind << level;
            EXPECT_EQ(sprite->s_name, fmt::format("{}{:02}", kind, level));
        }
    }
    // Level 0 is an empty tile and needs no theme. It also logs no error, as the count below
    // covers it.
    EXPECT_EQ(m_resources->GetTileSprite("", 0)->s_name, "tile_empty");
    EXPECT_EQ(m_resources->GetStarSprite("US")->s_name, "star");
    EXPECT_TRUE(m_resources->GetMapShadow("US"));
    // The path and the getter lead to the same object, not to two copies.
    EXPECT_EQ(Resources::Load<Sprite>("SpritePrefabs/US/tile_building_05").get(),
              m_resources->GetBuildingSprite("US", 5));
    EXPECT_EQ(Errors(), errors);
    EXPECT_FALSE(Resources::Has<Sprite>("SpritePrefabs/US/tile_building_17"));
}

TEST_F(ResourceTablesTest, EveryCharacterHasItsPictures) {
    const int errors = Errors();
    for (int number = 1; number <= 8; ++number) {
        // Character and skin have matching numbers: c3 wears s3_2, whose picture is
        // characters/c3_2.
        const std::string id = fmt::format("c{}", number), worn = fmt::format("s{}_2", number);
        const TexturePtr figure = m_resources->GetCharSkinImage(id, worn);
        EXPECT_EQ(figure->Name(), fmt::format("characters/c{}_2", number));
        EXPECT_NE(figure, m_resources->GetCharBasicImage(id, ""));
        EXPECT_EQ(figure, m_resources->GetCharSkinImage(id, worn)) << "both share one texture";
        EXPECT_NE(m_resources->GetCharIcon(id, ""), m_resources->GetCharCircleIcon(id, ""));
        EXPECT_EQ(m_resources->GetYTID(id, 0), "skill_" + id);
    }
    EXPECT_EQ(Errors(), errors);
}

TEST_F(ResourceTablesTest, InvalidRequestsHaveFallbacks) {
    const int errors = Errors();
    EXPECT_EQ(m_resources->GetBuildingSprite("XY", 3), m_resources->GetBuildingSprite("US", 3));
    EXPECT_EQ(m_resources->GetBuildingSprite("US", 40), m_resources->GetBuildingSprite("US", 16));
    // One error for each of the two requests above: the unknown theme is replaced by US pictures,
    // and the level of 40 by the highest, 16.
    EXPECT_EQ(Errors(), errors + 2);
    EXPECT_EQ(ResourceController::GetListItem(std::vector<int>(), 0), 0);
    // Without themes there is nothing to fall back on. A sprite is then null, so callers must
    // check it, whereas a character's picture is a blank texture of one pixel, shared by different
    // requests.
    m_resources->l_themes.clear();
    m_resources->l_chars.clear();
    EXPECT_EQ(m_resources->GetBuildingSprite("US", 1), nullptr);
    const TexturePtr blank = m_resources->GetCharSkinImage("c1", "s1_1");
    EXPECT_EQ(blank->Size(), (Vec2{1, 1}));
    EXPECT_EQ(m_resources->GetCharSkinImage("c2", ""), blank);
}

TEST_F(ResourceTablesTest, OwnersAndSkinsCountFromOne) {
    // Creates the pictures to which the prefix "test_match/stone_" in the theme below refers.
    MakeSprites("test_match", "stone_", 5);
    ThemeEntry theme;
    Json::Update(R"({"s_ID": "T", "l_spr_stone": "test_match/stone_"})", theme);
    m_resources->l_themes = {theme};
    // An owner of -1 gets the fifth stone, while positive owners count from one: 2 gives stone_02.
    EXPECT_EQ(m_resources->GetStoneSprite("T", -1)->s_name, "stone_05");
    EXPECT_EQ(m_resources->GetStoneSprite("T", 2)->s_name, "stone_02");
    // The number after "_" counts from one and the index from zero, so 3 becomes 2. Without a
    // readable number the index is 0, the first skin.
    EXPECT_EQ(ResourceController::ConvertSID2Index("s1_3"), 2);
    EXPECT_EQ(ResourceController::ConvertSID2Index(""), 0);
    EXPECT_EQ(ResourceController::ConvertSID2Index("s1_x"), 0);
    EXPECT_EQ(m_resources->GetCharName("c7", ""), Texts::Get("char_ru_7_skin_1"));
    // Here the key itself is expected, not a translated text. An empty skin, as in the line
    // before, leads to the key of skin 1.
    EXPECT_EQ(m_resources->GetCharName("c2", "s2_3"), "char_us_2_skin_3");
}

}  // namespace
