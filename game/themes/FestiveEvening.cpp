#include "game/themes/FestiveEvening.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/model/player/PlayerData.h"
#include "game/session/GameController.h"
#include "game/themes/UIGradientAnimation.h"

REGISTER_COMPONENT(FestiveEvening);

void FestiveEvening::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(sky);
    FIELD(f_moment);
    FIELD(f_latest);
    FIELD(f_duration);
}

void FestiveEvening::OnCreate() {
    Instance = this;
    Listen(GameController::OnGameStart_New, &FestiveEvening::End);
    Listen(GameController::OnGameStart_LoadFromProgress, &FestiveEvening::End);
}

void FestiveEvening::Begin() {
    if (!sky || b_isEvening) return;
    b_isEvening = true;
    f_day = sky->current;
    MoveTo(f_day > f_moment && f_day < f_latest ? f_day : f_moment);
}

void FestiveEvening::End() {
    if (std::exchange(b_isEvening, false)) MoveTo(f_day);
}

void FestiveEvening::MoveTo(float moment) {
    f_from = sky->current;
    f_to = moment;
    f_left = f_duration;
    b_isMoving = true;
}

// The evening lasts as long as the celebration; afterwards time goes on by itself.
void FestiveEvening::OnFrame() {
    if (!sky || !b_isMoving) return;
    // Each step repaints the whole picture, so there are fewer at normal quality.
    constexpr float LONG_STEP = 0.15f;
    f_left = std::max(f_left - Clock::FrameTime(), 0.0f);
    const float left = PlayerData::Instance().b_quality() ? f_left : std::ceil(f_left / LONG_STEP) * LONG_STEP;
    const float way = std::max(1 - left / f_duration, 0.0f);
    sky->SetIndex(std::lerp(f_from, f_to, way * way * (3 - 2 * way)));
    if (f_left == 0 && !b_isEvening) b_isMoving = false;
}
