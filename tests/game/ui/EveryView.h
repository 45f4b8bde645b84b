#pragma once

#include "game/ui/GenericMenuViewComponent.h"
#include "tests/support/SceneFixture.h"

// Opens and closes each view that a controller defines, so new screens are tested automatically.
namespace EveryView {

inline void Settle(const GenericMenuViewController& controller) {
    constexpr int MAX_FRAMES = 600;
    int frames = 0;
    do Frame::Run();
    while ((controller.IsTweening() || controller.b_updatedViews()) && ++frames < MAX_FRAMES);
    EXPECT_FALSE(controller.IsTweening()) << controller.currentGameView() << " is still animated after the timeout";
}

inline void CheckEveryView(GenericMenuViewController& controller) {
    const std::string bottom = controller.currentGameView();
    for (const GenericMenuViewClass& view : controller.l_menuViewClasses) {
        SCOPED_TRACE(view.menuView);
        controller.AddViewOnTop(view.menuView, HIDE_PREVIOUS);
        Settle(controller);
        EXPECT_EQ(controller.currentGameView(), view.menuView);
        for (const std::string& key : view.l_components) {
            const GenericMenuViewComponent* screen = controller.FindComponent(key);
            ASSERT_TRUE(screen) << "no component " << key;
            EXPECT_TRUE(screen->hasFinishedShowing() && screen->go_root->IsActiveInHierarchy()) << key;
        }
        if (controller.l_menuStack().size() < 2) continue;
        controller.RemoveViewOnTop(true);
        Settle(controller);
        for (const std::string& key : view.l_components) {
            const GenericMenuViewComponent* screen = controller.FindComponent(key);
            EXPECT_EQ(screen->go_root->IsActiveSelf(), screen->isShowing()) << key;
        }
    }
    EXPECT_EQ(controller.currentGameView(), bottom);
}

}  // namespace EveryView
