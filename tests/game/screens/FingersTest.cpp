#include "engine/platform/Window.h"
#include "engine/widgets/Collider.h"
#include "game/screens/SettingsComponent.h"
#include "game/ui/LayoutAdapters.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class Fingers : public GameFixture, public testing::WithParamInterface<std::pair<int, int>> {};

INSTANTIATE_TEST_SUITE_P(Windows, Fingers, testing::Values(std::pair{720, 1280}, std::pair{768, 1024}));

// Dialogs shrink on low screens, but their buttons must stay large enough for a finger.
TEST_P(Fingers, EveryButtonIsLargeEnough) {
    constexpr float MIN_BUTTON_SIZE = 88;
    ASSERT_TRUE(Window::Open({.i_width = 720, .i_height = 1280}));
    Window::SetSize(GetParam().first, GetParam().second);
    Frames(5);
    for (FitHeight* sheet : Scenes::FindAll<FitHeight>(true)) sheet->Fit();  // normally called when the dialog opens
    int buttons = 0;
    for (const GenericMenuViewBtn* button : Scenes::FindAll<GenericMenuViewBtn>(true)) {
        const auto* collider = button->Object().Get<Collider>();
        if (!collider) continue;
        ++buttons;
        const Rect area = collider->Area();
        const auto* sheet = button->Object().GetInParents<FitHeight>();
        const float scale = sheet ? sheet->Object().LocalScale().x : 1;
        EXPECT_GE(std::min(area.width, area.height) * scale, MIN_BUTTON_SIZE - 0.5f) << button->Object().Path();
    }
    EXPECT_GT(buttons, 50);
    Window::SetSize(720, 1280);
}

class QuickFingers : public GameFixture {};

// On a double tap, the second tap must not press a button of the dialog that is just opening.
TEST_F(QuickFingers, DontPressOpeningDialogs) {
    Screens().AddViewOnTop(UIView::Settings);
    const auto& settings = dynamic_cast<SettingsComponent&>(*Screens().FindScreen(UIView::Settings));
    while (!settings.go_root->IsActiveInHierarchy()) Frames(1);
    Frames(2);
    Tap(*settings.btn_close);
    Settle();
    EXPECT_EQ(View(), "Settings");
    Tap(*settings.btn_close);
    Settle();
    EXPECT_EQ(View(), "Start");
}

}  // namespace
