#include "engine/base/Log.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Panel.h"
#include "game/screens/world/globe/GeoPoint.h"
#include "game/screens/world/globe/MapController.h"
#include "game/screens/world/globe/MapFrame.h"
#include "tests/support/SceneFixture.h"
#include "tests/support/WaitUntil.h"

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
    // Its picture is read in the background.
    bool HasLandBeside(const std::string& id) const {
        const bool isThere = WaitUntil([this, &id] { return Profile(id).t_beside && Profile(id).t_beside->IsRead(); });
        Frames(1);
        return isThere;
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

// Up to 32:9, or as far as the planet reaches.
TEST_F(CountryMaps, ReachTheEdgesOfWideWindows) {
    constexpr float CAMERA_DISTANCE = 4.4f, VIEW_PER_SIZE = 3;  // in radii of the planet; degrees
    const auto setSize = [](int width, int height) {
        Window::SetSize(width, height);
        Screen::SetSizeWithoutWindow(width, height);
    };
    setSize(3840, 1080);
    ASSERT_TRUE(Template::MakeFrom("templates/world/Globe", nullptr));
    const auto countries = Scenes::FindAll<GeoPoint>();
    ASSERT_EQ(countries.size(), m_map->l_mapProfile.size());
    for (const GeoPoint* country : countries) {
        m_map->mapTransition(country->ID);
        ASSERT_TRUE(HasLandBeside(country->ID));
        const float window = MapFrame::ScreenSize().x / MapFrame::Growth(country->mostGrowth);
        const float planet = MapFrame::SIDE / std::sqrt(CAMERA_DISTANCE * CAMERA_DISTANCE - 1) /
                             std::tan(country->size * VIEW_PER_SIZE / 2 * Maths::RADIANS_PER_DEGREE);
        for (const auto& side : {m_map->uit_left, m_map->uit_right}) {
            const float edge = std::abs(side->Object().LocalPosition().x) + static_cast<float>(side->Width()) / 2;
            EXPECT_GE(2 * edge, std::min(window, planet)) << country->ID;
        }
    }
    setSize(720, 1280);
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
