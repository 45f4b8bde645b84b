#include "game/board/effects/EffectsController.h"

#include "engine/base/Random.h"
#include "game/board/TileViewController.h"
#include "game/board/TileViewController_Ghost.h"
#include "game/board/ViewController.h"
#include "game/match/GC_Character.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/match/GC_Survival.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/sound/AudioController.h"
#include "game/model/sound/AudioSet.h"
#include "game/records/Chars.h"
#include "game/records/Skill.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(EffectsController);

namespace {

constexpr int OWN_SEAT = 0, NO_SEAT = -1;  // relative seats

float RocketSpeed(int characterLevel) {
    if (characterLevel == 1) return 4 / 3.0f;
    return characterLevel == 3 ? 2 / 3.0f : 1;
}

float CoverSeconds(int characterLevel) {
    return characterLevel == 2 || characterLevel == 3 ? static_cast<float>(characterLevel) : 1;
}

const PlayerState* Player(const std::string& id) {
    const GameController* session = GameController::Instance;
    return session ? session->gc_multiplayer->GetPlayerByID(id) : nullptr;
}

const PlayerState* Self() {
    const GameController* session = GameController::Instance;
    return session ? session->gc_multiplayer->selfPlayer() : nullptr;
}

bool IsValidSeat(int seat) { return seat >= 1 && seat <= 4; }

int RelativeSeat(const std::string& id) {
    const PlayerState *self = Self(), *other = Player(id);
    if (!self || !other) return NO_SEAT;
    const bool areSeats = IsValidSeat(self->i_index) && IsValidSeat(other->i_index);
    if (!Ensure(areSeats, "effects: invalid seat {} or {}", self->i_index, other->i_index)) return NO_SEAT;
    return GameUtils::GetRelativeIndex(self->i_index, other->i_index);
}

// The board for an effect: the player's own, a small one, or null if it isn't visible.
class Board {
public:
    Board(const ViewController* view, int seat, const std::string& player) {
        if (!view || seat < OWN_SEAT || seat > 3) return;
        if (seat == OWN_SEAT) m_own = view->tileView_self;
        const auto other = seat == OWN_SEAT ? view->d_tileView_ghost.end() : view->d_tileView_ghost.find(player);
        if (other != view->d_tileView_ghost.end()) m_other = other->second;
    }
    explicit operator bool() const { return m_own || m_other; }
    bool Has(int x, int y) const { return x >= 0 && y >= 0 && x < Width() && y < Height(); }
    SceneObject* Cell(int x, int y) const {
        if (!Has(x, y)) return nullptr;
        return m_own ? m_own->trans_tile(x, y) : m_other->trans_tile(x, y);
    }
    // Messages of a match may contain any position.
    SceneObject* CheckedCell(int x, int y) const {
        if (!*this) return nullptr;
        SceneObject* cell = Cell(x, y);
        Ensure(cell, "effects: no cell {},{} on a board of {} by {}", x, y, Width(), Height());
        return cell;
    }

private:
    int Width() const { return m_own ? m_own->size_x : m_other ? m_other->size_x : 0; }
    int Height() const { return m_own ? m_own->size_y : m_other ? m_other->size_y : 0; }

    const TileViewController* m_own = nullptr;
    const TileViewController_Ghost* m_other = nullptr;
};

}  // namespace

// --- life cycle

void EffectsController::OnEnable() {
    Listen(TileViewController::OnMerge, &EffectsController::_OnMerge);
    Listen(TileViewController::OnAnyMerge, &EffectsController::_OnAnyMerge);
    Listen(TileViewController::OnTileRemovedForSkill, &EffectsController::_OnCombine);
    Listen(GameController::OnRemove, &EffectsController::_OnRemove);
    Listen(GameController::OnUpgrade, &EffectsController::_OnUpgrade);
    Listen(GC::GC_Survival::OnExplodeBomb, &EffectsController::_OnExplode);
    Listen(TileViewController::OnStoneReduce, &EffectsController::_OnStoneReduce);
    Listen(TileViewController::OnBombReduce, &EffectsController::_OnBombReduce);
    Listen(GC::GC_Skill::OnUseSkill, &EffectsController::_OnUseSkill);
    Listen(GC::GC_Character::OnBeginSkill, &EffectsController::_OnBeginSkill);
    Listen(GC::GC_Skill::OnFlaskA, &EffectsController::_OnFlaskA);
    Listen(GC::GC_Skill::OnFlaskB, &EffectsController::_OnFlaskB);
    Listen(GC::GC_Skill::OnFlaskC, &EffectsController::_OnFlaskC);
    Listen(GC::GC_Skill::OnReceiveSkill, &EffectsController::_OnReceiveSkill2);
    Listen(GameController::OnStateChange, &EffectsController::_OnStateChange);
    Listen(ViewController::OnLeave, &EffectsController::StopRockets);
    Instance = this;
}

