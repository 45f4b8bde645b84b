#include "game/screens/matches/MPComponent_Result.h"

#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/motion/Timeline.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/NetRoomHandler.h"
#include "game/model/player/GameSettings.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/matches/MatchPlaza.h"
#include "game/session/GameController.h"

REGISTER_COMPONENT(MPComponent_Result);

namespace {

constexpr const char* REVEAL_ID = "reward";

}  // namespace

void MPComponent_Result::Bind(Binder& binder) {
    MPScreen::Bind(binder);
    FIELD(l_display);
    FIELD(go_public);
    FIELD(go_public_next);
    FIELD(btn_public_next);
    FIELD(go_private);
    FIELD(btn_private_rematch);
    FIELD(btn_private_home);
    FIELD(l_vote);
    FIELD(go_lvl);
    FIELD(lbl_lvl);
    FIELD(lbl_exp);
    FIELD(sld_exp);
}

void MPComponent_Result::addListeners() {
    MPScreen::addListeners();
    Listen(GC::GC_Multiplayer::OnFinish, &MPComponent_Result::_onFinish);
}

const PlayerState* MPComponent_Result::PlayerAt(size_t row) const {
    return row < m_data.l_players.size() ? m_data.l_players[row].get() : nullptr;
}

void MPComponent_Result::Init(MPType type, const ResultData& data) {
    m_data = data;
    m_type = type;
    m_animating = true;
    go_public->SetActive(false);
    go_private->SetActive(false);
    go_public_next->SetActive(false);
    const auto unlessAnimating = [this](const Event<>& event) {
        return [this, &event] {
            if (!m_animating) event();
        };
    };
    Set(btn_private_home, CANCEL_SOUND, unlessAnimating(OnHome));
    Set(btn_private_rematch, CONFIRM_SOUND, unlessAnimating(OnVoteRematch));
    Set(btn_public_next, CONFIRM_SOUND, unlessAnimating(OnNext));

    Timelines::Kill(REVEAL_ID);
    for (size_t row = 0; row < l_display.size(); ++row) {
        FillRow(row);
        for (const char* set : {"Show", "ShowReward"}) l_display[row]->anim->Reset(set, false);
        l_vote[row]->Object().SetActive(false);
    }
    go_lvl->SetActive(false);
    if (type == MPType::Public) {
        lbl_lvl->SetText(Format::Number(data.i_orgLvl, "N0"));
        ShowExperience(data.f_orgExp);
    }
    if (MatchPlaza::Instance) MatchPlaza::Instance->ShowWinners(data.l_players);
    m_keys.Refill({btn_public_next, btn_private_home}, KeyboardMatrix::Both());
    m_keys.Add(btn_private_rematch, KeyboardMatrix::Both().SetPriority(1));
}

void MPComponent_Result::FillRow(size_t row) {
    const PlayerState* player = PlayerAt(row);
    l_display[row]->Object().SetActive(player != nullptr);
    if (!player) return;
    const bool isPublic = m_type == MPType::Public;
    const int place = static_cast<int>(row) + 1;
    const float reward = isPublic ? GameSettings::Instance().GetRewardExp(place) : 0;
    l_display[row]->Init(place, *player, isPublic, static_cast<int>(reward));
}

// Players who lost early see the others finish.
void MPComponent_Result::_onFinish(std::string /*uID*/) {
    if (!isShowing()) return;
    GameController::Instance->gc_multiplayer->UpdateResultDataPlaces(m_data);
    for (size_t row = 0; row < l_display.size(); ++row) {
        const bool wasFilled = l_display[row]->Object().IsActiveSelf();
        FillRow(row);
        if (wasFilled || !PlayerAt(row)) continue;
        const Ref<UITweenerAnimation> motion = l_display[row]->anim;
        motion->Reset("ShowReward", false);
        PlayNote();
        const float seconds = motion->Play("Show");
        if (m_type != MPType::Public) continue;
        CallLater("ShowReward", static_cast<double>(seconds), [motion] {
            if (motion) motion->Play("ShowReward");
        });
    }
    if (MatchPlaza::Instance) MatchPlaza::Instance->ShowWinners(m_data.l_players);
}

