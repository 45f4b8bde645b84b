#include "game/board/ViewController.h"

#include "game/board/TilePieces.h"
#include "game/board/TileViewController.h"
#include "game/board/TileViewController_Ghost.h"
#include "game/match/GC_Character.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Survival.h"
#include "game/model/player/GameUtils.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/sound/AudioSet.h"
#include "game/records/Chars.h"
#include "game/records/Skill.h"
#include "game/rules/MatchRules.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

// The four boards of a match.

namespace {

const GameController* Match() {
    const GameController* session = GameController::Instance;
    return session && session->m_mode == GameMode::Survival ? session : nullptr;
}

bool IsOut(const PlayerState& player) { return player.b_finished && player.i_place > 1; }

// The objects behind the boards of two characters.
void ShowSkillObjects(TileHoleView* hole, TileRocketView* rocket, const PlayerState* player) {
    if (hole) {
        hole->Object().SetActive(player && player->s_cID == Chars::mirelle);
        hole->SetFullFor(0);
    }
    if (!rocket) return;
    rocket->Object().SetActive(player && player->s_cID == Chars::tolvaro);
    if (player && rocket->spr_rocket && ResourceController::Instance) {
        rocket->spr_rocket->SetSprite(ResourceController::Instance->GetRocketSprite(player->i_index));
    }
}

TileHoleView* HoleOf(const TileBoard* board) { return board ? board->holeView.Get() : nullptr; }

}  // namespace

// --- seats

void ViewController::ClearGhostEntries() {
    d_tileView_ghost.clear();
    for (const Ref<TileViewController_Ghost>& board : l_tileView_ghost) {
        if (!board) continue;
        board->Show(false);
        board->StopAllSequences();
        board->s_playerID.clear();
    }
}

void ViewController::AddGhostEntry(const std::string& _ID) {
    const GameController* session = GameController::Instance;
    const GC::GC_Multiplayer& match = *session->gc_multiplayer;
    const PlayerState *self = match.selfPlayer(), *player = match.GetPlayerByID(_ID);
    if (!self || !player) return;
    const auto seat = static_cast<size_t>(GameUtils::GetRelativeIndex(self->i_index, player->i_index));
    if (!Ensure(seat >= 1 && seat <= l_tileView_ghost.size(), "boards: none for seat {}", player->i_index)) return;
    TileViewController_Ghost& board = *l_tileView_ghost[seat - 1];
    d_tileView_ghost[_ID] = &board;

    board.FillPoolsNow();
    board.Init();
    board.s_playerID = _ID;
    board.Show(true);
    b_pendingStartAnimation ? board.PlayStartAnimation() : board.SkipStartAnimation();
    board.InitFromPlayer();
    board.UpdateShadowColor(GameUtils::PlayerIndexToColor(player->i_index));
    ShowSkillObjects(board.holeView, board.rocketView, player);
    if (IsOut(*player)) board.PlayGameOver();
}

TileBoard* ViewController::BoardOf(const std::string& uID) const {
    const GameController* session = GameController::Instance;
    if (session && uID == session->gc_multiplayer->s_selfID) return tileView_self;
    const auto other = d_tileView_ghost.find(uID);
    return other == d_tileView_ghost.end() ? nullptr : other->second.Get();
}

float ViewController::ScaleOf(const TileBoard& board) const {
    constexpr float OPPONENT_SCALE = 0.38f;
    return &board == tileView_self ? 1 : OPPONENT_SCALE;
}

void ViewController::ShowMatch() {
    const GameController* session = GameController::Instance;
    if (!tileView_self || !Ensure(session, "boards: a match without a session")) return;
    Place(trans_tileView_current, trans_tileView_mp);
    Place(trans_shadow_current, trans_shadow_mp);
    const GC::GC_Multiplayer& match = *session->gc_multiplayer;
    if (const PlayerState* self = match.selfPlayer()) {
        tileView_self->ResetGameOver();
        tileView_self->UpdateShadowColor(GameUtils::PlayerIndexToColor(self->i_index));
        if (IsOut(*self)) tileView_self->PlayGameOver();
    }
    for (const auto& player : match.l_players) {
        if (!BoardOf(player->s_uID)) AddGhostEntry(player->s_uID);
    }
    tileView_self->Active();
    if (std::exchange(b_pendingStartAnimation, false)) tileView_self->PlayStartAnimation(true);
}

