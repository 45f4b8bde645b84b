#include "engine/base/Log.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/GlobalBGComponent.h"
#include "game/themes/SkyGradientTexture.h"
#include "game/themes/TintFollowers.h"
#include "game/themes/UIGradientAnimation.h"
#include "game/ui/TweenValue.h"
#include "tests/support/SceneFixture.h"

namespace {

TEST(RadialGradient, IsZeroAtTheNearestPixelAndOneInTheFarthestCorner) {
    struct Case {
        Vec2 center;
        float minus, multiply;
    };
    const Case cases[] = {
        {{0, 0}, 0, 3.0386f},                 // the centre
        {{0, 0.8f}, 0.09f, 0.5956f},          // above the screen
        {{0.5f, 0}, 0, 1.7655f},              // exactly on the edge
        {{-0.7f, -0.7f}, 0.05266f, 0.5426f},  // outside, beyond a corner
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(fmt::format("{}, {}", test.center.x, test.center.y));
        const RadialGradient radial = RadialGradient::Of(test.center, {1080, 1920});
        EXPECT_NEAR(radial.asp2, 0.31640625f, 1e-6f);
        EXPECT_NEAR(radial.minus, test.minus, 1e-4f);
        EXPECT_NEAR(radial.multiply, test.multiply, 1e-3f);
    }
}

// Records the values passed to the sky.
class RecordingSky : public SkyAnimationTexture {
public:
    Vec2 center;
    void Apply(float now, Vec2 place) override {
        current = now;
        center = place;
    }
};
REGISTER_COMPONENT(RecordingSky);

Colour Grey(float value) { return {value, value, value, 1}; }

// A day with five times of day, from black to white in even steps.
class DayTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        SceneObject& object = SceneObject::Make("Sky", nullptr, false);
        m_sky = &object.Add<UIGradientAnimation>();
        m_day = &object.Add<TweenValue>();
        m_texture = &object.Add<RecordingSky>();
        m_day->to = 1;
        m_day->style = UITweener::Style::Loop;
        m_sky->f_duration = 100;
        m_sky->twn = m_day;
        m_sky->tex_sky = m_texture;
        for (int i = 0; i < 5; ++i) {
            m_sky->tints.push_back(Grey(static_cast<float>(i) / 4));
            m_sky->centers.push_back({static_cast<float>(i), 0});
        }
        m_sky->tints_tile = {Grey(0), Grey(1)};  // too short: the last colour is also used for later times
        object.SetActive(true);
    }
    UIGradientAnimation* m_sky = nullptr;
    TweenValue* m_day = nullptr;
    RecordingSky* m_texture = nullptr;
};

TEST_F(DayTest, ColoursReachTheNextMomentBeforeTheSky) {
    struct Case {
        float f_now, f_tint, f_fraction, f_centre;
    };
    for (const Case& test : {Case{2.5f, 0.65f, 0.625f, 2.5f}, {2.9f, 0.75f, 0.725f, 2.9f}, {4, 1, 1, 4}}) {
        SCOPED_TRACE(test.f_now);
        m_sky->SetIndex(test.f_now);
        EXPECT_NEAR(m_sky->currentBlend.r, test.f_tint, 0.003f);
        EXPECT_NEAR(m_texture->current, test.f_fraction, 1e-5f);
        EXPECT_NEAR(m_texture->center.x, test.f_centre, 1e-5f);
        EXPECT_EQ(m_sky->currentTint, Grey(1));
    }
}

TEST_F(DayTest, TheSkyStandsStillBetweenEqualMoments) {
    for (const float grey : {0.2f, 0.8f, 0.8f, 0.1f, 0.1f}) {
        m_sky->gradients.push_back({.l_colours = {{0, Grey(grey)}}, .l_alphas = {}});
    }
    for (const auto& [now, shown] :
         {std::pair{0.5f, 0.5f}, {1, 1}, {1.6f, 1}, {2, 2}, {2.5f, 2.5f}, {3.9f, 3}, {4, 4}}) {
        m_sky->SetIndex(now);
        EXPECT_NEAR(m_texture->current, shown / 4, 1e-5f) << now;
    }
}

TEST_F(DayTest, SimilarMomentsTakeFewerSteps) {
    for (const float grey : {0.1f, 0.3f, 0.9f, 0.1f, 0.1f}) {
        m_sky->gradients.push_back({.l_colours = {{0, Grey(grey)}}, .l_alphas = {}});
    }
    const auto steps = [this](float from) {
        std::set<float> shown;
        for (float way = 0; way < 0.98f; way += 0.001f) {
            m_sky->SetIndex(from + way);
            shown.insert(m_texture->current);
        }
        return shown.size();
    };
    EXPECT_NEAR(double(steps(0)), 30, 1);
    EXPECT_NEAR(double(steps(1)), 60, 1);
}

