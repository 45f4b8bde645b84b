#include "game/screens/matches/MPComponent_Surv.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/GC_Skill.h"
#include "game/match/GC_Survival.h"
#include "game/model/player/GameUtils.h"
#include "game/model/services/VantorController.h"
#include "game/model/sound/AudioController.h"
#include "game/model/sound/AudioSet.h"
#include "game/records/Skill.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/screens/matches/Spectators.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(MPComponent_Surv);

namespace {

void Show(const Ref<SceneObject>& object, bool on) {
    if (object && object->IsActiveSelf() != on) object->SetActive(on);
}

const GC::GC_Multiplayer* RunningMatch() {
    const GameController* session = GameController::Instance;
    return session ? session->gc_multiplayer.get() : nullptr;
}

}  // namespace

void MPComponent_Surv::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(lbl_time);
    FIELD(lbl_time_shadow);
    FIELD(anim_time);
    FIELD(lbl_time_game);
    FIELD(go_stone_time);
    FIELD(sld_stone_time);
    FIELD(go_stone_trembles);
    FIELD(l_views);
    FIELD(go_idle);
    FIELD(spr_idle);
    FIELD(spr_idle_overlay);
    FIELD(eff_quiller);
    FIELD(curve_quiller);
    FIELD(go_quiller);
    FIELD(go_arrow);
    FIELD(anim_arrow);
    FIELD(duration, {.readOnly = true});
}

// --- life cycle

void MPComponent_Surv::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    Instance = this;
    Reset();
    Show(go_quiller, false);
}

void MPComponent_Surv::addListeners() {
    GenericMenuViewComponent::addListeners();
    Listen(GC::GC_Multiplayer::OnSyncMetaData, &MPComponent_Surv::SyncViewsFromMeta);
    Listen(GC::GC_Multiplayer::OnReceiveSkill, &MPComponent_Surv::_OnReceiveSkill);
    Listen(GC::GC_Skill::OnUseSkill, &MPComponent_Surv::_OnUseSkill);
}

void MPComponent_Surv::OnBack() { OnForfeit(); }

void MPComponent_Surv::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    AudioSet::playSFX("countdown_start");
    duration = 0;
}

// Resets all effects, because a match can end while they are active.
void MPComponent_Surv::OnBeginHide() {
    GenericMenuViewComponent::OnBeginHide();
    SetQuillerEffect(false, false);
    Show(go_quiller, false);
    Show(go_idle, false);
    ReportModeDuration();
}

void MPComponent_Surv::OnPause(bool /*paused*/) { ReportModeDuration(); }

void MPComponent_Surv::ReportModeDuration() {
    if (duration > 1) VantorController::Report_mode_duration("3", "4", static_cast<int>(duration));
    duration = 0;
}

// --- seats

void MPComponent_Surv::Reset() {
    for (const Ref<MPView_Surv>& view : l_views) {
        if (!view) continue;
        view->Object().SetActive(false);
        view->ID.clear();
    }
    d_views.clear();
}

// Players keep their seats until the next match.
void MPComponent_Surv::SyncViewsFromMeta() {
    const GC::GC_Multiplayer* match = RunningMatch();
    const PlayerState* self = match ? match->selfPlayer() : nullptr;
    if (!self) return;
    for (const Ref<MPView_Surv>& view : l_views) {
        if (view) view->Object().SetActive(false);
    }
    std::erase_if(d_views, [match](const auto& entry) { return !match->HasPlayerByID(entry.first); });
    for (const auto& player : match->l_players) {
        const auto seat = static_cast<size_t>(GameUtils::GetRelativeIndex(self->i_index, player->i_index));
        if (seat < l_views.size()) d_views.try_emplace(player->s_uID, l_views[seat]);
    }
    for (const auto& [id, view] : d_views) {
        if (!view) continue;
        view->Object().SetActive(true);
        view->Assign(id, *match->GetPlayerByID(id));
    }
}

void MPComponent_Surv::_OnReceiveSkill(std::string uID, const NetMessage_SKILL& /*message*/) { ShowSkill(uID); }

void MPComponent_Surv::_OnUseSkill(std::string uID, std::string, int, std::vector<int>) { ShowSkill(uID); }

void MPComponent_Surv::ShowSkill(const std::string& uID) {
    const auto view = d_views.find(uID);
    if (!isShowing() || view == d_views.end() || !view->second) return;
    view->second->PlayUseSkill();
    const GC::GC_Multiplayer* match = RunningMatch();
    if (const PlayerState* player = match ? match->GetPlayerByID(uID) : nullptr) Spectators::OnCheer(player->i_index);
}

// --- each frame

void MPComponent_Surv::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (!isShowing()) return;
    duration += Clock::FrameTime();
    const GC::GC_Multiplayer* match = RunningMatch();
    const PlayerState* self = match ? match->selfPlayer() : nullptr;
    if (!self) return;
    UpdateClock();
    UpdateStone();
    UpdateIdle(*self);
    UpdateQuiller(*self);
    UpdateDirection();
}

