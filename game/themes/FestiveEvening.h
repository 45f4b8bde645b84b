#pragma once

#include "engine/scene/Component.h"

class UIGradientAnimation;

// Turns the day into evening for a celebration, so that all windows light up and fireworks are visible. When the last
// celebration has ended, the night passes quickly, and the next day begins at the time at which this one was
// interrupted, but not after noon: otherwise it would become light and dark again within seconds.
class FestiveEvening : public Component {
public:
    static inline Ref<FestiveEvening> Instance;

    float f_moment = 5.0f;    // time of day of the evening, see UIGradientAnimation
    float f_latest = 6.2f;    // between these times it is already dark, so nothing changes
    float f_noon = 1;         // the latest time at which the next day begins
    float f_duration = 1.2f;  // of the sunset, in seconds
    float f_night = 2.4f;     // of the way from there to the next day, in seconds

    void Begin();  // for each celebration; call End when it is over
    void End();
    void Skip() { f_secondsLeft = 0; }  // shows the evening at once
    void BringDay();                    // without waiting for the end of the celebration

    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void MoveTo(float moment, float seconds);

    Ref<UIGradientAnimation> sky;
    int i_celebrations = 0;
    float f_sinceCelebration = 0;  // seconds since the last celebration has ended
    bool b_isEvening = false, b_isMoving = false;
    float f_interruptedMoment = 0, f_from = 0, f_to = 0, f_seconds = 1, f_secondsLeft = 0;
};
