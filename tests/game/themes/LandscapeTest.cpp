/*
 * Checks the parts of a landscape that follow the sky: palettes, tinted pictures, particles as
 * wide as the window, and visitors that pass by. The fixture gives each time of day one plain
 * colour, so a colour tells which palette was used. The land stays inactive until a test has added
 * its own parts and activates it. Passing visitors are then followed second by second with
 * Presence().
 */
#include "game/themes/Landscape.h"

#include "engine/draw/ParticleSystem.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/UiRoot.h"
#include "game/themes/FullWidthParticles.h"
#include "game/themes/LandPicture.h"
#include "game/themes/PassingScenery.h"
#include "game/themes/UIGradientAnimation.h"
#include "game/ui/TweenPosition.h"
#include "tests/support/SceneFixture.h"

namespace {

constexpr Colour RED{1, 0, 0}, GREEN{0, 1, 0}, BLUE{0, 0, 1}, WHITE{1, 1, 1};

class LandscapeTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        // Inactive, so that the palettes below and whatever a test adds are in place before
        // anything starts.
        SceneObject& land = SceneObject::Make("Land", nullptr, false);
        m_sky = &land.Add<UIGradientAnimation>();
        auto& landscape = land.Add<Landscape>();
        landscape.sky = m_sky;
        const auto palette = [](Colour colour) {
            return Landscape::Palette{
                {colour, colour, colour, colour, colour}, {colour.r, colour.g}, colour, colour, colour, colour};
        };
        landscape.dawn = palette(GREEN), landscape.day = palette(WHITE), landscape.dusk = palette(RED),
        landscape.night = palette(BLUE);
        m_land = &land;
    }

    Ref<SceneObject> m_land;
    Ref<UIGradientAnimation> m_sky;
};

TEST_F(LandscapeTest, FourPalettesMakeADayOfNineKeys) {
    m_land->SetActive(true);
    const std::vector<Colour>& land = m_sky->tints_middleGround;
    ASSERT_EQ(land.size(), 9u);
    // Keys 1 and 2 are day, 3 is dusk, 5 and 6 are night and 7 is dawn.
    EXPECT_EQ((std::vector{land[1], land[2], land[3], land[5], land[6], land[7]}),
              (std::vector{WHITE, WHITE, RED, BLUE, BLUE, GREEN}));
    EXPECT_EQ(land[0], land[8]);  // a day ends with the colours of its beginning
    // The colour in between is a bright mixture of both.
    EXPECT_GT(land[4].r, 0.5f);
    EXPECT_GT(land[4].b, 0.3f);
    for (const size_t count : {m_sky->gradients.size(), m_sky->centers.size(), m_sky->tints.size(),
                               m_sky->tints_tile.size(), m_sky->cloudTints_front.size()})
        EXPECT_EQ(count, 9u);
}

TEST_F(LandscapeTest, PicturesGrowPaleWithDistanceAndLightUpAtNight) {
    SceneObject& row = SceneObject::Make("Row", m_land.Get());
    SceneObject& windows = SceneObject::Make("Lights", &row);
    auto& picture = row.Add<SpriteWidget>();
    auto& lights = windows.Add<SpriteWidget>();
    auto& follower = row.Add<LandPicture>();
    follower.picture = &picture;
    follower.lights = &lights;
    follower.f_haze = 0.5f;
    m_land->SetActive(true);

    // The lights are off by day, at half strength at dusk and full at night. With the haze, the
    // expected values are 0, 0.35, 0.7 and 0.28.
    for (const auto& [key, colour, shining] :
         {std::tuple{1.0f, WHITE, 0.0f}, {3.0f, RED, 0.5f}, {5.0f, BLUE, 1.0f}, {7.0f, GREEN, 0.4f}}) {
        m_sky->SetIndex(key);
        Frames(1);
        EXPECT_EQ(picture.GetColour(), colour) << key;
        EXPECT_EQ(picture.BlendColour(), colour.WithAlpha(0.5f)) << key;
        EXPECT_NEAR(lights.Alpha(), shining * 0.7f, 0.01f) << key;  // a haze of 0.5 dims the light by 30 %
    }
}

