#include "game/board/BoardFit.h"

#include "engine/platform/Window.h"
#include "engine/widgets/UiRoot.h"
#include "engine/widgets/Widget.h"
#include "tests/support/SceneFixture.h"

namespace {

// A root of 1280 units with a board, and the area that the screens leave free for it.
class BoardFitTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        ASSERT_TRUE(Window::Open({.i_width = 720, .i_height = 1280}));
        Window::SetSize(720, 1280);
        SceneObject& root = SceneObject::Make("Root");
        root.Add<UiRoot>().SetHeight(1280);
        m_freeArea = &SceneObject::Make("Free", &root);
        m_board = &SceneObject::Make("Board", &root);
        m_fit = &m_board->Add<BoardFit>();
    }
    void SetFreeArea(const Rect& area) const {
        auto* widget = m_freeArea->Get<Widget>();
        if (!widget) {
            widget = &m_freeArea->Add<Widget>();
            m_freeArea->Add<BoardArea>();
        }
        widget->SetSize(static_cast<int>(area.width), static_cast<int>(area.height));
        m_freeArea->SetLocalPosition(area.Centre());
        Frames(1);
    }
    SceneObject *m_freeArea = nullptr, *m_board = nullptr;
    BoardFit* m_fit = nullptr;
};

TEST_F(BoardFitTest, FillsItsAreaAndStaysWithin) {
    Frames(1);
    EXPECT_NEAR(m_board->LocalScale().x, 1, 1e-4f);  // the reference phone
    EXPECT_EQ(Vec2(m_board->LocalPosition()), Vec2());

    for (const Rect& area :
         {Rect{-360, -380, 720, 620}, {-900, -600, 1800, 1200}, {-900, -600, 800, 1200}, {0, 100, 300, 300}}) {
        SetFreeArea(area);
        const float scale = m_board->LocalScale().x;
        const Vec2 place = Vec2(m_board->LocalPosition());
        const Rect& board = m_fit->m_boardArea;
        EXPECT_GE(place.x + board.x * scale, area.x - 0.1f);
        EXPECT_LE(place.x + board.Right() * scale, area.Right() + 0.1f);
        EXPECT_GE(place.y + board.y * scale, area.y - 0.1f);
        EXPECT_LE(place.y + board.Top() * scale, area.Top() + 0.1f);
        EXPECT_NEAR(std::max(board.width * scale / area.width, board.height * scale / area.height), 1, 1e-3f);
    }
}

TEST_F(BoardFitTest, MakesRoomForAPlateInTheCornerOfWideWindows) {
    Window::SetSize(1280, 720);
    const Rect area{-900, -600, 1800, 1200};
    SetFreeArea(area);
    const float fullScale = m_board->LocalScale().x;
    SceneObject& plate = SceneObject::Make("Plate", m_board->Parent());
    plate.SetLocalPosition(Vec2{700, -400});
    plate.Add<Widget>().SetSize(400, 400);
    plate.Add<BesideBoard>();
    constexpr int UNTIL_IT_RESTS = 120;
    Frames(UNTIL_IT_RESTS);
    const Vec2 corner = m_board->PointToLocal(plate.PointToWorld(Vec2{-200, 200}));
    EXPECT_GE(std::abs(corner.x) / 320 + std::abs(corner.y + 40) / 160, 1) << "covers a cell";
    EXPECT_GT(m_board->LocalScale().x, 0.7f * fullScale);

    plate.SetActive(false);
    Frames(UNTIL_IT_RESTS);
    EXPECT_EQ(m_board->LocalScale().x, fullScale);
}

}  // namespace
