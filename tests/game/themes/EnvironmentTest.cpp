/*
 * Checks which weather and season effects run at each time of day. The fixture builds a small
 * landscape with certain seasons, no rain and silent particle systems, then tests move the sky's
 * index and let one frame pass, in which the controller reacts. Playing() writes the active
 * effects as letters, and Day() joins them for a morning, a dusk and a night. Effects are chosen
 * when a time of day begins, so tests have to move the time to see a new choice.
 */
#include "engine/draw/ParticleSystem.h"
#include "game/session/GameController.h"
#include "game/themes/EnvironmentController.h"
#include "game/themes/UIGradientAnimation.h"
#include "tests/game/model/player/RecordFixture.h"

namespace {

// A landscape whose time of day the test sets: 0 morning, 1 dusk, 2 night, 3 the next morning.
class EnvironmentTest : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        Start().data.b_showedTutorial = true;
        m_session = &SceneObject::Make("Session").Add<GameController>();
        SceneObject& place = SceneObject::Make("Place", nullptr, false);
        m_sky = &place.Add<UIGradientAnimation>();
        m_sky->tints.assign(4, {});
        m_environment = &place.Add<EnvironmentController>();
        m_environment->sky = m_sky;
        // The ranges are morning, dusk, night and the next morning on the scale of the sky's
        // index. The whole numbers that tests use all lie inside a range.
        m_environment->timeZone = {{0, 0.5f}, {0.6f, 1.5f}, {1.6f, 2.5f}, {2.6f, 3}};
        m_environment->f_rainChance = 0;
        // Chances of 0 and 1 leave nothing to luck.
        m_environment->f_seasonChance = 1;
        for (auto* effect :
             {&m_environment->spring, &m_environment->summer, &m_environment->summerDay, &m_environment->autumn,
              static_cast<EnvironmentController::Effect*>(&m_environment->winter), &m_environment->rain,
              &m_environment->star}) {
            effect->ps = &MakeParticles();
        }
        place.SetActive(true);
        m_session->Play(false);
        Frames(2);
    }
    static ParticleSystem& MakeParticles() {
        SceneObject& object = SceneObject::Make("Particles", nullptr, false);
        auto& system = object.Add<ParticleSystem>();
        // The systems must not start by themselves, or they would play without their effect being
        // active. They loop so that they don't end by themselves either.
        system.m_settings.b_playsWhenEnabled = false;
        system.m_settings.b_loops = true;
        object.SetActive(true);
        return system;
    }
    // Returns the active effects: (s)pring, (f) summer night, (d) summer day, (a)utumn, (w)inter, (r)ain, (*) stars.
    std::string Playing() const {
        std::string playing;
        const auto add = [&playing](const EnvironmentController::Effect& effect, char letter) {
            // Checks on each call that the particles agree with the controller's own flag.
            EXPECT_EQ(effect.ps->IsPlaying(), effect.b_active);
            if (effect.b_active) playing += letter;
        };
        // The order of these calls is the order of the letters, so rain in spring is "sr".
        add(m_environment->spring, 's');
        add(m_environment->summer, 'f');
        add(m_environment->summerDay, 'd');
        add(m_environment->autumn, 'a');
        add(m_environment->winter, 'w');
        add(m_environment->rain, 'r');
        add(m_environment->star, '*');
        return playing;
    }
    // Runs a day and returns the active effects in the morning, at dusk and at night.
    std::string Day(EnvironmentController_Base::Season season, bool rains) {
        m_environment->f_rainChance = rains ? 1 : 0;
        // The coming morning moves on to the next season, so this sets the one before. Adding 3 is
        // a step back that stays in range: 1 becomes 0, and 0 becomes 3.
        m_environment->currentSeason =
            static_cast<EnvironmentController_Base::Season>((static_cast<int>(season) + 3) % 4);
        // With no time of day set, index 0 counts as the beginning of a morning. Effects left over
        // from a previous day are stopped first, as they would show up in the result.
        m_environment->currentTimeOfDay = EnvironmentController_Base::TimeOfDay::Init;
        m_environment->StopAllEffects();
        std::string day;
        for (const float moment : {0.0f, 1.0f, 2.0f}) {
            m_sky->SetIndex(moment);
            Frames(1);
            day += Playing() + ' ';
        }
        return day;
    }
    GameController* m_session = nullptr;
    UIGradientAnimation* m_sky = nullptr;
    EnvironmentController* m_environment = nullptr;
};

TEST_F(EnvironmentTest, EffectsDependOnSeasonTimeAndRain) {
    using Season = EnvironmentController_Base::Season;
    EXPECT_EQ(Day(Season::Spring, false), "s s * ");
    // Each time of day ends with a space. Summer has "d" in the morning, nothing at dusk, and "f*"
    // at night.
    EXPECT_EQ(Day(Season::Summer, false), "d  f* ");
    EXPECT_EQ(Day(Season::Autumn, false), "a a * ");
    EXPECT_EQ(Day(Season::Winter, false), "w w w ");
    EXPECT_EQ(Day(Season::Spring, true), "sr sr r ");
    EXPECT_EQ(Day(Season::Winter, true), "w w w ");  // snow instead of rain
    m_environment->winter.b_disable = true;
    EXPECT_EQ(Day(Season::Winter, false), "   ");
}

TEST_F(EnvironmentTest, EffectsRunOnlyInSinglePlayer) {
    Day(EnvironmentController_Base::Season::Winter, false);
    EXPECT_EQ(Playing(), "w");
    EXPECT_TRUE(m_environment->HasAnyFrameNonCappingActiveParticles());
    m_session->m_mode = GameMode::Level;
    Frames(1);
    // Stages count as single player, too, so the snow goes on.
    EXPECT_EQ(Playing(), "w");
    m_session->m_mode = GameMode::TimeAttack;
    Frames(1);
    EXPECT_EQ(Playing(), "");
    m_session->m_mode = GameMode::Normal;
    Frames(1);
    EXPECT_EQ(Playing(), "");  // not before the next time of day
    m_sky->SetIndex(3);        // a new morning, with the next season
    Frames(1);
    EXPECT_EQ(Playing(), "s");
}

TEST_F(EnvironmentTest, GroupsPlayWhileTheirConditionsHold) {
    using Term = EnvironmentController_Base::Condition_Term;
    ParticleSystem& smoke = MakeParticles();
    // True negates a condition: this group plays when it is neither night nor raining.
    m_environment->l_entries.push_back(
        {.l_ps = {&smoke}, .l_conditions = {{Term::Night, true}, {Term::Raining, true}}});
    std::string plays;
    for (const float moment : {0.0f, 1.0f, 2.0f, 3.0f}) {
        m_sky->SetIndex(moment);
        Frames(1);
        plays += smoke.IsPlaying() ? '1' : '0';
    }
    // Dusk gives 1, night 0 and the next morning 1, as the chance of rain is 0.
    EXPECT_EQ(plays, "0101");  // not on the first morning, which began before the group was added
    m_environment->currentWeather = EnvironmentController_Base::Weather::Raining;
    // Called directly, because the weather changes here without a new time of day.
    m_environment->UpdateEffects();
    EXPECT_FALSE(smoke.IsPlaying());
}

}  // namespace
