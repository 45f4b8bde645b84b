#include "engine/platform/Driver.h"
#include "game/model/ads/adapters/AdTTController.h"
#include "game/model/ads/adapters/ToutiaoAds.h"
#include "tests/support/SceneFixture.h"

namespace {

using Net = AdNetworkController;

// The second network reports its events by name. The adapter forwards them in this order, with an empty tag.
class SecondNetwork : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        for (const auto& [event, name] : NamedEvents()) {
            (m_adapter.*event).Add(this, [this, said = name](const std::string& tag) { s_log += said + tag + ' '; });
        }
    }
    void TearDown() override {
        for (const auto& [event, name] : NamedEvents()) (m_adapter.*event).Remove(this);
        SceneFixture::TearDown();
    }
    static std::vector<std::pair<Net::AdEvent Net::*, std::string>> NamedEvents() {
        return {{&Net::onIncentivizedAdLoaded, "loaded"},        {&Net::onIncentivizedAdFailedLoading, "failed"},
                {&Net::onIncentivizedAdShowed, "showed"},        {&Net::onIncentivizedAdAudioStarted, "loud"},
                {&Net::onIncentivizedAdCompleted, "completed"},  {&Net::onIncentivizedAdClosed, "closed"},
                {&Net::onIncentivizedAdAudioFinished, "silent"}, {&Net::onInterstitialLoaded, "i-loaded"},
                {&Net::onInterstitialFailedLoading, "i-failed"}, {&Net::onInterstitialShowed, "i-showed"},
                {&Net::onInterstitialAudioStarted, "i-loud"},    {&Net::onInterstitialClosed, "i-closed"},
                {&Net::onInterstitialAudioFinished, "i-silent"}};
    }

    AdTTController& m_adapter = *AdTTController::getInstance();
    std::string s_log;
};

TEST_F(SecondNetwork, ForwardsEventsByName) {
    SceneObject::Make("Second").Add<ToutiaoCallbackListener>();
    for (const auto& [call, told] : {std::pair{"BURewardedLoaded", "loaded "},
                                     {"BURewardedFailLoaded", "failed "},
                                     {"BURewardedOpening", "showed loud "},
                                     {"BURewardedGetEarn", "completed "},
                                     {"BURewardedClose", "closed silent "},
                                     {"BUInterstitialLoaded", "i-loaded "},
                                     {"BUInterstitialFailLoaded", "i-failed "},
                                     {"BUInterstitialOpening", "i-showed i-loud "},
                                     {"BUInterstitialClose", "i-closed i-silent "}}) {
        s_log.clear();
        Driver::Execute(std::string("call Second.ToutiaoCallbackListener.") + call + " message");
        EXPECT_EQ(s_log, told) << call;
    }
}

}  // namespace
