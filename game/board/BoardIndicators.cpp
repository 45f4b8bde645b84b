#include "game/board/BoardIndicators.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "game/board/BoardView.h"
#include "game/match/GC_Multiplayer.h"
#include "game/model/player/GameUtils.h"
#include "game/model/themes/ThemeController.h"
#include "game/session/GameController.h"

void BoardIndicators::Bind(Binder& binder) {
    FIELD(pool_tags);
    FIELD(pool_highlight);
}

void BoardIndicators::OnCreate() {
    constexpr int POOL_SIZE = 25;
    pool_tags.Fill(POOL_SIZE);
    pool_highlight.Fill(POOL_SIZE);
}

void BoardIndicators::Add(const PassStateSmall& pass) {
    _l_indicators.push_back({_i_indicatorID++, pass.i_tile, pass.f_time, pass.i_from, pass.type, {}});
}

void BoardIndicators::UpdateIndicators() {
    constexpr float VISIBLE_SECONDS = 2;  // seconds before landing
    const GameController* session = m_board.Session();
    if (!session || !session->gc_multiplayer->selfPlayer()) return;
    if (_l_indicators.empty() && _l_activeIndicators.empty()) return;

    const float frame = Clock::FrameTime();
    bool hasChanged = false;
    for (Indicators* list : {&_l_indicators, &_l_activeIndicators}) {
        for (Indicator& indicator : *list) {
            indicator.timer -= frame;
            if (indicator.timer > 0 || !indicator.m_tag) continue;
            pool_tags.Return(*indicator.m_tag);
            hasChanged = true;
        }
        std::erase_if(*list, [](const Indicator& indicator) { return indicator.timer <= 0; });
    }
    for (Indicator& indicator : _l_indicators) {
        if (indicator.timer >= VISIBLE_SECONDS) continue;
        indicator.m_tag = pool_tags.Get();
        if (ItemDropIndicator* tag = indicator.m_tag) {
            tag->tile = indicator.tile;
            tag->ID = indicator.ID;
            tag->SetType(ThemeController::GetTheme(), indicator.type);
            SetDepth(*tag);
        }
        _l_activeIndicators.push_back(indicator);
        hasChanged = true;
    }
    std::erase_if(_l_indicators, [](const Indicator& indicator) { return indicator.timer < VISIBLE_SECONDS; });
    if (hasChanged) Arrange();
}

// Bubbles are stacked in order of arrival; the frame shows the newest one.
void BoardIndicators::Arrange() {
    for (size_t i = 0; i < _l_activeIndicators.size(); ++i) {
        const Indicator& indicator = _l_activeIndicators[i];
        const auto isHere = [&indicator](const Indicator& other) { return other.tile == indicator.tile; };
        const auto place = _l_activeIndicators.begin() + static_cast<std::ptrdiff_t>(i);
        const auto below = std::count_if(_l_activeIndicators.begin(), place, isHere);
        const Cell cell = GameUtils::Int2Tile(indicator.tile);
        SceneObject* anchor = m_board.trans_tile(cell.x, cell.y);
        // Hidden if the board has no such cell.
        if (indicator.m_tag) indicator.m_tag->Object().SetActive(anchor != nullptr);
        if (indicator.m_tag && anchor) indicator.m_tag->SetPosition(*anchor, static_cast<int>(below));
        if (std::none_of(place + 1, _l_activeIndicators.end(), isHere)) ShowFrame(indicator);
    }
    std::erase_if(_l_frames, [this](const Ref<ItemDropIndicator>& frame) {
        const bool isNeeded = frame && std::ranges::any_of(_l_activeIndicators, [&frame](const Indicator& indicator) {
                                  return indicator.ID == frame->ID;
                              });
        if (frame && !isNeeded) pool_highlight.Return(*frame);
        return !isNeeded;
    });
}

void BoardIndicators::ShowFrame(const Indicator& newest) {
    const Cell cell = GameUtils::Int2Tile(newest.tile);
    SceneObject* anchor = m_board.trans_tile(cell.x, cell.y);
    const auto found = std::ranges::find_if(
        _l_frames, [&newest](const Ref<ItemDropIndicator>& frame) { return frame && frame->tile == newest.tile; });
    if (!anchor) return;
    ItemDropIndicator* frame = found != _l_frames.end() ? found->Get() : pool_highlight.Get();
    if (!frame) return;
    if (found == _l_frames.end()) _l_frames.push_back(frame);
    frame->tile = newest.tile;
    frame->ID = newest.ID;
    frame->SetPosition(*anchor, 0);
    frame->SetIndex(ThemeController::GetTheme(), newest.index);
    SetDepth(*frame);
}

void BoardIndicators::SetDepth(ItemDropIndicator& marker) const {
    const Cell cell = GameUtils::Int2Tile(marker.tile);
    marker.SetDepth(m_board.CellDepth(cell.x, cell.y), 0);
}

void BoardIndicators::UpdateDepths() {
    for (const Indicator& indicator : _l_activeIndicators) {
        if (indicator.m_tag) SetDepth(*indicator.m_tag);
    }
    for (const Ref<ItemDropIndicator>& frame : _l_frames) {
        if (frame) SetDepth(*frame);
    }
}
