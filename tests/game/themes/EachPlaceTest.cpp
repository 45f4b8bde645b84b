/*
 * Travels through the countries in the running game and checks what should hold in each landscape:
 * the game comes to rest and saves, scenery enters and leaves outside the window, and the memory
 * of a country is given back. GoTo() changes the country and waits until the new place has
 * settled; Place() then returns its controller. The theme and the frame rate are static, so
 * TearDown() resets them for later tests.
 */
#include "engine/base/Clock.h"
#include "engine/draw/ParticleSystem.h"
#include "game/model/player/GameSettings.h"
#include "game/model/themes/ThemeController.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/PassingScenery.h"
#include "game/themes/UIGradientAnimation.h"
#include "game/ui/LeavesWindow.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/support/Allocations.h"
#include "tests/support/WindowShapes.h"

#include <malloc.h>

namespace {

// Visits all six countries, each with a new game.
class EachPlace : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
    }
    void TearDown() override {
        GameFixture::TearDown();
        ThemeController::s_theme = RulesSession::sceneTheme = "US";
        Clock::SetTargetFrameRate(0);
    }
    static void GoTo(const std::string& theme) {
        ThemeController::ConfirmSwitchMap(theme, false);
        Frames(240);
        Settle();
    }
    static EnvironmentController_Base& Place() { return *EnvironmentController_Base::Instance; }
    // Disables seasonal effects and rain.
    static void DisableWeather() {
        // The chances and the season flag are set before Begin(), so that it can't run with the
        // old ones. Particles that are already in the air are removed last.
        Place().f_seasonChance = Place().f_rainChance = -1;
        Place().b_season_active = false;
        Place().Begin();
        for (ParticleSystem* system : Scenes::FindAll<ParticleSystem>()) system->Clear(false);
    }
};

// Permanent animations of a landscape must not keep the game from becoming idle, because it saves only then.
TEST_F(EachPlace, BecomesIdleAndSavesTheGame) {
    Clock::AdvanceManual(10);
    for (const std::string theme : GameSettings::themes) {
        SCOPED_TRACE(theme);
        GoTo(theme);
        DisableWeather();
        // The flag stands for an unsaved change. It has to be cleared within 360 frames, or six
        // seconds, without any input.
        Session().gc_save.b_pendingSave = true;
        Frames(360);
        EXPECT_FALSE(Session().gc_save.b_pendingSave);
        for (const float key : {1.0f, 5.0f}) {
            Place().sky->SetIndex(key);
            Frames(60);
            EXPECT_EQ(Clock::TargetFrameRate(), 30) << key;
            // Counted after the sky has had a second to reach its new key, so that only the idle
            // frames are measured. These must not allocate at all.
            const long before = Allocations::Count();
            Frames(180);
            EXPECT_EQ(Allocations::Count(), before) << key;
        }
    }
}

TEST_F(EachPlace, NothingAppearsOrVanishesInMidAir) {
    int flights = 0;
    for (const std::string theme : GameSettings::themes) {
        GoTo(theme);
        for (PassingScenery* scenery : Scenes::FindAll<PassingScenery>()) {
            SceneObject& visit = *scenery->go_visit;
            auto* flight = visit.Get<TweenPosition>();
            if (!flight) continue;  // it fades in
            const auto* way = visit.Get<LeavesWindow>();
            ASSERT_TRUE(way) << visit.Path();
            ++flights;
            for (const Vec2 size : WindowShapes::ALL) {
                SCOPED_TRACE(fmt::format("{}, {} x {}", visit.Path(), size.x, size.y));
                WindowShapes::Resize(size);
                Frames(3);
                scenery->Appear();
                // A flight is checked at an end only where its flag says that this end is outside
                // the window. Sampling at 1 jumps to the end of the way, so the test needn't wait
                // for it.
                EXPECT_FALSE(way->b_start && WindowShapes::IsVisible(visit));
                flight->Sample(1, false);
                EXPECT_FALSE(way->b_end && WindowShapes::IsVisible(visit));
                // Hidden again, so that the next window shape begins with a fresh appearance.
                visit.SetActive(false);
            }
        }
    }
    // If no scenery were found, the loops would pass without checking anything.
    EXPECT_GE(flights, 11);
}

// The sky behind the title screen fades in slowly, also right after a change of country.
TEST_F(EachPlace, FadesIntoTheTitle) {
    GoTo("FR");
    const Ref<SceneObject> sky = Place().BaseEnvBg;
    ASSERT_FALSE(sky->IsActiveSelf());
    Screens().Game_Home();
    // Waits for the first visible frame, since the fade is measured from there. The limit of 300
    // frames turns a sky that never appears into a failure and not an endless loop.
    for (int i = 0; i < 300 && !sky->IsActiveSelf(); ++i) Frames(1);
    ASSERT_TRUE(sky->IsActiveSelf());
    const auto alpha = [&sky] { return sky->Get<Drawable>()->Alpha(); };
    EXPECT_LT(alpha(), 0.2f);
    Frames(12);
    EXPECT_NEAR(alpha(), 0.5f, 0.2f);
    Frames(30);
    EXPECT_EQ(alpha(), 1);
}

TEST_F(EachPlace, FreesItsMemory) {
#ifdef BUILD_SANITIZER
    GTEST_SKIP() << "the sanitizer uses its own heap, which can't be measured";
#endif
    const auto roundTrip = [] {
        GoTo("HK");
        GoTo("US");
        // Adds the bytes in use on the heap to those in blocks that were mapped separately,
        // because large allocations don't show up in the first number.
        return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd);
    };
    // The first trip may fill caches that remain, so the second one is the baseline. Four more
    // trips together may change the memory by at most one percent.
    roundTrip();
    const double second = roundTrip();
    for (int i = 0; i < 3; ++i) roundTrip();
    EXPECT_NEAR(roundTrip() / second, 1, 0.01);
}

}  // namespace
