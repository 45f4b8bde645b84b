// The prizes of a wheel: their order is saved, unusable tools are excluded, and the lists can be configured.

#include "engine/base/Log.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/model/economy/UFOWheelRewards.h"
#include "game/model/economy/WheelSettings.h"
#include "game/model/player/DraveloData.h"
#include "game/model/player/GameUtils.h"
#include "tests/game/model/player/RecordFixture.h"

namespace {

using enum UFOReward;
using Wheel = UFOWheelRewards::Wheel;

class WheelRewards : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        Start();
    }
    void TearDown() override {
        Configure("500,800,1200", "0,0,0,5,5,5,4,3,3,1");
        RecordFixture::TearDown();
    }
    static void Configure(const char* gems, const char* chances) {
        DraveloData::config["wheel_diamonds"] = gems;
        DraveloData::config["wheel_chances"] = chances;
        WheelSettings::FetchWheelConfiguration();
    }
    static bool Any(UFOReward /*tool*/) { return true; }
    static bool IsTool(UFOReward reward) {
        constexpr std::array TOOLS{Remove, Rewind, Renew, Upgrade, Swap, Shuffle};
        return std::ranges::find(TOOLS, reward) != TOOLS.end();
    }
    Wheel Draw(bool isAd, bool isStage = false, const UFOWheelRewards::CanUse& canUse = Any) const {
        return m_rewards.GetUFOWheelReward(PlayerData::Instance(), isAd, isStage, canUse);
    }
    Wheel Turn(bool isAd) const {
        Wheel wheel = Draw(isAd);
        m_rewards.Advance(PlayerData::Instance(), isAd, wheel);
        PlayerData::SaveAndWrite();
        return wheel;
    }

    UFOWheelRewards m_rewards;
};

}  // namespace

TEST_F(WheelRewards, TenFreeTurnsGiveEightTimesGemsWhateverIsRestarted) {
    int gems = 0;
    for (int i = 0; i < 10; ++i) {
        if (i == 7) Restart();
        const Wheel wheel = Turn(false);
        EXPECT_EQ(wheel.shown.size(), 5u);
        EXPECT_EQ(wheel.isGem, wheel.Prize() == gem_30 || wheel.Prize() == gem_40 || wheel.Prize() == gem_50);
        gems += wheel.isGem;
    }
    EXPECT_EQ(gems, 8);
}

TEST_F(WheelRewards, DeclinedWheelsAreRepeated) {
    for (int i = 0; i < 10; ++i) {
        const Wheel first = Draw(true), second = Draw(true);
        EXPECT_EQ(first.isGem, second.isGem);
        EXPECT_TRUE(first.isGem || first.Prize() == second.Prize());  // only the amount of gems may differ
        Turn(true);
    }
}

TEST_F(WheelRewards, OnlyUsableToolsAreOffered) {
    for (int i = 0; i < 60; ++i) {
        const Wheel wheel = Draw(false, false, [](UFOReward tool) { return tool != Rewind && tool != Remove; });
        EXPECT_TRUE(wheel.Prize() != Rewind && wheel.Prize() != Remove);
        m_rewards.Advance(PlayerData::Instance(), false, wheel);
        const Wheel none = Draw(true, true, [](UFOReward reward) { return !IsTool(reward); });
        EXPECT_FALSE(IsTool(none.Prize()));
        m_rewards.Advance(PlayerData::Instance(), true, none);
    }
    const Wheel gems = Draw(false, false, [](UFOReward) { return false; });  // gives up on tools after one full cycle
    EXPECT_TRUE(gems.isGem);
}

TEST_F(WheelRewards, StageWheelsShowTwoTools) {
    for (int i = 0; i < 40; ++i) {
        const Wheel wheel = Draw(false, true);
        ASSERT_EQ(wheel.shown.size(), 5u);
        const auto isItem = [](UFOReward reward) { return IsTool(reward); };
        EXPECT_EQ(std::ranges::count_if(wheel.shown, isItem), 2);
        EXPECT_EQ(wheel.isGem, !IsTool(wheel.Prize()));
        m_rewards.Advance(PlayerData::Instance(), false, wheel);
    }
}

TEST_F(WheelRewards, ACrowdedBoardAndTallBuildingsChangeTheWeights) {
    const auto expect = [this](bool isCrowded, int level, int renew, int swap) {
        m_rewards.OnStepMove(isCrowded, level);
        EXPECT_EQ(m_rewards.l_reward_AD_chance_real[3], renew);
        EXPECT_EQ(m_rewards.l_reward_AD_chance_real[5], swap);
    };
    expect(true, 8, 0, 5);
    expect(false, 8, 5, 5);
    m_rewards = {};
    expect(false, 13, 5, 7);
    expect(false, 13, 5, 7);
    expect(true, 13, 0, 7);
    expect(false, 13, 5, 5);
}

TEST_F(WheelRewards, InvalidListsAreIgnored) {
    const struct {
        const char *gems, *chances;
        int shown, chance;
    } CASES[]{{"600,900,1500", "0,0,0,1,2,0,0,0,0,0", 600, 1},
              {"700,900", "0,0,0,9", 600, 1},
              {"700,x,900", "0,0,0,9,9,9,9,9,9,x", 600, 1},
              {"-700,900,1500", "0,0,0,9,-9,9,9,9,9,9", 600, 1},
              {"700,900,1500,2000", "1,1,1,9,9,9,9,9,9,9", 600, 1},  // chances: gems have no weights of their own
              {"nan,900,1500", "0,0,0,9,0,0,0,0,0,0", 600, 1},       // chances: only one prize besides gems, not two
              {"", "", 600, 1}};
    SpriteWidget& sprite = SceneObject::Make("Sprite").Add<SpriteWidget>();
    Label& amount = SceneObject::Make("Amount").Add<Label>();
    for (const auto& [gems, chances, shown, chance] : CASES) {
        SCOPED_TRACE(gems);
        Configure(gems, chances);
        EXPECT_EQ(WheelSettings::gemsFromRemote[0], static_cast<float>(shown));
        EXPECT_EQ(WheelSettings::realItemchancesFromRemote[3], chance);
        GameUtils::SetWidgetByUFOReward(sprite, nullptr, gem_500, &amount, "US");
        EXPECT_EQ(amount.Text(), std::to_string(shown));
    }
}