// Uses the waiting time in the lobby to fill the pools.
void ViewController::_onFinishedShowView(UIView view) {
    if (view != UIView::MP_Lobby) return;
    for (const Ref<TileViewController_Ghost>& board : l_tileView_ghost) {
        if (board) board->PreparePools();
    }
}

// --- start of a match or rematch

void ViewController::_GameStart_Rejoin() {
    const auto build = [](TileViewController& board) {
        board.InitFromPlayer();
        board.SkipStartAnimation();
    };
    BeginGame(build, true);
    ShowOwnSkillObjects();
}

void ViewController::_GameStart_RestartSurv() {
    BeginGame([](TileViewController& board) {
        board.Init(true);
        if (!board.anim) return;
        board.anim->Reset("Start", false);
        board.anim->Reset("Start_MP", false);
    });
    ShowOwnSkillObjects();
}

void ViewController::ShowOwnSkillObjects() {
    if (!tileView_self) return;
    const GameController* session = Match();
    ShowSkillObjects(tileView_self->holeView, tileView_self->rocketView,
                     session ? session->gc_multiplayer->selfPlayer() : nullptr);
}

void ViewController::_onFinish(std::string uID) {
    const GameController* session = GameController::Instance;
    const PlayerState* player = session ? session->gc_multiplayer->GetPlayerByID(uID) : nullptr;
    TileBoard* board = BoardOf(uID);
    if (!player || player->i_place == 1 || !board) return;
    if (board != tileView_self) AudioSet::playSFX("otherplayer_gameover");
    board->PlayGameOver();
}

// --- characters

void ViewController::OnFrame() {
    const GameController* session = Match();
    if (!session || session->m_state != GameState::Playing) return;
    for (const auto& player : session->gc_multiplayer->l_players) {
        if (player->s_cID != Chars::mirelle) continue;
        TileHoleView* hole = HoleOf(BoardOf(player->s_uID));
        if (hole) hole->SetCharge(player->i_mirelle_charge, MatchRules::HoleCharge(player->i_cLvl));
    }
}

void ViewController::_onUseSkill(std::string uID, std::string skill, int /*level*/, std::vector<int> /*players*/) {
    if (skill != Skill::mirelle) return;
    if (TileHoleView* hole = HoleOf(BoardOf(uID))) hole->SetFullFor(DebugSettings::Instance().f_surv_pass_duration);
}

// The other player comes from the rules, because the direction of passing may have changed meanwhile.
void ViewController::_onReceiveSkill(std::string uID, std::string skill, int /*level*/, std::vector<int> players) {
    constexpr float WAIT_SECONDS = 0.3f;
    if (skill != Skill::lunard) return;
    const GameController* session = GameController::Instance;
    const std::string other = session && !players.empty() ? session->gc_multiplayer->GetID(players.front()) : "";
    // Both boards already contain the exchanged tiles; changes during the flight are shown afterwards.
    for (const std::string& id : {uID, other}) {
        if (TileBoard* board = BoardOf(id)) board->b_swapping = true;
    }
    Sequence().SetId(&m_swap).SetTarget(this).AppendInterval(WAIT_SECONDS).AppendCallback([this, uID, other] {
        Swap(uID, other);
    });
}

// --- exchanged boards: each flies in from the position of the other

void ViewController::Swap(const std::string& _uID, const std::string& other) {
    const GameController* session = GameController::Instance;
    if (!session || !session->gc_multiplayer->selfPlayer()) return;
    const PlayerState* first = session->gc_multiplayer->GetPlayerByID(_uID);
    const PlayerState* second = session->gc_multiplayer->GetPlayerByID(other);
    if (first && !second) second = session->gc_surv->GetNextPlayer(*first);
    TileBoard *a = first ? BoardOf(first->s_uID) : nullptr, *b = second ? BoardOf(second->s_uID) : nullptr;
    for (TileBoard* board : {a, b}) {
        if (board) board->b_swapping = false;
    }
    if (!a || !b) return;  // others play on while the local player already reads their result
    if (!Ensure(a != b, "boards: '{}' can't change places with itself", _uID)) return;
    _last_swap_uID = _uID;
    _last_swap_other = second->s_uID;

    a->PlaySwap(b->go_parent, ScaleOf(*b) / ScaleOf(*a));
    b->PlaySwap(a->go_parent, ScaleOf(*a) / ScaleOf(*b));
    AudioSet::playSFX("mp_changemap");
}

void ViewController::d_swap() {
    const GameController* session = GameController::Instance;
    if (session) Swap(session->gc_multiplayer->s_selfID, session->gc_multiplayer->GetID(2));
}
