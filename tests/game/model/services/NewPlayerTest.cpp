#include "game/model/services/AppsFlyerController.h"

#include "engine/data/DateTime.h"
#include "game/model/economy/IAPController.h"
#include "game/model/services/EventRecorder.h"
#include "tests/game/model/player/RecordFixture.h"

namespace {

class NewPlayer : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        SceneObject::Make("Services").Add<AppsFlyerController>();
        EventRecorder::Clear();
        Frames(1);
    }
    // Returns to the game at this local time, `day` days after the start.
    static void ResumeAt(int day, int hour) {
        DateTime time = DateTime::Local(START_TIME).Date();
        time.i_day += day;
        time.i_hour = hour;
        Frame::ReportPause(true);
        Clock::AdvanceManual(time.LocalToUnix() - Clock::WallTime());
        Frame::ReportPause(false);
    }
    using Strings = std::vector<std::string>;
};

TEST_F(NewPlayer, ReturningOnTheSecondDayIsReported) {
    ResumeAt(0, 23);
    EXPECT_TRUE(EventRecorder::All().empty());
    ResumeAt(1, 1);
    const Strings once{"AppsFlyer af_day2_rentention day=2"};
    EXPECT_EQ(EventRecorder::All(), once);
    ResumeAt(1, 9);
    ResumeAt(2, 9);
    EXPECT_EQ(EventRecorder::All(), once);
}

TEST_F(NewPlayer, MissingTheSecondDayIsNotReported) {
    ResumeAt(2, 1);
    ResumeAt(3, 1);
    EXPECT_TRUE(EventRecorder::All().empty());
}

TEST_F(NewPlayer, PaysMoneyOrIsNotReported) {
    InAppPurchaseInfo pack;
    pack.productIdentifier = "com.example.coinPack2";
    IAPController::OnPurchaseSuccess(pack);
    EXPECT_TRUE(EventRecorder::All().empty());

    IAPController::b_costRealMoney = true;
    IAPController::OnPurchaseSuccess(pack);
    pack.productIdentifier = "itemPack1";  // missing in the price table
    IAPController::OnPurchaseSuccess(pack);
    IAPController::b_costRealMoney = false;
    EXPECT_EQ(EventRecorder::All(), Strings{"AppsFlyer af_level_achieved af_content_id=10&af_content_type=gems_2&"
                                            "af_revenue=4.5&af_currency=USD"});
}

}  // namespace
