#include "tests/game/rules/RulesFixture.h"

using enum MoveDirection;

class SlideTest : public RulesFixture {};

TEST_F(SlideTest, EachBoardBecomesWhatTheRulesSay) {
    struct Case {
        const char* why;
        const char* before;
        MoveDirection direction;
        const char* after;
    };
    const Case cases[] = {
        {"a merged tile does not merge again", "2 . . . / 1 . . . / 1 . . . / . . . .", UP,
         "2 . . . / 2 . . . / . . . . / . . . ."},
        {"only the pair merges", "4 . . . / 2 . . . / 2 . . . / . . . .", UP, "4 . . . / 3 . . . / . . . . / . . . ."},
        {"pairs are made from the far edge", "2 . . . / 2 . . . / 2 . . . / . . . .", DOWN,
         ". . . . / . . . . / 2 . . . / 3 . . ."},
        {"rows slide right", "1 . 1 2 / . 3 . . / . . . . / 1 2 3 4", RIGHT, ". . 2 2 / . . . 3 / . . . . / 1 2 3 4"},
        {"strong stones make a diamond", ". . . . / . . . . / . . . . / . s12 . s8", LEFT,
         ". . . . / . . . . / . . . . / D . . ."},
        {"weak stones add up", ". . . . / . . . . / . . . . / s5 s5 . 1", LEFT,
         ". . . . / . . . . / . . . . / s10 1 . ."},
        {"diamonds and bombs only slide", ". D . D / . B . B / . s3 2 . / . . . .", LEFT,
         "D D . . / B B . . / s3 2 . . / . . . ."},
        {"unequal top buildings merge", ". . . . / . . . . / . . . . / 16 17 . .", LEFT,
         ". . . . / . . . . / . . . . / 18 . . ."},
        {"below the top they don't", ". . . . / . . . . / . . . . / 15 16 . .", LEFT,
         ". . . . / . . . . / . . . . / 15 16 . ."},
        {"no tile rests in a hole", "5 . . . / # . . . / 3 . . . / . . . .", UP,
         "5 . . . / # . . . / 3 . . . / . . . ."},
        {"but tiles merge across it", "3 . . . / # . . . / 3 . . . / . . . .", UP,
         "4 . . . / # . . . / . . . . / . . . ."},
        {"a hole at the edge, and another behind it", "# . . . / # . . . / . . . . / 3 . . .", UP,
         "# . . . / # . . . / 3 . . . / . . . ."},
        {"behind a merge lies a hole", "3 . . . / # . . . / 3 . . . / 1 . . .", UP,
         "4 . . . / # . . . / 1 . . . / . . . ."},
        {"a fixed tile stops the others", ". . . . / . . . . / . . . . / . x3 3 3", LEFT,
         ". . . . / . . . . / . . . . / . x3 4 ."},
        {"an empty frozen cell takes a tile", ". . . . / . . . . / . . . . / ~. . 3 .", LEFT,
         ". . . . / . . . . / . . . . / ~3 . . ."},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.why);
        Set(c.before);
        const std::string before = Board();
        const bool moved = Swipe(c.direction);
        EXPECT_EQ(Board(), c.after);
        EXPECT_EQ(moved, before != c.after);
        EXPECT_EQ(m_arg._moves.empty(), !moved);
        EXPECT_EQ(m_arg._movedCol.empty() && m_arg._movedRow.empty(), !moved);
    }
}

TEST_F(SlideTest, MovesAreRecordedInOrder) {
    Set("2 . . . / 2 . . . / 2 . . . / 2 . . .");
    const std::string top = IDAt(0, 3), upper = IDAt(0, 2), lower = IDAt(0, 1), bottom = IDAt(0, 0);
    ASSERT_TRUE(Swipe(UP));
    EXPECT_EQ(Board(), "3 . . . / 3 . . . / . . . . / . . . .");

    ASSERT_EQ(m_arg._moves.size(), 3u);
    const MoveEventInfo &first = m_arg._moves[0], &slide = m_arg._moves[1], &second = m_arg._moves[2];
    EXPECT_TRUE(first.IsMerge());
    EXPECT_EQ(first.ID, upper);
    EXPECT_EQ(first.toID, top);
    EXPECT_EQ(first.toLevel, 3);
    EXPECT_FALSE(slide.b_merged);
    EXPECT_EQ(slide.ID, lower);
    EXPECT_EQ(slide.fromY, 1);
    EXPECT_EQ(slide.toY, 2);
    EXPECT_TRUE(second.IsMerge());
    EXPECT_EQ(second.ID, bottom);
    EXPECT_EQ(second.toID, lower) << "merges with the tile that has just moved there";
    EXPECT_EQ(IDAt(0, 3), upper) << "the moving tile keeps its id";
    EXPECT_EQ(IDAt(0, 2), bottom);
    EXPECT_EQ(m_arg._movedCol, std::vector<int>{0});
    EXPECT_TRUE(m_arg._movedRow.empty());
    EXPECT_EQ(m_session.i_score, 20);
}

