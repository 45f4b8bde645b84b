#include "game/debug/trials/TestAnimObj.h"
#include "game/debug/trials/TestBuildFont.h"
#include "game/debug/trials/TestLabel.h"
#include "tests/support/SceneFixture.h"

namespace {

class TrialsTest : public SceneFixture {};

}  // namespace

TEST_F(TrialsTest, PointsAreVisitedForwardsAndBack) {
    std::vector<int> visited;
    for (int frame = 0; frame < 5; ++frame) visited.push_back(TestAnimObj::PingPongIndex(frame, 3));
    EXPECT_EQ(visited, (std::vector<int>{0, 1, 2, 1, 0}));
}

TEST_F(TrialsTest, GlyphsGrowByAPixelOnEachSide) {
    struct Case {
        int x;
        std::vector<int> l_columns;
    };
    for (const Case& one : {Case{5, {4, 5, 6}}, Case{0, {0, 1}}, Case{9, {8, 9}}}) {
        Image source(10, 10);
        source.At(one.x, 5)[3] = 200;
        const Image wide = TestBuildFont::Embolden(source);
        for (int y = 0; y < 10; ++y) {
            for (int x = 0; x < 10; ++x) {
                const bool isInk = y == 5 && std::ranges::count(one.l_columns, x) > 0;
                EXPECT_EQ(wide.At(x, y)[3], isInk ? 200 : 0) << one.x << ": " << x << ", " << y;
            }
        }
    }
}

TEST_F(TrialsTest, CountersArePaddedWithZeros) {
    TestLabel& counter = SceneObject::Make("Counter").Add<TestLabel>();
    counter.lbl = &SceneObject::Make("Count").Add<Label>();
    counter.lbl_else = &SceneObject::Make("Zeros").Add<Label>();
    counter.b_else = true;
    for (int i = 1; i <= 10; ++i) {
        counter.OnFrame();
        EXPECT_EQ(counter.lbl->Text(), std::to_string(i));
        EXPECT_EQ(counter.lbl_else->Text().size(), i < 10 ? 9u : 8u);
    }
    std::array<char, 10> buffer{};
    EXPECT_EQ(TestLabel::ToCharArray(0, buffer, 3), 1);
    EXPECT_EQ(TestLabel::ToCharArray(407, buffer, 0), 3);
    EXPECT_EQ(std::string(buffer.data(), 4), "4070");
}
