#include "game/board/BoardLights.h"

#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "game/board/TileLightSchedules.h"
#include "game/themes/UIGradientAnimation.h"

void BoardLights::Bind(Binder& binder) {
    FIELD(sky);
    FIELD(range_night_start);
    FIELD(range_night_end);
}

void BoardLights::OnCreate() {
    const auto* schedules = sky ? sky->Object().Get<TileLightSchedules>() : nullptr;
    if (schedules) l_lightSch = schedules->l_lightSch;
}

void BoardLights::Update(const TileViewsById& tiles, bool isGameOver) {
    UpdateNight(tiles);
    UpdateColor(isGameOver);
}

void BoardLights::Begin(TileView& view) {
    const bool hasSchedule = view.i_lvl >= 1 && view.i_lvl <= static_cast<int>(l_lightSch.size());
    LightSchedule* schedule = hasSchedule ? &l_lightSch[static_cast<size_t>(view.i_lvl) - 1] : nullptr;
    view.f_time_night_start = (schedule ? schedule->range_night_start : range_night_start).Randomize(Random::Effects());
    view.f_time_night_end = (schedule ? schedule->range_night_end : range_night_end).Randomize(Random::Effects());
    view.b_isNight = false;
    view.SetNight(false);
    if (!sky) return;
    view.SetColor(sky->currentTint);
    if (schedule) UpdateNight(view, *schedule, sky->current, static_cast<float>(sky->tints.size()));
    view.FinishLightFade();  // a building created at night is lit immediately
}

void BoardLights::UpdateColor(bool isGameOver) {
    constexpr Colour GAME_OVER_TINT{0.25f, 0.25f, 0.25f, 1};
    const Colour tint = sky ? sky->currentTint : Colour();
    color_sky = isGameOver ? Maths::Lerp(tint, GAME_OVER_TINT, 0.5f) : tint;
    color_building = OnBuildings(color_sky);
}

Colour BoardLights::OnBuildings(Colour light) {
    constexpr Colour WHITE{1, 1, 1, 1};
    constexpr float OWN_COLOUR_SHARE = 0.35f;
    return Maths::Lerp(light, WHITE, OWN_COLOUR_SHARE);
}

float BoardLights::LitShare() const {
    if (!sky) return 0;
    const auto passed = [now = sky->current](const Range_Float& range) {
        return Maths::Clamp01((now - range.from) / (range.to - range.from));
    };
    return passed(range_night_start) - passed(range_night_end);
}

void BoardLights::UpdateNight(const TileViewsById& tiles) {
    if (!sky) return;
    const LightSchedule usual{false, 1, range_night_start, range_night_end};
    const auto day = static_cast<float>(sky->tints.size());
    for (const TileViewsById::Entry& entry : tiles) {
        TileView* view = entry.m_view;
        if (!view || view->i_lvl < 1) continue;
        const size_t row = std::min(static_cast<size_t>(view->i_lvl), l_lightSch.size());
        UpdateNight(*view, row == 0 ? usual : l_lightSch[row - 1], sky->current, day);
    }
}

void BoardLights::UpdateNight(TileView& view, const LightSchedule& schedule, float now, float day) {
    if (schedule.b_alwaysOn) {
        if (!view.b_showingNight) view.SetNight(true);
        return;
    }
    // The sky may also jump back to the day, after a celebration. The night may end on the next day.
    const float start = view.f_time_night_start, end = view.f_time_night_end;
    const bool isOver = end > day ? end < now + day && now < start : now > end || now < start;
    if (now > start && !isOver && !view.b_isNight) {
        view.b_isNight = true;
        if (Random::Effects().Value() < schedule.f_night_show_chance) view.SetNight(true);
    }
    if (!isOver) return;
    if (view.b_isNight && view.b_showingNight) {
        view.SetNight(false);
        LightSchedule next = schedule;
        view.f_time_night_start = next.range_night_start.Randomize(Random::Effects());
        view.f_time_night_end = next.range_night_end.Randomize(Random::Effects());
    } else {
        view.b_isNight = false;
    }
}
