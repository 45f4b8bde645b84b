#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Settings.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Button.h"
#include "game/model/ads/AdsController.h"
#include "game/model/ads/VideoOffer.h"
#include "game/model/ads/adapters/AdmobController.h"
#include "game/model/ads/adapters/BannerSize.h"
#include "game/screens/ads/clips/ClipCover.h"
#include "game/screens/ads/clips/ClipTestSettings.h"
#include "tests/game/screens/GameFixture.h"

namespace {

using Mediation = AdMediationController;

// The whole game with its own network of videos, without rendering.
class Advertising : public GameFixture {
protected:
    void SetUp() override { Begin(true, true, true); }
    void TearDown() override {
        Mediation::OnInited.Remove(this);
        for (const auto& [event, name] : NamedEvents()) event->Remove(this);
        AdmobController::GetInstance()->hideBannerAd("");  // the adapter outlives the scene
        GameFixture::TearDown();
        Settings::Load({});
    }
    void Begin(bool hasRewarded, bool hasInterstitials, bool hasBanner) {
        Settings::Set("advertising.rewarded", hasRewarded ? "clips" : "");
        Settings::Set("advertising.interstitial", hasInterstitials ? "clips" : "");
        Settings::Set("advertising.banner", hasBanner ? "clips" : "");
        GameFixture::SetUp();
        SkipTutorials();
        for (const auto& [event, name] : NamedEvents()) {
            event->Add(this, [this, said = name] { s_log += std::string(said) + '@' + std::to_string(i_frame) + ' '; });
        }
    }
    static std::vector<std::pair<Event<>*, const char*>> NamedEvents() {
        return {{&Mediation::OnIncentivizedAdShowed, "showed"},
                {&Mediation::OnIncentivizedAdCompleted, "completed"},
                {&Mediation::OnIncentivizedAdClosed, "closed"},
                {&Mediation::OnIncentivizedAdBreaked, "breaked"}};
    }
    // Returns the recorded events without their frame numbers.
    std::string TakeLog() {
        std::string names;
        for (size_t i = 0; i < s_log.size(); i = s_log.find(' ', i) + 1) {
            names += s_log.substr(i, s_log.find('@', i) - i) + ' ';
        }
        s_log.clear();
        return names;
    }

    void Run(int frames) {
        for (int i = 0; i < frames; ++i, ++i_frame) Frame::Run();
    }
    template <class Condition>
    bool RunUntil(Condition condition, double seconds) {
        for (int i = 0; i < seconds * 60 && !condition(); ++i) Run(1);
        return condition();
    }
    void WaitForFilm() { ASSERT_TRUE(RunUntil(AdsController::CanShowIncentivizedAd, 10)); }
    void ShowVideo() {
        AdsController::ShowIncentivizedAd([this] { ++i_rewards; }, [this] { ++i_cancellations; });
    }
    static ClipCover* Cover() { return Scenes::FindFirst<ClipCover>(); }
    static void PressButton(const char* path) { Cover()->Object().Find(path)->Get<Button>()->Click(); }
    void LeaveEarly() {
        Run(5 * 60);
        PressButton("View/Around/Close");
        Run(2);
        PressButton("View/Around/Question/Plate/Stop");
    }