void EffectsController::OnFirstFrame() {
    eff->coin.Init();
    if (eff->rocket.as_rocket) AudioController::RegisterAudioSource(*eff->rocket.as_rocket, AudioType::SFX);
}

void EffectsController::OnFrame() {
    eff->bloom.Update();
    eff->coin.UpdateCleanup();
    eff->rocket.Update();
    if (SceneObject* heard = SoundsOfMatch()) heard->SetActive(!uiController || IsInMatchScreen());
}

void EffectsController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(eff);
    FIELD(view);
    FIELD(uiController);
    FIELD(d_disableGem, {.readOnly = true});
    binder.Method("PlayRocketCW", this, &EffectsController::PlayRocketCW);
    binder.Method("PlayRocketCCW", this, &EffectsController::PlayRocketCCW);
    binder.Method("d_debug", this, &EffectsController::d_debug);
}

// --- the player's own board

void EffectsController::_OnMerge(SceneObject* pos, int lvl, bool anyReduce) {
    const GameController* session = GameController::Instance;
    if (!pos || !session) return;
    const GameMode mode = session->m_mode;
    const bool paysHere = mode == GameMode::Normal || mode == GameMode::Level;
    if (paysHere && !d_disableGem && GameSettings::Instance().GetCoins(lvl) >= 1) eff->coin.Play(pos->Position());

    const bool isHigh = lvl >= DebugSettings::Instance().i_surv_building2stone_reduce_lvl;
    if (anyReduce && isHigh && mode == GameMode::Survival) eff->stoneCombine.Play(*pos);
}

void EffectsController::_OnAnyMerge(bool anyGem) {
    if (anyGem) AudioSet::playSFX(_gemSFX[static_cast<size_t>(Random::Effects().Int(0, 4))]);
}

void EffectsController::_OnCombine(SceneObject* tran) {
    if (tran) eff->combine.Play(*tran);
}

void EffectsController::_OnRemove(const RemoveEvent& event) {
    for (const RemoveEventInfo& info : event.l_removes) {
        const SceneObject* cell = Board(view, OWN_SEAT, {}).Cell(info.x, info.y);
        if (cell && info.type == RemoveType::Normal && info.level > 0) eff->dust.Play(*cell);
    }
}

void EffectsController::_OnUpgrade(const UpgradeEvent& event) {
    for (const UpgradeEventInfo& info : event.l_upgrades) {
        if (const SceneObject* cell = Board(view, OWN_SEAT, {}).Cell(info.x, info.y)) eff->sparkle.Play(*cell);
    }
}

void EffectsController::_OnStoneReduce(SceneObject* pos, int lvl) {
    if (!pos) return;
    eff->stoneMinus.Play(lvl, *pos);
    eff->stoneCombine2.Play(*pos);
}

void EffectsController::_OnBombReduce(SceneObject* pos) {
    if (pos) eff->stoneCombine2.Play(*pos);
}

// --- a match

bool EffectsController::IsInMatchScreen() const {
    return uiController && uiController->viewController && uiController->currentViewEnum() == UIView::Game_mp;
}

// Owns the sounds of a match. Active while the match's screen is visible: the others may still be playing when the
// local player already sees the ranking.
SceneObject* EffectsController::SoundsOfMatch() const {
    return eff->rocket.as_rocket ? &eff->rocket.as_rocket->Object() : nullptr;
}

void EffectsController::PlayInMatch(std::string_view sound) const {
    if (IsInMatchScreen()) AudioSet::playSFX(sound, SoundsOfMatch());
}

void EffectsController::_OnExplode(std::string id, int rIndex, int tile) {
    const Cell cell = GameUtils::Int2Tile(tile);
    const Board board(view, rIndex, id);
    Ensure(rIndex >= OWN_SEAT && rIndex <= 3, "effects: a bomb at seat {} after the own", rIndex);
    if (const SceneObject* anchor = board.CheckedCell(cell.x, cell.y)) eff->bomb.Play(rIndex, anchor->Position());
    PlayInMatch("skill_hux_active");
}

