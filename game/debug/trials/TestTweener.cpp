/*
 * Derives a phase from the real time and starts the set "Debug" twice in one sequence whenever
 * that phase begins anew.
 */
#include "game/debug/trials/TestTweener.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/ui/TweenerUtil.h"

#include <cmath>

REGISTER_COMPONENT(TestTweener);

void TestTweener::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(anim, {.onDemand = true});
    FIELD(twn, {.onDemand = true});
}

// Plays the set twice in a row, each time that `twn` could have played twice.
void TestTweener::OnFrame() {
    // A duration of zero would make the division below fail.
    if (!anim || !twn || twn->duration <= 0) return;
    const double cycles = Clock::RealTime() / (2 * static_cast<double>(twn->duration));
    const auto phase = static_cast<float>(cycles - std::floor(cycles));
    // The phase only drops when a cycle ends. With a duration of 0.5, a cycle lasts 1 second, and
    // times 0.9 and 1.1 give 0.9 and 0.1. The initial -1 keeps the first frame from playing.
    if (phase < f_lastPhase) {
        using TweenerExtension::TweenerUtil;
        Sequence twice;
        twice.SetTarget(this);
        for (int i = 0; i < 2; ++i) TweenerUtil::DOPlayTweenAnimation(twice, anim.Get(), "Debug", true, true, false);
    }
    f_lastPhase = phase;
}