TEST_F(DayTest, TheTweenMovesTheTimeUnlessTheSkyIsOff) {
    const int errors = Log::Count(Log::Level::Error);
    Frames(2);
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);  // the short list is reported once
    m_sky->SetIndex(2);
    Frames(60 * 25);  // a quarter of a day
    EXPECT_NEAR(m_sky->current, 3, 0.01f);
    m_sky->current = 0;  // overwritten in the next frame
    Frames(1);
    EXPECT_NEAR(m_sky->current, 3, 0.01f);

    DebugSettings& debug = DebugSettings::Instance();
    debug.b_sky = true;
    debug.tints = {Colour(0, 0, 1, 1), Colour(0, 0, 1, 1)};
    Frames(60);
    EXPECT_NEAR(m_sky->current, 3, 0.01f);
    EXPECT_EQ(m_sky->currentTint, (Colour{0, 0, 1, 1}));
    debug.b_sky = false;
    debug.tints.clear();
}

TEST(SkyGradient, FewerColoursInTheNextMomentAreFine) {
    SkyGradientTexture sky;
    const Gradient many{.l_colours = {{0, Grey(0)}, {0.5f, Grey(0)}, {1, Grey(0)}}, .l_alphas = {}};
    const Gradient few{.l_colours = {{0, Grey(1)}, {1, Grey(1)}}, .l_alphas = {}};
    const std::vector<Gradient> day{many, few, many};
    // The last time of day blends into the first one. Colours are mixed in the Lab colour space, so the middle between
    // black and white is 0.466.
    EXPECT_NEAR(sky.GetGradientColorsFor2D(1, &day).front().r, 1, 0.01f);
    EXPECT_NEAR(sky.GetGradientColorsFor2D(0.5f, &day).front().r, 0.466f, 0.02f);
    EXPECT_NEAR(sky.GetGradientColorsFor2D(2.5f, &day).front().r, 0, 0.01f);
    // After the last colour the result is black.
    const Gradient half{.l_colours = {{0, Grey(1)}, {0.4f, Grey(1)}}, .l_alphas = {{0, 0.5f}, {1, 0.5f}}};
    EXPECT_EQ(SkyGradientTexture::EvaluateGradient(half, 0.5f), (Colour{0, 0, 0, 0.5f}));
    EXPECT_EQ(SkyGradientTexture::EvaluateGradient(half, -1), (Colour{1, 1, 1, 0.5f}));
}

TEST_F(DayTest, ObjectsTintedByTheSkyKeepTheirAlpha) {
    SceneObject& object = SceneObject::Make("Land");
    auto& picture = object.Add<SpriteWidget>();
    picture.SetAlpha(0.5f);
    auto& land = object.Add<MiddleGroundView>();
    land.sky = m_sky;
    land.uit_middleGround = &picture;
    m_sky->tints_middleGround.assign(5, Colour{1, 0, 0, 0.1f});
    auto& clouds = SceneObject::Make("Clouds").Add<ParticleSystem>();
    clouds.m_settings.m_life = 100;
    clouds.Emit(3);
    auto& tint = clouds.Object().Add<CloudAnimation>();
    tint.sky = m_sky;
    tint.ps_front = &clouds;
    m_sky->cloudTints_front.assign(5, Colour{0, 1, 0, 0.3f});
    Frames(2);
    EXPECT_EQ(picture.GetColour(), (Colour{1, 0, 0, 0.5f}));
    ASSERT_EQ(clouds.Particles().size(), 3u);
    EXPECT_NEAR(clouds.Particles()[2].m_colour.a, 0.3f, 0.002f);
    EXPECT_EQ(clouds.Particles()[2].m_colour.g, 1);
}

TEST_F(DayTest, ArenasDarkenWithTheirLandButLess) {
    SceneObject::Make("Place").Add<EnvironmentController_Base>().sky = m_sky;
    SceneObject& arena = SceneObject::Make("Arena");
    auto& stand = SceneObject::Make("Stand", &arena).Add<SpriteWidget>();
    stand.SetAlpha(0.5f);
    arena.Add<ArenaLight>();
    float before = 2;
    for (const float brightness : {1.0f, 0.6f, 0.2f}) {  // from noon to night
        m_sky->tints_tile.assign(5, Grey(brightness));
        Frames(2);
        const Colour seen = stand.GetColour();
        EXPECT_GE(seen.r, brightness);
        EXPECT_LT(seen.r, before);
        EXPECT_EQ(seen.a, 0.5f);
        before = seen.r;
    }
}

}  // namespace