void EffectsController::_OnBeginSkill(std::string uID, std::string charID) {
    const GameController* session = GameController::Instance;
    const bool isOwn = session && uID == session->gc_multiplayer->s_selfID;
    if (isOwn && charID == Chars::mirelle) PlayInMatch("skill_jfo_active");
}

void EffectsController::_OnUseSkill(std::string uID, std::string skillID, int /*lvl*/, std::vector<int> players) {
    if (!IsInMatchScreen()) return;
    if (skillID == Skill::hathren) {
        PlayInMatch("skill_qvm");
        if (!players.empty()) PlayInMatch("skill_qvm_pass");
    } else if (skillID == Skill::quiller) {
        PlayInMatch("skill_zdk");
    } else if (skillID == Skill::mirelle) {
        PlayInMatch("skill_jfo");
    } else if (skillID == Skill::renkin) {
        PlayInMatch("skill_hux");
    } else if (skillID == Skill::tolvaro) {
        PlaySkillRocket(uID);
    }
}

// _OnUseSkill is also called for skills on boards that this client controls.
void EffectsController::_OnReceiveSkill2(std::string uID, std::string skillID, int /*lvl*/, std::vector<int> players) {
    const GameController* session = GameController::Instance;
    if (session && session->gc_multiplayer->IsAuthoritative(uID)) return;
    _OnUseSkill(std::move(uID), std::move(skillID), 0, std::move(players));
}

void EffectsController::PlaySkillRocket(const std::string& caster) {
    const int seat = RelativeSeat(caster);
    if (seat == NO_SEAT) return;
    eff->rocket.Play(GameController::Instance->gc_surv->b_clockwise(), seat, RocketSpeed(Player(caster)->i_cLvl));
}

void EffectsController::_OnFlaskA(std::string to, int x, int y, std::string from) {
    const int seat = RelativeSeat(to);
    const PlayerState* sender = Player(from);
    const Board board(view, seat, to);
    if (const SceneObject* centre = board.CheckedCell(x, y)) {
        std::vector<Vec3> neighbours;
        for (int dx = -1; dx <= 1; ++dx) {
            for (int dy = -1; dy <= 1; ++dy) {
                const SceneObject* cell = dx || dy ? board.Cell(x + dx, y + dy) : nullptr;
                if (cell) neighbours.push_back(cell->Position());
            }
        }
        eff->flaskA.Play(seat, centre->Position(), CoverSeconds(sender ? sender->i_cLvl : 1), neighbours);
    }
    PlayInMatch("mp_flaskcover");
}

void EffectsController::_OnFlaskB(std::string s, int x, int y, int /*type*/) {
    const int seat = RelativeSeat(s);
    if (const SceneObject* cell = Board(view, seat, s).CheckedCell(x, y)) eff->flaskB.Play(seat, *cell);
    PlayInMatch("mp_flaskexplode");
}

void EffectsController::_OnFlaskC(std::string s, int x, int y, MoveDirection /*dir*/) {
    const int seat = RelativeSeat(s);
    if (const SceneObject* cell = Board(view, seat, s).CheckedCell(x, y)) eff->flaskC.Play(seat, *cell);
    PlayInMatch("mp_flaskdroplevel");
}

void EffectsController::_OnStateChange(GameState /*from*/, GameState /*to*/) {
    const GameController* session = GameController::Instance;
    if (session && !session->IsPlaying()) StopRockets();
}

// --- large rockets

void EffectsController::d_debug() { StopRockets(); }

void EffectsController::StopRockets() { eff->rocket.Stop(); }

int EffectsController::AbsoluteSeat(int relative) const {
    const PlayerState* self = Self();
    return GameUtils::GetIndexFromRelative(self ? self->i_index : 1, relative);
}

void EffectsController::PlayBig(int seat, bool clockwise) {
    if (!Ensure(IsValidSeat(seat), "effects: no rocket for seat {}", seat)) return;
    const GameController* session = GameController::Instance;
    const PlayerState* player = session ? session->gc_multiplayer->GetPlayerByIndex(seat) : nullptr;
    eff->rocket.PlayBig(seat, clockwise, RocketSpeed(player ? player->i_cLvl : 1));
}
