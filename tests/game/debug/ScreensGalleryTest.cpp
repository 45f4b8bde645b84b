#include "game/debug/ScreensGallery.h"

#include "engine/base/Log.h"
#include "game/ui/framework/GenericMenuViewBtn.h"
#include "tests/engine/widgets/WidgetFixture.h"
#include "tests/support/Allocations.h"

namespace {

class ScreensGalleryTest : public WidgetFixture {
protected:
    void SetUp() override {
        WidgetFixture::SetUp();
        Scenes::Load("Screens");
        Frames(2);
        m_controller = Scenes::FindFirst<GenericMenuViewController>();
        ASSERT_TRUE(m_controller);
        Settle();
    }
    void Settle() {
        int frames = 0;
        do Frames(1);
        while (m_controller->IsTweening() && ++frames < 300);
        EXPECT_FALSE(m_controller->IsTweening());
    }
    GenericMenuViewController* m_controller = nullptr;
};

// Each view of the scene in force opens over the title and closes again, with all its screens.
TEST_F(ScreensGalleryTest, EveryViewOpensAndCloses) {
    const int problems = Log::Count(Log::Level::Error) + Log::Count(Log::Level::Warning);
    for (const GenericMenuViewClass& view : m_controller->l_menuViewClasses) {
        m_controller->AddViewOnTop(view.menuView, true, false);
        Settle();
        EXPECT_EQ(m_controller->currentGameView(), view.menuView);
        for (const std::string& key : view.l_components) {
            const GenericMenuViewComponent* screen = m_controller->FindComponent(key);
            ASSERT_TRUE(screen) << view.menuView << " has no " << key;
            EXPECT_TRUE(screen->hasFinishedShowing() && screen->go_root->IsActiveInHierarchy()) << key;
        }
        if (m_controller->l_menuStack().size() < 2) continue;
        m_controller->RemoveViewOnTop(true);
        Settle();
        for (const std::string& key : view.l_components) {
            const GenericMenuViewComponent* screen = m_controller->FindComponent(key);
            EXPECT_EQ(screen->go_root->IsActiveSelf(), screen->isShowing()) << key;
        }
    }
    EXPECT_EQ(m_controller->currentGameView(), "Start");
    EXPECT_EQ(Log::Count(Log::Level::Error) + Log::Count(Log::Level::Warning), problems);
}

TEST_F(ScreensGalleryTest, ADialogInAHurryLeavesOnePageInSight) {
    Scenes::FindObject("Root/Screens/Title/Root/Body/Hurry")->Get<GenericMenuViewBtn>()->OnClick();
    const SceneObject* title = m_controller->FindComponent("Title")->go_root;
    const SceneObject* settings = m_controller->FindComponent("Settings")->go_root;
    for (int i = 0; i < 120; ++i) {
        Frames(1);
        EXPECT_FALSE(title->IsActiveSelf() && settings->IsActiveSelf()) << i;
    }
    EXPECT_TRUE(settings->IsActiveSelf() && m_controller->FindComponent("Popup")->go_root->IsActiveSelf());
}

TEST_F(ScreensGalleryTest, AQuietFrameTakesNoMemory) {
    Frames(30);
    const long before = Allocations::Count();
    Frames(60);
    EXPECT_EQ(Allocations::Count(), before);
}

}  // namespace
