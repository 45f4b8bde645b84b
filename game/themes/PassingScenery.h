#pragma once

#include "engine/scene/Component.h"
#include "game/records/Range_Float.h"
#include "game/themes/EnvironmentController_Base.h"

#include <vector>

// Scenery that passes now and then: a train, a balloon, a row of cranes. Inactive in between.
class PassingScenery : public Component {
public:
    Range_Float range_wait{20, 50};                                   // seconds between two appearances
    std::vector<EnvironmentController_Base::Condition> l_conditions;  // on weather and time of day
    bool b_afterRain = false;                                         // appears once after rain, without waiting
    Ref<SceneObject> go_visit;  // the animation consists of its tweeners and those below it

    float Appear();  // starts the animation and returns its duration in seconds

    void OnEnable() override;
    void Bind(Binder& binder) override;

private:
    Routine AppearRepeatedly();
    bool CanAppear() const;
    static bool IsRaining();
};
