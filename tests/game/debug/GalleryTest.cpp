/*
 * Goes through eight pages of the gallery scene. One test checks that each page draws enough and,
 * once settled, allocates nothing. The other checks at three window sizes that labels stay on the
 * screen.
 */
#include "engine/widgets/Label.h"
#include "engine/widgets/UiCamera.h"
#include "tests/game/debug/PagesFixture.h"
#include "tests/support/Allocations.h"

namespace {

class GalleryTest : public PagesFixture {
protected:
    GalleryTest() : PagesFixture("gallery") {}
};

TEST_F(GalleryTest, EveryPageOpensAndIdleFramesDontAllocate) {
    for (int page = 0; page < 8; ++page) {
        m_pages->ShowPage(page);
        Frames(10);
        // Ten frames let the page settle; only the three after this point must do without
        // allocations.
        const long before = Allocations::Count();
        Frames(3);
        EXPECT_EQ(Allocations::Count(), before) << "page " << page;
        EXPECT_GT(CountDrawables(), 20) << "page " << page;
    }
    ExpectNoErrors();
}

// No readable text lies outside the screen.
TEST_F(GalleryTest, TextsStayOnTheScreen) {
    Frame::GetSteps().m_draw = nullptr;  // only positions are checked
    struct Size {
        int i_width, i_height;
    };
    for (const Size size : {Size{720, 1280}, {900, 900}, {1080, 2340}}) {
        Window::SetSize(size.i_width, size.i_height);
        // The screen spans -1 to 1 vertically and -aspect to aspect horizontally, so 720 by 1280
        // gives 0.5625 to each side.
        const float aspect = static_cast<float>(size.i_width) / static_cast<float>(size.i_height);
        for (int page = 0; page < 8; ++page) {
            m_pages->ShowPage(page);
            Frames(3);
            for (Label* label : Scenes::FindAll<Label>()) {
                const Rect seen = label->WorldBounds();
                // A clipping panel may hold labels beyond the edge, and an empty label has nothing
                // to read.
                if (label->Panel().Clips() || seen.width <= 0) continue;
                EXPECT_GE(seen.x, -aspect) << label->Object().Path();
                EXPECT_LE(seen.Right(), aspect) << label->Object().Path();
                EXPECT_GE(seen.y, -1) << label->Object().Path();
                EXPECT_LE(seen.Top(), 1) << label->Object().Path();
            }
        }
    }
}

}  // namespace
