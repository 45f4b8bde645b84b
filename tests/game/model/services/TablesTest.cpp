/*
 * Checks the text that three reporting services produce for the game's events. A report call
 * collects its arguments, the time, the network state and the facts supplied by the fixture's
 * listener, and the result ends up in EventRecorder as one line: service, event name, then the
 * values. Tests set m_facts where the report depends on it, make the call and compare LastReport
 * with the expected line. Since the expected time is asked for after the report, the clock must
 * not move between the two.
 */
#include "game/model/services/VantorController.h"

#include "engine/base/Clock.h"
#include "game/model/services/AnalyticsController.h"
#include "game/model/services/FlurryController.h"
#include "tests/support/SceneFixture.h"

#include <gtest/gtest.h>

namespace {

// Most tables contain a Unix time. The rest of a report comes from the game's facts.
class TablesTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        // Reports of earlier tests would otherwise be taken for this test's own; an empty
        // LastReport has to mean that nothing was recorded.
        EventRecorder::Clear();
        // The listener copies m_facts at the moment of the question, so a test can assign the
        // member at any time before it reports.
        ReportFacts::OnAsk.Add(this, [this] { return m_facts; });  // the last listener's answer counts
    }
    void TearDown() override {
        // The listener holds this and must not be called once the fixture is gone.
        ReportFacts::OnAsk.Remove(this);
        SceneFixture::TearDown();
    }
    static std::string LastReport() { return EventRecorder::All().empty() ? "" : EventRecorder::All().back(); }
    // Asks the controller itself instead of fixing a value, so the expectation holds whatever time
    // the clock shows.
    static std::string Time() { return "uptime=" + VantorController::GetCurrentTime(); }
    static std::string Network() { return "network=" + VantorController::GetNetworkState(); }

    ReportFacts m_facts;
};

TEST_F(TablesTest, ValuesKeepTheOrderOfTheirTable) {
    VantorController::ReportEnterStageClick(2, "1");
    EXPECT_EQ(LastReport(), "Vantor Ostramere_stage_enter " + Time() + "&click=2&source=1");

    VantorController::ReportEnterHomepage("1");
    // The time is at the end here but at the front of the other two reports: the order differs
    // from table to table and is part of what is checked.
    EXPECT_EQ(LastReport(), "Vantor Ostramere_homepage pageshow=1&" + Time());

    // An empty argument keeps its place, as "status=" with nothing after it.
    VantorController::ReportShopBuy("1", 5, 2, 300, "");
    EXPECT_EQ(LastReport(),
              "Vantor Ostramere_shop_buy " + Time() + "&click=1&level=5&times=2&gems=300&status=&" + Network());
}

TEST_F(TablesTest, ReportsIncludeTheGamesFacts) {
    // Fields that aren't named here keep their defaults.
    m_facts = {.b_hasVideo = true,
               .b_isStageMode = true,
               .b_adsRemoved = true,
               .i_boardSide = 5,
               .i_stage = 7,
               .f_stageSeconds = 2.5f};
    // The time on the stage loses its fraction: 2.5 seconds are reported as staytime=2.
    VantorController::ReportStageInfo(1);
    EXPECT_EQ(LastReport(), "Vantor Ostramere_stage_info " + Time() + "&stage=7&number=0&status=1&staytime=2&score=0");
    VantorController::ReportAchievementScore(900, "1");
    EXPECT_EQ(LastReport(), "Vantor Ostramere_singlemode_score " + Time() + "&score=900&scene=1&board=2");

    // The scene isn't an argument of ReportAdsReward but is read from this static member, so it
    // must be set before the call. It appears as scene=5.
    VantorController::CurtRewardAdsScene = "5";
    // The ad network is recognised within a longer text: "an ironsource adapter" becomes
    // adnetwork=3.
    VantorController::ReportAdsReward("2", "an ironsource adapter");
    EXPECT_EQ(LastReport(),
              "Vantor Ostramere_rewarded " + Time() + "&" + Network() + "&scene=5&action=2&removeads=1&adnetwork=3");
    VantorController::ReportUfoShow("1", "1");
    EXPECT_EQ(LastReport(), "Vantor Ostramere_ufo " + Time() + "&ufo=1&" + Network() + "&paneltype=1&source=2");
}

