#include "game/board/TileViewController.h"

#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "game/themes/UIGradientAnimation.h"

// The board follows the time of day: its colour, and windows that light up one by one.

void TileViewController::LightSchedule::Bind(Binder& binder) {
    FIELD(b_alwaysOn);
    FIELD(f_night_show_chance);
    FIELD(range_night_start);
    FIELD(range_night_end);
}

void TileViewController::UpdateColor() {
    constexpr Colour OVER{0.25f, 0.25f, 0.25f, 1};
    const Colour tint = sky ? sky->currentTint : Colour();
    color_sky = b_gameover ? Maths::Lerp(tint, OVER, 0.5f) : tint;
    if (twn_color_selection) color_selection = twn_color_selection->value();
    if (twn_color_selected) color_selected = twn_color_selected->value();
}

void TileViewController::UpdateNight() {
    if (!sky) return;
    const LightSchedule usual{false, 1, range_night_start, range_night_end};
    const auto day = static_cast<float>(sky->tints.size());
    for (const TileViewsById::Entry& entry : d_tileViews) {
        TileView* view = entry.m_view;
        if (!view || view->i_lvl < 1) continue;
        const size_t row = std::min(static_cast<size_t>(view->i_lvl), l_lightSch.size());
        UpdateNight(*view, row == 0 ? usual : l_lightSch[row - 1], sky->current, day);
    }
}

void TileViewController::UpdateNight(TileView& view, const LightSchedule& schedule, float now, float day) {
    if (schedule.b_alwaysOn) {
        if (!view.b_showingNight) view.SetNight(true);
        return;
    }
    const float start = view.f_time_night_start, end = view.f_time_night_end;
    const bool isOver = end > day ? end < now + day && now < start : now > end;  // may end in the next day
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

void TileViewController::UpdateShadowColor(Colour _c) {
    if (tex_shadow) tex_shadow->SetColour(_c.WithAlpha(150 / 255.0f));
}

// --- levels as numbers

void TileViewController::ShowLevel(bool _b) {
    b_showLevel = _b;
    _SetLabelActive(_b && !b_gameover);
}

void TileViewController::_SetLabelActive(bool _b) {
    constexpr float DIM = 100 / 255.0f;
    for (const TileViewsById::Entry& entry : d_tileViews) {
        TileView* view = entry.m_view;
        if (!view) continue;
        if (view->go_level) view->go_level->SetActive(_b);
        if (_b && view->lbl_lvl_building) view->lbl_lvl_building->SetText(fmt::format("{}", view->i_lvl));
        for (const Ref<Widget>& widget : view->l_wids) {
            const bool isSign = std::ranges::find(view->l_wids_level, widget) != view->l_wids_level.end();
            if (widget && !isSign) widget->SetAlpha(_b ? DIM : 1);
        }
    }
    DeActiveBlockAndEmptyTile();
}