TEST_F(LandscapeTest, WeatherFallsOverTheWholeWindow) {
    SceneObject& root = SceneObject::Make("Root", nullptr, false);
    root.Add<UiRoot>().SetHeight(1280);
    SceneObject& rain = SceneObject::Make("Rain", &root);
    rain.SetLocalScale(2);
    auto& drops = rain.Add<ParticleSystem>();
    drops.m_settings.f_rate = 10;
    // Without a margin, the width of the particles is that of the window divided by the scale: 720
    // / 2 = 360.
    rain.Add<FullWidthParticles>().f_margin = 0;
    ASSERT_TRUE(Window::Open({.i_width = 720, .i_height = 1280}));
    const auto born = [&](int width) {
        Window::SetSize(width, 1280);
        // The particles adapt when the layout is told of the new size, so this follows each change
        // of the window.
        Layout::OnScreenResized();
        return Vec2{drops.m_settings.v2_shapeSize.x, drops.m_settings.f_rate};
    };
    root.SetActive(true);
    EXPECT_EQ(born(720), (Vec2{360, 10}));
    // The window is four times as wide, which would take a rate of 40 at the same density. Half of
    // that is 20.
    EXPECT_EQ(born(2880), (Vec2{1440, 20}));  // twice the scale, so half the density
    // Returning to the old size must restore the old rate, so it can't be derived from the last
    // result.
    EXPECT_EQ(born(720), (Vec2{360, 10}));
}

// Returns one digit for each second: whether the object was visible at its end.
std::string Presence(const SceneObject& object, int seconds) {
    std::string seen;
    for (int i = 0; i < seconds; ++i) {
        for (int frame = 0; frame < 60; ++frame) Frame::Run();
        // Looks only once a second; a visit that begins and ends in between would not be seen.
        seen += object.IsActiveSelf() ? '1' : '0';
    }
    return seen;
}

class PassingSceneryTest : public LandscapeTest {
protected:
    void SetUp() override {
        LandscapeTest::SetUp();
        SceneObject& host = SceneObject::Make("Host", m_land.Get());
        SceneObject& guest = SceneObject::Make("Guest", &host);
        auto& way = guest.Add<TweenPosition>();
        way.to = {100, 0};
        way.duration = 2;
        m_scenery = &host.Add<PassingScenery>();
        // Equal limits make the wait exactly 2.5 seconds. With a way of 2 seconds, a visit and the
        // wait after it take 4.5.
        m_scenery->range_wait = {2.5f, 2.5f};
        m_scenery->go_visit = &guest;
        m_environment = &m_land->Add<EnvironmentController_Base>();
        m_environment->sky = m_sky;
        // Key 5 is in this range and key 1 isn't, which the test of the time of day relies on.
        m_environment->timeZone.range_night = {4.2f, 6.6f};
    }

    Ref<PassingScenery> m_scenery;
    Ref<EnvironmentController_Base> m_environment;
};

TEST_F(PassingSceneryTest, AppearsAndLeaves) {
    m_land->SetActive(true);
    // The guest is visible from 2.5 to 4.5 seconds and again from 7 to 9, so the looks after 3, 4,
    // 7 and 8 seconds find it.
    EXPECT_EQ(Presence(*m_scenery->go_visit, 9), "001100110");
}

TEST_F(PassingSceneryTest, AppearsOnlyAtItsTimeOfDay) {
    m_scenery->l_conditions = {{EnvironmentController_Base::Condition_Term::Night, false}};
    m_land->SetActive(true);
    m_sky->SetIndex(1);
    // Six seconds are more than the wait, so it is the condition that keeps the guest away.
    EXPECT_EQ(Presence(*m_scenery->go_visit, 6), "000000");
    m_sky->SetIndex(5);
    // Does not ask for exact seconds, since the first visit depends on how the wait has run so
    // far.
    EXPECT_NE(Presence(*m_scenery->go_visit, 6), "000000");
}

TEST_F(PassingSceneryTest, AppearsOnceAfterRain) {
    m_scenery->b_afterRain = true;
    m_land->SetActive(true);
    EXPECT_EQ(Presence(*m_scenery->go_visit, 4), "0000");
    m_environment->currentWeather = EnvironmentController_Base::Weather::Raining;
    // Neither dry weather before any rain nor the rain itself brings the guest, though both
    // periods are longer than the wait.
    EXPECT_EQ(Presence(*m_scenery->go_visit, 4), "0000");
    m_environment->currentWeather = EnvironmentController_Base::Weather::Normal;
    // It comes within a second after the rain, without the full wait. A second visit would have
    // fitted into the six seconds, so the zeros show that there is just one.
    EXPECT_EQ(Presence(*m_scenery->go_visit, 6), "110000");
}

}  // namespace
