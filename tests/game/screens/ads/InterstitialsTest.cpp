#include "engine/data/Settings.h"
#include "engine/scene/Frame.h"
#include "game/model/ads/AdsController.h"
#include "game/model/ads/adapters/AdmobController.h"
#include "game/model/player/AppConfigController.h"
#include "game/screens/ads/clips/ClipTestSettings.h"
#include "tests/game/screens/GameFixture.h"

namespace {

using Mediation = AdMediationController;

// Videos that the mediation shows by itself at intervals. The game doesn't use this feature.
class Interstitials : public GameFixture {
protected:
    void SetUp() override {
        Settings::Set("advertising.rewarded", "clips");
        Settings::Set("advertising.interstitial", "clips");
        GameFixture::SetUp();
        SkipTutorials();
        SetAdType(ADType::Interstitial);
        Wait(10);  // until one video of each kind is loaded
        m_showed = std::make_unique<EventCounter<>>(Mediation::OnInterstitialShowed);
        m_closed = std::make_unique<EventCounter<>>(Mediation::OnInterstitialClosed);
    }
    void TearDown() override {
        m_showed.reset();
        m_closed.reset();
        SetAdType(ADType::IncentivizedAd);
        GameFixture::TearDown();
        Settings::Load({});
    }
    static void SetAdType(ADType kind) {
        AppConfigController& config = *AppConfigController::GetInstance();
        config.updateAppConfig(kind, std::nullopt, std::nullopt, std::nullopt, {});
    }
    static void Wait(double seconds) { Frames(static_cast<int>(seconds * 60)); }
    static Mediation& Ads() { return *Mediation::Instance; }

    std::unique_ptr<EventCounter<>> m_showed, m_closed;
};

TEST_F(Interstitials, AppearAtIntervalsUntilStopped) {
    Ads().startAutoAd(30);
    Wait(28);
    EXPECT_FALSE(Frame::IsCovered());
    Wait(4);
    EXPECT_TRUE(Frame::IsCovered());
    Wait(20);
    EXPECT_EQ(m_showed->i_count, 1);
    EXPECT_EQ(m_closed->i_count, 1);
    Wait(150);  // the interval is 180 seconds
    EXPECT_FALSE(Frame::IsCovered());
    Wait(10);
    EXPECT_TRUE(Frame::IsCovered());

    Wait(100);
    Ads().ensureAllAutoAdsNotShownFor(200);
    Wait(190);
    EXPECT_EQ(m_showed->i_count, 2);
    Ads().stopAllAutoAds();
    Wait(300);
    EXPECT_EQ(m_showed->i_count, 2);
}

// Players who have paid to remove advertising don't get these either.
TEST_F(Interstitials, DontAppearIfAdvertisingWasRemoved) {
    PlayerData::Instance().b_remove_ads = true;
    Ads().startAutoAd(5);
    Wait(60);
    EXPECT_EQ(m_showed->i_count, 0);
}

// The failed video should have been shown at once. That must not apply to the next one, which is only loaded.
TEST_F(Interstitials, AFailedVideoDoesntShowTheNextOne) {
    SetAdType(ADType::IncentivizedAd);
    const EventCounter<> showed(Mediation::OnIncentivizedAdShowed);
    ASSERT_TRUE(AdsController::CanShowIncentivizedAd());
    ClipTestSettings::m_nextLoad = ClipAnswer::Fails;
    AdsController::ShowIncentivizedAd(nullptr, nullptr);
    Wait(40);  // the video has ended, and loading the next one has failed
    ASSERT_EQ(showed.i_count, 1);
    ClipTestSettings::m_nextLoad = ClipAnswer::Fails;
    Ads().loadAndShowIncentivizedAd(0, false);
    Wait(90);
    EXPECT_TRUE(AdsController::CanShowIncentivizedAd());
    EXPECT_EQ(showed.i_count, 1);
}

// For networks that don't pause the game and fail to report the end of their video.
TEST_F(Interstitials, AreForceClosedOnce) {
    AdNetworkController& network = *AdmobController::GetInstance();
    network.onInterstitialShowed("");
    Ads().startForceClose();
    Wait(6);
    Ads().startForceClose();  // restarts the timer
    Wait(6);
    EXPECT_EQ(m_closed->i_count, 0);
    EXPECT_FALSE(Ads().canShowFullScreenAd());
    Wait(5);
    EXPECT_EQ(m_closed->i_count, 1);
    EXPECT_TRUE(Ads().canShowFullScreenAd());

    network.onInterstitialShowed("");
    Ads().startForceClose();
    Wait(5);
    network.onInterstitialClosed("");
    Wait(10);
    EXPECT_EQ(m_closed->i_count, 2) << "the network closed it, so it isn't closed again";
}

}  // namespace