    std::string s_log;
    int i_frame = 0, i_rewards = 0, i_cancellations = 0;
};

TEST_F(Advertising, VideosEndOnceWhateverThePartnerReports) {
    struct Case {
        const char* s_partner;
        bool b_isWatched;
        const char* s_log;
    };
    for (const Case& one : {Case{"", true, "showed completed closed "},
                            {"", false, "showed closed "},  // unaffected by the watched one before
                            {AdmobController::CLOSES_ON_REWARD, true, "showed completed closed breaked "},
                            {AdmobController::CLOSES_ON_REWARD, false, "showed breaked "},
                            {AdmobController::PAYS_AFTER_CLOSE, true, "showed completed closed breaked "},
                            {AdmobController::PAYS_AFTER_CLOSE, false, "showed closed breaked "}}) {
        SCOPED_TRACE(std::string(one.s_partner) + (one.b_isWatched ? " watched" : " left"));
        ClipTestSettings::s_partner = one.s_partner;
        // The video that is already loaded doesn't use this partner yet, so it is skipped.
        WaitForFilm();
        ShowVideo();
        Run(2);
        if (TakeLog(); !ClipTestSettings::s_partner.empty()) {
            LeaveEarly();
            ASSERT_TRUE(RunUntil([] { return !Frame::IsCovered(); }, 40));
            WaitForFilm();
            ShowVideo();
            Run(2);
        }
        i_rewards = i_cancellations = 0;
        TakeLog();
        const double before = Clock::GameTime();
        if (!one.b_isWatched) LeaveEarly();
        ASSERT_TRUE(RunUntil([] { return !Frame::IsCovered(); }, 40));
        EXPECT_EQ(TakeLog(), one.s_log);
        EXPECT_EQ(i_rewards, one.b_isWatched ? 1 : 0);
        EXPECT_EQ(i_cancellations, one.b_isWatched ? 0 : 1);
        EXPECT_EQ(Clock::GameTime(), before) << "the game is paused";
        EXPECT_FALSE(AdsController::b_showingAds_inc);
        Run(150);
    }
    WaitForFilm();  // the adapter outlives this test and must not remember the last partner
}

TEST_F(Advertising, VideosPauseWhileMinimised) {
    WaitForFilm();
    ShowVideo();
    Run(8 * 60);
    const double second = Cover()->Second();
    Frame::ReportPause(true);
    Clock::AdvanceManual(60);
    Run(10);
    Frame::ReportPause(false);
    EXPECT_GT(second, 7);
    EXPECT_EQ(Cover()->Second(), second);
    EXPECT_TRUE(RunUntil([] { return !Frame::IsCovered(); }, 40));
    EXPECT_EQ(i_rewards, 1);
}

TEST_F(Advertising, TapsOnAVideoDontReachTheGame) {
    WaitForFilm();
    const Vec2 play = InputCommands::locate(Title().btn_sp->Object().Path());
    ShowVideo();
    Run(3 * 60);
    Input::HandleTouch(0, TouchPhase::Began, play);
    Input::HandleTouch(0, TouchPhase::Ended, play);
    Run(2);
    EXPECT_TRUE(Cover()->IsTouched());
    ASSERT_TRUE(RunUntil([] { return !Frame::IsCovered(); }, 40));
    Settle();
    EXPECT_EQ(View(), "Start");
}

TEST_F(Advertising, AnEarnedRewardSurvivesAClosedWindow) {
    WaitForFilm();
    const auto pay = [] {
        PlayerData::Instance().i_coins = 4321;
        PlayerData::Save();
    };
    AdsController::ShowIncentivizedAd(pay, nullptr);
    ASSERT_TRUE(RunUntil([] { return Cover() && Cover()->IsEarned(); }, 40));
    Frame::Shutdown();
    Relaunch();
    EXPECT_EQ(PlayerData::Instance().i_coins, 4321);
}

// The game was killed at the end of a video, before the reward was given.
TEST_F(Advertising, AWatchedVideoIsRewardedAfterARestart) {
    AdsController::SaveEarnedReward();
    Relaunch();
    AdMediationController::Instance->b_hasVideo = false;
    int paid = 0;
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(AdsController::CanShowIncentivizedAd(), i == 0);
        AdsController::ShowIncentivizedAd([&paid] { ++paid; }, {});
        Frames(5);
        EXPECT_EQ(paid, 1);
    }
    PlayerData::SaveAndWrite();
    Relaunch();
    AdMediationController::Instance->b_hasVideo = false;
    EXPECT_FALSE(AdsController::CanShowIncentivizedAd());
}

TEST_F(Advertising, ButtonsRecoverWhenAVideoFails) {
    int asked = 0;
    const auto press = MakeVideoCallback([&] { ++asked; }, [this] { ++i_rewards; });
    WaitForFilm();
    ClipTestSettings::m_nextShow = ClipAnswer::Fails;
    press();
    press();  // in the same frame
    EXPECT_EQ(asked, 1);
    Run(3);
    EXPECT_FALSE(AdsController::b_showingAds_inc);
    EXPECT_FALSE(Frame::IsCovered());
    WaitForFilm();
    ClipTestSettings::m_nextShow = ClipAnswer::Never;
    press();
    Run(5 * 60);
    EXPECT_TRUE(AdsController::b_showingAds_inc);
    Run(6 * 60);
    EXPECT_FALSE(AdsController::b_showingAds_inc) << "gives up after a timeout";
    WaitForFilm();
    press();
    ASSERT_TRUE(RunUntil([this] { return i_rewards == 1; }, 40));
    WaitForFilm();
    press();
    EXPECT_EQ(asked, 3) << "one request per click";
}