void MPComponent_Surv::UpdateClock() {
    const GC::GC_Time& time = GameController::Instance->gc_time;
    const bool runs = time.b_time_mp_started && time.f_time > 0;
    if (time.b_time_mp_started) {
        UpdateCountdown(time.f_time_wait);
    } else if (lbl_time) {
        lbl_time->SetText(Texts::Get("ready_1"));
        i_lastShownTime = -1;
        if (lbl_time_shadow) lbl_time_shadow->SetText("");
    }
    const int seconds = time.b_time_mp_started ? static_cast<int>(std::lround(time.f_time)) : -1;
    if (lbl_time_game && seconds != i_shownSeconds) {
        lbl_time_game->SetText(seconds < 0 ? "" : fmt::format("{}", seconds));
        i_shownSeconds = seconds;
    }
    Show(go_stone_time, runs);
}

void MPComponent_Surv::UpdateCountdown(float wait) {
    constexpr float COUNTDOWN_SECONDS = 5;
    if (!lbl_time || !lbl_time_shadow) return;
    if (wait > COUNTDOWN_SECONDS) {
        lbl_time->SetText(Texts::Get("ready_2"));
        lbl_time_shadow->SetText("");
        i_lastShownTime = -1;
        return;
    }
    const int digit = static_cast<int>(std::ceil(std::max(0.0f, wait)));
    if (digit == i_lastShownTime) return;
    const std::string text = digit > 0 ? fmt::format("{}", digit) : "";
    lbl_time->SetText(text);
    lbl_time_shadow->SetText(text);
    if (digit > 0) {
        if (anim_time) anim_time->Play("countDown");
        AudioSet::playSFX("countdown_normal");
    } else if (i_lastShownTime > 0) {
        AudioSet::playSFX("countdown_zero");
    }
    i_lastShownTime = digit;
}

void MPComponent_Surv::UpdateStone() {
    constexpr float TREMBLE_SECONDS = 2;
    const GameController& session = *GameController::Instance;
    const float first = DebugSettings::Instance().f_surv_drop_start, time = session.gc_time.f_time;
    const GC::GC_Survival& rules = *session.gc_surv;
    const float left = time < first ? first - time : rules.f_timer_dropStone;
    const float whole = time < first ? first : rules.f_timer_dropStone_total;
    const bool runs = session.gc_time.b_time_mp_started;
    if (sld_stone_time) sld_stone_time->SetValue(runs && whole > 0 ? Maths::Clamp01(left / whole) : 1);
    if (!go_stone_trembles) return;
    const bool trembles = runs && time > 0 && left < TREMBLE_SECONDS;
    const float swing = trembles ? 12 * std::sin(static_cast<float>(Clock::GameTime()) * 50) : 0;
    go_stone_trembles->SetLocalRotation(Quat::FromEuler({0, 0, swing}));
}

void MPComponent_Surv::UpdateIdle(const PlayerState& self) {
    const float limit = DebugSettings::Instance().f_surv_idle2building;
    const float beyond = self.b_finished ? 0 : std::max(0.0f, self.f_idleTimer / limit - 0.5f);
    Show(go_idle, beyond > 0);
    if (beyond <= 0) return;
    const float fill = Maths::Clamp01(1 - 2 * beyond);
    if (spr_idle) spr_idle->SetFillAmount(fill);
    if (!spr_idle_overlay) return;
    spr_idle_overlay->SetFillAmount(fill);
    spr_idle_overlay->SetAlpha(Maths::Clamp01((1 - fill) * 2 * 180 / 255));
}

// --- Quiller's skill

bool MPComponent_Surv::Flickers(const char* skill) const {
    const ActiveSkill* active = GameController::Instance->gc_skill->GetActiveSkill(skill);
    if (!active) return false;
    const float since = DebugSettings::Instance().f_surv_qlr_rev_time - active->timer;
    return since > 1 || curve_quiller.At(since) >= 0.5f;
}

void MPComponent_Surv::UpdateQuiller(const PlayerState& self) {
    const GameController& session = *GameController::Instance;
    const GC::GC_Skill& skills = *session.gc_skill;
    const bool isPlaying = session.m_state == GameState::Playing;
    const bool isTurned = isPlaying && !self.b_finished && skills.IsSkillActive(Skill::quiller);
    SetQuillerEffect(isTurned && Flickers(Skill::quiller), isTurned);
    Show(go_quiller,
         isPlaying && !isTurned && skills.IsSkillActive(Skill::quiller_self) && Flickers(Skill::quiller_self));
}

void MPComponent_Surv::SetQuillerEffect(bool seen, bool heard) {
    if (eff_quiller && eff_quiller->IsEnabled() != seen) eff_quiller->SetEnabled(seen);
    const AudioController* sound = AudioController::_Instance;
    if (!sound) return;
    for (const Ref<SoundSource>& source : {sound->audioSource_music, sound->audioSource_SFX}) {
        if (source) source->SetGroup(heard ? SoundGroup::Muffled : SoundGroup::Normal);
    }
}

// --- passing direction

void MPComponent_Surv::UpdateDirection() {
    const float x = GameController::Instance->gc_surv->b_clockwise() ? 1.0f : -1.0f;
    if (!go_arrow || go_arrow->LocalScale().x == x) return;
    if (anim_arrow) anim_arrow->Play("changeDirection");
    go_arrow->SetLocalScale({x, 1, 1});
}
