#pragma once

#include "engine/widgets/Slider.h"
#include "game/ui/UITweener.h"

#include <functional>

// Fills a progress bar over one or more laps: 0.5 to 3.25 fills it three times and a quarter.
class TweenSlider : public UITweener {
public:
    float from = 0, to = 0;
    bool b_setZeroWhenFull = false;        // ends empty, not full, on a whole number
    std::function<void(int)> OnRoundTrip;  // each new number of whole laps

    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    Ref<ProgressBar> m_bar;
    int i_lastVal = 0;
};
