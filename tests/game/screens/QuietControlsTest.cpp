#include "engine/draw/Renderer.h"
#include "engine/platform/Driver.h"
#include "engine/widgets/Label.h"
#include "game/board/InputController.h"
#include "game/screens/BoardFocus.h"
#include "game/screens/GameComponent.h"
#include "game/screens/economy/UfoController.h"
#include "game/screens/root/HintManager.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class QuietControls : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        StartGame();
        SetBoard("0,0,0,0/0,0,0,0/0,0,0,0/1,0,0,0");
        Frames(60);
        f_atRest = Alpha();
    }
    static SceneObject& Button(const std::string& path) {
        return *Scenes::FindObject("Interface/Screens/Top/Root/Body/Row/" + path);
    }
    static SceneObject& Settings() { return Button("Corner/Settings/Settings"); }
    static float Alpha() { return Settings().Get<Widget>()->Alpha(); }
    static void SwipeOften() {
        for (int i = 0; i < 8; ++i) {
            InputController::Instance->Swipe(static_cast<MoveDirection>(i % 4));
            Frames(30);
        }
    }

    float f_atRest = 0;
};

TEST_F(QuietControls, FadeWhileThePlayerSwipes) {
    SwipeOften();
    const float faded = Alpha();
    EXPECT_LT(faded, f_atRest * 0.7f);
    Frames(60 * 5);
    EXPECT_EQ(Alpha(), faded) << "the player is only thinking";
    Frames(60 * 4);
    EXPECT_GT(Alpha(), faded);
    EXPECT_LT(Alpha(), f_atRest) << "they return slowly";
    Frames(60 * 6);
    EXPECT_GE(Alpha(), f_atRest) << "higher in the evening";
}

TEST_F(QuietControls, ReturnWhenTheyAreNeeded) {
    SwipeOften();
    Input::MoveMouse({100, 100});
    Frames(30);
    EXPECT_EQ(Alpha(), f_atRest) << "the mouse has moved";

    SwipeOften();
    UIController::Instance->Game_Home();
    Frames(30);
    EXPECT_GE(Alpha(), f_atRest) << "another screen is open";
}

// 21 for black on white. Compares the pixel that the text changes most with what is behind it.
float ContrastOf(Label& text) {
    const auto luminance = [](const uint8_t* pixel) {
        const auto linear = [](uint8_t value) { return std::pow(static_cast<float>(value) / 255, 2.2f); };
        return 0.2126f * linear(pixel[0]) + 0.7152f * linear(pixel[1]) + 0.0722f * linear(pixel[2]);
    };
    const auto draw = [] {
        Renderer::DrawFrame();
        return Window::ReadPixels().l_bytes;
    };
    const std::vector<uint8_t> with = draw();
    const float alpha = text.Alpha();
    text.SetAlpha(0);
    const std::vector<uint8_t> without = draw();
    text.SetAlpha(alpha);
    float contrast = 1;
    for (size_t i = 0; i < with.size(); i += 4) {
        const float one = luminance(&with[i]), other = luminance(&without[i]);
        contrast = std::max(contrast, (std::max(one, other) + 0.05f) / (std::min(one, other) + 0.05f));
    }
    return contrast;
}

TEST_F(QuietControls, SmallTextsAreReadableByDayAndAtNight) {
    constexpr float MIN_CONTRAST = 4.5f;
    ASSERT_TRUE(Window::Open({.i_width = 720, .i_height = 1280}));
    for (const int hour : {1, 5}) {
        Driver::Execute(fmt::format("call SP/World/Root/Sky.UIGradientAnimation.SetIndex {}", hour));
        Frames(60);
        for (const char* path : {"Interface/Screens/SharedTopBar/Root/Body/Strip/Hearts/Time",
                                 "Interface/Screens/SharedTopBar/Root/Body/Strip/Gems/Text",
                                 "SP/ThemeScreens/Screens/Game/Root/Head/Numbers/Score/Text",
                                 "SP/ThemeScreens/Screens/Game/Root/Head/Numbers/Score/Best",
                                 "SP/ThemeScreens/Screens/Game/Root/Foot/Corners/Milestones/Plate/Target1/Text"}) {
            EXPECT_GE(ContrastOf(*Scenes::FindObject(path)->Get<Label>()), MIN_CONTRAST) << path << " at " << hour;
        }
    }
}

