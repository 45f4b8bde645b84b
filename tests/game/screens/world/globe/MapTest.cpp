#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Panel.h"
#include "game/screens/world/globe/MapController.h"
#include "tests/support/SceneFixture.h"

namespace {

class CountryMaps : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        SceneObject& picture = SceneObject::Make("Picture");
        picture.Add<TextureWidget>().SetSize(1296, 1296);
        SceneObject* map = Template::MakeFrom("templates/world/CountryMap", &picture);
        ASSERT_TRUE(map);
        m_map = MapController::GetInstance();
        ASSERT_TRUE(m_map);
        Frames(2);
    }
    float Alpha() const { return m_map->ta_map->Object().Get<Widget>()->Alpha(); }
    const mapProfile& Profile(const std::string& id) const {
        return *std::find_if(m_map->l_mapProfile.begin(), m_map->l_mapProfile.end(),
                             [&](const mapProfile& profile) { return profile.id == id; });
    }
    static bool IsShown(const mapProfile& profile) { return profile.content->IsActiveSelf(); }

    MapController* m_map = nullptr;
};

TEST_F(CountryMaps, AppearAndDisappearWithTheirCountry) {
    m_map->mapTransitionOut();
    EXPECT_EQ(Alpha(), 0);

    m_map->mapTransition("UK");
    EXPECT_TRUE(IsShown(Profile("UK")));
    Frames(40);
    EXPECT_EQ(Alpha(), 0) << "the camera still flies";
    Frames(20);
    EXPECT_FLOAT_EQ(Alpha(), 1);
    EXPECT_TRUE(Profile("UK").t);
    EXPECT_EQ(m_map->uit_map->GetTexture(), Profile("UK").t);

    m_map->mapTransitionOut();
    EXPECT_FALSE(IsShown(Profile("UK")));
    Frames(15);
    EXPECT_FLOAT_EQ(Alpha(), 0);
    EXPECT_FALSE(Profile("UK").t) << "its texture stays in memory";

    m_map->mapTransition("CN");
    Frames(70);
    EXPECT_FLOAT_EQ(Alpha(), 1);
    m_map->mapTransitionOutWithOutDur();
    Frames(2);
    EXPECT_FLOAT_EQ(Alpha(), 0);
}

TEST_F(CountryMaps, StayWhenTheNextCountryIsUnknown) {
    m_map->mapTransition("US");
    Frames(70);
    m_map->mapTransition("XX");
    EXPECT_EQ(Log::LastText(), "No target id: XX");
    Frames(30);
    EXPECT_FLOAT_EQ(Alpha(), 1);
    EXPECT_TRUE(IsShown(Profile("US")));
}

TEST_F(CountryMaps, LeaveThePlanetsPictureWhereTheirOwnIsMissing) {
    m_map->l_mapProfile[0].id = "XX";
    m_map->reInit();
    const int errors = Log::Count(Log::Level::Error);
    m_map->mapTransition("XX");
    Frames(70);
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);
    EXPECT_FALSE(m_map->uit_map->IsEnabled());
    m_map->mapTransition("HK");
    Frames(70);
    EXPECT_TRUE(m_map->uit_map->IsEnabled());
}

}  // namespace
