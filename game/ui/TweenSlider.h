#pragma once

#include "engine/widgets/Slider.h"
#include "game/ui/UITweener.h"

#include <functional>

// Fills a progress bar one or more times: 0.5 to 3.25 continues at half and completes the bar three times, ending at a
// quarter.
class TweenSlider : public UITweener {
public:
    float from = 0, to = 0;
    bool b_setZeroWhenFull = false;        // a whole number ends empty instead of full
    std::function<void(int)> OnRoundTrip;  // called when the number of completed laps changes

    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    Ref<ProgressBar> m_bar;
    int i_lastVal = 0;
};