// Its finger points at the sky, not at a control.
TEST_F(QuietControls, StayFadedDuringAndAfterASaucer) {
    PlayerData::Instance().l_theme = {{.s_key = "US", .i_hLevel = 20}};  // no notice of a new building
    SwipeOften();
    Frames(60);
    UfoController& saucer = *UfoController::Instance;
    saucer.ShowUFO();
    Frames(1);
    ASSERT_TRUE(saucer.go_finger->IsShown());
    while (saucer.IsFlying()) {
        SwipeOften();
        EXPECT_EQ(BoardFocus::Instance->Level(), 1);
    }
    EXPECT_FALSE(saucer.go_finger->IsShown());
    SwipeOften();
    EXPECT_EQ(BoardFocus::Instance->Level(), 1);
}

TEST_F(QuietControls, CountersAreNormalInTheShop) {
    const auto* gems = Scenes::FindObject("Interface/Screens/SharedTopBar/Root/Body/Strip/Gems")->Get<Widget>();
    EXPECT_LT(gems->Alpha(), 1);
    Screens().AddViewOnTop(UIView::IAP);
    Frames(60);
    EXPECT_EQ(gems->Alpha(), 1);
}

TEST_F(QuietControls, StayFadedWhileTheMouseSwipes) {
    for (int i = 0; i < 10; ++i) {
        for (const bool down : {true, false}) {
            Input::MoveMouse(down ? Vec2{300, 500} : Vec2{420, 580});
            Frames(2);
            Input::Press(MouseButton::Primary, down);
            Frames(15);
        }
    }
    EXPECT_LT(Alpha(), f_atRest * 0.7f);
    Input::MoveMouse(InputCommands::locate(Settings().Path()));
    Frames(30);
    EXPECT_EQ(Alpha(), f_atRest);
}

TEST_F(QuietControls, ReactWhileFaded) {
    SwipeOften();
    Tap(*Settings().Get<GenericMenuViewBtn>());
    Settle();
    EXPECT_EQ(View(), "Settings");
}

TEST_F(QuietControls, ToolsGiveWayOnlyToQuestionsBesideTheBoard) {
    const auto* tools = GameComponent::Instance->go_root->Find("Foot/Tools")->Get<Widget>();
    const auto alphaBelow = [&](UIView view) {
        Screens().AddViewOnTop(view);
        Frames(60);
        const float alpha = tools->Alpha();
        Screens().RemoveAllViews(view);
        Frames(60);
        return alpha;
    };
    EXPECT_EQ(alphaBelow(UIView::Reorder_Building), 0);
    EXPECT_EQ(alphaBelow(UIView::Kesh_NewAchiLastChance), 0);
    EXPECT_GT(alphaBelow(UIView::Settings), 0.5f);
}

TEST_F(QuietControls, ThePresentSwaysOnlyOnTheTitle) {
    SceneObject& box = Button("Second/Place/Table/Daily/Box");
    const auto sways = [&] {
        for (int i = 0; i < 60 * 5; ++i) {
            Frames(1);
            if (std::abs(box.LocalEuler().z) > 1) return true;
        }
        return false;
    };
    EXPECT_FALSE(sways());
    UIController::Instance->Game_Home();
    Frames(60);
    EXPECT_TRUE(sways());
}

TEST_F(QuietControls, ButtonsOfTheTitleAppearTogetherWithIt) {
    UIController::Instance->Game_Home();
    Frames(30);
    EXPECT_TRUE(Button("Ways/Doors/SignIn").IsActiveSelf());
    EXPECT_EQ(Button("Ways/Doors/SignIn").LocalScale().x, 1);
}

TEST_F(QuietControls, NewButtonsAppearOneAfterTheOther) {
    SceneObject &first = Button("Ways/Doors/Achievements"), &second = Button("Ways/Doors/Shop");
    for (SceneObject* button : {&first, &second}) button->SetActive(false);
    Frames(2);
    for (SceneObject* button : {&first, &second}) button->SetActive(true);
    Frames(80);
    EXPECT_EQ(first.LocalScale().x, 1);
    EXPECT_LT(second.LocalScale().x, 0.1f);
    Frames(60);
    EXPECT_EQ(second.LocalScale().x, 1);
}

}  // namespace
