#include "game/screens/economy/CurrencySystem.h"
#include "tests/game/model/player/RecordFixture.h"

namespace {

class Wallet : public RecordFixture {
protected:
    // Loads the saved state, as after a restart.
    static CurrencySystem& Open() {
        Scenes::Clear();
        return SceneObject::Make("Wallet").Add<CurrencySystem>();
    }
    static float Coins() { return CurrencySystem::CurrencyOwned(CurrencyType::Coin); }
};

TEST_F(Wallet, SavesItsContents) {
    Open();
    EXPECT_EQ(Coins(), 100) << "packaged default";
    const EventCounter changed(CurrencySystem::OnCurrencyOwnedChanged);
    CurrencySystem::AddCurrency(CurrencyType::Coin, 399.5f);
    EXPECT_FALSE(CurrencySystem::ReduceCurrency(CurrencyType::Coin, 500));
    CurrencySystem::AddCurrency(CurrencyType::Coin, 0.5f);
    EXPECT_TRUE(CurrencySystem::ReduceCurrency(CurrencyType::Coin, 500));
    EXPECT_EQ(changed.i_count, 3);
    Open();
    EXPECT_EQ(Coins(), 0);
    EXPECT_EQ(CurrencySystem::CurrencyOwned(CurrencyType::Item), 100);
}

TEST_F(Wallet, DamagedDataIsBackedUpAndReset) {
    Preferences::SetText("currencySetting.xml", "broken");
    Open();
    EXPECT_EQ(Coins(), 100);
    EXPECT_EQ(Preferences::Text("currencySetting.xml_damaged"), "broken");
}

}  // namespace
