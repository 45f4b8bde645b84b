#include "engine/base/Maths.h"

#include <gtest/gtest.h>

namespace {

constexpr float MAX_ERROR = 1e-4f;

float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }

TEST(Directions, SlerpKeepsToTheGreatCircle) {
    const struct {
        Vec3 v3_from, v3_to;
        float f_part;
        Vec3 v3_expected;
    } cases[] = {
        {{1, 0, 0}, {0, 2, 0}, 0, {1, 0, 0}},
        {{1, 0, 0}, {0, 2, 0}, 1, {0, 2, 0}},
        {{1, 0, 0}, {0, 1, 0}, 1.0f / 3, {std::sqrt(0.75f), 0.5f, 0}},
        {{3, 0, 0}, {3, 0, 0}, 0.5f, {3, 0, 0}},
        {{1, 0, 0}, {0, 1, 0}, 7, {0, 1, 0}},
    };
    for (const auto& c : cases)
        EXPECT_LT(Distance(Maths::Slerp(c.v3_from, c.v3_to, c.f_part), c.v3_expected), MAX_ERROR);
    // Opposite directions have no unique shortest path. Any is fine, except straight through the centre.
    for (const Vec3 from : {Vec3{0, 0, -4}, Vec3{0, 4, 0}, Vec3{2, 2, 2}}) {
        const Vec3 halfWay = Maths::Slerp(from, -from, 0.5f);
        EXPECT_NEAR(halfWay.Length(), from.Length(), MAX_ERROR);
        EXPECT_NEAR(Maths::Angle(from, halfWay), 90, 0.01f);
        EXPECT_LT(Distance(Maths::Slerp(from, -from, 1), -from), 1e-3f);
    }
}

TEST(Directions, RotationsPointInTheGivenDirection) {
    const Vec3 directions[] = {{0, 0, 1}, {0, 0, -1}, {1, 0, 0}, {0, 1, 0}, {0, -1, 0}, {-1, 2, -3}, {1, -1, 0.01f}};
    for (const Vec3 to : directions) {
        const Quat looks = Quat::LookAlong(to);
        EXPECT_LT(Distance(looks * Vec3{0, 0, 1}, to.Normalised()), MAX_ERROR);
        EXPECT_NEAR((looks * Vec3{1, 0, 0}).y, 0, MAX_ERROR) << "no roll";
        EXPECT_GE((looks * Vec3{0, 1, 0}).y, -MAX_ERROR);
        for (const Vec3 from : directions) {
            EXPECT_LT(Distance(Quat::Between(from, to) * from.Normalised(), to.Normalised()), 1e-3f);
        }
    }
}

TEST(Directions, SmallAnglesStayPrecise) {
    EXPECT_NEAR(Maths::Angle({1, 0, 0}, {1, 0.0001f, 0}), 0.00573f, 1e-5f);
    EXPECT_NEAR(Maths::Angle({0, 2, 0}, {0, -1, 0}), 180, 1e-3f);
    EXPECT_EQ(Maths::Angle({}, {1, 0, 0}), 0);
}

}  // namespace
