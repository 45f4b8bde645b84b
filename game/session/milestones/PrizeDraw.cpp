/*
 * Decides a whole draw before it is shown: the sequence of lights, their pace and the winning
 * window. At least one window must be open.
 */
#include "game/session/milestones/PrizeDraw.h"

#include "engine/base/Random.h"
#include "game/rules/random/Picks.h"

namespace {

// Needs two or more windows: with one, the loop would never find a light that differs from the
// last.
std::vector<int> PlanLights(const std::vector<int>& open) {
    const int count = static_cast<int>(open.size());
    Random& chance = Random::Shared();
    std::vector<int> lights = Tarvik::Utils::RandomSortList(open);
    // Two windows give 3 or 4 lights, three or more give 10 to 14.
    const size_t whole =
        lights.size() + static_cast<size_t>(count < 3 ? 1 + chance.Int(0, 2) : 10 - count + chance.Int(0, 5));
    while (lights.size() < whole) {
        // Picks among the first `count` entries, which hold each open window once.
        const int next = lights[static_cast<size_t>(chance.Int(0, count))];
        if (next != lights.back()) lights.push_back(next);
    }
    return lights;
}

}  // namespace

PrizeDraw PrizeDraw::Make(const std::vector<int>& open, int& last) {
    PrizeDraw plan;
    Random& chance = Random::Shared();
    const int count = static_cast<int>(open.size());
    if (count > 1) {
        plan.l_lights = PlanLights(open);
        plan.f_secondsPerLight = std::nearbyint(chance.Float(0.15f, 0.2f) * 100) / 100;
        last = plan.l_lights.back();
    }
    int won = chance.Int(0, count);
    while (count > 1 && won == last) won = chance.Int(0, count);
    plan.i_wonWindow = open[static_cast<size_t>(won)];
    return plan;
}
