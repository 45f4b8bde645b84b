#include "game/screens/matches/PassViewController.h"

#include "engine/data/Binder.h"
#include "game/board/TileBoard.h"
#include "game/board/TilePieces.h"
#include "game/board/ViewController.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Survival.h"
#include "game/model/player/GameUtils.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/sound/AudioSet.h"
#include "game/model/themes/ThemeController.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(PassView);
REGISTER_COMPONENT(PassViewController);

void PassView::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tp);
    FIELD(ts);
    FIELD(anim);
    FIELD(spr_b);
    FIELD(go_bar);
    FIELD(trail);
}

void PassView::Play(float duration, Vec3 from, Vec3 to, Vec3 fromScale, Vec3 toScale) {
    anim->SetDurationBaches("Play", std::max(duration, 0.01f));
    tp->worldSpace = true;
    tp->from = from;
    tp->to = to;
    ts->from = fromScale;
    ts->to = toScale;
    Object().SetPosition(from);
    if (trail) trail->Clear();
    anim->Play("Play");
}

// --- life cycle

void PassViewController::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("template", m_template);
    FIELD(l_dust);
}

void PassViewController::OnCreate() {
    constexpr int POOL_SIZE = 24;
    while (m_template && static_cast<int>(l_pool.size()) < POOL_SIZE) {
        l_pool.push_back(m_template->Object().Copy(&Object(), false, false).Get<PassView>());
    }
}

void PassViewController::OnEnable() {
    Listen(GC::GC_Survival::OnReceivePass, &PassViewController::_OnReceivePass);
    Listen(GameController::OnStateChange, &PassViewController::_OnStateChange);
    Listen(ViewController::OnLeave, &PassViewController::Reset);
}

void PassViewController::OnDisable() { Reset(); }

void PassViewController::_OnStateChange(GameState /*from*/, GameState /*to*/) {
    if (!GameController::Instance || !GameController::Instance->IsPlaying()) Reset();
}

void PassViewController::Reset() {
    Timelines::Kill(&m_flights);
    for (const Ref<PassView>& view : l_pool) {
        if (view) view->Object().SetActive(false);
    }
}

// --- start and end of a flight

// Finds a cell of a player's board on the screen. Returns false if it isn't visible.
bool PassViewController::Find(const std::string& uID, int x, int y, Endpoint& end) {
    const ViewController* views = ViewController::Instance;
    const TileBoard* board = views ? views->BoardOf(uID) : nullptr;
    const bool isThere = board && x < board->size_x && y < board->size_y;
    end.m_cell = isThere ? board->trans_tile(x, y) : nullptr;
    if (!end.m_cell) return false;
    end.v3_place = end.m_cell->Position();
    end.f_scale = views->ScaleOf(*board);
    return true;
}

// Objects that come out of a well start at its centre. The well opens even if the target isn't visible.
bool PassViewController::FindStart(const PassState& pass, Endpoint& start) const {
    const ViewController* views = ViewController::Instance;
    const TileBoard* board = views && pass.b_hole ? views->BoardOf(pass.s_from) : nullptr;
    if (!board || !board->holeView || !board->holeView->trans_center) {
        return Find(pass.s_from, pass.x_from, pass.y_from, start);
    }
    board->holeView->Play();
    start.v3_place = board->holeView->trans_center->Position();
    start.f_scale = views->ScaleOf(*board);
    return true;
}

// --- flight

void PassViewController::SetSprite(PassView& view, const PassState& pass) {
    const ResourceController* pictures = ResourceController::Instance;
    if (!pictures) return;
    const std::string& theme = ThemeController::GetTheme();
    const Sprite* picture = pass.type == PassState::Type::Bomb      ? pictures->GetBombSprite(theme, pass.s_bID)
                            : pass.type == PassState::Type::Stone   ? pictures->GetStoneSprite(theme, pass.belong)
                            : pass.type == PassState::Type::Flask_A ? pictures->GetFlaskASprite(pass.belong)
                            : pass.type == PassState::Type::Flask_B ? pictures->GetFlaskBSprite(pass.belong)
                                                                    : pictures->GetFlaskCSprite(pass.belong);
    view.spr_b->SetSprite(picture);
    view.spr_b->UseNaturalSize();
    if (view.go_bar) view.go_bar->SetActive(pass.type == PassState::Type::Bomb && !pass.b_new);
    const GameController* session = GameController::Instance;
    const PlayerState* sender = session ? session->gc_multiplayer->GetPlayerByID(pass.s_from) : nullptr;
    if (view.trail && sender) view.trail->SetColour(GameUtils::PlayerIndexToColor(sender->i_index));
}

void PassViewController::_OnReceivePass(const PassState& pass) {
    constexpr float NEW_BOMB_DELAY = 0.5f, MIN_FLIGHT_SECONDS = 0.1f, BAR_SECONDS = 0.1f;
    Endpoint start, end;
    const bool hasStart = FindStart(pass, start);
    if (!hasStart || !Find(pass.s_to, pass.x_to, pass.y_to, end) || l_pool.empty()) return;

    const Ref<PassView> view = l_pool[static_cast<size_t>(i_pool_index)];
    i_pool_index = (i_pool_index + 1) % static_cast<int>(l_pool.size());
    if (!view) return;
    const int use = ++view->i_uses;
    view->Object().SetActive(false);
    SetSprite(*view, pass);

    const float remaining = DebugSettings::Instance().f_surv_pass_duration - pass.timer;
    const float wait = pass.s_bID != -1 && pass.b_new ? NEW_BOMB_DELAY : 0;
    const bool isFlask = pass.type >= PassState::Type::Flask_A;
    const auto isMine = [view, use] { return view && view->i_uses == use; };
    const auto takeOff = [view, isMine, isFlask, start, end, seconds = remaining - wait] {
        if (!isMine()) return;
        view->Object().SetActive(true);
        if (isFlask) AudioSet::playSFX("mp_flask");
        view->Play(seconds, start.v3_place, end.v3_place, {start.f_scale, start.f_scale, 1},
                   {end.f_scale, end.f_scale, 1});
    };
    if (wait > 0)
        Sequence().SetId(&m_flights).SetTarget(this).AppendInterval(wait).AppendCallback(takeOff);
    else
        takeOff();
    Sequence()
        .SetId(&m_flights)
        .SetTarget(this)
        .AppendInterval(std::max({MIN_FLIGHT_SECONDS, remaining, wait}))
        .AppendCallback([this, view, use, end] { Land(view, use, end); });
    if (!view->go_bar || !view->go_bar->IsActiveSelf()) return;
    Sequence().SetId(&m_flights).SetTarget(this).AppendInterval(BAR_SECONDS).AppendCallback([view, isMine] {
        if (isMine()) view->go_bar->SetActive(false);
    });
}

void PassViewController::Land(const Ref<PassView>& view, int use, const Endpoint& end) {
    if (!view || view->i_uses != use) return;
    view->Object().SetActive(false);
    ParticleSystem* dust = l_dust.empty() ? nullptr : l_dust[i_dust++ % l_dust.size()].Get();
    if (!dust || !end.m_cell) return;
    dust->Object().SetPosition(end.m_cell->Position());
    dust->Object().SetLocalScale(end.f_scale);
    dust->Play();
}
