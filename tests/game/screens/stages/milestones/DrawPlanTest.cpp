/*
 * Checks random prize draws over many rounds, with one to eight open windows: the winner, the path
 * of the light and its speed.
 */
#include "game/session/milestones/PrizeDraw.h"

#include "engine/base/Random.h"

#include <gtest/gtest.h>

#include <numeric>
#include <set>

namespace {

TEST(DrawPlanTest, TheLightVisitsAllOpenWindows) {
    Random::SeedAll(1);
    int last = -1;
    for (int round = 0; round < 2000; ++round) {
        const int count = 1 + round % 8;
        std::vector<int> open(static_cast<size_t>(count));
        // The open windows are the last `count` of eight: in round 1, count is 2 and they are 6
        // and 7.
        std::iota(open.begin(), open.end(), 8 - count);
        const PrizeDraw plan = PrizeDraw::Make(open, last);
        const std::vector<int>& lights = plan.l_lights;
        EXPECT_TRUE(std::ranges::find(open, plan.i_wonWindow) != open.end());
        if (count == 1) {
            EXPECT_TRUE(lights.empty());
            continue;
        }
        const size_t least = count == 2 ? 3 : 10, most = count == 2 ? 4 : 14;
        EXPECT_TRUE(lights.size() >= least && lights.size() <= most) << count << ": " << lights.size();
        // The first `count` lights are all different, so each open window is lit before one
        // repeats.
        EXPECT_EQ(std::set<int>(lights.begin(), lights.begin() + count).size(), open.size());
        EXPECT_EQ(std::ranges::adjacent_find(lights), lights.end());
        EXPECT_TRUE(plan.f_secondsPerLight >= 0.149f && plan.f_secondsPerLight <= 0.201f);
    }
}

}  // namespace