TEST_F(TablesTest, AToolIsReportedForItsStageAlone) {
    // With the default facts no stage is being played, so the call records nothing at all rather
    // than a report without a stage.
    VantorController::ReportStateTools("1");
    EXPECT_EQ(LastReport(), "");
    m_facts = {.b_isStageMode = true, .i_stage = 3};
    VantorController::ReportStateTools("1");
    EXPECT_EQ(LastReport(), "Vantor Ostramere_stage_tools " + Time() + "&tools=1&stage=3");
}

TEST_F(TablesTest, NamesFitTheirService) {
    // Characters that don't fit, here the space, become "_", and a name that begins with "_" is
    // given "0_" in front. An empty name stays empty.
    EXPECT_EQ(AnalyticsController::validName("_a b"), "0__a_b");
    EXPECT_EQ(AnalyticsController::validName(""), "");
    EXPECT_EQ(AnalyticsController::validName(std::string(40, 'a')), std::string(40, 'a'));
    EXPECT_EQ(AnalyticsController::validName(std::string(41, 'a')), std::string(40, 'a'));
    // The prefix is added before the name is cut: 40 characters become 42, of which the first 40
    // remain, that is "0__" and 37 letters.
    EXPECT_EQ(AnalyticsController::validName("_" + std::string(39, 'a')), "0__" + std::string(37, 'a'));

    // The event's name and the key are adapted, while the value keeps its space.
    AnalyticsController::LogEvent("a b", "c d", "e f");
    EXPECT_EQ(LastReport(), "Analytics a_b c_d=e f");
}

TEST_F(TablesTest, ScoresAreCountedInBuckets) {
    // Scores are rounded up, and an exact limit stays in its own bucket: 30000 remains 30000 but
    // 30001 becomes 35000, and after 80000 the next step is 90000. Negative scores and NaN give 0;
    // NaN needs its own treatment, as converting it to int is undefined.
    const std::vector<std::pair<float, int>> cases{{-1, 0},           {0, 0},         {1, 1000},
                                                   {29999.5f, 30000}, {30000, 30000}, {30001, 35000},
                                                   {80000, 80000},    {80001, 90000}, {std::nanf(""), 0}};
    for (const auto& [score, bucket] : cases) EXPECT_EQ(FlurryController::CeilingStore(score), bucket) << score;
}

TEST_F(TablesTest, TimedEventsReportTheirDuration) {
    FlurryController::LogTimedEvent("game", "mode", "single");
    // Had the first call's start been kept, the report would say 102.5 seconds instead of 2.5.
    Clock::AdvanceManual(100);
    FlurryController::LogTimedEvent("game", "mode", "single");  // restarts the timer
    Clock::AdvanceManual(2.5);
    FlurryController::EndTimedEvent("game");
    EXPECT_EQ(LastReport(), "Flurry game seconds=2.5");

    const size_t count = EventRecorder::All().size();
    // The timer has ended already, so a second end records nothing. The number of records is
    // compared because LastReport would look the same after a repeated report.
    FlurryController::EndTimedEvent("game");
    EXPECT_EQ(EventRecorder::All().size(), count);
}

TEST_F(TablesTest, UnknownActionsHaveNoName) {
    FlurryController::Report_UFO_TYPE("stage", "3");
    EXPECT_EQ(LastReport(), "Flurry ufo_type stage=iap");
    // An action without a name is still reported, with an empty value; only the name is missing.
    FlurryController::Report_UFO_TYPE("stage", "5");
    EXPECT_EQ(LastReport(), "Flurry ufo_type stage=");
    FlurryController::Report_UFO_ADS_NETWORK("single", "2");
    EXPECT_EQ(LastReport(), "Flurry ufo_ads single - network=has_net");
}

}  // namespace
