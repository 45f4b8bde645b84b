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

void TestTweener::OnFrame() {
    if (!anim || !twn || twn->duration <= 0) return;
    const double cycles = Clock::RealTime() / (2 * static_cast<double>(twn->duration));
    const auto delta = static_cast<float>(cycles - std::floor(cycles));
    if (delta < f_lastDelta) {
        using TweenerExtension::TweenerUtil;
        Sequence twice;
        twice.SetTarget(this);
        for (int i = 0; i < 2; ++i) TweenerUtil::DOPlayTweenAnimation(twice, anim.Get(), "Debug", true, true, false);
    }
    f_lastDelta = delta;
}
