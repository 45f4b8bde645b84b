#include "game/model/ads/AdMediationController.h"
#include "game/screens/GameComponent.h"
#include "game/screens/PopupGemComponent.h"
#include "game/screens/economy/ShopTarget.h"
#include "game/screens/root/PopupManager.h"
#include "tests/game/screens/GameFixture.h"

namespace {

// The rewards of videos, and the messages when no video is available.
class Videos : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
        Player().i_coins = 120;
        AdMediationController::Instance->b_hasVideo = true;
    }
    static PlayerData& Player() { return PlayerData::Instance(); }
    static std::string Amount() { return PopupGemComponent::Instance->lbl_gem->Text(); }
};

TEST_F(Videos, GiveGemsOncePerSecond) {
    Screens().Shop_WatchAD();
    Frames(30);
    EXPECT_EQ(Player().i_coins, 220);
    EXPECT_EQ(View(), "Popup_Gem");
    EXPECT_EQ(Amount(), "100");
    Screens().Shop_WatchAD();  // half a second after the first
    Frames(30);
    EXPECT_EQ(Player().i_coins, 220);
    Frames(12);
    Screens().Shop_WatchAD();
    Frames(30);
    EXPECT_EQ(Player().i_coins, 320);
    PressEnter();
    Settle();
    EXPECT_EQ(View(), "Start");
}

TEST_F(Videos, InterruptedOnesGiveNothing) {
    AdMediationController::Instance->b_isBrokenOff = true;
    Screens().Game_WatchAD();
    Settle();
    EXPECT_EQ(Player().i_coins, 120);
    EXPECT_EQ(View(), "Start");
}

TEST_F(Videos, GiveAHeart) {
    Player().i_heartCount = 2;
    Screens().Shop_WatchAD_ForHeart();
    Settle();
    EXPECT_EQ(Player().i_heartCount, 3);
    EXPECT_EQ(Amount(), "1");
}

TEST_F(Videos, GiveMissingGems) {
    int followed = 0;
    PopupManager::Instance->NewNotEnoughGemADPopup(80, [&followed] { ++followed; });
    Settle();
    EXPECT_EQ(Amount(), "80");
    PopupGemComponent::Instance->btn_AD->a_callback();
    PopupGemComponent::Instance->btn_AD->a_callback();
    Settle();
    EXPECT_EQ(Player().i_coins, 220);
    EXPECT_EQ(Amount(), "100") << "the received amount, not the missing one";
    EXPECT_EQ(followed, 0);
    PressEnter();
    Settle();
    EXPECT_EQ(followed, 1);
    EXPECT_EQ(View(), "Start");
}

TEST_F(Videos, MissingToolsOpenTheShop) {
    Session().Play(false);
    Settle();
    GameComponent::Instance->Game_Remove();
    Settle();
    EXPECT_EQ(View(), "Kesh_NoItemLeft");
    PressEnter();
    EXPECT_EQ(ShopTarget::TargetScroll, ShopTarget::EnumScroll::item);
    Settle();
    EXPECT_EQ(View(), "IAP");
}

}  // namespace