TEST_F(SlideTest, IceBreaksLayerByLayerInStageMode) {
    m_session.m_mode = GameMode::Level;
    Set("~~3 . . . / . . . . / 3 . . . / 3 . . .");
    ASSERT_TRUE(Swipe(UP));
    EXPECT_TRUE(m_arg._moves[0].b_Freeze);
    EXPECT_EQ(Board(), "~3 . . . / 3 . . . / . . . . / . . . .");
    ASSERT_TRUE(Swipe(UP));
    EXPECT_TRUE(m_arg._moves[0].b_Freeze);
    EXPECT_EQ(Board(), "3 . . . / . . . . / . . . . / . . . .") << "an ordinary tile after the last layer has broken";

    Set("~3 . . . / 3 . . . / . . . . / . . . .");
    m_session.m_mode = GameMode::Normal;
    ASSERT_TRUE(Swipe(UP));
    EXPECT_EQ(Board(), "~3 . . . / . . . . / . . . . / . . . .") << "ice doesn't break outside stages";
}

TEST_F(SlideTest, StageMergesAreReported) {
    struct Host : HeadlessBoardHost {
        std::vector<std::string> l_reports;
        Vec3 TilePosition(int x, int y) override { return {float(x), float(y)}; }
        void ReportStageMerge(int level, bool wasFrozen, Vec3 at) override {
            l_reports.push_back(fmt::format("{} {} {},{}", level, wasFrozen, at.x, at.y));
        }
    } host;
    m_rules.SetHost(&host);
    Set("~3 . . . / 3 . . . / . . . . / . . 2 2");
    Swipe(LEFT);
    EXPECT_TRUE(host.l_reports.empty()) << "no reports outside stages";
    m_session.m_mode = GameMode::Level;
    Set("~3 . . . / 3 . . . / . . 2 . / . . 2 .");
    Swipe(UP);
    EXPECT_EQ(host.l_reports, (std::vector<std::string>{"3 true 0,3", "3 false 2,3"}));
}

TEST_F(SlideTest, TheGameIsOverWhenNoSwipeMovesAnything) {
    struct Case {
        const char* board;
        bool isStage, isOver;
    };
    const Case cases[] = {
        {"1 2 1 2 / 2 1 2 1 / 1 2 1 2 / 2 1 2 1", false, true},
        {"1 2 1 2 / 2 1 2 1 / 1 2 1 2 / 2 1 2 .", false, false},
        {"1 2 1 2 / 2 1 2 1 / 1 2 s3 s9 / 2 1 2 1", false, false},
        {"1 2 1 2 / 2 1 2 1 / 1 2 16 17 / 2 1 2 1", false, false},
        {"1 2 1 2 / 2 1 2 1 / 1 2 15 16 / 2 1 2 1", false, true},
        {"1 2 1 2 / 2 1 2 1 / 1 2 D D / 2 1 2 1", false, true},
        {"1 2 1 2 / 2 1 2 1 / 1 2 ~5 5 / 2 1 2 1", true, false},
        {"1 2 1 2 / 2 1 2 1 / 1 2 ~5 ~5 / 2 1 2 1", true, true},
        {"1 2 1 2 / 4 # 2 1 / 1 5 1 2 / 2 1 2 1", true, true},
        {"1 2 1 2 / 2 . 2 1 / 1 5 1 2 / 2 1 2 1", true, false},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.board);
        m_session.m_mode = c.isStage ? GameMode::Level : GameMode::Normal;
        Set(c.board);
        EXPECT_EQ(m_rules.IsGameOver(Map()), c.isOver);
        m_session.b_success = true;
        EXPECT_FALSE(m_rules.IsGameOver(Map())) << "a won stage can't be lost";
        m_session.b_success = false;
    }
}

TEST_F(SlideTest, AnUnknownDirectionChangesNothing) {
    Set("1 . . . / . . . . / . . . . / . . . 1");
    for (const int direction : {-1, 4}) {
        EXPECT_FALSE(Swipe(static_cast<MoveDirection>(direction)));
        EXPECT_FALSE(GC::GC_TileMap::IsMovable(Map(), static_cast<MoveDirection>(direction)));
        EXPECT_EQ(Board(), "1 . . . / . . . . / . . . . / . . . 1");
    }
}
