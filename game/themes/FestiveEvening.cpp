#include "game/themes/FestiveEvening.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/model/player/PlayerData.h"
#include "game/themes/UIGradientAnimation.h"

REGISTER_COMPONENT(FestiveEvening);

void FestiveEvening::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(sky);
    FIELD(f_moment);
    FIELD(f_latest);
    FIELD(f_noon);
    FIELD(f_duration);
    FIELD(f_night);
}

void FestiveEvening::OnCreate() { Instance = this; }

void FestiveEvening::Begin() {
    ++i_celebrations;
    if (!sky || sky->tints.size() < 2 || b_isEvening) return;
    b_isEvening = true;
    if (!b_isMoving) f_interruptedMoment = sky->current;  // otherwise this day hasn't returned yet
    MoveTo(f_interruptedMoment > f_moment && f_interruptedMoment < f_latest ? f_interruptedMoment : f_moment,
           f_duration);
}

void FestiveEvening::End() {
    i_celebrations = std::max(i_celebrations - 1, 0);
    f_sinceCelebration = 0;
}

// Time only goes forward: past midnight, then into the morning.
void FestiveEvening::BringDay() {
    if (!std::exchange(b_isEvening, false)) return;
    const float day = static_cast<float>(sky->tints.size()) - 1;
    MoveTo(f_interruptedMoment < f_to ? std::min(f_interruptedMoment, f_noon) + day : f_interruptedMoment, f_night);
}

void FestiveEvening::MoveTo(float moment, float seconds) {
    f_from = sky->current;
    f_to = moment;
    f_seconds = f_secondsLeft = seconds;
    b_isMoving = true;
}

void FestiveEvening::OnFrame() {
    if (!sky || !b_isMoving) return;
    // The next page may continue the celebration.
    constexpr float PAGE_CHANGE_SECONDS = 0.3f;
    if (b_isEvening && i_celebrations == 0 && (f_sinceCelebration += Clock::FrameTime()) > PAGE_CHANGE_SECONDS)
        BringDay();
    // Each step repaints the whole picture, so there are fewer at normal quality.
    constexpr float LONG_STEP_SECONDS = 0.05f;
    f_secondsLeft = std::max(f_secondsLeft - Clock::FrameTime(), 0.0f);
    const float left = PlayerData::Instance().b_quality()
                           ? f_secondsLeft
                           : std::ceil(f_secondsLeft / LONG_STEP_SECONDS) * LONG_STEP_SECONDS;
    const float way = std::max(1 - left / f_seconds, 0.0f);
    // The night passes quickly, so that a new game begins in the light.
    const float eased = b_isEvening ? Maths::SmoothStep(way) : 1 - (1 - way) * (1 - way);
    const float moment = std::lerp(f_from, f_to, eased);
    sky->SetIndex(std::fmod(moment, static_cast<float>(sky->tints.size()) - 1));
    if (f_secondsLeft == 0 && !b_isEvening) b_isMoving = false;
}