TEST_F(Advertising, OneSeedGivesTheSameFrames) {
    std::array<std::string, 2> runs;
    for (std::string& run : runs) {
        TearDown();
        SetUp();
        i_frame = 0;
        WaitForFilm();
        s_log = "loaded@" + std::to_string(i_frame) + ' ';
        ShowVideo();
        ASSERT_TRUE(RunUntil([] { return !Frame::IsCovered(); }, 40));
        WaitForFilm();
        run = std::exchange(s_log, {}) + std::to_string(i_frame);
    }
    EXPECT_NE(runs[0].find("completed"), std::string::npos);
    EXPECT_EQ(runs[0], runs[1]);
}

// --- Interstitials

TEST_F(Advertising, AnInterstitialFollowsTheThirdLostGame) {
    Run(125 * 60);  // the minimum interval between two
    ASSERT_TRUE(AdsController::CanShowInterstitialAd());
    const auto offers = [] { return CountReports("interstitial"); };
    const size_t before = offers();
    AdsController::AddGameOverTimes();
    AdsController::AddGameOverTimes();
    EXPECT_EQ(offers(), before);
    AdsController::AddGameOverTimes();
    EXPECT_TRUE(AdsController::b_showingAds_int);
    EXPECT_FALSE(Mediation::Instance->showInterstitial("")) << "one video at a time";
    EXPECT_TRUE(RunUntil([] { return !Frame::IsCovered(); }, 12)) << "ends by itself";
    EXPECT_FALSE(AdsController::b_showingAds_int);
    EXPECT_EQ(AdsController::Instance->i_games, 0);

    Run(125 * 60);
    PlayerData::Instance().b_remove_ads = true;
    AdsController::ShowInterstitialAd();
    EXPECT_FALSE(Frame::IsCovered());
    EXPECT_TRUE(AdsController::CanShowIncentivizedAd()) << "videos with a reward stay available";
}

TEST_F(Advertising, EveryFourthOpportunityShowsAnInterstitial) {
    Run(125 * 60);
    for (const bool isExpected : {false, false, false, true}) {
        EXPECT_EQ(AdsController::CheckAndShowInterstitialAd(nullptr), isExpected);
    }
}

TEST_F(Advertising, EveryThirdRewardOfLaterStagesShowsAnInterstitial) {
    Run(95 * 60);
    for (int i = 0; i < 5; ++i) AdsController::AddStageNormalGift(10);  // those of early stages don't count
    for (const bool isExpected : {false, false, true}) {
        AdsController::AddStageNormalGift(11);
        EXPECT_EQ(AdsController::b_showingAds_int, isExpected);
    }
}

class PackagedAdvertising : public Advertising {
protected:
    void SetUp() override { Begin(true, false, false); }
};

TEST_F(PackagedAdvertising, ShowsNoUnrequestedAdvertising) {
    int shown = 0, banners = 0;
    Mediation::OnInterstitialShowed.Add(this, [&] { ++shown; });
    Mediation::OnBannerRequest.Add(this, [&] { ++banners; });
    WaitForFilm();
    Run(120 * 60);
    const int lines = Log::Count(Log::Level::Info) + Log::Count(Log::Level::Warning);
    Run(10 * 60 * 60);
    EXPECT_LT(Log::Count(Log::Level::Info) + Log::Count(Log::Level::Warning) - lines, 5);
    for (int i = 0; i < 20; ++i) AdsController::AddGameOverTimes();
    Run(60);
    EXPECT_EQ(shown + banners, 0);
    EXPECT_TRUE(AdsController::CanShowIncentivizedAd());
    Mediation::OnInterstitialShowed.Remove(this);
    Mediation::OnBannerRequest.Remove(this);
}

