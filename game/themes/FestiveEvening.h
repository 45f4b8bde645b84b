#pragma once

#include "engine/scene/Component.h"

class UIGradientAnimation;

// Turns the day into evening for a celebration, so that all windows light up and fireworks are visible. The interrupted
// day returns when the next game starts.
class FestiveEvening : public Component {
public:
    static inline Ref<FestiveEvening> Instance;

    float f_moment = 5.0f;    // time of day of the evening, see UIGradientAnimation
    float f_latest = 6.2f;    // between these times it is already dark, so nothing changes
    float f_duration = 1.2f;  // of the sunset, in seconds

    void Begin();
    void Skip() { f_left = 0; }  // shows the evening at once

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void End();
    void MoveTo(float moment);

    Ref<UIGradientAnimation> sky;
    bool b_isEvening = false, b_isMoving = false;
    float f_day = 0, f_from = 0, f_to = 0, f_left = 0;
};
