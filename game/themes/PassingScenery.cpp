#include "game/themes/PassingScenery.h"

#include "engine/data/Binder.h"
#include "engine/scene/SceneObject.h"
#include "game/ui/UITweener.h"

#include <algorithm>

REGISTER_COMPONENT(PassingScenery);

void PassingScenery::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(range_wait);
    FIELD(l_conditions);
    FIELD(b_afterRain);
    FIELD(go_visit);
    binder.Method("Appear", this, &PassingScenery::Appear);
}

void PassingScenery::OnEnable() {
    if (!go_visit) return;
    go_visit->SetActive(false);
    StartRoutine(AppearRepeatedly(), "AppearRepeatedly");
}

Routine PassingScenery::AppearRepeatedly() {
    while (true) {
        if (b_afterRain) {
            co_await Until{IsRaining};
            co_await Until{[] { return !IsRaining(); }};
        } else {
            co_await Seconds{range_wait.Randomize(Random::Effects())};
        }
        if (!CanAppear()) continue;
        co_await Seconds{Appear()};
        go_visit->SetActive(false);
    }
}

bool PassingScenery::IsRaining() {
    const EnvironmentController_Base* environment = EnvironmentController_Base::Instance;
    return environment && environment->currentWeather == EnvironmentController_Base::Weather::Raining;
}

bool PassingScenery::CanAppear() const {
    const EnvironmentController_Base* environment = EnvironmentController_Base::Instance;
    return !environment ||
           std::ranges::all_of(l_conditions, [&](const auto& each) { return environment->MeetCondition(each); });
}

// Starts all animations and returns the duration of the longest one, ignoring those that repeat, such as wings.
float PassingScenery::Appear() {
    if (!go_visit) return 0;
    go_visit->SetActive(true);
    float seconds = 0;
    for (UITweener* tweener : go_visit->GetAllInChildren<UITweener>()) {
        tweener->ResetToBeginning();
        tweener->PlayForward();
        if (tweener->style == UITweener::Style::Once) seconds = std::max(seconds, tweener->totalDuration());
    }
    return seconds;
}
