#pragma once

#include "engine/scene/Component.h"
#include "game/records/Range_Float.h"
#include "game/themes/EnvironmentController_Base.h"

#include <vector>

// Something that comes by now and then: a train, a balloon, a row of cranes. Between two visits it is
// switched off and costs nothing.
class Visitor : public Component {
public:
    Range_Float range_wait{20, 50};                                   // seconds between two visits
    std::vector<EnvironmentController_Base::Condition> l_conditions;  // of the hour and the weather
    bool b_afterRain = false;                                         // comes once when rain has ended, without waiting
    Ref<SceneObject> go_visit;                                        // its tweeners, and those below it, are the visit

    float Visit();  // now; tells its seconds

    void OnEnable() override;
    void Bind(Binder& binder) override;

private:
    Routine ComeAndGo();
    bool MayCome() const;
    static bool IsRaining();
};