TEST_F(PackagedAdvertising, FailedLoadsAreRetried) {
    for (const ClipAnswer answer : {ClipAnswer::Fails, ClipAnswer::Never}) {
        WaitForFilm();
        ClipTestSettings::m_nextLoad = answer;
        ShowVideo();
        ASSERT_TRUE(RunUntil([] { return !Frame::IsCovered(); }, 40));
        EXPECT_FALSE(RunUntil(AdsController::CanShowIncentivizedAd, 55));
        EXPECT_TRUE(RunUntil(AdsController::CanShowIncentivizedAd, 15));
    }
}

// --- The mediation

TEST_F(Advertising, UnexpectedEventsAreIgnored) {
    WaitForFilm();
    int loaded = 0;
    Mediation::OnIncentivizedAdLoaded.Add(this, [&] { ++loaded; });
    Mediation::Instance->IncentivizedAd().b_isBeingLoaded = true;
    AdmobController::GetInstance()->onIncentivizedAdLoaded("X");
    EXPECT_EQ(loaded, 0);
    AdmobController::GetInstance()->onIncentivizedAdLoaded("");
    AdmobController::GetInstance()->onIncentivizedAdLoaded("");
    EXPECT_EQ(loaded, 1);
    Mediation::OnIncentivizedAdLoaded.Remove(this);
}

TEST(AdKinds, OnlyPostponeTheirNextTime) {
    AdKindState kind{"Video", nullptr, nullptr, Mediation::OnVideoLoaded};
    kind.UpdateNextAutoShow(0);
    EXPECT_EQ(kind.d_nextAutoShow, 180);
    for (const auto& [period, next] : {std::pair{0.0, 180.0}, {-5.0, 180.0}, {30.0, 180.0}, {200.0, 280.0}}) {
        kind.EnsureNotShowFor(80, period);
        EXPECT_EQ(kind.d_nextAutoShow, next) << period;
    }
}

// --- The banner

TEST_F(Advertising, BannersPushTheTopEdgeDown) {
    const SceneObject* edge = Scenes::FindObject("Interface/Screens/SharedTopBar/Root/Edge");
    ASSERT_TRUE(edge);
    const float before = edge->Position().y;
    EXPECT_NEAR(before, 1, 0.001f) << "the top edge: the screen is two units high";
    const auto hasMoved = [&] { return edge->Position().y < before - 0.01f; };

    // The first banner was hidden while it loaded. The next one is requested a minute later and appears when the screen
    // changes.
    Run(65 * 60);
    EXPECT_FALSE(hasMoved());
    Screens().AddViewOnTop(UIView::Settings);
    Settle();
    Screens().Back();
    ASSERT_TRUE(RunUntil(hasMoved, 6));
    const float share = AdsController::GetAdBannerHeight() / static_cast<float>(Screen::Height());
    EXPECT_GT(share, 0);
    EXPECT_NEAR(edge->Position().y, 1 - 2 * share, 0.002f);
    const SceneObject* stageTitle = Scenes::FindObject("Interface/Screens/StageGame/Front/Above/Around/PlayPlace");
    const float titleWithBanner = stageTitle->Position().y;

    Screens().AddViewOnTop(UIView::Theme);
    Run(2);
    EXPECT_FALSE(hasMoved()) << "moved back at once";
    EXPECT_NEAR(stageTitle->Position().y - titleWithBanner, 2 * share, 0.002f);
}

// The banner is requested on the title screen and arrives while another screen is open.
TEST_F(Advertising, LateBannersDontAppearOnOtherScreens) {
    const auto openAndClose = [] {
        Screens().AddViewOnTop(UIView::Settings);
        Settle();
        Screens().Back();
    };
    Run(65 * 60);
    openAndClose();
    Run(30);
    Screens().AddViewOnTop(UIView::Settings);
    Settle();
    AdsController::ShowBanner();  // normally called a minute later
    Run(5 * 60);
    EXPECT_EQ(AdsController::GetAdBannerHeight(), 0);
    Screens().Back();
    EXPECT_TRUE(RunUntil([] { return AdsController::CanShowBannerAd(); }, 6));
}

TEST(BannerSize, FollowsTheScreensHeightInInches) {
    EXPECT_EQ(BannerSize::Height(480, 1920), 150);
    EXPECT_EQ(BannerSize::Height(96, 1280), 54);
    EXPECT_EQ(BannerSize::Height(160, 400), 32);
}

}  // namespace
