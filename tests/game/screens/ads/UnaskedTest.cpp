#include "engine/data/Settings.h"
#include "engine/scene/Frame.h"
#include "game/model/ads/AdsController.h"
#include "game/model/ads/adapters/AdmobController.h"
#include "game/model/player/AppConfigController.h"
#include "game/screens/ads/clips/ClipOrders.h"
#include "tests/game/screens/GameFixture.h"

namespace {

using Mediation = AdMediationController;

// What the mediation does by itself when it is told to: nothing in the game tells it.
class UnaskedFilms : public GameFixture {
protected:
    void SetUp() override {
        Settings::Set("advertising.rewarded", "clips");
        Settings::Set("advertising.interstitial", "clips");
        GameFixture::SetUp();
        KnowTheGame();
        Choose(ADType::Interstitial);
        Wait(10);  // one of each kind is loaded
        m_showed = std::make_unique<Heard<>>(Mediation::OnInterstitialShowed);
        m_closed = std::make_unique<Heard<>>(Mediation::OnInterstitialClosed);
    }
    void TearDown() override {
        m_showed.reset();
        m_closed.reset();
        Choose(ADType::IncentivizedAd);
        GameFixture::TearDown();
        Settings::Load({});
    }
    static void Choose(ADType kind) {
        AppConfigController& config = *AppConfigController::GetInstance();
        config.updateAppConfig(kind, std::nullopt, std::nullopt, std::nullopt, {});
    }
    static void Wait(double seconds) { Frames(static_cast<int>(seconds * 60)); }
    static Mediation& Ads() { return *Mediation::Instance; }

    std::unique_ptr<Heard<>> m_showed, m_closed;
};

TEST_F(UnaskedFilms, ComeInTheirIntervalAndStop) {
    Ads().startAutoAd(30);
    Wait(28);
    EXPECT_FALSE(Frame::IsCovered());
    Wait(4);
    EXPECT_TRUE(Frame::IsCovered());
    Wait(20);
    EXPECT_EQ(m_showed->i_count, 1);
    EXPECT_EQ(m_closed->i_count, 1);
    Wait(150);  // 180 seconds from one to the next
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

// Who has paid for it is left alone here, too.
TEST_F(UnaskedFilms, KeepAwayFromWhoRemovedThem) {
    PlayerData::Instance().b_remove_ads = true;
    Ads().startAutoAd(5);
    Wait(60);
    EXPECT_EQ(m_showed->i_count, 0);
}

// The load that failed was to be shown at once; the next one only lies ready.
TEST_F(UnaskedFilms, AFailedOneDoesNotBringTheNextOntoTheScreen) {
    Choose(ADType::IncentivizedAd);
    const Heard<> showed(Mediation::OnIncentivizedAdShowed);
    ASSERT_TRUE(AdsController::CanShowIncentivizedAd());
    ClipOrders::m_nextLoad = ClipAnswer::Fails;
    AdsController::ShowIncentivizedAd(nullptr, nullptr);
    Wait(40);  // watched; the next load has failed
    ASSERT_EQ(showed.i_count, 1);
    ClipOrders::m_nextLoad = ClipAnswer::Fails;
    Ads().loadAndShowIncentivizedAd(0, false);
    Wait(90);
    EXPECT_TRUE(AdsController::CanShowIncentivizedAd());
    EXPECT_EQ(showed.i_count, 1);
}

// For a network that leaves the game running and forgets to say that its film has ended.
TEST_F(UnaskedFilms, AreClosedByForceOnce) {
    AdNetworkController& network = *AdmobController::GetInstance();
    network.onInterstitialShowed("");
    Ads().startForceClose();
    Wait(6);
    Ads().startForceClose();  // in place of the first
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
    EXPECT_EQ(m_closed->i_count, 2) << "it had closed by itself";
}

}  // namespace
