#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "engine/platform/Platform.h"
#include "engine/widgets/UiCamera.h"
#include "game/model/player/DraveloConfig.h"
#include "game/model/player/DraveloData.h"
#include "game/screens/Kesh_Popup_2.h"
#include "game/screens/ads/promotion/CPComponent.h"
#include "game/screens/ads/promotion/CrossPromotionGenericBtn.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "tests/game/screens/GameFixture.h"

namespace {

using Drawer = CrossPromotionViewController;
using State = Drawer::State;

// The promotion of other games within the complete game.
class OtherGames : public GameFixture {
protected:
    static Drawer& GetDrawer() { return *Drawer::GetInstance(); }
    static SceneObject* Root() { return GetDrawer().Object().Find("Fit/Root"); }
    static SceneObject* Bubble() { return GetDrawer().Object().Find("Fit/Sky/Place/Bubble"); }

    static void OpenResult(int completedGames) {
        SkipTutorials();
        PlayerData::Instance().i_completedGames = completedGames - 1;
        Session().Play(false);
        Settle();
        Session().Finish();
        Settle();
        Press(Key::Escape);
        Settle();
        Frames(60);
        ASSERT_EQ(View(), "Result");
    }
};

TEST_F(OtherGames, AppearFromTheFourthResultScreenOn) {
    OpenResult(3);
    EXPECT_FALSE(Root()->IsActiveSelf());
    Press(Key::Escape);
    Settle();

    OpenResult(4);
    EXPECT_TRUE(Root()->IsActiveSelf());
    EXPECT_EQ(GetDrawer().getCurrentState(), State::SmallCP);
    GetDrawer().clickedViewBtn(CrossPromotionViewBtnType::ToggleCP);
    Frames(30);
    EXPECT_EQ(GetDrawer().getCurrentState(), State::FullScreenCP);
    PressEnter();  // must not reach the screen below
    EXPECT_EQ(View(), "Result");
    Press(Key::Escape);
    Frames(30);
    EXPECT_EQ(GetDrawer().getCurrentState(), State::SmallCP);
    EXPECT_EQ(View(), "Result");

    GetDrawer().clickedViewBtn(CrossPromotionViewBtnType::ToggleCP);
    Frames(30);
    Screens().Result_Home();
    Settle();
    EXPECT_EQ(View(), "Start");
    EXPECT_FALSE(Root()->IsActiveSelf());
}

TEST_F(OtherGames, BubbleAppearsOncePerRun) {
    SkipTutorials();
    Settle();
    EXPECT_FALSE(Bubble()->IsActiveSelf());
    OpenResult(1);
    Press(Key::Escape);
    Settle();
    ASSERT_TRUE(Bubble()->IsActiveSelf());
    EXPECT_EQ(Bubble()->Get<CrossPromotionGenericBtn>()->currentCPUnitData.cpType, "Bubble");
    Frames(16 * 60);
    EXPECT_FALSE(Bubble()->IsActiveSelf());
    OpenResult(2);
    Press(Key::Escape);
    Settle();
    EXPECT_FALSE(Bubble()->IsActiveSelf());
}

TEST_F(OtherGames, BubbleBurstsBeforeItCoversTheChoiceToContinue) {
    SkipTutorials();
    OpenResult(1);
    Press(Key::Escape);
    Settle();
    ASSERT_TRUE(Bubble()->IsActiveSelf());
    Title().ShowCont(true);
    Frames(20);
    EXPECT_FALSE(Bubble()->IsActiveSelf());
}

TEST_F(OtherGames, BubbleStaysOutOfStages) {
    OpenResult(1);
    Screens().Result_Retry();
    Settle();
    Screens().ShowEarth(true, false, true);  // the map is locked, and leads through the title to a stage
    Settle();
    Kesh_Popup_2::Instance->Btn_OK();
    for (int i = 0; i < 60 * 5; ++i) {
        Frames(1);
        ASSERT_FALSE(Bubble()->IsActiveSelf());
    }
    EXPECT_TRUE(View() == "Game" && Session().IsLevelMode());
}

TEST_F(OtherGames, KeysStayOrLeave) {
    SkipTutorials();
    Settle();
    const auto open = [] {
        Screens().AddViewOnTop(UIView::CP_Quit);
        Settle();
        ASSERT_EQ(View(), "CP_Quit");
        ASSERT_EQ(GetDrawer().getCurrentState(), State::FullScreenCP);
    };
    open();
    Press(Key::Down);
    Settle();
    EXPECT_EQ(View(), "Start");
    EXPECT_FALSE(Root()->IsActiveSelf());

    open();
    Press(Key::Escape);
    Settle();
    EXPECT_EQ(View(), "Start");

    open();
    Press(Key::Right);
    EXPECT_EQ(GetDrawer().getCurrencyCategory(), CrossPromotionCategoryType::Games);
    PressEnter();
    EXPECT_FALSE(Platform::IsEnding());
    Press(Key::Left);
    EXPECT_EQ(GetDrawer().getCurrencyCategory(), CrossPromotionCategoryType::Feature);
    GetDrawer().clickedViewBtn(CrossPromotionViewBtnType::ToggleCP);  // also closes the screen
    Settle();
    EXPECT_EQ(View(), "Start");
}

// The configuration takes precedence. The file below appConfig is used if the configuration has no list.
TEST(PromotedGames, AreTheSameInBothPackagedDocuments) {
    CPData configured, packaged;
    ASSERT_TRUE(Json::Read(DraveloData::getConfig("cpData"), configured));
    ASSERT_TRUE(Json::Read(*Resources::Load<std::string>("appConfig/cpData"), packaged));
    EXPECT_EQ(packaged.cpUnitData.size(), 21u);
    EXPECT_EQ(Json::Write(configured), Json::Write(packaged));
    for (const CPUnitData& unit : packaged.cpUnitData) {
        for (const std::string& picture : {unit.imagePath, unit.imagePath_HD}) {
            EXPECT_TRUE(Resources::FindFile("promotion/" + picture + ".png")) << picture;
        }
    }
}

}  // namespace
