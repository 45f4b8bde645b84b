#include "engine/base/Log.h"
#include "game/debug/galleries/ScreensGallery.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "tests/engine/widgets/WidgetFixture.h"
#include "tests/game/ui/EveryView.h"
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
        EveryView::Settle(*m_controller);
    }
    GenericMenuViewController* m_controller = nullptr;
};

TEST_F(ScreensGalleryTest, EveryViewOpensAndCloses) {
    const int problems = Log::Count(Log::Level::Error) + Log::Count(Log::Level::Warning);
    EveryView::CheckEveryView(*m_controller);
    EXPECT_EQ(Log::Count(Log::Level::Error) + Log::Count(Log::Level::Warning), problems);
}

TEST_F(ScreensGalleryTest, QuickPageChangesLeaveOnePageVisible) {
    Scenes::FindObject("Root/Screens/Title/Root/Body/Hurry")->Get<GenericMenuViewBtn>()->OnClick();
    const SceneObject* title = m_controller->FindComponent("Title")->go_root;
    const SceneObject* settings = m_controller->FindComponent("Settings")->go_root;
    for (int i = 0; i < 120; ++i) {
        Frames(1);
        EXPECT_FALSE(title->IsActiveSelf() && settings->IsActiveSelf()) << i;
    }
    EXPECT_TRUE(settings->IsActiveSelf() && m_controller->FindComponent("Popup")->go_root->IsActiveSelf());
}

TEST_F(ScreensGalleryTest, IdleFramesDontAllocate) {
    Frames(30);
    const long before = Allocations::Count();
    Frames(60);
    EXPECT_EQ(Allocations::Count(), before);
}

}  // namespace
