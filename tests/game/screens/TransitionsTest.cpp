#include "game/model/economy/PriceController.h"
#include "game/screens/GameOverComponent.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/stages/KeshGiftComponent.h"
#include "game/screens/stages/KeshStageGameComponent.h"
#include "game/screens/stages/StageDirector.h"
#include "game/session/KeshLevelAimsController.h"
#include "tests/game/screens/GameFixture.h"
#include "tests/tour/FrameWatch.h"

#include "engine/draw/Renderer.h"

#include <numeric>

namespace {

// Checks the most important transitions frame by frame. `tour --motion` checks all of them.
class Transitions : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        ASSERT_TRUE(Window::Open({.i_width = 180, .i_height = 320}));
        Window::SetSize(180, 320);
        SkipTutorials();
        Settle();
    }
    void TearDown() override {
        Window::SetSize(720, 1280);
        GameFixture::TearDown();
    }
    void CheckTransition(const char* way, const std::function<void()>& step, int frames = 60) {
        SCOPED_TRACE(way);
        FrameWatch watch;
        for (int i = 0; i < 2; ++i) CheckFrame(watch);
        step();
        for (int i = 0; i < frames; ++i) CheckFrame(watch);
        for (const FrameWatch::Fault& fault : watch.Faults())
            ADD_FAILURE() << "frame " << fault.i_frame << ": " << fault.s_what;
    }

    static double Brightness() {
        Frames(1);
        Renderer::DrawFrame();
        const Window::Pixels picture = Window::ReadPixels();
        return std::accumulate(picture.l_bytes.begin(), picture.l_bytes.end(), 0.0) / double(picture.l_bytes.size());
    }

private:
    static void CheckFrame(FrameWatch& watch) {
        Frames(1);
        watch.CheckFrame();
    }
};

TEST_F(Transitions, OfAStageHaveNoGlitches) {
    KeshStageGameComponent& stage = *KeshStageGameComponent::Instance;
    CheckTransition("to the map", [] { Title().btn_stage->clicked(); });
    CheckTransition("to the card", [] { StageDirector::Instance->NextStage(1, 1); });
    CheckTransition("to the board", [&] { stage.StartStage(); }, 200);
    CheckTransition("won", [] { KeshLevelAimsController::OnSucceed(); }, 240);
    ASSERT_TRUE(stage.isSucceed);
    CheckTransition("its gift", [] { PressEnter(); }, 300);
    CheckTransition("the next one", [] { KeshGiftComponent::Instance->OnEnter(); }, 50);
    EXPECT_EQ(View(), "Kesh_StageMap");
    CheckTransition("home", [] { Press(Key::Escape); });
}

TEST_F(Transitions, OfACountryHaveNoGlitches) {
    PlayerData::Instance().UnlockTheme("FR");
    CheckTransition("to the chooser", [] { Screens().Title_Theme("FR"); });
    CheckTransition("play there", [] { PressEnter(); }, 200);
    EXPECT_EQ(View(), "Game");
}

TEST_F(Transitions, OfAGameHaveNoGlitches) {
    PlayerData::Instance().i_completedGames = 9;  // enables the drawer with other games
    CheckTransition("to the game", [] { Title().btn_sp->clicked(); }, 120);
    CheckTransition("over", [] { Session().Finish(); }, 90);
    CheckTransition("to the result", [] { Screens().FindScreen(UIView::GameOver)->OnBack(); }, 150);
    CheckTransition("the drawer up", [] { CrossPromotionViewController::GetInstance()->toggleCPPage(); });
    CheckTransition("the drawer down", [] { CrossPromotionViewController::GetInstance()->toggleCPPage(); });
    CheckTransition("home", [] { Screens().Result_Home(); }, 90);
}

TEST_F(Transitions, FromQuestionToQuestionKeepTheVeil) {
    const double title = Brightness();
    PopupManager::Instance->NewComingSoonPopup();
    Settle();
    const double veiled = Brightness();
    const double part = (title - veiled) / 3;  // tolerance, because the dialogs have different heights
    ASSERT_GT(part, 5);
    Screens().RemoveViewOnTop();
    Screens().Tip2Map();
    for (int i = 0; i < 40; ++i) ASSERT_LT(Brightness(), veiled + part) << i;
    EXPECT_EQ(View(), "Kesh_Popup_2");
}

}  // namespace