void MPComponent_Result::OnFinishShow() {
    constexpr double REWARD_DELAY = 0.5, REWARD_INTERVAL = 0.2, NOTE_LEAD_SECONDS = 0.1;
    MPScreen::OnFinishShow();
    Sequence reveal = Sequence::Make().SetId(REVEAL_ID).SetTarget(this).SetUnscaled();
    for (size_t row = l_display.size(); row-- > 0;) {
        if (!PlayerAt(row)) continue;
        UITweenerAnimation* motion = l_display[row]->anim;
        reveal.AppendCallback([this, row, motion = Ref<UITweenerAnimation>(motion)] {
            PlayNote();
            if (motion) motion->Play("Show");
            if (MatchPlaza::Instance) MatchPlaza::Instance->Hop(row);
        });
        reveal.AppendInterval(static_cast<double>(motion->Duration("Show")));
    }
    if (m_type == MPType::Public) {
        reveal.AppendInterval(REWARD_DELAY - NOTE_LEAD_SECONDS).AppendCallback([this] {
            go_lvl->SetActive(m_data.i_orgLvl == m_data.i_curLvl);
            Play("level");
        });
        for (size_t row = l_display.size(); row-- > 0;) {
            if (!PlayerAt(row)) continue;
            reveal.AppendCallback([this] { PlayNote(); }).AppendInterval(NOTE_LEAD_SECONDS);
            reveal.AppendCallback([motion = l_display[row]->anim] {
                if (motion) motion->Play("ShowReward");
            });
            reveal.AppendInterval(REWARD_INTERVAL - NOTE_LEAD_SECONDS);
        }
        reveal.AppendInterval(static_cast<double>(l_display[0]->anim->Duration("ShowReward")));
    }
    reveal.AppendCallback([this] { EndReveal(); });
}

void MPComponent_Result::EndReveal() {
    m_animating = false;
    go_private->SetActive(m_type != MPType::Public);
    go_public->SetActive(m_type == MPType::Public);
    go_public_next->SetActive(m_type == MPType::Public);
    Play("nextBtn");
    if (go_lvl->IsActiveSelf()) AddExperience();
}

void MPComponent_Result::FinishMotion() {
    b_isSkipping = true;
    Timelines::Complete(REVEAL_ID);
    b_isSkipping = false;
}

void MPComponent_Result::PlayNote() const {
    if (!b_isSkipping) AudioSet::playSFX("mp_result_" + std::to_string(Random::Shared().Int(1, 5)));
}

// --- the player's level

void MPComponent_Result::ShowExperience(float experience) {
    const GameSettings& settings = GameSettings::Instance();
    const int level = m_data.i_orgLvl;
    sld_exp->SetValue(LevelProgress(level, experience));
    const bool isHighest = level >= settings.GetMaxMPLvl();
    lbl_exp->SetText(isHighest ? "" : Format::Text("{0:N0} / {1:N0}", experience, settings.GetMPExpForLvlUp(level)));
}

void MPComponent_Result::AddExperience() {
    constexpr double FILL_SECONDS = 0.6;
    AudioSet::playSFX("mp_exp");
    Tween::Float(m_data.f_orgExp, m_data.f_curExp, FILL_SECONDS,
                 [this](float experience) { ShowExperience(experience); })
        .SetEase(Ease::CubicOut)
        .SetId(REVEAL_ID)
        .SetTarget(this)
        .SetUnscaled();
}

void MPComponent_Result::OnBack() { (m_type == MPType::Public ? btn_public_next : btn_private_home)->a_callback(); }

void MPComponent_Result::OnEnter() {
    if (m_type == MPType::Public) return btn_public_next->a_callback();
    MPScreen::OnEnter();
}

void MPComponent_Result::OnFrame() {
    MPScreen::OnFrame();
    if (isShowing() && m_type != MPType::Public) ShowVotes();
}

void MPComponent_Result::ShowVotes() {
    const GC::GC_Multiplayer& match = *GameController::Instance->gc_multiplayer;
    if (!match.b_finished) return;  // the next match is starting, voting is over
    const PlayerState* self = match.selfPlayer();
    btn_private_rematch->SetPressable(!self || !self->b_votedRestart);
    for (size_t row = 0; row < l_vote.size(); ++row) {
        // The players are new objects after a lost connection.
        const PlayerState* player = PlayerAt(row) ? match.GetPlayerByID(PlayerAt(row)->s_uID) : nullptr;
        const bool isVoting = player && !m_animating;
        if (l_vote[row]->Object().IsActiveSelf() != isVoting) l_vote[row]->Object().SetActive(isVoting);
        if (!player) continue;
        const NetRoomHandler* room = NetRoomHandler::Instance;
        const bool isAwaited = room && room->IsAwaited(player->s_uID);
        const bool isGone = player->b_votedRestartNo || (player->b_disconnected && !isAwaited);
        const char* sprite = isGone                                   ? "icon_rematch_no"
                             : player->b_votedRestart || player->b_AI ? "icon_rematch_yes"
                                                                      : "icon_rematch_wait";
        if (l_vote[row]->SpriteName() != sprite) l_vote[row]->SetSpriteName(sprite);
    }
}
