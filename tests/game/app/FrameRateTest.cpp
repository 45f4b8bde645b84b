#include "game/app/FrameRateController.h"
#include "game/model/shell/RenderTargetController.h"

#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "game/board/TileViewController.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/support/Allocations.h"

namespace {

// A running game 20 seconds after the start, with nothing moving.
class FrameRate : public RecordFixture {
protected:
    void SetUp() override {
        RecordFixture::SetUp();
        Start().data.b_showedTutorial = true;
        m_session = &SceneObject::Make("Session").Add<GameController>();
        m_board = &SceneObject::Make("Board").Add<TileViewController>();
        SceneObject::Make("FrameRate").Add<FrameRateController>().viewController = m_board;
        m_session->Play(false);
        Frames(60);
    }
    void TearDown() override {
        Input::Reset();
        RecordFixture::TearDown();
    }
    static int Rate() {
        Frames(1);
        return Clock::TargetFrameRate();
    }
    GameController* m_session = nullptr;
    TileViewController* m_board = nullptr;
};

TEST_F(FrameRate, DropsWhenIdleAndRisesOnTouch) {
    EXPECT_EQ(Rate(), 60);  // full rate during the first seconds
    Clock::AdvanceManual(10);
    EXPECT_EQ(Rate(), 30);

    Input::HandleTouch(1, TouchPhase::Began, {100, 100});
    Input::BeginFrame();
    EXPECT_EQ(Rate(), 60);
    Input::HandleTouch(1, TouchPhase::Ended, {100, 100});
    Input::BeginFrame();
    Input::BeginFrame();
    EXPECT_EQ(Rate(), 30);

    m_board->l_activeAnimations.push_back(1);
    EXPECT_EQ(Rate(), 60);
    m_board->l_activeAnimations.clear();
    m_session->b_tutorial = true;
    EXPECT_EQ(Rate(), 60);
    m_session->b_tutorial = false;
    m_session->ChangeState(GameState::Start);
    EXPECT_EQ(Rate(), 60);
}

TEST_F(FrameRate, SavesOncePerIdlePeriod) {
    Clock::AdvanceManual(10);
    m_session->gc_score.score = 77;
    m_session->gc_save.b_pendingSave = true;
    Frames(270);  // still below 5 s, even though the first frame was long
    EXPECT_TRUE(m_session->gc_save.b_pendingSave);
    Frames(40);
    EXPECT_FALSE(m_session->gc_save.b_pendingSave);
    m_session->gc_save.b_pendingSave = true;
    Frames(400);
    EXPECT_TRUE(m_session->gc_save.b_pendingSave);

    const long before = Allocations::Count();
    SceneObject& object = *Scenes::FindObject("FrameRate");
    for (int i = 0; i < 100; ++i) object.Get<FrameRateController>()->OnFrame();
    EXPECT_EQ(Allocations::Count(), before);
}

TEST(RenderTarget, FollowsItsDivisorsAndLeavesTheWindowAlone) {
    Scenes::Clear();
    ASSERT_TRUE(Window::Open({.i_width = 1080, .i_height = 1920}));
    Window::SetSize(1080, 1920);
    DebugSettings& debug = DebugSettings::Instance();
    auto& camera = SceneObject::Make("Camera").Add<Camera>();
    auto& shown = SceneObject::Make("Shown").Add<Camera>();
    shown.SetEnabled(false);
    auto& controller = SceneObject::Make("Target").Add<RenderTargetController>();
    controller.cam_game = &camera;
    controller.cam_render = &shown;
    Frame::Run();
    EXPECT_FALSE(camera.Target());

    debug.i_textureDownscale = 2;
    Frame::Run();
    ASSERT_TRUE(camera.Target());
    EXPECT_EQ(camera.Target()->Size(), (Vec2{540, 960}));
    EXPECT_TRUE(shown.IsEnabled());
    debug.i_textureDownscale = 1;
    Frame::Run();
    EXPECT_FALSE(camera.Target());
    EXPECT_FALSE(shown.IsEnabled());
    debug.i_textureDownscale = 2;  // again, now reusing the texture
    Frame::Run();
    EXPECT_TRUE(camera.Target());
    Window::SetSize(1080, 1000);
    Frame::Run();
    EXPECT_EQ(camera.Target()->Size(), (Vec2{540, 500}));
    debug.i_textureDownscale = 1;
    Frame::Run();
    Window::SetSize(1080, 1920);
    Frame::Run();

    debug.f_resDownscale = 2;
    Frame::Run();
    EXPECT_EQ(Screen::Width(), 540);
    Window::SetSize(800, 1000);  // resized by the player: the new size is kept
    Frame::Run();
    EXPECT_EQ(Screen::WindowSize(), (Vec2{800, 1000}));
    EXPECT_EQ(Screen::Width(), 400);
    debug.f_resDownscale = 1;
    Frame::Run();
    EXPECT_EQ(Screen::Width(), 800);
    Scenes::Clear();
}

}  // namespace
